#pragma once

#include "engine/base/Enums.h"

// The stat kinds of a fighter: the columns of its stat sheet.
ENUM(AttributeType, none, life, attack, armor, physicalAttack, magicalAttack, physicalArmor,
     magicalArmor, criticalRatePoint, criticalValue, haste, hitRatePoint, penetration, reflection,
     regenLife, dodgeRatePoint, criticalResist, criticalValueReduce, drainLife, healUp, coolBonus,
     applyPeriodicHaste, debuffHitRate, debuffResist, damage, receivedDamage, dotBonus, healBonus,
     buffTimeBonusRate, moveSpeedRate, healBan, basicLevelUp, surviveLevelUp, aoeLevelUp,
     buffLevelUp, hasteCoolBonus, physicalDamage, magicalDamage, receivedPhysicalDamage,
     receivedMagicalDamage, fireDamage, waterDamage, natureDamage, darkDamage, lightDamage,
     receivedFireDamage, receivedWaterDamage, receivedNatureDamage, receivedDarkDamage,
     receivedLightDamage, meleeDamage, rangeDamage, receivedMeleeDamage, receivedRangeDamage,
     physicalMeleeDamage, physicalRangeDamage, magicalMeleeDamage, magicalRangeDamage,
     coolBonusRate, elementBonusAttack, debuffTimeBonusRate, changeAllDamagePhysical,
     changeAllDamageMagical, invincible, life_, attack_, armor_, physicalAttack_, magicalAttack_,
     physicalArmor_, magicalArmor_, dummy, stealth, weaponMasterDep, uniqueSkill, all, mainStats,
     criticalRatePointLife50, ep, regenEp, epConsumeBonus, arcadeStatBonus, vrStatBonus,
     dungeonStatBonus, defenseStatBonus, bossStatBonus, goldUp, equipmentDropUp, materialDropUp,
     arcadeDropUp, vrDropUp, dungeonDropUp, defenseDropUp, bossDropUp, hittedEpBonus, killLifeBonus,
     epLucky, coolLucky, surviveEp, basicHitEpRegen, revive50, life25Critical, suriveNextBonus,
     skillBalanceBonus, life30ReceivedDamage, criticalEp, regenEpLifeBonus, hittedCoolBonus,
     regenLifeArmor, basicEpDamage, surviveEpDamage, aoeAttackDamage, buffEpBonus, life50RegenLife,
     min1LifeEp, nonEquipApply, guildNum, elementAdvantageChange)

inline constexpr int attributeTypeCount = 118;
