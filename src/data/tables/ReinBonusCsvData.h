/*
 * Describes growth bonuses, stored by group number with several rows to a group. A row says what
 * kind of bonus it is, what it applies to and how it grows. Load derives the list of targets from
 * text, and StaticInit empties the table.
 */
#pragma once

#include <string>
#include <vector>

#include "core/collections/OrderedMap.h"
#include "engine/base/Fields.h"

// A growth bonus, in groups. The start-up does not load them yet.
class ReinBonusCsvData {
public:
    // `bonusSubs` is left out here because Load computes it. The names in BonusSub below are
    // matched against the table's text, so renaming one makes the rows that use it fail to load.
    FIELDS(ReinBonusCsvData, group, idx, groupTitle, title, desc, icon, bonus, bonusSub, addValue,
           multiplyValue, descMultiplyValue, maxLevel, openLevel, openStageNum, upgradeTime,
           multiplyUpgradeTime, maxUpgradeTime)
    ENUM_MEMBER(Bonus, rewardUp, statUp, speedUp, equipmentUp, priceBonus, feverBonus, expLotto,
                reinBonus, rewardLotto, randomElement, randomSoul, randomEquipment, levelUp,
                soulStatUp, enchant)
    ENUM_MEMBER(BonusSub, normal, boss, infinity, fever, reinLevel, reinStone, life, physicalAttack,
                magicalAttack, physicalArmor, magicalArmor, moveSpeedRate, clothing, leather, heavy,
                sword, staff, bow, dagger, purchaseItem, upgradeShopLevel, time, water, fire,
                nature, dark, light, equipment, weapon, helmet, armor, gauntlet, accessory,
                soul_tanker, soul_magical, soul_physical, soul_healer, soul_buffer, purchaseCount,
                purchaseFree, sameElement, diffElement, sameRank, diffRank, perfectEquipment,
                reinLevelBonus, gold, exp, enchantRank)

    int group = 0, idx = 0;
    std::string groupTitle, title, desc, icon;
    Bonus bonus = Bonus::rewardUp;
    // Names from BonusSub, separated by commas.
    std::string bonusSub;  // "boss,fire"
    // The parsed form of `bonusSub` in the same order, so "boss,fire" gives boss, fire.
    std::vector<BonusSub> bonusSubs;
    double addValue = 0, multiplyValue = 0, descMultiplyValue = 0;
    int maxLevel = 0, openLevel = 0, openStageNum = 0;
    float upgradeTime = 0, multiplyUpgradeTime = 0, maxUpgradeTime = 0;

    // The key is `group`; the vector holds the bonuses that share it.
    static inline OrderedMap<int, std::vector<ReinBonusCsvData*>> dict;

    static void StaticInit() { dict.clear(); }
    static bool Load();
};
