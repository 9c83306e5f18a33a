#pragma once

#include <algorithm>
#include <array>

#include "data/GameConst.h"
#include "data/enums/Element.h"

// The arithmetic of a blow, in the order in which it counts. Whose numbers these are is known to
// SkillEffectDamage, which strikes, and to Life, which is struck.
namespace HitRules {

// --- 1. What the player has learnt about a monster raises the attack on it, and the armour
// against it.
inline double Learnt(double value, double monsterBonus) {
    return value * std::max(1.0, monsterBonus);
}

// --- 2. Elements. Fire beats nature, nature water, and water fire; light and dark beat each other.
struct Advantage {
    bool isAdvantage = false;
    bool isDisadvantage = false;
};

constexpr bool IsStrongAgainst(Element attacker, Element defender) {
    using enum Element;
    return (attacker == fire && defender == nature) || (attacker == water && defender == fire) ||
           (attacker == nature && defender == water) || (attacker == dark && defender == light) ||
           (attacker == light && defender == dark);
}

constexpr Advantage Compare(Element attacker, Element defender, bool reversed) {
    if (IsStrongAgainst(attacker, defender))
        return {!reversed, reversed};
    return {false, IsStrongAgainst(defender, attacker)};
}

constexpr double WeighElements(double attack, Advantage advantage, double elementBonus) {
    if (advantage.isAdvantage)
        return attack * (1.5 * elementBonus);
    return advantage.isDisadvantage ? attack * 0.66f : attack;
}

// --- 3. Luck decides whether the blow is a critical one.
// What the points of these stats stand for.
constexpr double CriticalRate(double points) { return points * 0.01; }
constexpr double CriticalValue(double points) {
    return GameConst::BaseCriticalValue + points * 0.01;
}
constexpr double CriticalResist(double points) { return points * 0.005; }

struct CriticalOdds {
    float rate = 0;             // the attacker's
    float rateAgainstHurt = 0;  // added when the target has half of its life or less
    float rateOfSkill = 0;
    float resist = 0;  // the target's
};

inline float CriticalChance(const CriticalOdds& odds, float targetLifeRate, Advantage advantage) {
    constexpr float ofElement = 0.15f;
    float chance = odds.rate;
    if (targetLifeRate <= 0.5f)
        chance += odds.rateAgainstHurt;
    chance += odds.rateOfSkill;
    if (advantage.isAdvantage)
        chance += ofElement;
    else if (advantage.isDisadvantage)
        chance -= ofElement;
    return std::max(0.0f, chance - odds.resist);
}

// By how much a critical blow is stronger. What resistance takes off the chance, it takes off the
// strength ten times: a point is half a percent of the one and five of the other.
inline double CriticalFactor(double value, double resist) {
    return std::max(GameConst::BaseCriticalValue, value - 10 * resist);
}

// --- 4. What the target takes: armour first, then the skill's strength and the stats of both
// sides, and a critical blow last.
inline double ThroughArmor(double damage, double armor) {
    if (armor < damage * 0.6)
        damage -= armor;
    else
        damage = armor > 0 ? damage * damage * 0.24 / armor : 0;
    return std::max(1.0, damage);
}

struct Blow {
    double damage = 0;
    bool ignoresArmor = false;
    double armor = 0;
    double skill = 1;
    // What the stats of both sides make of any damage, of melee, of shots, of its element, and of
    // damage over time; 1 for what the blow is not.
    std::array<double, 5> stats{1, 1, 1, 1, 1};
    double critical = 1;
};

inline double Taken(const Blow& blow) {
    double damage = blow.ignoresArmor ? blow.damage : ThroughArmor(blow.damage, blow.armor);
    damage *= blow.skill;
    for (double factor : blow.stats)
        damage *= factor;
    return std::max(1.0, damage) * blow.critical;
}

}  // namespace HitRules
