/*
 * Declares an effect that hooks one event of a skill for as long as it runs and turns it into a
 * creation.
 */
#pragma once

#include "battle/effects/SkillEffectEvent.h"

class Skill;
class SkillEffectCharacterInstant;
class SkillEffectDamage;

// Reacts to what one skill of its target does.
class SkillEffectSkillEvent : public SkillEffectEvent {
    COMPONENT(SkillEffectSkillEvent, SkillEffectEvent, skillName, type)
    ENUM_MEMBER(Type, Start, End, Cancel, ApplyInstantEffect, Kill, Use)

    std::string skillName;
    Type type = Type::Start;

    std::string GetDescription(int rank) const override { return DescribeCreateRate(rank); }
    bool StartDuration() override;
    void EndDuration() override;

private:
    void OnSkill(Skill& used);
    // The extra flag is ignored, so every reported cancel is handled like a start or an end.
    void OnCancel(Skill& used, bool) { OnSkill(used); }
    void OnEffect(Skill&, SkillEffectCharacterInstant& effect);
    void OnKill(Skill&, SkillEffectDamage& effect);
    void Listen(bool on);

    // Found once at the start, so that EndDuration unhooks from the very skill that was hooked.
    Ref<Skill> skill;
};
