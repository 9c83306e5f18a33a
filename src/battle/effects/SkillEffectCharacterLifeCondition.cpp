/*
 * Watches the target's life rate and compares it with the mark after each change. While the check
 * holds, the created objects stay; when it fails, they are ended. isCreated remembers the side, so
 * repeated changes on one side do nothing.
 */
#include "battle/effects/SkillEffectCharacterLifeCondition.h"

#include "battle/units/Life.h"
#include "player/AttributeContainer.h"

REGISTER_COMPONENT(SkillEffectCharacterLifeCondition)

bool SkillEffectCharacterLifeCondition::StartDuration() {
    if (!SkillEffectEvent::StartDuration())
        return false;
    life = targetAttr->life;
    // The life may already be on the right side, and no change need come to tell so; hence this
    // check at the start.
    if (ValueChecker::Check(checkType, life->lifeRate, lifeRate))
        CreateStuffs();
    life->eventChangeLife.Add(this, &SkillEffectCharacterLifeCondition::OnChangeLife);
    return true;
}

void SkillEffectCharacterLifeCondition::EndDuration() {
    if (!IsRunning())
        return;
    if (life)
        life->eventChangeLife.Remove(this, &SkillEffectCharacterLifeCondition::OnChangeLife);
    // What was created must not outlast the effect, whichever side the life is on.
    EndStuffs();
    SkillEffectEvent::EndDuration();
}

void SkillEffectCharacterLifeCondition::OnChangeLife(Life& changed) {
    if (ValueChecker::Check(checkType, changed.lifeRate, lifeRate))
        CreateStuffs();
    else
        EndStuffs();
}

void SkillEffectCharacterLifeCondition::CreateStuffs() {
    if (isCreated || !creator)
        return;
    // Counts as created even when it was refused: it is tried again after the next change of sides.
    isCreated = true;
    CreateByEvent(*creator, creator, creator, creator->Position(), nullptr, skillUseInfo);
}

void SkillEffectCharacterLifeCondition::EndStuffs() {
    if (isCreated)
        objectCreators.EndStuffs();
    isCreated = false;
}
