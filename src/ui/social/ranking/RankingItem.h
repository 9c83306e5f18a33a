#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "ui/social/ranking/RankingRecords.h"

// A player in the ranking by power or by chapter. It fills those widgets that it has.
class RankingItem : public Component {
    COMPONENT(RankingItem, Component, imageRank, textRank, textName, textGuldName, textChapter,
              textPower, imageMe, hologram)

    Ref<Image> imageRank, imageMe;
    Ref<Label> textRank, textName, textGuldName, textChapter, textPower;
    Ref<Graphic> hologram;  // a living figure, on the village's board
    int userIdx = -1, guildIdx = 0;

    void SetRanking(const RankingInfo& info);
};
