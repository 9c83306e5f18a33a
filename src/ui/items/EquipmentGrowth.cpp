/*
 * Holds the rules and payments for growing a piece of equipment. The Can functions only compare
 * levels and prices, while Enchant and BreakThrough check again and then hand piece and price to
 * User. Reforge first asks the server, and FinishReforge pays and rolls only when the answer has
 * come.
 */
#include "ui/items/EquipmentGrowth.h"

#include <memory>

#include "data/tables/EquipmentCsvData.h"
#include "data/text/NumberHelper.h"
#include "engine/base/Random.h"
#include "player/Pledge.h"
#include "player/User.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/ServerRequest.h"
#include "ui/heroes/HeroGrowth.h"

namespace EquipmentGrowth {

namespace {
UserInfo& Player() { return *User::instance->userInfo; }

bool Refuse(std::string_view reason) {
    AlertUI::Show(reason);
    return false;
}

// While the server was asked, the ingots may have been spent, or the piece melted and its record
// given to another one.
bool FinishReforge(const EquipmentInfo& asked, int64_t price) {
    // The piece is looked up anew by its place in the bag, and the uniqueId copied before the
    // request shows whether it is still of the same kind.
    EquipmentInfo& piece = *Player().equipments.at(size_t(asked.myIdx));
    if (piece.count <= 0 || piece.uniqueId != asked.uniqueId || Player().ingot < price)
        return false;
    User::instance->AddLong("ingot", -price);
    User::instance->ModifyEquipment(piece, RollExtras(piece, Random::rules));
    return true;
}
}  // namespace

bool IsBreakthroughStep(const EquipmentInfo& piece) {
    return piece.level >= piece.GetBreakthroughMaxLevel();
}

int BreakthroughPrice(const EquipmentInfo& piece) {
    return EquipmentCsvData::GetEquipmentBreakthroughPrice(piece.csvData->subRank, piece.level);
}

bool CanEnchant(const EquipmentInfo& piece) {
    return piece.level < User::instance->GetMaxLevel() && !IsBreakthroughStep(piece) &&
           Player().ingot >= piece.GetUpgradePrice();
}

bool CanBreakThrough(const EquipmentInfo& piece) {
    // A piece may stand right at the player's maximum level here, where CanEnchant refuses it: a
    // breakthrough lifts the limit and needs no free level.
    return piece.level <= User::instance->GetMaxLevel() && IsBreakthroughStep(piece) &&
           Player().extraction >= BreakthroughPrice(piece);
}

bool CanReforge(const EquipmentInfo& piece) { return Player().ingot >= piece.GetModifyPrice(); }

std::vector<double> RollExtras(const EquipmentInfo& piece, Random& random) {
    std::vector<double> extras;
    for (const auto& [stat, rowValue] : piece.csvData->valueDict)
        if (!EquipmentCsvData::IsEquipmentMultiplyValue(stat)) {
            auto base = float(piece.GetEquipmentValue(stat, piece.level, false));
            // For a base of 100 the extra lies between 2 and 25. Stats that multiply get none, so
            // the list can be shorter than valueDict.
            extras.push_back(random.Range(base * leastExtra, base * mostExtra));
        }
    return extras;
}

bool Enchant(EquipmentInfo& piece) {
    if (HeroGrowth::RefuseAtLevelCap(piece.level))
        return false;
    int64_t price = piece.GetUpgradePrice();
    if (Player().ingot < price)
        return Refuse("강화석이 부족합니다.");
    User::instance->UpgradeEquipment(piece, price);
    return true;
}

bool BreakThrough(EquipmentInfo& piece) {
    int price = BreakthroughPrice(piece);
    if (Pledge::Spare("extraction") < price)
        return Refuse("돌파석이 부족합니다.");
    User::instance->BreakthroughEquipment(piece, price);
    return true;
}

bool Reforge(SceneItem* owner, EquipmentInfo& piece, std::function<void(bool)> done,
             const char* failureText) {
    if (!CanReforge(piece))
        return Refuse("강화석이 부족합니다.");
    // Shared by both callbacks. It stays false when settle does not run or FinishReforge refuses,
    // and done then hears false.
    auto reforged = std::make_shared<bool>(false);
    ServerRequest request{.action = "/checkUpdate",
                          .refused = ServerRequest::SayNothing,
                          .failed = ServerRequest::Logs(failureText)};
    // Piece and price are copied, since the record may change while the request is under way. The
    // player pays the price that was checked above.
    request.settle = [asked = piece, price = piece.GetModifyPrice(), reforged](const Json&) {
        *reforged = FinishReforge(asked, price);
    };
    request.Send(owner).Finally(owner, [done = std::move(done), reforged] { done(*reforged); });
    return true;
}

std::string GetNumberStr(double value) {
    return value < 1000 ? ToStringLC(value, "F1") : NumberHelper::GetNumString(value, 0);
}

}  // namespace EquipmentGrowth
