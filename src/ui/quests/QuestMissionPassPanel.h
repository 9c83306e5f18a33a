#pragma once

#include "engine/ui/ScrollRect.h"
#include "ui/framework/PopupConfirm.h"
#include "ui/framework/widgets/NoticeObject.h"
#include "ui/framework/widgets/SlicedProgressBar.h"
#include "ui/quests/QuestMissionPassItem.h"

// The season's track of levels, which mission coins or gems open one after the other.
class QuestMissionPassPanel : public Component {
    COMPONENT(QuestMissionPassPanel, Component, buttonBuyPass, buttonGetAll, noticeGetAll,
              missionPassParent, noticeObjectChild, popupConfirmOpen, textMissionLevel,
              textMissionCoin, textComplete, imageGauge, textSeason, textDate, textMissionPassPrice,
              buttonDetail, missionScrollRect)
    REQUIRED(buttonBuyPass, buttonGetAll, missionPassParent, noticeObjectChild, textMissionLevel,
             textMissionCoin, textComplete, imageGauge, textSeason, textDate, textMissionPassPrice,
             buttonDetail, missionScrollRect)

    Ref<Button> buttonBuyPass, buttonGetAll, buttonDetail;
    Ref<SceneObject> noticeGetAll;
    Ref<SceneObject> missionPassParent;  // its first child is the pattern of a level
    Ref<NoticeObject> noticeObjectChild;
    Ref<PopupConfirm> popupConfirmOpen;
    Ref<Label> textMissionLevel, textMissionCoin, textSeason, textDate, textMissionPassPrice;
    Ref<Label> textComplete;  // in place of the coins when no level is left
    Ref<SlicedProgressBar> imageGauge;
    Ref<ScrollRect> missionScrollRect;

    void OnClickGetAll();
    void OnClickOpen();
    void OnConfirmOpen();
    void OnClickBuyPass();
    void OnClickDetail();

    void OnCreated() override;
    void OnEnabled() override;
    void OnFirstRun() override;

private:
    void MakeLevels();
    void OnChangePassSeason();
    void RefrshItemsInfo();
    void OnUpdateUserInfoInt(const std::string& key, int value);
    void ScrollToCurrent();

    std::vector<Ref<QuestMissionPassItem>> missionPassItems;
};
