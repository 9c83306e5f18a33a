#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "ui/social/ranking/RankingRecords.h"

// A player or a guild in a ranking by damage or by time. A guild's level stands in the place of the
// name, and its members in the place of the power.
class BossRankingItem : public Component {
    COMPONENT(BossRankingItem, Component, imageRank, textRank, textName, textGuildName, textDamage,
              textPower, imageMe)
    REQUIRED(textRank, textName)

    Ref<Image> imageRank, imageMe;
    Ref<Label> textRank, textName, textGuildName, textDamage, textPower;
    int userIdx = -1, guildIdx = 0;

    void SetRanking(const BossRankingInfo& info);
    void SetRanking(const DefenseRankingInfo& info);
    void SetRanking(const GuildBattleRankingInfo& info);
    void OnClickRankingItem();

    void OnCreated() override;

private:
    template <class Record>
    void ShowPlaceAndGuild(const Record& info, bool own);
    template <class Record>
    void ShowPlayer(const Record& info, std::string score);
};
