#pragma once

#include "engine/base/Enums.h"

// What a reward is made of; `VEKReward::Type` elsewhere.
ENUM(RewardType, none, gold, dia, exp, ingot, cash, etc, summonTicket, equipment, drone, amplifier,
     craft, adRemove, stamina, abilityCoin, powerCoin, darkMatter, quantum, arcadeTicket, vrTicket,
     dungeonTicket, defenseTicket, bossTicket, mileage, costume, missionCoin, eventCoin,
     summonBox11Equipment, summonBox11Character, summonBox11Drone, summonBox34Equipment,
     summonBox34Character, summonBox34Drone, ticket, summonBox11, summonBox34, rouletteTicket,
     costumeTicket, guildCoin, cashDia, allDia, skill, mileageSkillR, mileageSkillU, mileageSkillL,
     dice, moonTicket, missionCoin2, guildBattleTicket, guildDefenseTicket, patternCoin, extraction,
     dummyWeapon, dummyArmor, dummyAccessory)
