/*
 * Declares a row for one team battle and the list that holds such rows, reloaded at each visit and
 * each change of day.
 */
#pragma once

#include "engine/ui/Button.h"
#include "ui/social/SocialWidgets.h"
#include "ui/social/ranking/RankingRecords.h"

// One past team battle.
class BattlePVPHistoryItem : public Component {
    COMPONENT(BattlePVPHistoryItem, Component, textRank, textResult, textPVPPoint, textType,
              textName, imageCharacter, textOtherPoint)
    REQUIRED(textRank, textResult, textPVPPoint, textType, textName, imageCharacter, textOtherPoint)

    Ref<Label> textRank, textResult, textPVPPoint, textType, textName, textOtherPoint;
    Ref<Image> imageCharacter;

    void SetHistory(const BattlePVPHistoryInfo& info);
};

// The player's team battles of today or of the day before.
class BattlePVPHistoryDay : public Visited<Component> {
    COMPONENT(BattlePVPHistoryDay, Component, itemParent, objectEmpty, buttonTodayRanking,
              buttonYesterdayRanking, spriteActivate, spriteDeactivate)
    REQUIRED(itemParent, objectEmpty, buttonTodayRanking, buttonYesterdayRanking)
    enum class DayType { Today, Yesterday };

    // Its number is sent to the server, so the order of the enumerators matters.
    DayType dayType = DayType::Today;
    Ref<SceneObject> itemParent, objectEmpty;
    Ref<Button> buttonTodayRanking, buttonYesterdayRanking;
    // Not among the required members; ShowSwitch assigns them as they are, null included.
    const Sprite *spriteActivate = nullptr, *spriteDeactivate = nullptr;

    void RefreshHistories();
    void OnClickTodayRanking();
    void OnClickYesterdayRanking();
    void SetButtonInteractable(bool value);

    void OnCreated() override;

private:
    void OnVisit() override { RefreshHistories(); }

    // Taken from itemParent at creation and filled anew by each reply, so it must not be used
    // before OnCreated.
    std::vector<Ref<BattlePVPHistoryItem>> historyItems;
};
