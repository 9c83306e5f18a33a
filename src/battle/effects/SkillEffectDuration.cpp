/*
 * Runs the life of a lasting effect: waiting, running, finished. Init resets the state and may
 * start it at once; otherwise the first StepBySystem starts it, and later steps count remainTime
 * down until EndDuration takes back the icon and the visuals. Derived kinds extend StartDuration
 * and EndDuration, and undo their own work before calling the base, since IsRunning is false
 * afterwards. A false result from StepBySystem means that the effect is over or could not start.
 */
#include "battle/effects/SkillEffectDuration.h"

#include "battle/BattleView.h"
#include "battle/skills/SectorEntity.h"
#include "battle/units/CapsuleCollider.h"
#include "battle/units/Life.h"
#include "engine/loop/Clock.h"
#include "player/AttributeContainer.h"

REGISTER_COMPONENT(SkillEffectDuration)

void SkillEffectDuration::Init(SceneObject& newCreator, SceneObject& newTarget,
                               SceneObject* newSender, const CreateInfo& createInfo) {
    SkillEffect::Init(newCreator, newTarget, newSender, createInfo);
    duplicateCount = skillUseInfo.duplicateCount;
    isStarted = isFinished = false;
    isPassive = skillUseInfo.isPassive;
    // A passive effect can't be cured away, and it starts here without waiting for a step.
    if (isPassive)
        canRemove = false;
    if (isPassive || skillUseInfo.isInstantApply)
        Start();
}

bool SkillEffectDuration::Start() {
    if (!StartDuration())
        return false;
    CreateStartEffects();
    return true;
}

// With applyDeadBody set, the base test is skipped altogether, not just its view of the dead.
bool SkillEffectDuration::CanApply(const SectorEntity& unit) const {
    return applyDeadBody || SkillEffect::CanApply(unit);
}

bool SkillEffectDuration::StepBySystem() {
    if (isFinished)
        return false;
    // The step that starts the effect takes no time off it.
    if (!isStarted)
        return Start();
    remainTime -= float(Clock::Step);
    if (remainTime > 0)
        return true;
    EndDuration();
    return false;
}

float SkillEffectDuration::FullTime() const {
    return durationTime * float(UpgradeMultiplier(durationUpgrade, skillUseInfo.applyedSkillLevel));
}

bool SkillEffectDuration::StartDuration() {
    // Marked finished as well as refused, so that later steps don't try to start it again.
    if (!target || !targetAttr || (targetAttr->life->IsDead() && !applyDeadBody)) {
        isFinished = true;
        return false;
    }
    StartDurationProtected();
    return true;
}

void SkillEffectDuration::StartDurationProtected() {
    isStarted = true;
    // The caster's bonus is fixed at the start: a time of 10 with a bonus of 0.2 runs for 12, even
    // if the caster's stats change later.
    remainTime = FullTime() * TimeBonus(skillUseInfo.isHarmful);
}

float SkillEffectDuration::TimeBonus(bool harmful) const {
    // Without a caster the time stays as it is.
    if (!creatorAttr)
        return 1;
    return 1 + float(creatorAttr->GetStatValue(harmful ? AttributeType::debuffTimeBonusRate
                                                       : AttributeType::buffTimeBonusRate));
}

// A helpful effect gets the caster's current bonus again, while a harmful one goes back to its
// plain time.
void SkillEffectDuration::ResetRemainTime() {
    remainTime = FullTime();
    if (!skillUseInfo.isHarmful)
        remainTime *= TimeBonus(false);
}

void SkillEffectDuration::EndDuration() {
    // Makes a second call harmless and skips effects that never started, which have nothing to
    // take back.
    if (!IsRunning())
        return;
    isFinished = true;
    // Uses the same icon condition and text as AddBuffIcon did in CreateStartEffects; keep the two
    // in step.
    if (!durationIcon.empty() && targetAttr)
        targetAttr->life->RemoveBuffIcon(*this, isFixedTextMeshStr ? textMeshStr : "");
    // A visual may have gone before its effect, which leaves an empty reference.
    for (const auto& effect : createdEffects)
        if (effect)
            effect->Destroy();
    createdEffects.clear();
}

void SkillEffectDuration::End() {
    EndDuration();
    // EndDuration does nothing for an effect that hasn't started; setting the flag here keeps a
    // later step from starting it.
    isFinished = true;
}

void SkillEffectDuration::CreateStartEffects() {
    // Without visuals the icon below is still shown.
    if (BattleView::fxOn) {
        createdEffects.clear();
        for (const auto& entry : durationEffectCreators) {
            if (!entry.duraitonEffectPref)
                continue;
            bool both = entry.bodyType == EffectBodyType::BothHand;
            if (both || entry.bodyType == EffectBodyType::LeftHand)
                ShowInHand(entry, 'L');
            if (both || entry.bodyType == EffectBodyType::RightHand)
                ShowInHand(entry, 'R');
            // Body types listed after Top have no place on the body itself, so nothing more is
            // created for them.
            if (int(entry.bodyType) > int(EffectBodyType::Top))
                continue;
            SceneObject& effect = Instantiate(*entry.duraitonEffectPref, target);
            effect.SetLocalPosition(entry.effectOffSet +
                                    GetDurationEffectBodyPos(entry.bodyType, *target));
            // Whatever is kept in this list is destroyed by EndDuration.
            createdEffects.push_back(&effect);
        }
    }
    if (!durationIcon.empty())
        targetAttr->life->AddBuffIcon(*this, durationIcon, isFixedTextMeshStr ? textMeshStr : "");
}

void SkillEffectDuration::ShowInHand(const DurationEffetCreator& entry, char side) {
    // Only bodies with such a skeleton have hands to hold it.
    std::string arm = std::string("J_Bip_") + side;
    std::string path = "Root/J_Bip_C_Hips/J_Bip_C_Spine/J_Bip_C_Chest/J_Bip_C_UpperChest/" + arm +
                       "_Shoulder/" + arm + "_UpperArm/" + arm + "_LowerArm/" + arm + "_Hand";
    // The first child with such a hand gets the effect; if there is none, nothing is shown.
    for (SceneObject* body : target->Children())
        if (SceneObject* hand = body->Find(path)) {
            SceneObject& effect = Instantiate(*entry.duraitonEffectPref, hand);
            // The offset is added to the template's own local position, while effects on the body
            // have theirs replaced.
            effect.SetLocalPosition(effect.LocalPosition() + entry.effectOffSet);
            createdEffects.push_back(&effect);
            return;
        }
}

SceneObject* SkillEffectDuration::FindRunning(const SceneObject& unit, const SceneObject& pref) {
    std::string_view name = pref.name;
    // The 7 is the length of "(Clone)". The size test keeps longer names out: "Burn" finds
    // "Burn(Clone)" with 11 characters but not "Burning(Clone)" with 14.
    for (SceneObject* child : unit.Children())
        if (child->name.size() == name.size() + 7 && child->name.starts_with(name) &&
            child->name.ends_with("(Clone)"))
            return child;
    return nullptr;
}

// Center and Top are measured from the capsule's height, 1 and 2 for a height of 2; other types,
// or a body without a capsule, give the origin.
Vec3 SkillEffectDuration::GetDurationEffectBodyPos(EffectBodyType bodyType,
                                                   const SceneObject& body) {
    auto* capsule = body.GetComponent<CapsuleCollider>();
    if (!capsule)
        return {};
    if (bodyType == EffectBodyType::Center)
        return {0, capsule->height / 2, 0};
    if (bodyType == EffectBodyType::Top)
        return {0, capsule->height, 0};
    return {};
}

std::vector<std::string> SkillEffectDuration::GetFormatedDesc(int level) const {
    // Only a time that grows with the level is worked out for that level and coloured.
    if (durationUpgrade == UpgradeType::none)
        return {GetDescStr(durationTime)};
    return {ColoredDesc(durationTime * UpgradeMultiplier(durationUpgrade, level))};
}
