/*
 * Holds one costume row and the shared indexes over all of them. Load fills the indexes and the
 * derived members, and ReloadDesc rewrites only the translated texts. The indexes share the same
 * row pointers, so a change made through one is seen through the others.
 */
#pragma once

#include <string>
#include <vector>

#include "core/collections/OrderedMap.h"
#include "data/VEKReward.h"
#include "data/enums/AttributeType.h"
#include "data/enums/ValueType.h"
#include "engine/base/Fields.h"

// Something a hero wears for its looks. The start-up does not load costumes yet, so nobody finds
// one.
class CostumeCsvData {
public:
    FIELDS(CostumeCsvData, uniqueId, skinName, type, saleType, name, skinNum, price, desc, stat1,
           stat1ValueType, stat1Value)
    ENUM_MEMBER(Type, head, cloth, acc, hat, weapon, wing, tail, balloon)
    ENUM_MEMBER(SaleType, none, dia, shop, starter, starter2, battlePass, battlePass2, missionEvent,
                missionEvent2, changeEvent, changeEvent2, costumeTicket, mileage, lastEvent)

    std::string uniqueId, skinName;
    Type type = Type::head;
    SaleType saleType = SaleType::none;
    // nameOri keeps the text from the table, because `name` is overwritten by its translation.
    std::string name, nameOri;
    std::string skinNum;
    int price = 0;
    std::string desc, descOri;
    AttributeType stat1 = AttributeType::none;
    ValueType stat1ValueType = ValueType::Base;
    double stat1Value = 0;
    // Position in `list`, given by Load; it shifts when table rows are inserted or moved.
    int idx = 0;
    // One piece of this very costume, built by Load.
    VEKReward reward;

    static inline std::vector<CostumeCsvData*> list;
    static inline OrderedMap<std::string, CostumeCsvData*> dict;
    static inline OrderedMap<Type, std::vector<CostumeCsvData*>> typeListDict;

    // Empty for -1.
    static std::string GetUniqueIdByIdx(int idx);

    static void StaticInit();
    static bool Load();
    static void ReloadDesc();
};
