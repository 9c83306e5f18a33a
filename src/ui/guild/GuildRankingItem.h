#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "ui/guild/GuildRankingInfo.h"

// One guild of the ranking, as a row or on the podium.
class GuildRankingItem : public Component {
    COMPONENT(GuildRankingItem, Component, imageRank, imageMark, textRank, textGuildName,
              textMasterName, textLevel, textExp, textHumanNum, imageMe)
    REQUIRED(textRank, textGuildName, textMasterName, textLevel, textExp, textHumanNum)

    Ref<Image> imageRank;  // the medal of the first three
    Ref<Image> imageMark;  // none: the mark stands before the name
    Ref<Label> textRank, textGuildName, textMasterName, textLevel, textExp, textHumanNum;
    Ref<Image> imageMe;  // marks the player's own guild
    int guildIdx = 0;

    void SetRanking(const GuildRankingInfo* info);  // none: the player has no guild
    void OnClickRankingItemGuild();

    void OnCreated() override;

private:
    void ShowMedal(int rank);
};
