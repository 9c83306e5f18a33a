/*
 * Shows the rewards of a rest and sets those of money apart from the others. OnOffLineReward picks
 * a grid by the length of the list, fills the slots and marks what was sold. Arrange then takes
 * the money slots out of the grid and puts them larger above it. It reads the column count and
 * spacing of the grid and the active slots, so those have to be set before it runs.
 */
#include "ui/quests/PopupOffLineReward.h"

#include <algorithm>
#include <array>

#include "data/tables/ChapterCsvData.h"
#include "data/text/TimeHelper.h"
#include "engine/ui/LayoutElement.h"
#include "player/SoldPiece.h"
#include "player/User.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/PopupSimpleConfirm.h"
#include "ui/guide/GuideManager.h"
#include "ui/items/CoinFlight.h"

REGISTER_COMPONENT(PopupOffLineReward)

void PopupOffLineReward::OnCreated() {
    instance = this;
    CollectSlots();
    User::instance->EventOffLineReward.Add(this, &PopupOffLineReward::OnOffLineReward);
    buttonDetail->eventClick.Add(this, &PopupOffLineReward::OnClickDetail);
}

void PopupOffLineReward::OnOffLineReward(const ChapterCsvData& chapterCsvData, float elapsedTime,
                                         double, const std::vector<VEKReward>& list) {
    if (GuideManager::instance && GuideManager::instance->IsIng())
        return;
    textChapter->text = chapterCsvData.name;
    textTime->text = TimeHelper::GetTimeString(int(elapsedTime));
    textGold->object->rect->SetAnchoredPosition({0, list.empty() ? 0.f : 171.f});
    // The list is counted before sales and merging, so 31 entries get the dense grid even if fewer
    // slots are filled in the end.
    const bool many = list.size() > 30;
    gridLayoutGroup->constraintCount = many ? 13 : 10;
    // Spacing and padding are set anew for each showing, as Arrange may have tightened them the
    // last time.
    gridLayoutGroup->spacing = many ? Vec2{-36, -34} : Vec2{-16, -12};
    gridLayoutGroup->padding.top = many ? 40 : 34;
    for (Item* slot : rewardItems)
        slot->object->SetLocalScale(many ? Vec3{.85f, .85f, 1} : Vec3{1, 1, 1});
    const std::vector<VEKReward> shown = MergeRewards(WithSales(list));
    SetRewards(shown);
    // Slot i holds shown[i]. The slots past the end are switched off here as well, or a mark from
    // an earlier showing would stay.
    for (size_t i = 0; i < rewardItems.size(); ++i)
        rewardItems[i]->object->Find("Sold")->SetActive(i < shown.size() &&
                                                        SoldPiece::Is(shown[i]));
}

void PopupOffLineReward::Arrange() {
    std::vector<Item*> money;
    int others = 0;
    for (Item* slot : rewardItems) {
        bool isMoney = slot->object->ActiveSelf() && slot->vekReward &&
                       CoinFlight::IsCounted(slot->vekReward->type);
        // Written for both cases, since a slot that held money before may now hold something else
        // and has to return to the grid.
        slot->GetComponent<LayoutElement>()->ignoreLayout = isMoney;
        slot->imgInnerGroup->object->SetLocalScale({1, 1, 1});
        if (isMoney)
            money.push_back(slot);
        else
            others += slot->object->ActiveSelf();
    }
    // The more rows of others, the scarcer the room.
    constexpr std::array scales{2.4f, 1.9f, 1.5f, 1.1f, .8f};
    int columns = gridLayoutGroup->constraintCount;
    // Rounded up: 23 others in 10 columns make 3 rows. The cap of 4 keeps the index inside the
    // five scales, and no others at all gives row 0 and the largest scale.
    int rows = std::min((others + columns - 1) / columns, 4);
    float scale = scales[size_t(rows)];
    float side = 84 * scale, gap = rows > 1 ? 40 : 52;
    // One row has scale 1.9, so a side of 159.6 and a gap of 52 push the grid down by 211.6.
    float above = money.empty() || others == 0 ? 0 : side + gap;
    rewardItemParent->rect->SetOffsetMax({0, -above});
    if (!money.empty() && rows == 1)
        gridLayoutGroup->padding.top = 0;
    if (!money.empty() && rows > 2) {
        gridLayoutGroup->padding.top = 0;
        // Takes the tighter of the two: at 3 rows -12 becomes -18 but -34 stays, at 4 rows both
        // become -38.
        gridLayoutGroup->spacing.y = std::min(gridLayoutGroup->spacing.y, rows > 3 ? -38.f : -18.f);
    }
    // Measured from the top edge of the parent, which was just lowered: the money stands above
    // that edge, or in the middle of the parent if it is alone.
    float middle = others == 0 ? -rewardItemParent->rect->Size().y / 2 : side / 2;
    for (size_t i = 0; i < money.size(); ++i) {
        RectTransform& place = *money[i]->object->rect;
        place.SetAnchors({.5f, 1}, {.5f, 1});
        place.SetSizeDelta({110, 110});
        place.SetPivot({.5f, .5f});
        // Centred around 0: three slots stand at -1, 0 and 1 steps, two at -.5 and .5.
        place.SetAnchoredPosition({(float(i) - float(money.size() - 1) / 2) * side * 1.3f, middle});
        money[i]->imgInnerGroup->object->SetLocalScale({scale, scale, 1});
    }
}

void PopupOffLineReward::OnClickDetail() {
    PopupSimpleConfirm::instance->SetTitleAndDesc(
        LC("휴식 보상 정보"),
        LC("휴식 보상은 최대 12시간까지만 적용됩니다.\n접속 종료한 챕터의 보상을 지급합니다. (단, "
           "클리어 조건 필요)\n접속 종료한 곳이 클리어하지 못한 경우\n최고 클리어 챕터로 "
           "지급합니다.\n내 최강5인 Brannic의 전투력에 따라 보상이 달라집니다.(상한값 존재)"),
        false, {}, {660, 440}, TextAlign::left);
}
