// What fills the gallery's list of rewards for minutes in the game.

#include "player/User.h"
#include "ui/quests/ConnectingRewardItem.h"

// Lists the day's quest for minutes, and lets ten of them pass with each click.
class PlayTimeSample : public Component {
    COMPONENT(PlayTimeSample, Component, row, buttonPass)
    REQUIRED(row, buttonPass)

    Ref<ConnectingRewardItem> row;
    Ref<Button> buttonPass;

    void OnFirstRun() override {
        row->SetQuest(*QuestCsvData::dict.at("daily_playTime"));
        User::instance->EventChangeMyQuest.Add(row.Get(), &ConnectingRewardItem::OnChangeMyQuest);
        buttonPass->eventClick.Add(
            this, [] { User::instance->AddQuestCount(QuestMission::playTime, 10); });
    }
};
REGISTER_COMPONENT(PlayTimeSample)
