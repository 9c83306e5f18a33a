#pragma once

#include "player/HotTimeInfo.h"
#include "ui/items/Item.h"

// One hot time: its dates, its hours, and its rewards or what drops twice as often.
class HotTimeItem : public Component {
    COMPONENT(HotTimeItem, Component, textDate, textTime, textTime2, textTimeForWeek, textLocalTime,
              textLocalTime2, items, items2, textBuff, textBuffs, textBuffs2, objectTodayBuff,
              titleRewards, titleBuffs, windows, firstWindow, secondWindow, weekTable)
    REQUIRED(textDate, textTime, textTime2, textLocalTime, textLocalTime2, textBuffs, textBuffs2,
             titleRewards, titleBuffs, windows, firstWindow, secondWindow, weekTable)

    // The parent of each time names its zone, and hides where the player's clock shows the same.
    Ref<Label> textDate, textTime, textTime2, textTimeForWeek;
    Ref<Label> textLocalTime, textLocalTime2;  // the same hours on the player's clock
    std::vector<Ref<Item>> items, items2;
    // For Monday, Wednesday and Friday; Tuesday, Thursday and Saturday; Sunday.
    std::vector<Ref<Label>> textBuff;
    std::vector<Ref<SceneObject>> objectTodayBuff;
    Ref<Label> textBuffs, textBuffs2;  // today's, in the two windows
    Ref<SceneObject> titleRewards, titleBuffs;
    Ref<SceneObject> windows, firstWindow, secondWindow;
    Ref<SceneObject> weekTable;  // instead of the windows

    void SetHotTimeInfo(const HotTimeInfo* hotTimeInfo);  // none hides it
    static std::string GetBuffStr(const HotTimeInfo::Buffs& set);
    static std::string GetLocalBattleNameStr(const std::string& uniqueId);

    // --- no caller in the game yet
    void SetHotTimeBuffInfo(const HotTimeInfo& info);  // only dates and first window

private:
    void ShowTimes(const HotTimeInfo& info, DateTimeOffset lastMoment);
    void ShowBuffs(const HotTimeInfo& info);
};
