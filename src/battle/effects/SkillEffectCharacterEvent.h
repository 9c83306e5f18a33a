#pragma once

#include "battle/effects/CharacterEvent.h"
#include "battle/effects/SkillEffectEvent.h"

class Life;
class Skill;

// Reacts to something that happens to its target: strikes back, heals on a hit, grows with a kill.
class SkillEffectCharacterEvent : public SkillEffectEvent {
    COMPONENT(SkillEffectCharacterEvent, SkillEffectEvent, characterEvent, useSkillType,
              applyValueRateFromDuplicateCount)
    // A bit for each kind of skill. What equipment does counts as both passive and unique.
    ENUM_MEMBER(UseSkillType, Basic = 1, Special = 2, BasicSpecial = 3, Passive = 4, Unique = 8,
                Equipment = 12, PassiveUnique = 12, PassiveUniqueEquipment = 12, All = 15)

    CharacterEvent characterEvent = CharacterEvent::Kill;
    UseSkillType useSkillType = UseSkillType::All;  // whose blows and heals it answers
    bool applyValueRateFromDuplicateCount = false;  // a stack of three answers as strongly as three

    std::string GetDescription(int rank) const override { return DescribeCreateRate(rank); }
    bool StartDuration() override;
    void EndDuration() override;

private:
    double CreatedValueRate() const override {
        return applyValueRateFromDuplicateCount ? duplicateCount : 1;
    }
    bool Answers(SkillType type) const;
    void OnUse(SceneObject* own, SceneObject* other, SkillUseInfo& use);
    void OnKill(Life& dead);
    void OnKilled(Life&, SceneObject* killer);
    void OnUseSkill(SceneObject* user, SceneObject* other, Skill& skill);
    void OnUseBasic(SceneObject* user, SceneObject* other);
    void OnRegenLife(SceneObject* unit);
    void React(SceneObject* newTarget, SceneObject* newSender, SceneObject* at,
               const std::string& eventSkillName = "");
    void Listen(bool on);
};
