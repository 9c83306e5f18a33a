/*
 * Keeps a shop product as its columns give it, together with the values that Load works out from
 * them. The members outside FIELDS are those derived ones and stay at their defaults until Load
 * has run. The three static maps point to the same product objects, so a change made through one
 * map shows in the others.
 */
#pragma once

#include <string>
#include <vector>

#include "core/collections/OrderedMap.h"
#include "data/VEKReward.h"
#include "engine/base/Fields.h"

// A product of the shop, whatever it is paid with.
class ShopCsvData {
public:
    FIELDS(ShopCsvData, productId, name, nameNum, adjustToken, randomPackage, setName, achievePower,
           needSummonLevel, iconName, flag, needChapterNum, desc, fromDate, untilDate, showNotice,
           eventNotice, sale, saleDay, category, type1, id1, amount1, subType1, type2, id2, amount2,
           subType2, type3, id3, amount3, subType3, type4, id4, amount4, subType4, type5, id5,
           amount5, subType5, type6, id6, amount6, subType6, type7, id7, amount7, subType7, type8,
           id8, amount8, subType8, priceType, prices, applePrice, limitCount, period, weeklyIdx,
           weeklyLimit, dayLimit, monthlyLimit)
    ENUM_MEMBER(Category, hotNew, package, dia, costume, normal, etc, mileage, guild, package_skill,
                package_holiday, package_monthly, darkMatter, extraction, none)
    ENUM_MEMBER(PriceType, dia, cash, powerCoin, quantum, ad, mileage, guildCoin, moonTicket,
                eventCoin, darkMatter, extraction)

    std::string productId;
    // The name starts as a text key and is then replaced by the translation; nameNum fills its
    // {0}.
    std::string name, nameNum;
    std::string adjustToken;
    std::string randomPackage, setName;
    double achievePower = 0, needSummonLevel = 0;
    std::string iconName, flag;
    int needChapterNum = 0;
    std::string desc;
    std::string fromDate, untilDate;  // empty: no start, no end
    bool showNotice = false, eventNotice = false;
    int sale = 0;  // 0: not offered
    int saleDay = 0;
    Category category = Category::hotNew;
    VEKReward::Type type1{}, type2{}, type3{}, type4{}, type5{}, type6{}, type7{}, type8{};
    std::string id1, id2, id3, id4, id5, id6, id7, id8;
    int amount1 = 0, amount2 = 0, amount3 = 0, amount4 = 0, amount5 = 0, amount6 = 0, amount7 = 0,
        amount8 = 0;
    int subType1 = 0, subType2 = 0, subType3 = 0, subType4 = 0, subType5 = 0, subType6 = 0,
        subType7 = 0, subType8 = 0;
    PriceType priceType = PriceType::dia;
    // A list in text form, parsed into intPrices.
    std::string prices;
    int applePrice = 0;
    int limitCount = 0;
    int period = 0;  // days that the product lasts
    // Text as well; when empty, weeklyIntIdx becomes 0.
    std::string weeklyIdx;
    int weeklyIntIdx = 0;
    int weeklyLimit = 0, dayLimit = 0, monthlyLimit = 0;
    // Position within the product's group in randomPackageDict; stays -1 without a randomPackage.
    int randomPackageIdx = -1;
    // Slots of type none are left out, so an index here need not match the slot number.
    std::vector<VEKReward> rewards;
    // Of gem packs for money: what the first purchase gives, the gems twice.
    std::vector<VEKReward> rewardsOnePlusOneForDia;
    std::vector<int> intPrices;
    ShopCsvData* prevSetData = nullptr;  // must be bought first

    static inline OrderedMap<std::string, ShopCsvData*> dict;
    static inline OrderedMap<Category, std::vector<ShopCsvData*>> categoryListDict;
    // Holds just the products whose randomPackage is filled.
    static inline OrderedMap<std::string, std::vector<ShopCsvData*>> randomPackageDict;

    static void StaticInit();
    static bool Load();
    // Translates names as well as descriptions, and leaves rewards, prices and groups alone.
    static void ReloadDesc();

private:
    void SetTexts();
    void SetRewards();
    void SetPrices();

    // The text keys as read; SetTexts starts from them, so it can run repeatedly.
    std::string nameOri, descOri;
};
