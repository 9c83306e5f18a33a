/*
 * Reads the shop products and derives their texts, rewards, prices and groups from the columns.
 * Load empties the shared maps, puts the rows into dict and walks them once, because package
 * positions and set links depend on the order of the rows. Unreadable prices, or a gem pack for
 * money with too few rewards, end the load with an error. ReloadDesc repeats just the text step on
 * the products already loaded.
 */
#include "data/tables/ShopCsvData.h"

#include "data/csv/CsvReader.h"
#include "data/text/ColorPlaceholders.h"
#include "data/text/LocalizeManager.h"
#include "data/text/WholeNumbers.h"
#include "engine/text/Format.h"

void ShopCsvData::StaticInit() {
    dict.clear();
    categoryListDict.clear();
    randomPackageDict.clear();
}

void ShopCsvData::SetTexts() {
    name = LocalizeManager::GetString(nameOri);
    // The key is searched, not its translation, so a {0} that stands in the translation alone is
    // not filled.
    if (nameOri.find("{0}") != std::string::npos)
        name = Format(name, nameNum);
    desc =
        ReplaceAll(LocalizeManager::GetString(descOri), "보석", LocalizeManager::GetString("보석"));
}

void ShopCsvData::SetRewards() {
    const std::tuple<VEKReward::Type, int, const std::string&, int> slots[] = {
        {type1, amount1, id1, subType1}, {type2, amount2, id2, subType2},
        {type3, amount3, id3, subType3}, {type4, amount4, id4, subType4},
        {type5, amount5, id5, subType5}, {type6, amount6, id6, subType6},
        {type7, amount7, id7, subType7}, {type8, amount8, id8, subType8}};
    rewards.clear();
    for (const auto& [type, amount, id, subType] : slots)
        if (type != VEKReward::Type::none)
            rewards.emplace_back(type, amount, id, subType);
    // Slots of type none are dropped by now, so this counts real rewards: A and B become A, A, B.
    if (category == Category::dia && priceType == PriceType::cash) {
        if (rewards.size() < 2)
            throw Error(ErrorKind::outOfRange,
                        "Shop " + productId + ": a gem pack for money needs two rewards");
        rewardsOnePlusOneForDia = {rewards[0], rewards[0], rewards[1]};
    }
}

void ShopCsvData::SetPrices() {
    try {
        weeklyIntIdx = weeklyIdx.empty() ? 0 : WholeNumber(weeklyIdx);
        intPrices = WholeNumbers(prices);
    } catch (const Error& error) {
        // Keeps the kind of the error and adds the product, which the number parsers do not know.
        throw Error(error.kind, "Shop " + productId + ": " + error.what());
    }
}

bool ShopCsvData::Load() {
    StaticInit();
    OrderedMap<std::string, ShopCsvData*> rows;
    bool read = CsvReader::ReadObject(rows, "productId", "Tables/Brannic - Shop");
    dict = std::move(rows);
    if (!read)
        return false;
    ShopCsvData* previousOfSet = nullptr;
    for (auto& [id, product] : dict) {
        product->nameOri = product->name;
        product->descOri = product->desc;
        product->SetTexts();
        if (!product->randomPackage.empty()) {
            std::vector<ShopCsvData*>& group = randomPackageDict[product->randomPackage];
            // Taken before the push, so positions in a group start at 0.
            product->randomPackageIdx = int(group.size());
            group.push_back(product);
        }
        // Links direct neighbours: with sets A, A, B the second product points to the first, and a
        // product without a set breaks the chain.
        if (previousOfSet && previousOfSet->setName == product->setName)
            product->prevSetData = previousOfSet;
        previousOfSet = product->setName.empty() ? nullptr : product;
        product->SetRewards();
        product->SetPrices();
        categoryListDict[product->category].push_back(product);
    }
    return true;
}

void ShopCsvData::ReloadDesc() {
    for (auto& [id, product] : dict)
        product->SetTexts();
}
