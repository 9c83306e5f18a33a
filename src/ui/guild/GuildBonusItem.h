#pragma once

#include "data/tables/GuildBonusCsvData.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "ui/framework/widgets/SlicedProgressBar.h"

// One bonus of a guild. A vote, for a guild coin, lends it to the voter for a minute; with enough
// votes the whole guild keeps it. Without a vote button it only describes the bonus.
class GuildBonusItem : public Component {
    COMPONENT(GuildBonusItem, Component, textLevel, textBonus, textVoteBonus, textVoteBonusTime,
              textVoteCount, imageVoteGauge, objectLock, objectApplyed, buttonVote)
    REQUIRED(textLevel, textBonus, objectLock, objectApplyed)

    Ref<Label> textLevel, textBonus, textVoteBonus, textVoteBonusTime, textVoteCount;
    Ref<SlicedProgressBar> imageVoteGauge;
    Ref<SceneObject> objectLock, objectApplyed;
    Ref<Button> buttonVote;
    const GuildBonusCsvData* csvData = nullptr;
    std::string dateKey;  // of the end of the player's own votes, among the record's dates

    void SetCsvData(const GuildBonusCsvData& row);
    void RefreshVoteBonus();
    void RefreshBuffTime();
    void SetButtonsInteractable(bool value);
    void OnClickVote();
    void Vote(int count);

    void OnCreated() override;
    void OnFrame() override;

private:
    void Refresh();
    int Votes() const;
    std::string Effect() const;
};
