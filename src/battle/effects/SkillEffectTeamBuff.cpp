/*
 * Creates the team buff on the units of the caster's side when the duration starts, and listens
 * for units that join the stage later until it ends.
 */
#include "battle/effects/SkillEffectTeamBuff.h"

#include <algorithm>

#include "battle/units/BattleContext.h"
#include "player/AttributeContainer.h"

REGISTER_COMPONENT(SkillEffectTeamBuff)

bool SkillEffectTeamBuff::StartDuration() {
    if (!SkillEffectDuration::StartDuration())
        return false;
    BattleContext& battle = BattleContext::Get();
    auto side = battle.battleCharacters[creatorAttr->teamIdx];
    if (side.empty()) {
        // With nobody on the side the effect is marked finished at once, and no listener has been
        // added yet.
        isFinished = true;
        return false;
    }
    const std::string& casterId = creatorAttr->UniqueId();
    // Unless the caster itself still stands on its side under a non-empty id, the duration runs on
    // without serving anyone.
    if (std::none_of(side.begin(), side.end(), [&](const auto& unit) {
            return unit && !casterId.empty() && unit->UniqueId() == casterId;
        }))
        return true;
    addEvent = true;
    battle.eventAddStageAttr.Add(this, &SkillEffectTeamBuff::Serve);
    for (const auto& unit : side)
        if (unit)
            Serve(*unit);
    return true;
}

void SkillEffectTeamBuff::Serve(AttributeContainer& unit) {
    if (creator)
        teamBuffEffects.Create(*creator, unit.object, creator, unit.Position(), nullptr,
                               skillUseInfo);
}

void SkillEffectTeamBuff::EndDuration() {
    if (!IsRunning())
        return;
    // Clears the flag while reading it, so the listener is removed once, and only if the start got
    // as far as adding it.
    if (std::exchange(addEvent, false))
        BattleContext::Get().eventAddStageAttr.Remove(this, &SkillEffectTeamBuff::Serve);
    teamBuffEffects.EndStuffs();
    SkillEffectDuration::EndDuration();
}
