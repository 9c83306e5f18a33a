/*
 * Replaces a hit on the target by shares for the living units of the caster's team. The handler,
 * hooked between StartDuration and EndDuration, first lists those units and sums their full life,
 * then charges each its part and sets the original damage to zero.
 */
#include "battle/effects/SkillEffectSoulLink.h"

#include "battle/units/BattleContext.h"
#include "battle/units/Life.h"
#include "player/AttributeContainer.h"

REGISTER_COMPONENT(SkillEffectSoulLink)

bool SkillEffectSoulLink::StartDuration() {
    if (!SkillEffectEvent::StartDuration())
        return false;
    targetAttr->life->eventBeforeApplyDamageNext.Add(this,
                                                     &SkillEffectSoulLink::OnBeforeApplyDamageNext);
    return true;
}

void SkillEffectSoulLink::EndDuration() {
    if (!IsRunning())
        return;
    if (targetAttr)
        targetAttr->life->eventBeforeApplyDamageNext.Remove(
            this, &SkillEffectSoulLink::OnBeforeApplyDamageNext);
    SkillEffectEvent::EndDuration();
}

double SkillEffectSoulLink::OnBeforeApplyDamageNext(SceneObject* attacker, Life&, double& damage,
                                                    SkillUseInfo& info) {
    if (damage == 0 || !IsRunning() || !creatorAttr)
        return damage;
    // Shares may kill, and the dead leave the list: the side as it is now bears the hit.
    std::vector<Ref<Life>> side;
    double total = 0;
    for (const auto& unit : BattleContext::Get().battleCharacters[creatorAttr->teamIdx])
        if (unit && !unit->life->IsDead()) {
            side.push_back(unit->life);
            total += unit->life->maxLife;
        }
    // With nobody left to share, the link ends and the hit goes on undivided.
    if (total <= 0) {
        End();
        return damage;
    }
    double whole = damage;
    for (const auto& life : side) {
        // An earlier share may have led to this death. The skipped part is not spread again, as
        // the total stays fixed.
        if (!life || life->IsDead())
            continue;
        // Shares follow full life, not current life: of a hit of 400, units with 1000 and 3000
        // bear 100 and 300.
        double share = life->maxLife / total * whole;
        life->AddLife(-share, false);
        life->CalcAfterDamage(*attacker, share, info);
    }
    return damage = 0;
}
