#pragma once

#include "app/net/NetworkGround.h"
#include "battle/stage/StageSystem.h"
#include "data/tables/ChapterCsvData.h"
#include "ui/battle/PopupBattleResult.h"
#include "ui/battle/PopupBattleStart.h"
#include "ui/battle/PopupBattleSweep.h"
#include "ui/navigation/GotoUtil.h"

// A strong party to whom every dungeon is open. The fight stands still until a test lets it run.
class DungeonGround : public NetworkGround {
protected:
    DungeonGround() : NetworkGround("dungeons") {}

    PopupBattleStart& Start() { return Get<PopupBattleStart>("Popups/PopupBattleStart"); }
    PopupBattleSweep& Sweep() { return Get<PopupBattleSweep>("Popups/PopupBattleSweep"); }
    PopupBattleResult& Result() { return Get<PopupBattleResult>("Popups/PopupBattleResult"); }
    static std::string Place() { return Stage().currentChapterData->uniqueId; }

    // Presses a button once its screen has come in, and lets a request be answered.
    void Push(const Ref<Button>& button) {
        Run(0.3);
        Rect box = button->object->rect->WorldBox();
        TapAt(box.Min() + box.Size() * .5f);
        Run(0.2);
    }
    static void Enter(const std::string& dungeon, int level) {
        Stage().TeleportByUI(*ChapterCsvData::dict.at(dungeon), level);
        Run(0.8);
    }
    void FightToTheResult() {
        Clock::SetFactor("test", 1);
        for (int second = 0; second < 600 && Result().IsHidden(); ++second)
            Run(1);
        Clock::SetFactor("test", 0);
        ASSERT_FALSE(Result().IsHidden());
    }
};
