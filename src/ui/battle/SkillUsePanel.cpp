/*
 * Keeps a row of selectable slots and a row of skill buttons in step with the player's choice and
 * the stage. A click marks one slot and refreshes the buttons; a changed skill slot or a new stage
 * refreshes them as well. Only a panel of type 0 listens to those two events, while the other
 * types drop their selection whenever they are enabled.
 */
#include "ui/battle/SkillUsePanel.h"

#include "battle/stage/StageSystem.h"
#include "core/present/Sparkle.h"
#include "player/User.h"
#include "ui/framework/UiSound.h"

REGISTER_COMPONENT(SkillUsePanel)

void SkillUsePanel::OnCreated() {
    // The index is captured by value, since the handler runs long after the loop has ended.
    for (size_t i = 0; i < slotButtons.size(); ++i)
        slotButtons[i]->button->eventClick.Add(this, [this, i] { OnClickSlot(int(i)); });
    SetSelectedSlot(-1);
    if (type != 0)
        return;
    User::instance->EventChangeSkillSlot.Add(this, &SkillUsePanel::OnChangeSkillSlot);
    StageSystem::instance->eventStartStage.Add(this, &SkillUsePanel::OnStartStage);
}

void SkillUsePanel::OnEnabled() {
    if (type != 0)
        SetSelectedSlot(-1);
}

// An index that matches no slot, such as -1, unmarks them all.
void SkillUsePanel::SetSelectedSlot(int idx) {
    selectedSlotIdx = idx;
    for (size_t i = 0; i < slotButtons.size(); ++i) {
        CharacterAbilityButton& slot = *slotButtons[i];
        slot.imageButton->sprite = int(i) == idx ? slot.spriteSelected : slot.spriteUnselected;
    }
}

void SkillUsePanel::OnClickSlot(int idx) {
    if (idx != -1) {
        SetSelectedSlot(idx);
        UiSound::Play(&AudioClips::abilityChangeSound);
        RefreshInfo();
    }
    UiSound::Play(&AudioClips::skillSetChangeSound);
}

void SkillUsePanel::RefreshInfo() {
    if (skillButtons.empty())
        return;
    // Hides all but the last button; i + 1 keeps the unsigned comparison from wrapping.
    for (size_t i = 0; i + 1 < skillButtons.size(); ++i)
        skillButtons[i]->SetNullSkill();
    skillButtons.back()->SetSkillForDebug(SkillButton::wholeParty, SkillButton::rollSlot);
}

void SkillUsePanel::OnChangeSkillSlot(int) {
    RefreshInfo();
    SetSelectedSlot(-1);
}

void SkillUsePanel::ShowEquipEffetAni(int idx) {
    if (type != 0)
        return;
    auto sparkle = [](Image* image, float scale, float flash) {
        if (image)
            TweenVnExtension::DOSparkle(image->object, {.scale = scale,
                                                        .targetFlashAmount = flash,
                                                        .ease = Ease::InBack,
                                                        .ignoreTimeScale = true,
                                                        .maxScale = scale});
    };
    // The index must lie within skillButtons: at() throws otherwise.
    const SkillButton& button = *skillButtons.at(size_t(idx));
    sparkle(button.icon, 1.1f, 0.9f);
    sparkle(button.imageFrame, 1, 1);
}
