#pragma once

#include <optional>
#include <string>
#include <vector>

#include "core/collections/OrderedMap.h"
#include "engine/base/Fields.h"

class AttributeContainer;
class ObjectCreator;
class Skill;
class SkillEffectAttribute;

// The texts of one skill of a fighter. The numbers in its description are read from the skill as it
// fights.
class SkillCsvData {
public:
    FIELDS(SkillCsvData, uniqueId, skillName, desc, param0, param1, param2, param3, param4, param5,
           upgrade1, upgrade2, upgrade3)

    std::string uniqueId, uniqueIdStr;  // of the fighter
    std::string skillName;
    std::string desc;  // {0} to {5} stand for the values that `param0` to `param5` name
    std::string param0, param1, param2, param3, param4, param5;
    std::string upgrade1, upgrade2, upgrade3;  // what an upgrade of the skill raises

    // A fighter's skills in the order of their slots.
    static inline OrderedMap<std::string, std::vector<SkillCsvData*>> listDict;

    const std::string& GetTooltipString(int) const { return desc; }
    std::string GetUpgradeDesc(bool includeHeader) const;

    // With the numbers of the skill; these stand beside the skills, in the battle room.
    std::string GetDesc(const AttributeContainer* character, const Skill* skill,
                        bool includeUpgrade) const;
    // What the skill's next level in this stage brings; nothing for a skill still to be learnt.
    std::string GetGainDesc(const Skill& skill) const;
    std::string GetParamValue(const std::string& param, const AttributeContainer* character,
                              const Skill* skill) const;

    // The number that grows with the skill, if the parameter names one.
    static std::optional<double> GetStrength(const std::string& param, const Skill* skill);
    // The value of the skill's creator at a place, grown with the skill; 0 or no text without one.
    static double GetValue(int paramIdx, int subIdx, double multiply, const Skill* skill);
    static double GetSkillEffectValue(int subIdx, double multiply, ObjectCreator* creator,
                                      const Skill* skill);
    static double GetShield(int paramIdx, const Skill* skill);  // in percent, as the next two
    static double GetAura(int paramIdx, const Skill* skill);
    static double GetPeriodic(int paramIdx, const Skill* skill);
    static int GetChannelingCount(const Skill* skill);
    static std::string GetStat(int paramIdx, const Skill* skill);
    static std::string GetSkillEffectAttribute(const SkillEffectAttribute& attribute,
                                               const Skill* skill);

    static void StaticInit() { listDict.clear(); }
    static bool Load();
};
