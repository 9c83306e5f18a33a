/*
 * Holds an opponent's name, title, guild and upgrades as plain data, with a lookup for the level
 * of one upgrade.
 */
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "core/collections/OrderedMap.h"
#include "engine/base/Fields.h"
#include "player/UpgradeInfo.h"

// What an opponent brings into a battle of teams.
struct BattleUserInfo {
    FIELDS(BattleUserInfo, userNickName, calledTitleKey, userIdx, myUpgrades, titleQuests,
           guildLevel, guildName, guildMarkIdx)
    std::string userNickName, calledTitleKey;
    int userIdx = 0;
    OrderedMap<std::string, UpgradeInfo> myUpgrades;
    std::vector<std::string> titleQuests;
    int guildLevel = 0;
    std::string guildName;
    std::optional<int> guildMarkIdx;

    // An upgrade that the opponent lacks counts as level 0, and asking for it adds no entry.
    int GetUpgrade(const std::string& key) const {
        auto upgrade = myUpgrades.find(key);
        return upgrade == myUpgrades.end() ? 0 : upgrade->second.level;
    }
};
