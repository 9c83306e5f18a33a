#pragma once

#include <array>
#include <string>
#include <utility>
#include <vector>

#include "core/collections/OrderedMap.h"
#include "data/enums/AttributeType.h"
#include "data/enums/Rank.h"
#include "engine/base/Fields.h"

class CharacterCsvData;

// An item of the player's bag: things to wear, drones, materials, hero fragments, boxes.
class EquipmentCsvData {
public:
    FIELDS(EquipmentCsvData, tempIdx, uniqueId, name, type, rank, subRank, subRankIdx, idx,
           idxForSort, slot, life, physicalAttack, magicalAttack, physicalArmor, magicalArmor,
           physicalDamage, magicalDamage, healBonus, meleeDamage, rangeDamage, receivedDamage, desc)
    ENUM_MEMBER(Type, sword, bow, staff, dagger, plate, leather, clothes, shield, ring, necklace,
                drone, material, fragment, essence, treasureBox, none)
    ENUM_MEMBER(Slot, weapon, armor, accessory)

    int tempIdx = 0;       // row of a treasure box in the table of boxes
    std::string uniqueId;  // of a fragment: its hero's id
    std::string name;
    Type type = Type::sword;
    Rank rank = Rank::common;
    std::string subRank;  // one of the twelve letters, "N" for none
    int subRankIdx = 0;
    int idx = 0;
    int idxForSort = 0;
    Slot slot = Slot::weapon;
    float life = 0, physicalAttack = 0, magicalAttack = 0, physicalArmor = 0, magicalArmor = 0;
    float physicalDamage = 0, magicalDamage = 0, healBonus = 0, meleeDamage = 0, rangeDamage = 0,
          receivedDamage = 0;
    std::string desc;
    OrderedMap<AttributeType, float> valueDict;  // the stats the item has
    std::vector<CharacterCsvData*> equipableCharacters;

    using List = std::vector<EquipmentCsvData*>;
    static inline OrderedMap<std::string, EquipmentCsvData*> dict;
    // By slot, then letter. Staffs stand twice in their list, so they are drawn twice as often.
    static inline std::array<OrderedMap<std::string, List>, 3> subRankEquipmentListDict;
    static inline OrderedMap<std::string, int> subRankEquipmentCount;
    static inline List subRankEquipmentList;  // everything wearable, weakest letter first
    static inline OrderedMap<Type, List> typeListDict;
    static inline OrderedMap<std::string, std::vector<int64_t>> subRankTotalSellPrice;  // by level
    static inline List list;

    bool IsEquipable() const { return type < Type::drone; }
    // Whether a stat of an item multiplies instead of adding.
    static bool IsEquipmentMultiplyValue(AttributeType attributeType) {
        return attributeType == AttributeType::none || attributeType > AttributeType::magicalArmor;
    }
    static std::string GetAttributeTypeStr(AttributeType attributeType);

    static int64_t GetEquipmentBasePrice(const std::string& subRank);
    static float GetEquipmentUpgradePriceRate(const std::string& subRank);
    // Breakthrough stones that selling an item gives.
    static int GetEquipmentSellPriceExtraction(const std::string& subRank);
    static int GetEquipmentBreakthroughPrice(const std::string& subRank, int level);
    int64_t GetUpgradePrice(int level) const;
    int64_t GetModifyPrice(int level) const;
    // Ingots and breakthrough stones for an item of level 1.
    std::pair<int64_t, int> GetSellPrice() const;
    const std::string& GetTooltipString() const { return tooltip; }

    static void StaticInit();
    static bool Load();

private:
    void ReadStats();
    void ReadSubRank();
    void FileWearable();
    std::vector<int64_t> SumPrices() const;

    std::string tooltip;
};
