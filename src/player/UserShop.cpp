// The book of purchases, and the levels of the summons.

#include <algorithm>
#include <span>

#include "core/math/Saturating.h"
#include "data/GameConst.h"
#include "data/rules/PurchaseRules.h"
#include "data/tables/ShopCsvData.h"
#include "player/User.h"

namespace {
// "summonLevel" of weapons is the record's "summonLevelWeapon". Empty for no kind of summon.
std::string SummonField(const char* what, SummonType type) {
    // The order is that of SummonType's values; a new kind needs its name at the same place here,
    // or it counts as unknown.
    constexpr std::array kinds{"Character", "Weapon", "Armor", "Accessory", "Drone"};
    return size_t(type) < kinds.size() ? what + std::string(kinds[size_t(type)]) : "";
}

// Gives -1 for an unknown kind, which sets it apart from a stored 0.
int SummonValue(UserInfo& info, const char* what, SummonType type) {
    std::string field = SummonField(what, type);
    return field.empty() ? -1 : info.IntField(field);
}
}  // namespace

void User::PurchaseProduct(const std::string& productId, int purchaseCount) {
    // Without an attendance quest the purchase is counted with level 1.
    const QuestInfo* attendance = userInfo->myQuests.Find("attendance");
    PurchaseRules::Count(
        {userInfo->purchasedProducts, userInfo->periodProducts, userInfo->totalPurchasedCash},
        productId, purchaseCount, attendance ? attendance->level : 1);
    if (ShopCsvData** found = ShopCsvData::dict.Find(productId)) {
        const ShopCsvData& row = **found;
        if (row.priceType == ShopCsvData::PriceType::cash) {
            // The first pack of gems gives twice as many; this count says that it is gone.
            if (row.category == ShopCsvData::Category::dia && GetQuestCount(productId) == 0) {
                userInfo->myQuests[productId].count = 1;
                SaveQuest(productId);
            }
            // The quest level of the pass keeps the season in which it was bought.
            if (productId == GameConst::BattlePassId)
                SetQuestLevel(productId, userInfo->passSeason.season);
        }
        // Applies to every price type, not only cash. IsPurchasedWeeklyProduct reads this flag, so
        // the row's index has to be the day that is asked for there.
        if (row.period < 1 && row.weeklyIntIdx >= 0)
            purchasedWeeklyProducts[row.weeklyIntIdx] = true;
    }
    EventPurchaseProduct(productId, userInfo->purchasedProducts[productId]);
}

void User::RemoveProduct(const std::string& productId) {
    // The entry stays with count 0 and its period is untouched, so GetPeriodProduct answers as
    // before. An unknown product sets off no event.
    if (int* count = userInfo->purchasedProducts.Find(productId))
        EventPurchaseProduct(productId, *count = 0);
}

void User::ResetProducts() {
    // Both books are empty before the event, so a listener that asks back gets a count of 0 and a
    // period of -1.
    userInfo->purchasedProducts.clear();
    userInfo->periodProducts.clear();
    EventPurchaseProduct("", 0);
}

void User::ResetRandomShopItems() { PurchaseRules::ForgetRandomOffers(userInfo->periodProducts); }

int User::GetPurchasedProductCount(const std::string& productId) const {
    const int* count = userInfo->purchasedProducts.Find(productId);
    return count ? *count : 0;
}

int User::GetPeriodProduct(const std::string& productId) const {
    const int* period = userInfo->periodProducts.Find(productId);
    // -1 means no entry; a stored 0 is a real period, which IsPurchasedMembership accepts as
    // bought.
    return period ? *period : -1;
}

// It covers the thirty days of attendance in which it was bought, and those before.
bool User::IsPurchasedMembership(int membershipDay) const {
    int boughtAt = GetPeriodProduct(std::string(GameConst::ShopMembershipId));
    // The test for 0 or more comes first, so that the -1 of a missing purchase is never taken for
    // a round.
    return boughtAt >= 0 && PurchaseRules::MembershipRound(boughtAt) >=
                                PurchaseRules::MembershipRound(membershipDay - 1);
}

bool User::IsPurchasedWeeklyProduct(int dayOfWeek) const {
    auto bought = purchasedWeeklyProducts.find(dayOfWeek);
    return bought != purchasedWeeklyProducts.end() && bought->second;
}

// One call raises the level at most once; what is left over stays in the sum and counts at the
// next call. With needs of 10 and 20, level 0 and a sum of 5, adding 30 makes 35, which becomes
// level 1 with 25 left.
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
    // Beyond the end of the table the last need goes on applying, so the level has no upper limit
    // here.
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
