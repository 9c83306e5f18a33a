#pragma once

#include <string>
#include <utility>
#include <vector>

#include "core/collections/OrderedMap.h"
#include "data/enums/AttributeType.h"
#include "data/enums/ValueType.h"
#include "engine/base/Fields.h"

// An upgrade that counts for the whole account: research, dungeons, monsters, abilities, specials.
class CharacterUpgradeCsvData {
public:
    FIELDS(CharacterUpgradeCsvData, uniqueId, name, type, desc, descGreenColored, descRedColored,
           icon, levelPriceMul, levelValueMul, unlockLevel, maxUpgrade, upgradePrice, increasePrice,
           addPrice, jumpLevel, stat, upgradeRate, valueType, calcType, value, goldBonus,
           ingotBonus, levelUpBonus, monsterBonus, addTeamLevel, customJumpValue, minValue,
           maxValue, conditionDesc, descParam, conditionType, conditionValue, needChapter,
           patternNum)
    ENUM_MEMBER(Type, normal, dungeon, monster, setMonster, ability, special, hunter_rank,
                hunter_level)
    ENUM_MEMBER(ConditionType, hunterLevel, hunterStar)

    std::string uniqueId;  // of a monster's upgrade: the monster's id
    std::string uniqueIdStr;
    std::string name;
    Type type = Type::normal;
    std::string desc, descGreenColored, descRedColored;
    std::string icon;
    int64_t levelPriceMul = 0;  // above 0 the price follows the experience of the level table
    double levelValueMul = 0;   // above 0 the value follows its research growth
    int unlockLevel = 0;
    int maxUpgrade = 0;  // 0 is no cap
    double upgradePrice = 0, increasePrice = 0, addPrice = 0, jumpLevel = 0;
    AttributeType stat = AttributeType::none;
    double upgradeRate = 0;
    ValueType valueType = ValueType::Base;
    CalcType calcType = CalcType::add;
    double value = 0;
    double goldBonus = 0, ingotBonus = 0, levelUpBonus = 0, monsterBonus = 0;
    int addTeamLevel = 0;
    double customJumpValue = 0;
    double minValue = 0, maxValue = 0;  // of an ability's line
    std::string conditionDesc, descParam;
    ConditionType conditionType = ConditionType::hunterLevel;
    int conditionValue = 0;
    int needChapter = 0;
    std::string patternNum;

    static inline OrderedMap<std::string, CharacterUpgradeCsvData*> dict;
    static inline OrderedMap<Type, std::vector<CharacterUpgradeCsvData*>> typeListDict;

    // The price of the level that is bought `addUpgrade` levels above the player's.
    int64_t GetPrice(int addUpgrade) const;
    // How many levels the row has left above the player's `level`, up to so many, and their price.
    std::pair<int, int64_t> GetBatchPrice(int level, int wanted) const;
    int64_t PriceAbove(int level) const;  // of the level that follows
    bool IsMaxUpgrade(int level) const { return maxUpgrade >= 1 && level >= maxUpgrade; }
    // The description's values are red until a level is bought.
    const std::string& ColoredDesc(int level) const {
        return level < 1 ? descRedColored : descGreenColored;
    }
    double GetUpgradeValue(int level) const;
    double GetUpgradeAddValue(int level) const;
    double GetGoldBonus(int level) const { return goldBonus * level; }
    double GetIngotBonus(int level) const { return ingotBonus * level; }
    double GetLevelUpBonus(int level) const;
    double GetMonsterBonus(int level) const { return monsterBonus * level; }
    int GetAddTeamLevel(int level) const { return level * addTeamLevel; }
    // The first line of an ability reaches half as far again from 1.
    double GetFirstLineMinValue() const;
    double GetFirstLineMaxValue() const;

    static bool IsOfType(const std::string& uniqueId, Type type);  // false for an unknown id

    static void StaticInit();
    static bool Load();
    // Writes the monsters' names into the descriptions; the monster table calls it.
    static void ConvertMonsterName();
};
