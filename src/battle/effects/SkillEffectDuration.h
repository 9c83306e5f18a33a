#pragma once

#include "battle/effects/SkillEffect.h"
#include "battle/units/EffectCreator.h"

// A visual effect that an effect puts on its target while it lasts.
struct DurationEffetCreator {
    FIELDS(DurationEffetCreator, duraitonEffectPref, effectOffSet, bodyType)

    Ref<SceneObject> duraitonEffectPref;
    Vec3 effectOffSet;
    EffectBodyType bodyType = EffectBodyType::Bottom;
};

// An effect that lasts. It starts once and ends once; applied again it is refreshed and stacked.
class SkillEffectDuration : public SkillEffect {
    COMPONENT(SkillEffectDuration, SkillEffect, durationTime, durationUpgrade, canRemove,
              durationEffectCreators, durationIcon, textMeshStr, isFixedTextMeshStr, duplicateType,
              applyDeadBody)
    // What a stack does to a change of stats.
    ENUM_MEMBER(DuplicateType, Add, Multiply)

    float durationTime = 0;
    UpgradeType durationUpgrade = UpgradeType::none;
    bool canRemove = true;  // cures may end it
    int duplicateCount = 1;
    std::vector<DurationEffetCreator> durationEffectCreators;
    std::string durationIcon;  // sprite beside the life bar
    std::string textMeshStr;
    bool isFixedTextMeshStr = false;  // shows the text with the icon
    DuplicateType duplicateType = DuplicateType::Add;
    bool applyDeadBody = false;

    std::vector<Ref<SceneObject>> createdEffects;
    float remainTime = 0;
    bool isStarted = false;
    bool isFinished = false;
    bool isPassive = false;

    void Init(SceneObject& newCreator, SceneObject& newTarget, SceneObject* newSender,
              const CreateInfo& createInfo) override;
    bool StepBySystem() override;
    bool CanApply(const SectorEntity& unit) const override;
    std::vector<std::string> GetFormatedDesc(int level) const override;
    virtual void SetDuplicateCount(int count) { duplicateCount = count; }
    // False when it cannot start; then it is finished.
    virtual bool StartDuration();
    virtual void CreateStartEffects();
    // Kinds that do more take their own work back first.
    virtual void EndDuration();

    // Ends it from outside, whether it has started or not.
    void End();
    bool IsRunning() const { return isStarted && !isFinished; }
    void ResetRemainTime();
    float GetRemainTime() const { return remainTime; }
    void SetRemainTime(float time) { remainTime = time; }

    // A running effect of a template on a unit: the child that bears its copies' name.
    static SceneObject* FindRunning(const SceneObject& unit, const SceneObject& pref);
    static Vec3 GetDurationEffectBodyPos(EffectBodyType bodyType, const SceneObject& body);

protected:
    void StartDurationProtected();

private:
    bool Start();
    float FullTime() const;
    float TimeBonus(bool harmful) const;  // from the caster
    void ShowInHand(const DurationEffetCreator& entry, char side);
};
