#pragma once

#include <vector>

#include "ui/battle/SkillButton.h"
#include "ui/heroes/CharacterAbilityButton.h"

class ChapterCsvData;

// The skills that the player uses by hand. In the battle that is the party's roll alone: the last
// of its buttons.
class SkillUsePanel : public Component {
    COMPONENT(SkillUsePanel, Component, type, slotButtons, skillButtons)

    int type = 0;  // 0: the battle's own; others lie in another screen
    std::vector<Ref<CharacterAbilityButton>> slotButtons;
    std::vector<Ref<SkillButton>> skillButtons;
    int selectedSlotIdx = -1;

    void SetSelectedSlot(int idx);
    void OnClickSlot(int idx);
    void RefreshInfo();
    void OnChangeSkillSlot(int idx);

    void OnCreated() override;
    void OnEnabled() override;

    // --- no caller in the game yet
    void ShowEquipEffetAni(int idx);  // that skill button lights up; in the battle only

private:
    void OnStartStage(const ChapterCsvData& chapter) { RefreshInfo(); }
};
