#pragma once

#include "ui/battle/BattleEntryItem.h"

class BaseFrame;
class PopupBattleStart;

// The door of one dungeon: how far the player has come, how many tickets are left, and the way in.
class DungeonItem : public BattleEntryItem {
    COMPONENT(DungeonItem, BattleEntryItem, buttonMain, textNum, textNeedChapterNum,
              textMemoryMarbles, needChapterNum, popupBattleStart, frame)
    REQUIRED(buttonMain, textNum, textNeedChapterNum)

    Ref<Button> buttonMain;
    Ref<Label> textNum;
    Ref<Label> textNeedChapterNum;  // its parent veils the door
    Ref<Label> textMemoryMarbles;
    int needChapterNum = 0;
    Ref<PopupBattleStart> popupBattleStart;
    Ref<BaseFrame> frame;  // a screen of the mode's own, which opens instead and takes no ticket

    void RefreshInfo() override;
    void OnClickStart();

    void OnCreated() override;

private:
    void ShowMarbles(const std::string& key, int value);
};
