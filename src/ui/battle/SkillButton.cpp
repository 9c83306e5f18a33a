/*
 * Turns a click into the use of a skill, and shows that skill's cooldown, remaining uses and icon.
 * The pair characterIdx and skillIdx names the skill; it is looked up through BattleContext on
 * every click and frame instead of being kept, so a change of party or leader needs no update
 * here. GetLook works out the display from plain numbers, and OnFrame copies the result to the
 * widgets. The press and release effects stand apart from this and need both csvData and a frame.
 */
#include "ui/battle/SkillButton.h"

#include "battle/skills/Skill.h"
#include "battle/units/BattleContext.h"
#include "battle/units/CharacterIconSystem.h"
#include "battle/units/Forcer.h"
#include "battle/units/InputSystem.h"
#include "battle/units/Life.h"
#include "battle/units/SkillUser.h"
#include "core/present/EffectProperties.h"
#include "core/present/Sparkle.h"
#include "engine/text/Format.h"
#include "player/AttributeContainer.h"
#include "ui/framework/widgets/PointerEventDetector.h"

REGISTER_COMPONENT(SkillButton)

namespace {
// Null for a place outside the party, and that includes wholeParty (-1), so callers check only the
// result.
AttributeContainer* HeroAt(int place) {
    const auto& party = BattleContext::Get().battleCharacters[0];
    return place >= 0 && place < int(party.size()) ? party[size_t(place)].Get() : nullptr;
}

void Show(Component* part, bool shown) {
    if (part)
        part->object->SetActive(shown);
}

// An empty text hides the label and leaves its old words in it; they are replaced before it is
// shown again.
void Write(Label* label, const std::string& text) {
    Show(label, !text.empty());
    if (label && !text.empty())
        label->text = text;
}
}  // namespace

void SkillButton::OnCreated() {
    if (auto* detector = button->GetComponent<PointerEventDetector>())
        detector->onPointerClick.Add(this, &SkillButton::OnPointerClick);
}

void SkillButton::OnPointerClick(PointerEvent&) {
    // The roll belongs to no single hero, so it goes to the input system before the checks below
    // for death and for forces that forbid moving.
    if (characterIdx == wholeParty) {
        if (InputSystem* input = InputSystem::instance)
            input->RollParty();
        return;
    }
    AttributeContainer* hero = HeroAt(characterIdx);
    if (!hero || hero->life->died || hero->forcer->IsAppliedCantMoveForce())
        return;
    // A skill with a randomLevel below 1 ignores the click.
    if (Skill* skill = GetSkill(); skill && skill->randomLevel >= 1)
        hero->skillUser->UseSkillByInput(skillIdx, true, false);
}

Skill* SkillButton::GetSkill() const {
    AttributeContainer* hero = HeroAt(characterIdx);
    return hero && hero->skillUser ? hero->skillUser->skillContainer.At(skillIdx) : nullptr;
}

void SkillButton::SetSkillForDebug(int character, int skill) {
    characterIdx = character;
    skillIdx = skill;
    // For the whole party only the indices change and the cooldown is hidden: icon, sprites and
    // visibility stay as they were.
    if (character >= 0) {
        AttributeContainer* hero = HeroAt(character);
        object->SetActive(hero != nullptr);
        if (hero)
            icon->sprite = spriteOn = spriteOff =
                CharacterIconSystem::GetChracterIcon(hero->Name());
    }
    HideCoolTime();
}

void SkillButton::HideCoolTime() {
    if (textRemainCoolTime) {
        Show(textRemainCoolTime, false);
        Show(gaugeRemainCoolTime, false);
    }
}

void SkillButton::SetSkill(const std::string& uniqueId, int idx) {
    skillIdx = idx;
    if (!uniqueId.empty())
        return;
    // Without csvData both frame effects return at once.
    csvData = nullptr;
    Show(icon, false);
    Show(textStack, false);
    HideCoolTime();
    spriteFrameNormal = CharacterIconSystem::GetRankCharacterFrame(1);  // the lowest rank
    if (imageFrame)
        imageFrame->sprite = spriteFrameNormal;
}

void SkillButton::ShowButtonDownEffect() {
    if (!csvData || !imageFrame)
        return;
    // Ends an earlier flash first, so that quick presses don't run two tweens on one frame.
    _buttonDownEffectTween.Kill(true);
    _buttonDownEffectTween = TweenVnExtension::DOFlashColor(imageFrame.Get(), 1, Color(), 0.1f)
                                 .Link(imageFrame->object, TweenLink::completeOnDisable);
}

void SkillButton::ShowButtonUpEffect() {
    if (!csvData || !imageFrame)
        return;
    // A tap shorter than the press effect must not leave the frame lit.
    _buttonDownEffectTween.Kill(true);
    _buttonUpEffectTween.Kill(true);
    _buttonUpEffectTween = TweenVnExtension::DOSparkle(imageFrame->object, {.scale = 1,
                                                                            .ease = Ease::InBack,
                                                                            .ignoreTimeScale = true,
                                                                            .maxScale = 1,
                                                                            .noPowerSaving = true});
}

// The party's roll is that of its leader, whoever leads.
Skill* SkillButton::ShownSkill() const {
    if (characterIdx != wholeParty)
        return GetSkill();
    AttributeContainer* leader = BattleContext::Get().leaderCharacter;
    return leader && leader->skillUser ? leader->skillUser->skillContainer.At(skillIdx) : nullptr;
}

// With 3 of 12 seconds to go and 1 of 2 uses left, the gauge is 0.25 and the stack reads "1/2",
// but no seconds appear since a use is left. With 0 uses left the stack text is empty and the
// seconds appear. A cooldown without a known length fills the gauge, which also avoids a division
// by zero.
SkillButton::Look SkillButton::GetLook(float remainCoolTime, float coolTime, int remainStack,
                                       int maxStack) {
    Look look;
    if (remainCoolTime > 0)
        look.gauge = coolTime > 0 ? remainCoolTime / coolTime : 1;
    look.usable = remainStack >= 1;
    if (look.usable && maxStack >= 2)
        look.stack = Format("{0}/{1}", remainStack, maxStack);
    if (!look.usable && remainCoolTime > 0)
        look.seconds = Format("{0:N0}", int(remainCoolTime) + 0.5);
    return look;
}

void SkillButton::OnFrame() {
    // Without the cooldown label nothing below runs, so the gauge, the stack and the icon's sprite
    // are left alone too.
    const Skill* skill = textRemainCoolTime ? ShownSkill() : nullptr;
    if (!skill)
        return;
    Look look =
        GetLook(skill->remainCoolTime, skill->coolTime, skill->remainStack, skill->maxStack);
    Show(gaugeRemainCoolTime, look.gauge > 0);
    if (gaugeRemainCoolTime)
        gaugeRemainCoolTime->fillAmount = look.gauge;
    Write(textRemainCoolTime, look.seconds);
    Write(textStack, look.stack);
    icon->sprite = look.usable ? spriteOn : spriteOff;
}
