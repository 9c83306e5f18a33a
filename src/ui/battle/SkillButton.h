#pragma once

#include <string>

#include "engine/loop/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

class Skill;
class SkillCsvData;
struct PointerEvent;

// Uses a skill by the player's hand: that of one hero, or the roll of the whole party. It shows how
// long the skill cools down and how many uses are left.
class SkillButton : public Component {
    COMPONENT(SkillButton, Component, icon, imageFrame, spriteFrameNormal, button,
              gaugeRemainCoolTime, textRemainCoolTime, textStack, spriteOn, spriteOff)
    REQUIRED(icon, button)
    static constexpr int wholeParty = -1;
    static constexpr int rollSlot = 3;

    Ref<Image> icon;
    Ref<Image> imageFrame;  // around the icon; optional
    const Sprite* spriteFrameNormal = nullptr;
    Ref<Button> button;
    Ref<Image> gaugeRemainCoolTime;
    Ref<Label> textRemainCoolTime;  // none: it shows no cooldown at all
    Ref<Label> textStack;
    const Sprite* spriteOn = nullptr;
    const Sprite* spriteOff = nullptr;      // no use left
    const SkillCsvData* csvData = nullptr;  // set by screens that show a skill of the table
    int characterIdx = wholeParty;          // place in the party
    int skillIdx = rollSlot;

    void OnPointerClick(PointerEvent& event);
    Skill* GetSkill() const;  // null for the whole party
    void SetSkillForDebug(int character, int skill);
    void SetNullSkill() { object->SetActive(false); }

    struct Look {
        float gauge = 0;      // of the cooldown; hidden at 0
        std::string seconds;  // left, while nothing can be used
        std::string stack;    // "1/2"
        bool usable = true;
        bool operator==(const Look&) const = default;
    };
    static Look GetLook(float remainCoolTime, float coolTime, int remainStack, int maxStack);

    void OnCreated() override;
    void OnFrame() override;

    // --- no caller in the game yet
    void SetSkill(const std::string& uniqueId, int idx);  // an empty id leaves a bare frame
    // The frame lights up and goes out again; only with `csvData`.
    void ShowButtonDownEffect();
    void ShowButtonUpEffect();

private:
    void HideCoolTime();
    Skill* ShownSkill() const;

    Tween _buttonDownEffectTween, _buttonUpEffectTween;
};
