/*
 * Lets the player choose with a slider how many boxes of one kind to open, then opens them once
 * the server has answered. Confirming runs the caller's callback and sends a request; its answer
 * runs the batch of GetBoxRewardStart, GetBoxReward and GetBoxRewardEnd in that order. The three
 * share rewardsForPopup, which collects the merged rewards until the last step shows them and
 * saves the player's record.
 */
#include "ui/shop/PopupTreasureBox.h"

#include "data/GameConst.h"
#include "data/tables/TreasureBoxCsvData.h"
#include "net/GameSaveDataManager.h"
#include "player/AttributeContainer.h"
#include "player/User.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/RankHelper.h"
#include "ui/framework/ServerRequest.h"
#include "ui/items/PopupReward.h"
#include "ui/shop/BoxDraw.h"
#include "ui/shop/ShopRules.h"
#include "ui/shop/ShopWidgets.h"

REGISTER_COMPONENT(PopupTreasureBox)

void PopupTreasureBox::OnCreated() {
    sliderCount->eventValueChanged.Add(this, &PopupTreasureBox::OnChangeCount);
}

void PopupTreasureBox::SetItemAndPrice(const EquipmentCsvData& row, int _maxCount,
                                       const Sprite* spritePriceIcon, bool _useCloseConfirm,
                                       std::function<void()> _confirmFunc) {
    csvData = &row;
    item->SetEquipmentCsvData(&row, 0);
    maxCount = _maxCount;
    // The slider is set silently and OnChangeCount called by hand, so count and labels are renewed
    // even if the slider did not move. maxCount must be set before, as the count is worked out
    // from it.
    sliderCount->SetSilently(1);
    sliderCount->interactable = maxCount > 1;
    OnChangeCount(1);
    textName->text = row.name;
    textDesc->text = TreasureBoxCsvData::list.at(row.tempIdx)->desc;
    // The cast turns a negative index into a huge one, so a single comparison rules out both ends.
    bool ranked = size_t(row.tempIdx) < GameConst::SubRankStrs.size();
    ShopWidgets::SetShown(textPriceSubRank, ranked);
    if (ranked) {
        textPriceSubRank->text = std::string(GameConst::SubRankStrs[row.tempIdx]);
        textPriceSubRank->color = RankHelper::GetColor(GameConst::SubRankRanks[row.tempIdx]);
    }
    imagePriceIcon->sprite = spritePriceIcon;
    confirmFunc = std::move(_confirmFunc);
    SetOn(_useCloseConfirm);
}

void PopupTreasureBox::OnChangeCount(float value) {
    count = ShopRules::CountAt(value, maxCount);
    ShopWidgets::SetShown(item->textCount, true);
    item->textCount->text = ShopWidgets::Amount(count);
    // Boxes are paid for with themselves, so the price equals the count.
    textPrice->text = ShopWidgets::Amount(count);
    textPriceTitle->text = Format(LC("사용 {0}개"), count);
}

void PopupTreasureBox::OnClickConfirm() {
    // The member is emptied before the call, so the callback runs once at most. It does not wait
    // for the server's answer.
    if (auto callback = std::exchange(confirmFunc, nullptr))
        callback();
    ServerRequest request{.action = "/checkUpdate",
                          .allow = [this](bool value) { SetButtonsInteractable(value); },
                          .refused = ServerRequest::SayNothing,
                          .failed = ServerRequest::Logs("상자 열기 실패.")};
    // Row and count are captured by value, because the popup may be set to other boxes before the
    // answer arrives.
    request.show = [this, row = csvData, boxes = count](const Json&) {
        GetBoxRewardStart();
        GetBoxReward(*row, boxes);
        GetBoxRewardEnd(boxes);
        // It may ask about other boxes by now.
        if (!dontClose && csvData == row)
            SetOff(false);
    };
    request.Send(this);
}

void PopupTreasureBox::SetOff(bool _useCloseConfirm) {
    BaseFrame::SetOff(_useCloseConfirm);
    confirmFunc = nullptr;
}

void PopupTreasureBox::GetBoxReward(const EquipmentCsvData& row, int boxes) {
    User& user = *User::instance;
    // The stock may have shrunk since the question: with 10 asked for and 7 left, 7 are opened and
    // 7 taken away below.
    boxes = std::min(boxes, user.GetNonEquipableEquipmentCount(row.uniqueId));
    double goldUp =
        user.attrList.empty() ? 0 : user.attrList[0]->GetStatValue(AttributeType::goldUp);
    const TreasureBoxCsvData& box = *TreasureBoxCsvData::list.at(row.tempIdx);
    for (VEKReward& reward : BoxDraw::Open(box, row.tempIdx, boxes, goldUp)) {
        user.GetReward(reward, {.eventName = "상자",
                                .type = "상자",
                                .cause = "상자 사용",
                                .detail = row.name,
                                .level = row.tempIdx});
        BoxDraw::Merge(rewardsForPopup, reward);
    }
    user.PickEquipment(row, -boxes);
}

void PopupTreasureBox::GetBoxRewardEnd(int boxes) {
    PopupReward::instance->SetRewards(rewardsForPopup, "", Format(LC("보상 획득 {0}회"), boxes));
    GameSaveDataManager::instance->SaveToServerNow(false);
}
