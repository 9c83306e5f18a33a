#pragma once

#include "engine/ui/GridLayoutGroup.h"
#include "ui/items/PopupReward.h"

class ChapterCsvData;

// Shows what the party has gathered while the player was away; it is paid already.
class PopupOffLineReward : public PopupReward {
    COMPONENT(PopupOffLineReward, PopupReward, textTime, textGold, textChapter, gridLayoutGroup,
              buttonDetail)
    REQUIRED(textTime, textGold, textChapter, gridLayoutGroup, buttonDetail)

    static inline Ref<PopupOffLineReward> instance;
    Ref<Label> textTime, textChapter;
    Ref<Label> textGold;  // the line above the rewards
    Ref<GridLayoutGroup> gridLayoutGroup;
    Ref<Button> buttonDetail;

    void OnOffLineReward(const ChapterCsvData& chapterCsvData, float elapsedTime, double addGold,
                         const std::vector<VEKReward>& list);
    void OnClickDetail();
    void OnClickConfirm() override { OnClickClose(); }

    void OnCreated() override;

protected:
    void Arrange() override;  // gold and stones stand large above the rest
};
