#pragma once

#include "engine/base/Enums.h"

// What a quest counts; `QuestCsvData::Mission` elsewhere.
ENUM(QuestMission, none, killMonster, summon, changeNick, upgradeStar, clearChapter, clearArcade,
     clearVr, clearLabyrinth, clearDefense, clearBoss, clearDungeon, playTime, completeDaily,
     createNano, createAI, summonEquipment, summonCharacter, summonDrone, summonAmplifier, attack,
     life, armor, ep, regenEp, regenLife, criticalRatePoint, criticalValue, criticalResist,
     researchNormal, researchHunter, researchDungeon, researchMonster, researchSet, quantumJump,
     special, damageBoss, createComputer, setBonus, ability, tryAbility, monster, combineEquipment,
     combineDrone, combineAmplifier, upgradeDrone, upgradeComputer, upgradeAmplifier,
     equipEquipment, moveChapter, equipSkill, equipDrone, equipNano, completeBattlePass, attendance,
     completeMissionEvent, getBuff4, upgradeAny, summonEquipmentSub1, summonEquipmentSub2,
     summonEquipmentSub3, summonEquipmentSub4, summonEquipmentSub5, summonEquipmentSub6, roulette,
     adRemove, rewardAttendance, diceRotate, rewardEAttendance, getSecret, useGuildCoin,
     clearGuildBattle, useCpu, startResearchDungeon, makeUncommonCom, setMonster, setSkill,
     attackSatellite, buyRandom, buyGuildShop, voteGuildBenefit2, tryQuantumJump, mainStat,
     completeDay, getCostume, allEquipments, attendanceDay, clearGuildDefense, setEquipment,
     getTitle, equipEquipmentMore, abilityRank, upgradeEquipment, modifyEquipment, levelUpHunter)

// The list a quest belongs to, and its part of that list; `QuestCsvData::Type` and `::SubType`.
ENUM(QuestType, main, daily, normal, special, missionPass, attendance, battlePass, missionEvent,
     sevenDay, title, none)
ENUM(QuestSubType, none, battle, upgrade, summon, make, day1, day2, day3, day4, day5, day6, day7)
