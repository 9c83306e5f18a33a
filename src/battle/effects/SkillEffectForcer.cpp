/*
 * Registers a force with the target's forcer for as long as the effect runs and withdraws it at
 * the end. Only pull and knock-back have a direction; other kinds pass a zero vector.
 */
#include "battle/effects/SkillEffectForcer.h"

#include "battle/units/Forcer.h"
#include "data/tables/CharacterCsvData.h"
#include "player/AttributeContainer.h"

REGISTER_COMPONENT(SkillEffectForcer)

Vec3 SkillEffectForcer::Force() const {
    bool isPull = forcerType == ForcerType::Pull;
    if (!isPull && forcerType != ForcerType::KnockBack)
        return {};
    // A pull draws towards the creator; a knock-back pushes away from the sender, or from the
    // creator if there is none.
    const SceneObject* from = isPull || !sender ? creator.Get() : sender.Get();
    if (!from)
        return {};
    Vec3 away = target->Position() - from->Position();
    // Both on one spot: it goes where the other one looks.
    if (Near(away, {}))
        away = {from->Rotation().Euler().y < 180 ? 1.0f : -1.0f, 0, 0};
    return away.Normalized() * (isPull ? -value : value);
}

bool SkillEffectForcer::StartDuration() {
    if (!targetAttr) {
        isFinished = true;
        return false;
    }
    // These two skip the base start and with it the test for a dead target.
    if (forcerType == ForcerType::KnockBack || forcerType == ForcerType::Pull)
        StartDurationProtected();
    else if (!SkillEffectDuration::StartDuration())
        return false;
    if (!targetAttr->forcer->AddForce(forcerType, *this, Force())) {
        // Refused by an immunity: nothing has begun, so nothing will have to end.
        isStarted = false;
        isFinished = true;
        return false;
    }
    bool isMighty =
        targetAttr->isMonster && targetAttr->csvData && int(targetAttr->csvData->rank) >= 3;
    // Monsters of rank 3 or above shake off harmful, removable control in half the time: 4 becomes
    // 2.
    if (isMighty && skillUseInfo.isHarmful && canRemove)
        remainTime *= 0.5f;
    return true;
}

void SkillEffectForcer::EndDuration() {
    if (!IsRunning())
        return;
    if (targetAttr)
        targetAttr->forcer->RemoveForce(forcerType, *this);
    SkillEffectDuration::EndDuration();
}
