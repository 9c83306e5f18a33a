#pragma once

#include <string>
#include <vector>

#include "core/collections/OrderedMap.h"
#include "data/enums/AttributeType.h"
#include "data/enums/Element.h"
#include "data/enums/Rank.h"
#include "engine/base/Fields.h"

class EquipmentCsvData;

// A fighter: a hero the player collects or a monster of the stages.
class CharacterCsvData {
public:
    FIELDS(CharacterCsvData, uniqueId, name, sex, point, element, rule, ruleIdx, rank, subRank,
           attackType, attack, life, ep, criticalRatePoint, criticalValue, haste, hitRatePoint,
           physicalArmor, magicalArmor, dodgeRatePoint, criticalResist, isMonster, monsterSkillId,
           summonedBonus, age, preJob, hunterJob, speech, story)
    ENUM_MEMBER(Sex, male, female)
    ENUM_MEMBER(Rule, none, tanker, healer, dealer)

    std::string uniqueId;
    std::string name;
    Sex sex = Sex::male;
    int point = 0;
    Element element = Element::none;
    Rule rule = Rule::none;
    int ruleIdx = 0;  // sorts hero lists: role, then kind of attack
    Rank rank = Rank::common;
    std::string subRank;  // letter of a hero; "N" for monsters and for those nobody can summon
    AttackType attackType = AttackType::none;
    double attack = 0, life = 0, ep = 0, criticalRatePoint = 0, criticalValue = 0, haste = 0,
           hitRatePoint = 0, physicalArmor = 0, magicalArmor = 0, dodgeRatePoint = 0,
           criticalResist = 0;
    bool isMonster = false;
    EquipmentCsvData* mobMaterialData = nullptr;  // what the monster drops for its research
    std::string monsterSkillId;
    // For a fighter that a skill summons: which stat the skill's value multiplies.
    AttributeType summonedBonus = AttributeType::none;
    int age = 0;
    std::string preJob, hunterJob, speech, story;  // texts of the hero's story page, not yet
                                                   // in the player's language

    // Heroes first, then monsters.
    static inline OrderedMap<std::string, CharacterCsvData*> dict;
    static inline OrderedMap<std::string, std::vector<CharacterCsvData*>> subRankDictList;

    bool IsWorldBoss() const { return rank == Rank::epic; }
    std::string GetLocalSexStr() const;

    static void StaticInit();
    static bool Load();
    // Needs the heroes, the upgrades and the equipment.
    static bool LoadMonsters();
};
