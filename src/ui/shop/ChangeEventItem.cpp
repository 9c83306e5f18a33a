/*
 * Shows one exchange offer and pays it out for event coins. SetCsvData gives it its row; a click
 * goes through OnClickGet, which checks the limits, and GetFunc, which asks the player, to
 * ChangeByEventCoin, which takes the coins, gives the reward and saves. Dot, count and sold-out
 * state are recomputed from the player's data after an exchange and on attendance, so no purchase
 * count is kept here.
 */
#include "ui/shop/ChangeEventItem.h"

#include "net/GameSaveDataManager.h"
#include "player/Pledge.h"
#include "player/User.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/PopupConfirm.h"
#include "ui/framework/TextReward.h"
#include "ui/items/PopupReward.h"
#include "ui/shop/PopupShopConfirm.h"
#include "ui/shop/ShopItem.h"
#include "ui/shop/ShopWidgets.h"

REGISTER_COMPONENT(ChangeEventItem)

using namespace ShopWidgets;

void ChangeEventItem::OnCreated() {
    buttonGet->eventClick.Add(this, &ChangeEventItem::OnClickGet);
    User::instance->EventUpdateUserInfoInt.Add(this, &ChangeEventItem::OnUpdateUserInfoInt);
    User::instance->eventAttendance.Add(this, &ChangeEventItem::OnAttendance);
}

void ChangeEventItem::SetCsvData(const ChangeEventCsvData& row, ServerEventType type) {
    csvData = &row;
    eventType = type;
    textPrice->text = Amount(row.price);
    item->SetReward(row.reward);
    if (imageTicket)
        imageTicket->color = TintOf(row.rewardType);
    RefreshNotice();
    RefreshSoldOut();
}

int ChangeEventItem::TotalUses() const {
    return User::instance->GetPurchasedProductCount(csvData->linkedShopId);
}

int ChangeEventItem::UsesToday() const {
    // A negative period count is taken as no use today.
    return std::max(0, User::instance->GetPeriodProduct(csvData->linkedShopId));
}

bool ChangeEventItem::IsSoldOut() const {
    // An owned costume is sold out whatever its limits say. The limits count purchases under
    // `linkedShopId`, so without that id they don't apply, and a total limit goes before a daily
    // one.
    if (csvData->rewardType == RewardType::costume &&
        User::instance->GetMyCostume(csvData->rewardId) > 0)
        return true;
    if (csvData->linkedShopId.empty())
        return false;
    if (csvData->limit >= 1)
        return TotalUses() >= csvData->limit;
    return csvData->dayLimit >= 1 && UsesToday() >= csvData->dayLimit;
}

void ChangeEventItem::RefreshNotice() {
    // The player's events are subscribed in OnCreated and can arrive before SetCsvData has given a
    // row.
    if (noticeChild && csvData)
        noticeChild->SetNotice(User::instance->GetServerEvent(eventType) && !IsSoldOut() &&
                               User::instance->userInfo->eventCoin >= csvData->price);
}

std::string ChangeEventItem::CountText() const {
    if (csvData->limit == -1)
        return LC("무제한");
    if (csvData->rewardType == RewardType::costume)
        return User::instance->GetMyCostume(csvData->rewardId) > 0 ? "1/1" : "0/1";
    if (csvData->linkedShopId.empty())
        return "";
    if (csvData->limit >= 1)
        return Format("{0}/{1}", TotalUses(), csvData->limit);
    return csvData->dayLimit >= 1 ? Format(LC("일일 {0}/{1}회"), UsesToday(), csvData->dayLimit)
                                  : "";
}

void ChangeEventItem::RefreshSoldOut() {
    if (!csvData)
        return;
    bool soldOut = IsSoldOut();
    textSoldOut->SetActive(soldOut);
    coverSoldOut->SetActive(soldOut);
    SetShown(textPriceTitle, !soldOut);
    SetButtonInteractables(!soldOut);
    textCount->text = CountText();
}

void ChangeEventItem::OnUpdateUserInfoInt(const std::string& key, int) {
    // Coins decide the dot but not whether the offer is sold out.
    if (key == "eventCoin")
        RefreshNotice();
}

void ChangeEventItem::OnAttendance() {
    RefreshNotice();
    RefreshSoldOut();
}

void ChangeEventItem::OnClickGet() {
    const ChangeEventCsvData& row = *csvData;
    if (!row.linkedShopId.empty() && ((row.limit > 0 && TotalUses() >= row.limit) ||
                                      (row.dayLimit > 0 && UsesToday() >= row.dayLimit)))
        return AlertUI::Show("더 이상 구입할 수 없습니다.");
    // The popup may answer after this item is gone, hence the Ref that is checked first.
    GetFunc(Pledge::Spare("eventCoin"), RewardType::eventCoin, LC("이벤트 코인이 부족합니다."),
            [self = Ref(this)](int count) {
                if (self)
                    self->ChangeByEventCoin(count);
            });
}

void ChangeEventItem::GetFunc(int resource, VEKReward::Type resourceType,
                              const std::string& resourceAlert,
                              std::function<void(int)> changeCallbackFunc) {
    const ChangeEventCsvData& row = *csvData;
    if (resource < row.price)
        return Toast(resourceAlert);
    // Where more than one may be bought, the popup gets the callback that takes a count; otherwise
    // a plain confirmation stands for 1.
    if (row.limit == -1 || row.limit > 1 || row.dayLimit > 1)
        return PopupShopConfirm::instance->SetItemAndPrice(row, row.price, resource, resourceType,
                                                           false, changeCallbackFunc);
    auto changeOne = [changeCallbackFunc] { changeCallbackFunc(1); };
    PopupConfirm::instance->SetTitleItemAndDescAndPrice(
        LC("이벤트 아이템 교환"), LC("해당 상품으로 교환 하시겠습니까?"), row.reward,
        Amount(row.price), TextReward::Icon(resourceType), false,
        [this, changeOne, resourceType, resourceAlert] {
            // The coins were checked when the popup opened but may have been spent since, so the
            // price is pledged now, and the exchange ends if that fails.
            auto pledge = Pledge::Take(EnumName(resourceType), csvData->price);
            if (!pledge)
                return Toast(resourceAlert);
            auto pay = [changeOne, pledge] {
                // Released right before ChangeByEventCoin takes the same coins, so that they
                // aren't both held and spent.
                pledge->Release();
                changeOne();
            };
            if (csvData->linkedShopId.empty())
                return pay();
            ShowWait();
            // Off while the purchase is under way, against a second click; RefreshSoldOut sets the
            // buttons again in either callback.
            SetButtonInteractables(false);
            ShopItem::PurchaseProduct(csvData->linkedShopId, {}, {}, 1, pay, [self = Ref(this)] {
                if (self)
                    self->RefreshSoldOut();
            });
        });
}

void ChangeEventItem::ChangeByEventCoin(int count) {
    User& user = *User::instance;
    int total = count * csvData->price;
    // Taken before the reward, so that the balance logged below is the one after payment. Price 50
    // and count 3 take 150.
    user.AddInt("eventCoin", -total);
    // One draw serves the whole exchange, with its amounts times `count`: a draw of 10 with count
    // 3 gives 30.
    VEKReward reward = csvData->reward.Draw();
    reward.amount *= count;
    reward.doubleAmount *= count;
    user.GetReward(reward, {.eventName = "이벤트",
                            .type = "타입",
                            .cause = "교환",
                            .detail = GetRewardKoStr(*csvData),
                            .resourceType = "이벤트 코인",
                            .resource = double(user.userInfo->eventCoin),
                            .resourceDelta = double(-total)});
    PopupReward::instance->SetRewards(
        {reward}, "",
        count == 1 ? LC("이벤트 아이템 교환") : Format(LC("이벤트 아이템 교환 {0}회"), count));
    // Saved once both the coins and the reward have changed, so that one save covers the two.
    GameSaveDataManager::instance->SaveToServerNow(false);
    RefreshNotice();
    // Has to follow the reward, since a costume just received makes the offer sold out.
    RefreshSoldOut();
}

// The name for the detail of the reward's record. Kinds other than costume and equipment give an
// empty one, as does an id that its table lacks.
std::string ChangeEventItem::GetRewardKoStr(const ChangeEventCsvData& row) {
    auto nameIn = [&](auto& table) {
        auto* found = table.Find(row.rewardId);
        return found ? (*found)->name : "";
    };
    if (row.rewardType == RewardType::costume)
        return nameIn(CostumeCsvData::dict);
    return row.rewardType == RewardType::equipment ? nameIn(EquipmentCsvData::dict) : "";
}
