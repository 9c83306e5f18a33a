#include "ui/battle/ButtonOrganizeTeam.h"

#include "battle/stage/StageSystem.h"
#include "data/tables/ChapterCsvData.h"
#include "ui/battle/PopupBattleStart.h"
#include "ui/battle/TeleportPanel.h"

REGISTER_COMPONENT(ButtonOrganizeTeam)

void ButtonOrganizeTeam::OnClickButton() {
    const StageSystem& stage = *StageSystem::instance;
    const ChapterCsvData& row = *stage.currentChapterData;
    BattleType type = row.GetBattleType();
    if (type != BattleType::chapter) {
        dungeonFrame->SetOn(false);
        popupBattleStart->SetBattleInfo(type, stage.battleNum - 1);
    } else {
        chapterFrame->SetOn(false);
        // In the village nobody fights: a stage has to be chosen first.
        if (!row.IsChapterField())
            return;
        teleportPanel->GotoUI(row.chapter, row.num);
        popupBattleStart->SetBattleInfo(type, row.chapterNum);
    }
    popupBattleStart->OnClickTeam();
}
