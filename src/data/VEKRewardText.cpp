/*
 * Builds the texts for rewards, mostly from the currency table. GetShopRewardText settles ad
 * removal and crafts itself and hands other kinds to GetShopRewardTextFromType, which sets the
 * name above the description.
 */
#include "data/Currencies.h"
#include "data/VEKReward.h"
#include "data/tables/CraftCsvData.h"
#include "data/text/LocalizeManager.h"
#include "engine/text/Format.h"

std::string VEKReward::GetShopRewardText() const {
    if (type == Type::adRemove)
        return LocalizeManager::GetString("광고 제거\n구입시 광고 제거");
    if (type == Type::craft) {
        // An id that the craft table lacks is shown in place of the name.
        CraftCsvData* const* craft = CraftCsvData::dict.Find(id);
        return (craft ? (*craft)->name : id) + " +" + NumberText(amount, "N0");
    }
    return GetShopRewardTextFromType(type, amount);
}

// The amount is ignored, and a kind without a currency or description gives an empty text.
std::string VEKReward::GetShopRewardTextFromType(Type type, int) {
    const Currency* currency = Currency::Find(type);
    if (!currency || !*currency->description)
        return {};
    std::string text = LocalizeManager::GetString(currency->description);
    if (*currency->tab)
        text = Format(text, LocalizeManager::GetString(currency->tab));
    // Compares the untranslated strings, so the choice is the same in every language. An empty
    // name also counts as a match, which avoids a blank first line.
    bool namesItself = std::string_view(currency->description).starts_with(currency->name);
    return namesItself ? text : GetShopRewardName(type) + "\n" + text;
}

std::string VEKReward::GetShopRewardName(Type type) {
    const Currency* currency = Currency::Find(type);
    return currency && *currency->name ? LocalizeManager::GetString(currency->name) : "";
}
