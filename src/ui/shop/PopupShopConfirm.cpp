/*
 * Asks how many units to buy, exchange or vote for, and hands the count to the opener's callback.
 * Each SetItemAndPrice calls Begin to clear the last use, notes its own row or resource, and calls
 * Open. That order matters, since MaxCount tells the cases apart by which row is set. On
 * confirming, whatever has a product id goes through PurchaseProduct first; the rest goes straight
 * to PurchaseResult, which runs the callback and closes.
 */
#include "ui/shop/PopupShopConfirm.h"

#include "battle/units/CharacterIconSystem.h"
#include "data/GameConst.h"
#include "data/rules/PurchaseRules.h"
#include "data/tables/ChangeEventCsvData.h"
#include "data/tables/GuildBonusCsvData.h"
#include "player/Pledge.h"
#include "player/User.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/TextReward.h"
#include "ui/shop/ShopItem.h"
#include "ui/shop/ShopRules.h"
#include "ui/shop/ShopWidgets.h"

REGISTER_COMPONENT(PopupShopConfirm)

namespace {

constexpr int mostAtOnce = 999;

// A limit of -1, or of 0 without a daily limit, means no limit. A limit of 0 with 3 a day and 1
// used today leaves 2; a limit of 5 with 2 bought leaves 3.
int ExchangesLeft(const ChangeEventCsvData& row) {
    const User& user = *User::instance;
    if (row.limit == -1 || (row.limit == 0 && row.dayLimit < 1))
        return mostAtOnce;
    // A negative count is taken as no use today, so it cannot raise what is left above the daily
    // limit.
    return row.limit == 0 ? row.dayLimit - std::max(0, user.GetPeriodProduct(row.linkedShopId))
                          : row.limit - user.GetPurchasedProductCount(row.linkedShopId);
}

int VotesLeft(const GuildBonusCsvData& row) {
    const GuildInfo* guild = User::instance->guildInfo.get();
    // Without a guild, or when its list does not reach this row, no votes count as cast.
    int cast = guild && size_t(row.idx) < guild->buffs.size() ? guild->buffs[row.idx] : 0;
    return User::GetGuildBuffMaxCount(row.idx) - cast;
}

}  // namespace

void PopupShopConfirm::OnCreated() {
    instance = this;
    sliderCount->eventValueChanged.Add(this, &PopupShopConfirm::OnChangeCount);
}

void PopupShopConfirm::SetItemAndPrice(const ShopCsvData& row, const std::string& desc, int price,
                                       const Sprite* spritePriceIcon, bool _useCloseConfirm,
                                       OnCount _confirmFunc) {
    // The count shown includes the player's bonus. The row needs at least one reward, as at()
    // throws on an empty list.
    VEKReward unit = ShopWidgets::WithPlayerBonus(row.rewards.at(0));
    Begin(price, &unit, int64_t(unit.doubleAmount));
    // After Begin, which clears it, and before MaxCount, which reads it.
    csvData = &row;
    Open(MaxCount(), "상품 구입", desc, "구입 개수 조절", spritePriceIcon, _useCloseConfirm,
         std::move(_confirmFunc));
}

void PopupShopConfirm::SetItemAndPrice(const ChangeEventCsvData& row, int price, int resource,
                                       VEKReward::Type resourceType, bool _useCloseConfirm,
                                       OnCount _confirmFunc) {
    Begin(price, &row.reward, row.reward.amount);
    changeEventCsvData = &row;
    changeEventResourceType = resourceType;
    // The opening limit uses the balance the caller passed; once the slider moves, MaxCount reads
    // the player's own field.
    Open(std::min<int64_t>(ExchangesLeft(row), Affordable(resource)), "이벤트 아이템 교환", "",
         "교환 개수 조절", TextReward::Icon(resourceType), _useCloseConfirm,
         std::move(_confirmFunc));
}

void PopupShopConfirm::SetItemAndPrice(const GuildBonusCsvData& row, const std::string& desc,
                                       int price, const Sprite* spritePriceIcon,
                                       bool _useCloseConfirm, OnCount _confirmFunc) {
    // A vote has no reward to show, and one unit is one vote.
    Begin(price, nullptr, 1);
    guildBonusCsvData = &row;
    Open(MaxCount(), "길드 혜택 투표", desc, "투표 개수 조절", spritePriceIcon, _useCloseConfirm,
         std::move(_confirmFunc));
}

void PopupShopConfirm::SetItemAndPrice(const VEKReward& reward, int price, int resource,
                                       const std::string& resourceId, bool _useCloseConfirm,
                                       OnCount _confirmFunc) {
    Begin(price, &reward, 1);
    _resourceId = resourceId;
    Open(Affordable(resource), "아이템 교환", "", "교환 개수 조절",
         CharacterIconSystem::GetEquipmentIcon(resourceId), _useCloseConfirm,
         std::move(_confirmFunc));
}

void PopupShopConfirm::Begin(int price, const VEKReward* reward, int64_t amount) {
    // Lets a purchase still under way notice that the popup now serves something else.
    ++opening;
    csvData = nullptr;
    changeEventCsvData = nullptr;
    guildBonusCsvData = nullptr;
    _resourceId.clear();
    basePrice = price;
    baseItemCount = amount;
    item->SetReward(reward);
}

void PopupShopConfirm::Open(int64_t max, const char* title, const std::string& desc,
                            const char* caption, const Sprite* spritePriceIcon,
                            bool _useCloseConfirm, OnCount _confirmFunc) {
    count = 1;
    // With nothing to choose the slider rests at its far end and is locked; otherwise it starts at
    // the near end. Set silently, so OnChangeCount does not replace the count of 1.
    sliderCount->SetSilently(max <= 1 ? 1 : 0);
    sliderCount->interactable = max > 1;
    RefreshCountAndPrice();
    textTitle->text = LC(title);
    textDesc->text = desc;
    ShopWidgets::SetShown(textDesc, !desc.empty());
    textSliderTitle->text = LC(caption);
    imagePriceIcon->sprite = spritePriceIcon;
    confirmFunc = std::move(_confirmFunc);
    SetButtonsInteractable(true);
    SetOn(_useCloseConfirm);
}

int64_t PopupShopConfirm::GetShopItemResource(ShopCsvData::PriceType priceType) {
    UserInfo& info = *User::instance->userInfo;
    if (priceType == ShopCsvData::PriceType::dia)
        return info.dia;
    // A price type without a known coin gives a balance of 0, which affords nothing that has a
    // price.
    const ShopRules::Coin* coin = ShopRules::CoinOf(priceType);
    return coin ? info.IntField(coin->field) : 0;
}

int64_t PopupShopConfirm::Affordable(int64_t balance) const {
    constexpr int64_t most = 1'000'000'000;
    // A free item must not divide by zero, so it gets the cap and the other limits decide.
    // Otherwise 2500 coins at a price of 1000 give 2.
    return basePrice < 1 ? most : std::min(most, balance / basePrice);
}

int64_t PopupShopConfirm::MaxCount() const {
    User& user = *User::instance;
    UserInfo& info = *user.userInfo;
    if (csvData) {
        // Equipment also needs free places in the inventory, so they limit the count along with
        // the product's own limit and the balance.
        int room = csvData->type1 == RewardType::equipment
                       ? GameConst::MaxEquipmentCount - info.GetUnequippedEquipmentCount()
                       : mostAtOnce;
        return std::min<int64_t>(
            PurchaseRules::UnitsLeft(*csvData, user.GetPeriodProduct(csvData->productId), room),
            Affordable(GetShopItemResource(csvData->priceType)));
    }
    if (changeEventCsvData)
        return std::min<int64_t>(ExchangesLeft(*changeEventCsvData),
                                 Affordable(info.IntField(EnumName(changeEventResourceType))));
    if (guildBonusCsvData)
        return std::min<int64_t>(VotesLeft(*guildBonusCsvData), Affordable(info.guildCoin));
    // What remains is an exchange paid with a material, whose stack is found by its id.
    return Affordable(user.GetNonEquipableEquipmentCount(_resourceId));
}

void PopupShopConfirm::OnChangeCount(float value) {
    // The limit is worked out again at each move, so a balance that changed while the popup was
    // open counts.
    count = ShopRules::CountAt(value, MaxCount());
    RefreshCountAndPrice();
}

void PopupShopConfirm::RefreshCountAndPrice() {
    item->textCount->text = ShopWidgets::Amount(count * baseItemCount);
    item->textCount->object->SetActive(true);
    // Widened before multiplying: 999 units at 3,000,000 come to 2,997,000,000, more than an int
    // holds.
    textPrice->text = ShopWidgets::Amount(int64_t(count) * basePrice);
    textPriceTitle->text = LC(csvData ? "구입" : guildBonusCsvData ? "투표" : "교환");
}

void PopupShopConfirm::OnClickConfirm() {
    std::string productId = csvData              ? csvData->productId
                            : changeEventCsvData ? changeEventCsvData->linkedShopId
                                                 : "";
    // Votes, material exchanges and offers without a linked product have nothing to purchase
    // first.
    if (productId.empty())
        return PurchaseResult();
    // An exchange is paid by whoever opened the popup for it.
    auto pledge = changeEventCsvData
                      ? Pledge::Take(EnumName(changeEventResourceType), count * basePrice)
                      : std::make_shared<Pledge>("allDia", 0);
    if (!pledge)
        return AlertUI::Show("이벤트 코인이 부족합니다.");
    // The count is that of the request, whatever the slider or the back key do meanwhile; and the
    // popup may have been opened for something else.
    SetButtonsInteractable(false);
    // False once the popup is gone or has been opened again; the reference is tested before the
    // number is read through it.
    auto still = [self = Ref(this), opened = opening] { return self && self->opening == opened; };
    ShopItem::PurchaseProduct(
        productId, {}, {}, count,
        [this, still, pledge, bought = count, callback = confirmFunc] {
            // Let go before the callback, because the callback takes the price itself.
            pledge->Release();
            // The purchase went through, so its callback still has to run, but the count and
            // callback of the new opening are left alone.
            if (!still()) {
                if (callback)
                    callback(bought);
                return;
            }
            // The slider may have changed the count and SetOff may have dropped the callback, so
            // both are put back as they were at the request.
            count = bought;
            confirmFunc = callback;
            PurchaseResult();
        },
        [this, still] {
            if (still())
                SetButtonsInteractable(true);
        });
}

void PopupShopConfirm::PurchaseResult() {
    SetButtonsInteractable(true);
    // Emptied before it is called, so a second confirmation finds nothing to run.
    if (OnCount callback = std::exchange(confirmFunc, nullptr))
        callback(count);
    if (!dontClose)
        SetOff(false);
}

void PopupShopConfirm::SetOff(bool _useCloseConfirm) {
    BaseFrame::SetOff(_useCloseConfirm);
    // A popup closed without confirming forgets its callback; a purchase under way holds its own
    // copy.
    confirmFunc = nullptr;
}
