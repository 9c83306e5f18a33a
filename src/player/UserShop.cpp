// The book of purchases, and the levels of the summons.

#include <algorithm>
#include <span>

#include "core/math/Saturating.h"
#include "data/GameConst.h"
#include "data/tables/ShopCsvData.h"
#include "player/User.h"

namespace {
// "summonLevel" of weapons is the record's "summonLevelWeapon". Empty for no kind of summon.
std::string SummonField(const char* what, SummonType type) {
    constexpr std::array kinds{"Character", "Weapon", "Armor", "Accessory", "Drone"};
    return size_t(type) < kinds.size() ? what + std::string(kinds[size_t(type)]) : "";
}

int SummonValue(UserInfo& info, const char* what, SummonType type) {
    std::string field = SummonField(what, type);
    return field.empty() ? -1 : info.IntField(field);
}

// What limits the next purchase: days left, the weekday, purchases so far, or the day of
// attendance.
void NotePeriod(User& user, const ShopCsvData& row, int purchaseCount) {
    auto& products = user.userInfo->periodProducts;
    if (row.period >= 1) {
        products[row.productId] = row.period - 1;
    } else if (row.weeklyIntIdx >= 0) {
        products[row.productId] = row.weeklyIntIdx;
        user.purchasedWeeklyProducts[row.weeklyIntIdx] = true;
    } else if (row.monthlyLimit > 0 || row.weeklyLimit > 0 || row.dayLimit > 0 ||
               row.intPrices.size() > 1) {
        products[row.productId] += purchaseCount;
    } else if (row.productId == GameConst::ShopMembershipId) {
        const QuestInfo* attendance = user.userInfo->myQuests.Find("attendance");
        products[row.productId] = attendance ? attendance->level : 1;
    }
}
}  // namespace

void User::PurchaseProduct(const std::string& productId, int purchaseCount) {
    int count = userInfo->purchasedProducts[productId] += purchaseCount;
    if (ShopCsvData** found = ShopCsvData::dict.Find(productId)) {
        const ShopCsvData& row = **found;
        if (row.priceType == ShopCsvData::PriceType::cash) {
            if (!row.intPrices.empty())
                userInfo->totalPurchasedCash =
                    SaturatedSum(userInfo->totalPurchasedCash, row.intPrices[0]);
            // The first pack of gems gives twice as many; this count says that it is gone.
            if (row.category == ShopCsvData::Category::dia && GetQuestCount(productId) == 0) {
                userInfo->myQuests[productId].count = 1;
                SaveQuest(productId);
            }
            if (productId == GameConst::BattlePassId)
                SetQuestLevel(productId, userInfo->passSeason.season);
        }
        NotePeriod(*this, row, purchaseCount);
    }
    EventPurchaseProduct(productId, count);
}

void User::RemoveProduct(const std::string& productId) {
    if (int* count = userInfo->purchasedProducts.Find(productId))
        EventPurchaseProduct(productId, *count = 0);
}

void User::ResetProducts() {
    userInfo->purchasedProducts.clear();
    userInfo->periodProducts.clear();
    EventPurchaseProduct("", 0);
}

void User::ResetRandomShopItems() {
    for (const std::string& id : userInfo->periodProducts.Keys())
        for (char slot = '0'; slot <= '5'; ++slot)
            if (id.find(std::string("random") + slot) != id.npos && ShopCsvData::dict.contains(id))
                userInfo->periodProducts.erase(id);
}

int User::GetPurchasedProductCount(const std::string& productId) const {
    const int* count = userInfo->purchasedProducts.Find(productId);
    return count ? *count : 0;
}

int User::GetPeriodProduct(const std::string& productId) const {
    const int* period = userInfo->periodProducts.Find(productId);
    return period ? *period : -1;
}

// It covers the thirty days of attendance in which it was bought, and those before.
bool User::IsPurchasedMembership(int membershipDay) const {
    int boughtAt = GetPeriodProduct(std::string(GameConst::ShopMembershipId));
    return boughtAt >= 0 && boughtAt / 30 >= (membershipDay - 1) / 30;
}

bool User::IsPurchasedWeeklyProduct(int dayOfWeek) const {
    auto bought = purchasedWeeklyProducts.find(dayOfWeek);
    return bought != purchasedWeeklyProducts.end() && bought->second;
}

void User::AddSummonExp(SummonType type, int exp) {
    std::string expField = SummonField("summonExp", type);
    std::string levelField = SummonField("summonLevel", type);
    if (expField.empty())
        return;
    int &sum = userInfo->IntField(expField), &level = userInfo->IntField(levelField);
    auto needs = type == SummonType::character
                     ? std::span<const int>(GameConst::SummonCharacterNeedExps)
                     : std::span<const int>(GameConst::SummonEquipmentNeedExps);
    sum = SaturatedSum(sum, exp);
    if (int need = needs[std::clamp(level, 0, int(needs.size()) - 1)]; sum >= need) {
        sum -= need;
        ++level;
    }
    SavePort::setInt(expField, sum);
    SavePort::setInt(levelField, level);
}

int User::GetSummonLevel(SummonType type) const {
    return SummonValue(*userInfo, "summonLevel", type);
}

int User::GetSummonExp(SummonType type) const { return SummonValue(*userInfo, "summonExp", type); }

int User::GetSummonRewardedIdx(SummonType type) const {
    return SummonValue(*userInfo, "summonRewarded", type);
}
