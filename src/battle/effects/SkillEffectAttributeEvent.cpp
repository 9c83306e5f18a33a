/*
 * Adds an early end to a timed change of a stat. Once the base has started, it listens to one
 * event of the target, and the first that counts calls End. Kill and Killed come from the target's
 * Life, the other events from its SkillUser. EndDuration stops listening before the base takes the
 * stat change back.
 */
#include "battle/effects/SkillEffectAttributeEvent.h"

#include "battle/effects/Listening.h"
#include "battle/units/Life.h"
#include "battle/units/SkillUser.h"
#include "player/AttributeContainer.h"

REGISTER_COMPONENT(SkillEffectAttributeEvent)

namespace {
// The others change nothing here: the effect lasts its time.
bool CanEndBy(CharacterEvent event) {
    using enum CharacterEvent;
    // Depends on the order in which CharacterEvent declares its values: moving one across these
    // bounds changes what can end the effect.
    return event <= CriticalHitted || (event >= TryHarmful && event <= PeriodicDamaged) ||
           event == DamageWithStun || event == DamagedWithStun;
}
}  // namespace

bool SkillEffectAttributeEvent::StartDuration() {
    if (!SkillEffectAttribute::StartDuration())
        return false;
    Listen(true);
    return true;
}

void SkillEffectAttributeEvent::EndDuration() {
    if (!IsRunning())
        return;
    Listen(false);
    SkillEffectAttribute::EndDuration();
}

void SkillEffectAttributeEvent::Listen(bool on) {
    if (!targetAttr || !CanEndBy(characterEvent))
        return;
    const Listening listen{this, on};
    using Self = SkillEffectAttributeEvent;
    if (characterEvent == CharacterEvent::Kill)
        listen(targetAttr->life->eventKill, &Self::OnKill);
    else if (characterEvent == CharacterEvent::Killed)
        listen(targetAttr->life->eventKilled, &Self::OnKilled);
    else
        listen(*UseEventOf(*targetAttr->skillUser, characterEvent), &Self::OnUse);
}

void SkillEffectAttributeEvent::OnUse(SceneObject*, SceneObject*, SkillUseInfo&) {
    // Some events count only while the target lives; if it is dead by then, they do not end the
    // effect.
    if (!NeedsLiving(characterEvent) || !targetAttr->life->IsDead())
        End();
}
