// What the text of a skill promises, read as the player reads it and measured in fights. Each
// clause has a row in the table below, and a text with words that no row knows fails.

#include <gtest/gtest.h>

#include <functional>
#include <map>
#include <optional>
#include <regex>
#include <set>

#include "battle/effects/SkillEffectDuration.h"
#include "battle/effects/SkillEffectSystem.h"
#include "battle/skills/Projectile.h"
#include "battle/skills/Skill.h"
#include "battle/units/CreatedStuff.h"
#include "battle/units/Forcer.h"
#include "battle/units/Life.h"
#include "battle/units/Mover.h"
#include "battle/units/SkillUser.h"
#include "data/DataTables.h"
#include "data/tables/CharacterCsvData.h"
#include "data/tables/SkillCsvData.h"
#include "data/text/LocalizeManager.h"
#include "engine/loop/Clock.h"
#include "engine/loop/Loop.h"
#include "engine/scene/SceneFile.h"
#include "grounds/BattleGround.h"
#include "player/AttributeContainer.h"

using enum AttributeType;

namespace {
// The hero, a friend beside him who is hurt worst, one who shoots from far behind; then enemies.
enum : int { Hero, Near, Far, FirstEnemy };
using Units = std::set<int>;

// How far the tried skill has grown. Learn raises the skill to this level, and the name becomes
// part of the test's name.
struct Growth {
    const char* name;
    int level;
    bool isHastened;  // by the free buff and full fever
};
// GoogleTest finds this by the argument's type and prints the name instead of raw bytes.
void PrintTo(const Growth& growth, std::ostream* out) { *out << growth.name; }
constexpr Growth young{"Level1", 1, false}, grown{"Level6", 6, false},
    feverish{"Level6InFullFever", 6, true};

// All of them last and have no armour: one, a crowd all around, or a crowd that falls at a touch.
enum class Enemies { One, Crowd, Frail };
// What the enemies do to the hero's side: nothing, scratch each in turn, take 40 % of a full life
// from everybody after each use, strike dead, or curse the hurt friend three times before each use.
enum class Blows { None, Scratch, Heavy, Deadly, Curses };

struct Blow {
    double time, strength;  // in percent of the attack, or of the magic attack for what heals
};
// One use of the tried skill. Whatever lands before the next use begins is put down to this one,
// keyed by the index of the unit it landed on.
struct Use {
    double start = 0;
    size_t basics = 0;  // basic attacks before it
    std::map<int, std::vector<Blow>> blows, heals;
    Units moved;         // by more than a step
    // The most projectiles alive at the end of any one tick, not the number sent in all.
    size_t flights = 0;  // at one moment
};
// What was to be seen in a minute, of a crowd in half of it.
struct Seen {
    // Run clears part of this halfway, so the fields do not all cover the same time: uses, basics,
    // absorbed life and falls cover the whole fight, while changes, forces, least and sharers
    // cover its second part.
    std::vector<Use> uses;
    size_t later = 0;            // the first use of the second part
    std::vector<double> basics;  // strength of each basic attack in its turn
    // The flag is true for a stat that rose and false for one that fell; a stat can stand under
    // both.
    std::map<std::pair<AttributeType, bool>, Units> changed;  // for more or for less
    // The factor furthest from 1, up or down, between a unit's stat and what it was before the
    // fight.
    std::map<std::pair<int, AttributeType>, double> furthest;
    std::map<ForcerType, Units> forced;
    // A share of the blow, from 0 to 1. The pair (Hero, Hero) at 0 means that at least one blow
    // cost the hero nothing at once.
    std::map<std::pair<int, int>, double> least;    // of a blow on the one, what the other lost
    std::map<int, double> absorbed;                 // of each heavy blow, in magic attacks
    std::map<int, double> absorbedLife;             // the same in percent of a full life
    std::map<int, Units> sharers;                   // who lost life when another was struck
    // thrownBack is the greatest share of one blow that came back to the striker. heldBack and
    // late are sums of life: what the blows on the hero did not take at once, and what he lost
    // outside of them.
    double thrownBack = 0, heldBack = 0, late = 0;  // of the blows on the hero
    size_t curses = 0;                              // left on the hurt friend
    Units saved, fallen;                            // by and after the first deadly blow
};

// One staged fight that measures one skill. The constructor sets up the units, notes their plain
// state and then listens; after that exactly one of Run, Grow or Rest plays the fight and returns
// what was seen.
class Trial {
public:
    // The first of the slots is the skill that is tried; the hero knows no others.
    Trial(const std::string& id, std::vector<int> slots, Growth growth, Enemies enemies,
          Blows blows, float away = 1.7f)
        : blowKind(blows), hero(ground.AddHero(id, 20, {})), skill(*Learn(hero, slots, growth)) {
        // The order has to match the enum, since all the fields below are indexed by it.
        units = {&hero, &ground.AddHero("WarriorR", 20, {-1, 0, 3}),
                 &ground.AddHero("WarriorR", 20, {-15, 0, 4})};
        // So much life that scratches and heavy blows cannot kill the hero's side, whatever the
        // skill does.
        for (AttributeContainer* unit : units)
            unit->SetStatValue(ValueType::Multiply1Buff, AttributeType::life, 1e6);
        // A 7 by 7 grid around the hero. One keeps only the place at (away, 0); a crowd takes
        // every place but the hero's own, which makes 48.
        for (float x = -3; x <= 3; ++x)
            for (float z = -3; z <= 3; ++z)
                if (enemies == Enemies::One ? x == 1 && z == 0 : x != 0 || z != 0)
                    units.push_back(&ground.Add(1, {x * away, 0, z * away}));
        for (int i = 0; i < int(units.size()); ++i) {
            AttributeContainer& unit = *units[i];
            if (i >= FirstEnemy) {
                unit.SetStatValue(ValueType::Base, AttributeType::criticalResist, 1000);
                unit.SetStatValue(ValueType::Base, AttributeType::life,
                                  enemies == Enemies::Frail ? 1 : 1e12);
                // Below half of full life, which the skill that promises more against such enemies
                // needs in order to show its number.
                unit.life->SetLife(unit.life->maxLife * 0.4);
            }
            // Only the hero acts. Whatever the others lose or gain comes from his skill or from
            // Strike.
            if (i != Hero)
                unit.skillUser->enabled = false;
            // The plain state is noted after the stats are set and before anything fights; each
            // later measurement is a comparison with it.
            homes.push_back(unit.Position());
            lives.push_back(unit.life->life);
            fullLives.push_back(unit.life->maxLife);
            for (AttributeType stat : watched)
                plain.push_back(unit.GetStatValue(stat));
            // Listening starts last: OnLife needs lives and fullLives filled for this unit, and
            // the preparations above must not count.
            unit.life->eventChangeLife.Add(&hero, [this, i](Life&) { OnLife(i); });
        }
        // Each skill that starts becomes the current one, so that OnLife can tell basic attacks,
        // but only the tried skill opens a new use.
        hero.skillUser->eventStartSkill.Add(&hero, [this](Skill& started) {
            current = &started;
            if (&started == &skill) {
                seen.uses.push_back({Clock::GameTime(), seen.basics.size(), {}, {}, {}, 0});
                // Three curses are put on the hurt friend as the use begins; Tick counts later how
                // many of them are left.
                if (blowKind == Blows::Curses)
                    for (const char* curse : {"slow", "weary", "brittle"})
                        Curse(*Templates::Get("effects/" + std::string(curse)));
                lastUse = Clock::GameTime();
                // Allows Tick one more strike, 0.8 seconds from now.
                isStruck = false;
            }
        });
    }
    // Takes away all the hero's skills and raises the given slots to the wanted level. It returns
    // the skill in the first slot, so slots must not be empty. It is static because other tests
    // use it in fights of their own.
    static Skill* Learn(AttributeContainer& hero, const std::vector<int>& slots, Growth growth) {
        const auto& skills = hero.skillUser->skillContainer;
        hero.SetGrade(1);
        for (const auto& known : skills.skills)
            known->randomLevel = 0;
        // Goes up level by level, as in play, so that each step has its effect. A level beyond
        // what the skill can reach would never end this loop.
        for (int slot : slots)
            while (skills.At(slot)->randomLevel < growth.level)
                skills.At(slot)->AddRandomLevel(1);
        // Takes critical hits out of the measurement; a single one would be at least half as
        // strong again and spoil the comparison with the text.
        hero.AddStatValue(ValueType::AddBuff, AttributeType::criticalRatePoint, -1000);
        if (growth.isHastened) {
            // The rest between uses is the cooldown times this rate, so 0.5 halves it.
            hero.SetStatValue(ValueType::Multiply1Fix, AttributeType::coolBonusRate, 0.5);
            hero.SetFeverMode(2);
        }
        return skills.At(slots[0]);
    }
    // The skill grows in the midst of the fight, and only what comes later is seen.
    Seen Grow() {
        // 20 seconds at the first level, then 10 to let old effects run out or be renewed, then 10
        // that are watched.
        for (int tick = 0; tick < 200; ++tick)
            Tick(tick);
        while (skill.randomLevel < Skill::fullGrown)
            skill.AddRandomLevel(1);
        for (int tick = 0; tick < 100; ++tick)
            Tick(tick);
        // This also empties the uses, and OnLife ignores blows and heals until a new use begins.
        // So leftovers of an earlier use are not counted.
        seen = {};
        for (int tick = 0; tick < 100; ++tick)
            Tick(tick);
        return seen;
    }
    // What is still changed long after the hero has stopped.
    Seen Rest() {
        // 30 seconds of fighting leave effects behind, and 45 idle seconds must be enough for them
        // to end. Only this last look is returned, so any change in it is one that stayed.
        for (int tick = 0; tick < 300; ++tick)
            Tick(tick);
        hero.skillUser->enabled = false;
        Loop::Run(45);
        seen = {};
        for (int i = 0; i < int(units.size()); ++i)
            Watch(i);
        return seen;
    }
    Seen Run() {
        // More than the three friends and one enemy.
        bool isCrowd = units.size() > FirstEnemy + 1;
        for (int tick = 0; tick < (isCrowd ? 300 : 600); ++tick) {
            // What lasts has to come again with later uses.
            if (tick == (isCrowd ? 100 : 300)) {
                // Uses and basic attacks stay, and later marks where the second part begins among
                // them.
                seen.changed.clear(), seen.furthest.clear(), seen.forced.clear();
                seen.least.clear(), seen.sharers.clear();
                seen.later = seen.uses.size();
            }
            Tick(tick);
        }
        // No further strike after a use; otherwise one could still fall due after the hero has
        // stopped.
        isStruck = true;
        hero.skillUser->enabled = false;  // what still flies arrives
        // Five more seconds. With scratches, tick 1 means that all of these land on the hurt
        // friend, as 1 % 3 is 1.
        for (int tick = 0; tick < 50; ++tick)
            Tick(1);
        return seen;
    }

private:
    // The order gives the columns of plain.
    static constexpr AttributeType watched[]{
        AttributeType::physicalArmor,    AttributeType::damage, AttributeType::receivedDamage,
        AttributeType::moveSpeedRate,    AttributeType::haste,  AttributeType::life,
        AttributeType::criticalRatePoint};

    // What the text counts its percent from: magic attack for heals and shields, otherwise the
    // attack of the hero's own type.
    double Attack(bool heals) const {
        bool isMagical = heals || hero.csvData->attackType == AttackType::magical;
        return hero.GetStatValue(isMagical ? AttributeType::magicalAttack
                                           : AttributeType::physicalAttack);
    }

    // One tenth of a second. Lives are set back first, then the enemies strike, then time runs,
    // and only then are the units looked at, so Watch sees the effects of this tick.
    void Tick(int tick) {
        // Everybody has room to be healed, and the near friend is always the weakest, which
        // decides whom skills for the weakest choose. The dead stay as they are.
        for (int i : {Hero, Near, Far})
            if (!units[i]->life->IsDead())
                SetLife(i, i == Near ? 0.3 : 0.35);
        // Each of the three is struck every 0.3 seconds for a thousandth of full life.
        if (blowKind == Blows::Scratch)
            Strike(tick % 3, 0.001);
        // One strike for each use, late enough for a shield or a blessing to be in place.
        if (!seen.uses.empty() && !isStruck && Clock::GameTime() > lastUse + 0.8) {
            isStruck = true;
            if (blowKind == Blows::Curses)
                seen.curses = std::max(seen.curses, Curses());
            for (int i : {Hero, Near, Far})
                if (blowKind == Blows::Heavy) {
                    // Every third blow leaves some of a shield, which the next use has to mend.
                    bool isLight = seen.uses.size() % 3 == 2;
                    // From full life, a blow of 40 % cannot kill, so what is missing from the loss
                    // was absorbed.
                    SetLife(i, 1);
                    // absorbedLife is in percent, so x 0.004 is 40 % of the known shield. With a
                    // shield of 20 % the light blow is 0.08 of full life and leaves 12 %.
                    Strike(i, isLight ? seen.absorbedLife[i] * 0.004 : 0.4);
                } else if (blowKind == Blows::Deadly && seen.fallen.empty()) {
                    // Twice the full life kills whoever has no help. A survivor is struck again at
                    // once, and dying then proves that the rescue works only once. After one such
                    // fall nobody is struck any more.
                    Strike(i, 2);
                    if (units[i]->life->IsDead())
                        continue;
                    seen.saved.insert(i);
                    Strike(i, 2);
                    if (units[i]->life->IsDead())
                        seen.fallen.insert(i);
                }
        }
        Loop::Run(0.1);
        for (int i = 0; i < int(units.size()); ++i)
            if (units[i] && !units[i]->life->IsDead())
                Watch(i);
        if (!seen.uses.empty())
            seen.uses.back().flights =
                std::max(seen.uses.back().flights, Projectile::spawnedObjects.size());
    }
    // Compares a unit with its plain state, records stats, forces and way, and puts it back where
    // it stood so that the next use finds the same scene.
    void Watch(int i) {
        AttributeContainer& unit = *units[i];
        if (i != Hero)
            unit.skillUser->enabled = false;  // a stun that ends has woken it
        for (size_t column = 0; column < std::size(watched); ++column) {
            AttributeType stat = watched[column];
            // A row for each unit: the stats of unit 2 start at 2 x 7 = 14.
            double before = plain[size_t(i) * std::size(watched) + column],
                   factor = unit.GetStatValue(stat) / before;
            // A plain value of 0 has no factor, and less than one percent counts as no change.
            if (before == 0 || std::abs(factor - 1) < 0.01)
                continue;
            // For a negative plain value the factor turns round: from -1000 to -900 it is 0.9, yet
            // the stat rose. Comparing the two signs gets both cases right.
            seen.changed[{stat, (factor > 1) == (before > 0)}].insert(i);
            // A new entry starts at 1, the factor of a stat that has not changed.
            double& furthest = seen.furthest.try_emplace({i, stat}, 1).first->second;
            if (std::abs(factor - 1) > std::abs(furthest - 1))
                furthest = factor;
        }
        bool isHeld = false;
        for (ForcerType force :
             {ForcerType::Stun, ForcerType::Provocation, ForcerType::KnockBack, ForcerType::Pull})
            if (unit.forcer->IsAppliedForce(force)) {
                seen.forced[force].insert(i);
                isHeld = true;
            }
        float way = (unit.Position() - homes[i]).Length();
        // The way has to be noted before the unit is put back below.
        if (i >= FirstEnemy && way > 0.7f && !seen.uses.empty())
            seen.uses.back().moved.insert(i);
        // Not while a force still moves it or a skill is under way, or the push or dash being
        // measured would be cut short.
        if (way > 0 && !isHeld && !unit.skillUser->currentActiveSkill)
            unit.mover->SetPosition(homes[i], false);
    }
    // A change that the trial makes itself. isSetting keeps OnLife from taking it for a heal or a
    // loss.
    void SetLife(int i, double share) {
        isSetting = true;
        units[i]->life->SetLife(units[i]->life->maxLife * share);
        isSetting = false;
    }
    void Curse(SceneObject& effect) {
        SkillUseInfo info;
        // Curses counts only harmful effects, and the clause about freeing friends rests on this
        // mark.
        info.isHarmful = true;
        SkillEffectSystem::Bind(
            *Instantiate(effect, units[Near]->object).GetComponent<CreatedStuff>(),
            *units[FirstEnemy]->object, *units[Near]->object, nullptr, info);
    }
    // Effects hang on the unit as child objects; one that has ended but is still there does not
    // count.
    size_t Curses() const {
        size_t count = 0;
        for (SceneObject* child : units[Near]->object->Children())
            for (auto* effect : child->GetComponents<SkillEffectDuration>())
                count += effect->IsRunning() && effect->skillUseInfo.isHarmful;
        return count;
    }
    // An enemy strikes one friend for a share of full life. What each unit loses while ApplyDamage
    // runs arrives through OnLife in lost, which shows who paid: the one struck, those who share,
    // or the striker himself.
    void Strike(int whom, double share) {
        AttributeContainer& unit = *units[whom];
        SkillUseInfo info;
        // canReflex lets the blow be thrown back. Ignoring armour keeps the expected loss simple.
        info.isHarmful = info.canReflex = info.ignoreArmor = true;
        info.rangeType = RangeType::Melee;
        lost.assign(units.size(), 0);
        isStriking = true;
        bool killed = false;
        double damage = unit.life->maxLife * share;
        unit.life->ApplyDamage(*units[FirstEnemy]->object, damage, info, killed, false, false);
        // ApplyDamage has already counted the unit's own receivedDamage, so it is multiplied in
        // only afterwards. Only what effects hold back is then missing from the loss.
        damage *= unit.GetStatBaseValue(receivedDamage);
        isStriking = false;
        for (int i : {Hero, Near, Far}) {
            double& least = seen.least.try_emplace({whom, i}, 1).first->second;
            // Starts at 1, the whole blow, and keeps the smallest share over all blows.
            least = std::min(least, lost[i] / damage);
            if (i != whom && lost[i] > 0)
                seen.sharers[whom].insert(i);
        }
        if (whom == Hero)
            seen.heldBack += damage - lost[Hero];
        // Light blows are left out: they are smaller than the shield and would make it look weak.
        if (blowKind == Blows::Heavy && share == 0.4) {
            double absorbed = damage - lost[whom];
            // Keeps the smallest amount over all heavy blows, so a shield that was not mended or
            // renewed once fails the promise.
            auto note = [&](std::map<int, double>& least, double amount) {
                double& known = least.try_emplace(whom, amount).first->second;
                known = std::min(known, amount);
            };
            note(seen.absorbed, absorbed / Attack(true) * 100);
            note(seen.absorbedLife, absorbed / unit.life->maxLife * 100);
        }
        // Blows come from the first enemy, so whatever he loses while striking was thrown back.
        seen.thrownBack = std::max(seen.thrownBack, lost[FirstEnemy] / damage);
    }
    // Hears each change of life and sorts it: the trial's own settings are dropped, losses during
    // a strike go to lost, and the rest becomes a blow or a heal of the latest use.
    void OnLife(int i) {
        const Life& life = *units[i]->life;
        double change = life.life - std::exchange(lives[i], life.life);
        // When full life changes, current life may move along, which is neither a heal nor a blow.
        // The exchange stands left of the || so that fullLives is kept up to date even while
        // setting.
        if (std::exchange(fullLives[i], life.maxLife) != life.maxLife || isSetting)
            return;
        if (isStriking) {
            lost[i] -= change;
            return;
        }
        // A loss outside a strike is harm that was put off and gets through now.
        if (i == Hero && change < 0)
            seen.late -= change;
        // Friends count only for what they gain and enemies only for what they lose, and nothing
        // counts before the first use.
        if (seen.uses.empty() || change == 0 || (i < FirstEnemy) != (change > 0))
            return;
        Use& use = seen.uses.back();
        if (change > 0) {
            // The text gives the bare percent, so the hero's own healing bonus is divided out.
            use.heals[i].push_back(
                {Clock::GameTime(), change / Attack(true) * 100 / hero.GetStatValue(healBonus)});
            return;
        }
        // Buffs of the hero and weaknesses of the enemy are divided out as well. With attack 200,
        // a loss of 300 and receivedDamage 1.5, this gives 300 / 200 x 100 / 1.5 = 100 percent.
        double strength = -change / Attack(false) * 100 / hero.GetStatValue(AttributeType::damage) /
                          units[i]->GetStatValue(AttributeType::receivedDamage);
        if (current && current->type == SkillType::Basic)
            seen.basics.push_back(strength);
        use.blows[i].push_back({Clock::GameTime(), strength});
    }

    // The field goes before what its events are written to.
    Seen seen;
    Blows blowKind;
    Ref<Skill> current;
    double lastUse = 0;
    // The first two tell OnLife how to read a change; the third says whether the latest use has
    // had its strike.
    bool isSetting = false, isStriking = false, isStruck = false;
    std::vector<Ref<AttributeContainer>> units;
    std::vector<Vec3> homes;
    std::vector<double> lives, fullLives, lost;
    std::vector<double> plain;  // a row of the watched stats for each
    BattleGround ground;
    // Hero and skill live in the ground, so they have to be declared after it.
    AttributeContainer& hero;
    Skill& skill;
};

// One skill of one hero at one growth.
struct Case {
    // Keeps every fight it has played, so that the many clauses of one text share a few trials.
    std::string id;
    int slot;
    Growth growth;

    // Plays the fight on first demand. The result stays valid while others are added, since a map
    // does not move its entries. The skills in others are learnt besides the tried one.
    const Seen& See(Enemies enemies, Blows blows = Blows::None, std::vector<int> others = {}) {
        auto [found, isNew] = trials.try_emplace({enemies, blows, others});
        if (isNew) {
            // The tried slot has to come first for Trial. The key was copied before this, so it
            // holds only the others.
            others.insert(others.begin(), slot);
            found->second = Trial(id, others, growth, enemies, blows).Run();
        }
        return found->second;
    }
    const Seen& Duel() { return See(Enemies::One); }
    const Seen& Crowd() { return See(Enemies::Crowd); }

    std::map<std::tuple<Enemies, Blows, std::vector<int>>, Seen> trials;
};

// The blow that a text means, as against small wounds after it. It is 0 for a use that struck
// nobody.
double Strongest(const Use& use) {
    double strongest = 0;
    for (const auto& [unit, blows] : use.blows)
        for (const Blow& blow : blows)
            strongest = std::max(strongest, blow.strength);
    return strongest;
}
// Each text rounds to whole percents.
testing::AssertionResult IsTold(double told, double measured) {
    // Half a percent for the rounding and a little more for large numbers: a told 150 may be off
    // by 0.96.
    return std::abs(told - measured) < 0.51 + told * 0.003
               ? testing::AssertionSuccess()
               : testing::AssertionFailure() << "says " << told << ", is " << measured;
}
// Counts different units struck in one use, not blows.
size_t MostAtOnce(const Seen& seen) {
    size_t most = 0;
    for (const Use& use : seen.uses)
        most = std::max(most, use.blows.size());
    return most;
}
Units Struck(const Seen& seen, size_t since = 0) {
    Units struck;
    for (size_t i = since; i < seen.uses.size(); ++i)
        for (const auto& [unit, blows] : seen.uses[i].blows)
            struck.insert(unit);
    return struck;
}
// Who is hurt on by small wounds after the blow itself.
Units Wounded(const Seen& seen) {
    // Anything below half of the strongest blow of the same use is taken for a wound.
    Units wounded;
    for (const Use& use : seen.uses)
        for (const auto& [unit, blows] : use.blows)
            for (const Blow& blow : blows)
                if (blow.strength < Strongest(use) * 0.5)
                    wounded.insert(unit);
    return wounded;
}
// Blows of full strength in a use, on average.
double BlowsOfAUse(const Seen& seen) {
    // Counts all units together, so it says how often one enemy is struck only in a duel. There
    // has to be at least one use.
    double blows = 0;
    for (const Use& use : seen.uses)
        for (const auto& [unit, those] : use.blows)
            for (const Blow& blow : those)
                blows += blow.strength > Strongest(use) * 0.5;
    return blows / double(seen.uses.size());
}
double Sum(const std::map<int, std::vector<Blow>>& ofUnits) {
    double sum = 0;
    for (const auto& [unit, blows] : ofUnits)
        for (const Blow& blow : blows)
            sum += blow.strength;
    return sum;
}
Units Changed(const Seen& seen, AttributeType stat, bool forMore) {
    auto found = seen.changed.find({stat, forMore});
    return found == seen.changed.end() ? Units() : found->second;
}
Units Forced(const Seen& seen, ForcerType force) {
    auto found = seen.forced.find(force);
    return found == seen.forced.end() ? Units() : found->second;
}
Units Moved(const Seen& seen) {
    Units moved;
    for (const Use& use : seen.uses)
        moved.insert(use.moved.begin(), use.moved.end());
    return moved;
}
Units Healed(const Seen& seen) {
    Units healed;
    for (const Use& use : seen.uses)
        for (const auto& [unit, heals] : use.heals)
            healed.insert(unit);
    return healed;
}

// Each use that struck must reach the told strength with its best blow. A few may miss, for
// instance the last one: of 25 uses, 1 + 25 / 10 = 3.
void ExpectStrength(const Seen& seen, double told) {
    ASSERT_FALSE(seen.uses.empty());
    int misses = 0;
    for (const Use& use : seen.uses)
        if (use.blows.empty())
            ++misses;
        else
            EXPECT_TRUE(IsTold(told, Strongest(use)));
    EXPECT_LE(misses, 1 + int(seen.uses.size()) / 10);
}
// Exactly these friends and no others, and each single heal has the told strength.
void ExpectHeals(const Seen& seen, double told, const Units& whom) {
    EXPECT_EQ(Healed(seen), whom);
    for (const Use& use : seen.uses)
        for (const auto& [unit, heals] : use.heals)
            for (const Blow& heal : heals)
                EXPECT_TRUE(IsTold(told, heal.strength));
}
const Units everybody{Hero, Near, Far}, nearby{Hero, Near};

struct Clause {
    const char* words;
    // told holds the numbers of the matched words in the order of the text.
    std::function<void(Case&, const std::vector<double>& told)> check;
};
using Told = const std::vector<double>&;

void Strength(Case& c, Told told) { ExpectStrength(c.Duel(), told[0]); }
// The number of blows may be a tenth off, since it is an average and some uses may miss.
void TimesAndStrength(Case& c, Told told) {
    EXPECT_NEAR(BlowsOfAUse(c.Duel()), told[0], told[0] * 0.1);
    ExpectStrength(c.Duel(), told[1]);
}
void ShotsAndStrength(Case& c, Told told) {
    // Only the first use is counted; during later ones, shots of an earlier use could still be in
    // the air.
    EXPECT_EQ(c.Duel().uses[0].flights, size_t(told[0]));
    ExpectStrength(c.Duel(), told[1]);
}
void OnlyOne(Case& c, Told) { EXPECT_EQ(MostAtOnce(c.Crowd()), 1u); }
void Many(Case& c, Told) { EXPECT_GE(MostAtOnce(c.Crowd()), 3u); }
void InARow(Case& c, Told) { EXPECT_GE(MostAtOnce(c.Crowd()), 2u); }
// Whoever is struck bears it, and nobody else.
void ExpectOnStruck(const Seen& seen, const Units& bearers) {
    // Bearers are seen only in the second part, where an effect of an earlier use may still last.
    // So they must include all who were struck since then, but may include anybody who was struck
    // at all.
    Units later = Struck(seen, seen.later), all = Struck(seen);
    EXPECT_FALSE(later.empty());
    EXPECT_TRUE(std::ranges::includes(bearers, later));
    EXPECT_TRUE(std::ranges::includes(all, bearers));
}
// The stat is a template argument so that each version is a plain function that fits into the
// table.
template <AttributeType stat, bool forMore>
void ChangesAllStruck(Case& c, Told) {
    ExpectOnStruck(c.Crowd(), Changed(c.Crowd(), stat, forMore));
}
void Stuns(Case& c, Told) { ExpectOnStruck(c.Crowd(), Forced(c.Crowd(), ForcerType::Stun)); }
void StunsMany(Case& c, Told) { EXPECT_GE(Forced(c.Crowd(), ForcerType::Stun).size(), 3u); }
void Holds(Case& c, Told) {
    // A unit whose speed never changed has no entry, and at() then throws, which fails the test as
    // well.
    for (int unit : Struck(c.Crowd(), c.Crowd().later))
        EXPECT_LT(c.Crowd().furthest.at({unit, moveSpeedRate}), 0.1);
}
void Moves(Case& c, Told) { EXPECT_EQ(Moved(c.Crowd()), Struck(c.Crowd())); }
void MovesMany(Case& c, Told) { EXPECT_GE(Moved(c.Crowd()).size(), 3u); }
void Wounds(Case& c, Told) { EXPECT_EQ(Wounded(c.Crowd()), Struck(c.Crowd())); }
void ExpectFriends(const Units& whom, const Units& atLeast) {
    for (int unit : atLeast)
        EXPECT_TRUE(whom.contains(unit)) << "friend " << unit;
}
// Others may be healed too. Three heals for each unit in the first use tell a slow recovery from a
// single heal.
void HealsBitByBit(Case& c, const Units& whom) {
    ExpectFriends(Healed(c.Duel()), whom);
    for (const auto& [unit, heals] : c.Duel().uses[0].heals)
        EXPECT_GE(heals.size(), 3u);
}
// With fewer than two uses this is 1e9, a rest without an end.
double ShortestRest(const Seen& seen) {
    double shortest = 1e9;
    for (size_t i = 1; i < seen.uses.size(); ++i)
        shortest = std::min(shortest, seen.uses[i].start - seen.uses[i - 1].start);
    return shortest;
}
// Another skill comes before it has rested.
void Readies(Case& c, int slot) {
    // Plays the other skill twice, alone and together with this one. Its shortest rest has to be
    // at least a fifth shorter in company.
    Case other{c.id, slot, c.growth, {}};
    EXPECT_LT(ShortestRest(other.See(Enemies::One, Blows::None, {c.slot})),
              ShortestRest(other.Duel()) * 0.8);
}

// Each row pairs words with a measurement. The words are a regular expression in which (N) stands
// for a number; other groups are alternatives or optional words and are not passed on. Check takes
// the longest match, so a short row may be the beginning of a longer one.
const Clause clauses[]{
    // --- blows
    {"Deals (N)% of attack( as damage)? to one enemy",
     [](Case& c, Told told) { Strength(c, told), OnlyOne(c, told); }},
    {"Bites one enemy for (N)% of attack", Strength},
    {"Deals (N)% of attack (around an enemy|to enemies around|all around)",
     [](Case& c, Told told) { Strength(c, told), Many(c, told); }},
    {"(Leaps at an enemy|Leaps at the farthest enemy|Bursts where the enemy stands|Goes off after "
     "a "
     "moment) and deals (N)% of attack around it",
     [](Case& c, Told told) { Strength(c, told), Many(c, told); }},
    {"Pulls enemies in and deals (N)% of attack to them",
     [](Case& c, Told told) {
         Strength(c, told), Many(c, told), MovesMany(c, told);
         // Nobody is pulled in without being struck.
         EXPECT_TRUE(std::ranges::includes(Struck(c.Crowd()), Moved(c.Crowd())));
     }},
    {"Deals (N)% of attack to enemies in front",
     [](Case& c, Told told) { Strength(c, told), InARow(c, told); }},
    {"(Dashes through|Runs straight on) and deals (N)% of attack to each enemy( in the way)?",
     [](Case& c, Told told) { Strength(c, told), InARow(c, told); }},
    {"Charges at an enemy, deals (N)% of attack", Strength},
    {"Digs down, comes up behind the enemy and deals (N)% of attack", Strength},
    {"Appears behind the weakest enemy and cuts. An enemy with less than half its life takes (N)% "
     "of attack",
     Strength},
    {"Strikes one enemy (N) times for (N)% of attack each",
     [](Case& c, Told told) { TimesAndStrength(c, told), OnlyOne(c, told); }},
    {"Sends (N) shots one after another for (N)% of attack each", TimesAndStrength},
    {"(Strikes (N) times where the enemies stand, for|Sweeps over the enemies (N) times "
     "for|Breathes "
     "on enemies in front (N) times for) (N)% of attack each",
     [](Case& c, Told told) { TimesAndStrength(c, told), InARow(c, told); }},
    {"Draws enemies together and deals (N)% of attack (N) times",
     [](Case& c, Told told) {
         // This text names the strength before the number of blows, so the two are swapped.
         TimesAndStrength(c, {told[1], told[0]}), Many(c, told), MovesMany(c, told);
     }},
    {"(Sends|Throws) (N) (piercing shots|feathers) that deal (N)% of attack to each enemy in their "
     "way",
     [](Case& c, Told told) {
         ShotsAndStrength(c, told), InARow(c, told);
         // Shots spread out, so an enemy could stand between two of them. Each distance from 1.5
         // to 6.5 is tried in a fight of its own, and no use may miss there.
         for (float away = 1.5f; away < 6.5f; away += 0.1f)
             for (const Use& use :
                  Trial(c.id, {c.slot}, c.growth, Enemies::One, Blows::None, away).Run().uses)
                 EXPECT_FALSE(use.blows.empty()) << away << " away";
     }},
    {"Slides backwards while snowballs fly, (N)% of attack each",
     [](Case& c, Told told) {
         Strength(c, told);
         EXPECT_GE(BlowsOfAUse(c.Duel()), 2);
     }},
    {"Bounces three times and deals (N)% of attack wherever it lands",
     [](Case& c, Told told) {
         Strength(c, told);
         size_t most = 0;
         for (const Use& use : c.Crowd().uses) {
             // All who are hit by one landing are hit at the same game time, so different times
             // count the landings.
             std::set<double> landings;
             for (const auto& [unit, blows] : use.blows)
                 for (const Blow& blow : blows)
                     landings.insert(blow.time);
             most = std::max(most, landings.size());
         }
         EXPECT_EQ(most, 3u);
     }},
    {"For a while bees sting enemies around without pause for (N)% of attack",
     [](Case& c, Told told) {
         Strength(c, told), Many(c, told);
         EXPECT_GE(BlowsOfAUse(c.Duel()), 5);
     }},
    {"Calls a wind-up robot that fights along for a while",
     [](Case& c, Told) { EXPECT_GE(BlowsOfAUse(c.Duel()), 5); }},

    // --- what they leave
    {"slows (them|all it hits)", ChangesAllStruck<moveSpeedRate, false>},
    {"slows their attacks", ChangesAllStruck<haste, false>},
    {"blinds all it hits", ChangesAllStruck<damage, false>},
    {"makes (it|them) take more damage", ChangesAllStruck<receivedDamage, true>},
    {"stuns (it|them)( for a moment)?", Stuns},
    {"sometimes freezes them", StunsMany},
    {"(Sends a group of enemies to sleep|Makes a group of enemies stand still) for a moment",
     StunsMany},
    {"holds all it hits with roots|sticks it to the ground", Holds},
    {"pushes them all back|knocks it back", Moves},
    {"pushes close enemies away", MovesMany},
    {"sets all it hits on fire|make it bleed", Wounds},
    {"sometimes poisons it",
     [](Case& c, Told) {
         // Counts the uses in which the last blow on somebody was only a wound. "Sometimes" means
         // more than none of them and fewer than all.
         auto poisoned = std::ranges::count_if(c.Crowd().uses, [](const Use& use) {
             return std::ranges::any_of(use.blows, [&](const auto& blows) {
                 return blows.second.back().strength < Strongest(use) * 0.5;
             });
         });
         EXPECT_GT(poisoned, 0);
         EXPECT_LT(poisoned, std::ssize(c.Crowd().uses));
     }},
    {"The poison spreads to those around",
     [](Case& c, Told) { EXPECT_GE(Wounded(c.Crowd()).size(), 3u); }},
    {"drains their life", [](Case& c, Told) { EXPECT_EQ(Healed(c.Duel()), Units{Hero}); }},
    {"makes nearby enemies turn on him",
     [](Case& c, Told) { EXPECT_GE(Forced(c.Crowd(), ForcerType::Provocation).size(), 3u); }},

    // --- healing
    {"Heals all friends by (N)% of magic attack",
     [](Case& c, Told told) { ExpectHeals(c.Duel(), told[0], everybody); }},
    {"Heals nearby friends by (N)% of magic attack",
     [](Case& c, Told told) { ExpectHeals(c.Duel(), told[0], nearby); }},
    {"Heals the weakest friend by (N)% of magic attack",
     [](Case& c, Told told) { ExpectHeals(c.Duel(), told[0], {Near}); }},
    {"(Heals nearby friends, a little at a time|The forest heals nearby friends for a while)",
     [](Case& c, Told) { HealsBitByBit(c, nearby); }},
    {"Heals all friends a little at a time and raises their life for a while",
     [](Case& c, Told) {
         HealsBitByBit(c, everybody);
         EXPECT_EQ(Changed(c.Duel(), life, true), everybody);
     }},
    {"frees them of harmful effects",
     [](Case& c, Told) { EXPECT_EQ(c.See(Enemies::One, Blows::Curses).curses, 0u); }},

    // --- protection
    {"Shields the weakest friend with (N)% of magic attack",
     [](Case& c, Told told) {
         const Seen& seen = c.See(Enemies::One, Blows::Heavy);
         EXPECT_TRUE(IsTold(told[0], seen.absorbed.at(Near)));
         // The shield goes to the weakest alone; the hero, who has a little more life, gets
         // nothing.
         EXPECT_LT(seen.absorbed.at(Hero), 1);
     }},
    {"Gives nearby friends a shield of (N)% of their full life",
     [](Case& c, Told told) {
         for (int unit : nearby)
             EXPECT_TRUE(IsTold(told[0], c.See(Enemies::One, Blows::Heavy).absorbedLife.at(unit)));
     }},
    {"Gains a shield of (N)% of full life",
     [](Case& c, Told told) {
         EXPECT_TRUE(IsTold(told[0], c.See(Enemies::One, Blows::Heavy).absorbedLife.at(Hero)));
     }},
    {"Gains a shield",
     [](Case& c, Told) { EXPECT_GT(c.See(Enemies::One, Blows::Heavy).absorbedLife.at(Hero), 5); }},
    {"For a moment nobody can hurt nearby friends",
     [](Case& c, Told) {
         // Somewhere in the second part a scratch on each of them cost nothing at all.
         for (int unit : nearby)
             EXPECT_EQ(c.See(Enemies::One, Blows::Scratch).least.at({unit, unit}), 0);
     }},
    {"for a while the whole team shares the harm meant for the hurt one",
     [](Case& c, Told) {
         const Seen& seen = c.See(Enemies::One, Blows::Scratch);
         EXPECT_EQ(seen.sharers.at(Near), (Units{Hero, Far}));
     }},
    {"Lets a friend in danger survive one deadly blow",
     [](Case& c, Told) {
         const Seen& seen = c.See(Enemies::One, Blows::Deadly);
         EXPECT_TRUE(seen.saved.contains(Near) && seen.fallen.contains(Near));
     }},
    {"Rises again once instead of falling, with a wave of fire around her",
     [](Case& c, Told) {
         const Seen& seen = c.See(Enemies::Crowd, Blows::Deadly);
         // Survived the first deadly blow and died of the second, so the rescue came and came only
         // once.
         EXPECT_TRUE(seen.saved.contains(Hero) && seen.fallen.contains(Hero));
         EXPECT_GE(MostAtOnce(seen), 3u);
     }},
    {"For a while throws part of each blow back at whoever struck",
     [](Case& c, Told) { EXPECT_GT(c.See(Enemies::One, Blows::Scratch).thrownBack, 0.1); }},
    {"For a while damage shrinks, and the rest only gets through little by little",
     [](Case& c, Told) {
         const Seen& seen = c.See(Enemies::One, Blows::Scratch);
         // At its best the effect lets nothing through at once. Later the hero pays between 30 and
         // 90 percent of what was held back, so some of it is gone for good.
         EXPECT_EQ(seen.least.at({Hero, Hero}), 0);
         EXPECT_GT(seen.late, seen.heldBack * 0.3);
         EXPECT_LT(seen.late, seen.heldBack * 0.9);
     }},

    // --- strength
    {"Strengthens nearby friends for a while: (Defense|Attack Speed) x(N)",
     [](Case& c, Told told) {
         const Seen& seen = c.Duel();
         for (int unit : nearby) {
             // The words name either stat, so the greater rise of the two is compared; told has
             // only the factor, as the name of the stat is no number.
             double most = 1;
             for (AttributeType stat : {physicalArmor, haste})
                 if (auto found = seen.furthest.find({unit, stat}); found != seen.furthest.end())
                     most = std::max(most, found->second);
             EXPECT_NEAR(most, told[0], 0.01);
         }
     }},
    {"Raises defense and attack of the whole team for a while",
     [](Case& c, Told) {
         EXPECT_EQ(Changed(c.Duel(), physicalArmor, true), everybody);
         EXPECT_EQ(Changed(c.Duel(), damage, true), everybody);
     }},
    {"For a while stronger, and tougher once badly hurt",
     [](Case& c, Told) {
         EXPECT_EQ(Changed(c.Duel(), damage, true), Units{Hero});
         // The condition is met from the start, since Tick keeps the hero at 35 % of his life.
         EXPECT_EQ(Changed(c.Duel(), receivedDamage, false), Units{Hero});
     }},
    {"The next three basic attacks are stronger",
     [](Case& c, Told) {
         // His other skill leaves him little time for them.
         for (std::vector<int> others : {std::vector{0}, {0, 2}}) {
             const Seen& seen = c.See(Enemies::One, Blows::None, others);
             auto strengthAt = [&](size_t use, size_t place) {
                 // Basic attacks from here on belong to the next use, so a place beyond it has no
                 // answer.
                 size_t next =
                     use + 1 < seen.uses.size() ? seen.uses[use + 1].basics : seen.basics.size();
                 return place < next ? std::optional(seen.basics[place]) : std::nullopt;
             };
             int weak = 0;
             for (size_t use = 0; use < seen.uses.size(); ++use)
                 for (size_t i = 0; i < 5; ++i)
                     if (auto blow = strengthAt(use, seen.uses[use].basics + i)) {
                         // A plain basic attack is 100 percent, so 110 parts the strong from the
                         // plain. Of the five looked at after each use, the first three must be
                         // strong and the other two plain.
                         weak += *blow < 110;
                         EXPECT_EQ(*blow > 110, i < 3) << "blow " << i << " after use " << use;
                     }
             // A hastened hero may use the skill again before a plain blow comes; otherwise one
             // must have been seen, or the count of three would be unproven.
             EXPECT_TRUE(weak > 0 || c.growth.isHastened);
         }
     }},
    {"For a while every blow that lands makes the next ones faster",
     [](Case& c, Told) {
         EXPECT_GT(c.See(Enemies::One, Blows::None, {0}).furthest.at({Hero, haste}), 1.3);
     }},
    {"Critical hits come easily until the next one",
     [](Case& c, Told) { EXPECT_EQ(Changed(c.Duel(), criticalRatePoint, true), Units{Hero}); }},

    // --- other skills
    {"Ready again at once when it kills",
     [](Case& c, Told) {
         const auto& uses = c.See(Enemies::Frail).uses;
         ASSERT_GE(uses.size(), 2u);
         // The frail enemies have 1 life, so the first use kills and no rest may follow.
         EXPECT_LT(uses[1].start - uses[0].start, 2);
     }},
    {"When worn out, eats, recovers life and readies Whirlwind Pole again",
     [](Case& c, Told) {
         EXPECT_EQ(Healed(c.Duel()), Units{Hero});
         Readies(c, 2);
     }},
    {"Now and then the whole sack follows", [](Case& c, Told) { Readies(c, 2); }},
};

// Checks what the text says, clause by clause.
void Check(Case& c, std::string text) {
    // Compiled once for all texts. The places match those in clauses, so an index found here names
    // the row there.
    static const std::vector<std::regex> patterns = [] {
        std::vector<std::regex> made;
        for (const Clause& clause : clauses)
            made.emplace_back(
                std::regex_replace(clause.words, std::regex("\\(N\\)"), "([0-9]+(?:\\.[0-9]+)?)"));
        return made;
    }();
    // Colour tags are dropped first; commas, full stops and "and" are dropped between clauses.
    static const std::regex colours("<[^>]*>"), between("^(\\.|,| and| )+");
    text = std::regex_replace(text, colours, "");
    // Each round cuts one clause off the front. "Deals 150% of attack to one enemy and stuns it."
    // is measured with told = {150}, then "stuns it." is left, then nothing.
    while (!text.empty()) {
        std::smatch longest;
        const Clause* clause = nullptr;
        for (size_t i = 0; i < patterns.size(); ++i)
            if (std::smatch found; std::regex_search(text, found, patterns[i],
                                                     std::regex_constants::match_continuous) &&
                                   (!clause || found.length() > longest.length()))
                longest = found, clause = &clauses[i];
        // Unknown words cannot be skipped, since nobody knows where they end, so the rest of the
        // text goes unmeasured.
        if (!clause) {
            ADD_FAILURE() << "nothing measures: " << text;
            return;
        }
        std::vector<double> told;
        // Groups that took no part or hold words are passed over.
        for (size_t i = 1; i < longest.size(); ++i)
            if (longest[i].matched && std::isdigit(*longest[i].first))
                told.push_back(std::stod(longest[i]));
        SCOPED_TRACE(longest.str());
        clause->check(c, told);
        text = std::regex_replace(longest.suffix().str(), between, "");
    }
}

class Promises : public testing::Test {
protected:
    // The texts are read once and kept, and the language is set before the tables are loaded.
    Promises() {
        LocalizeCsvData::LoadSync();
        texts = LocalizeCsvData::dict;
        SpeakEnglish();
        DataTables::LoadAll();
    }
    // The language is global, so it is set back for the tests that follow, and the tables are
    // loaded anew to match it.
    ~Promises() override {
        LocalizeManager::type = LocalizeManager::Type::KO;
        DataTables::LoadAll();
    }
    // Each fight restarts the program, and texts and tables go.
    void SpeakEnglish() {
        LocalizeCsvData::dict = texts;
        LocalizeManager::type = LocalizeManager::Type::EN;
    }
    template <class Each>
    void ForEachSkill(Each each) {
        // Rows are copied before anything is played, because the tables they come from go away
        // with the first fight.
        std::vector<std::tuple<std::string, int, SkillCsvData>> skills;
        // Only heroes with a template can be put on the ground; each has three slots.
        for (const auto& [id, rows] : SkillCsvData::listDict)
            if (Templates::Exists("units/heroes/" + id))
                for (int slot = 0; slot < 3; ++slot)
                    skills.emplace_back(id, slot, *rows[size_t(slot)]);
        for (const auto& [id, slot, row] : skills)
            each(id, slot, row);
    }

    OrderedMap<std::string, LocalizeCsvData*> texts;
};

class EachGrowth : public Promises, public testing::WithParamInterface<Growth> {};
INSTANTIATE_TEST_SUITE_P(Promises, EachGrowth,
                         testing::Values(young, grown, Growth{"Level1InFullFever", 1, true},
                                         feverish),
                         [](const auto& growth) { return growth.param.name; });
}  // namespace

TEST_P(EachGrowth, SkillsDoWhatTheirTextSays) {
    ForEachSkill([this](const std::string& id, int slot, const SkillCsvData& row) {
        SCOPED_TRACE(id + " " + row.skillName);
        std::string text;
        double rest = 0;
        {
            // This ground only serves to read the text and the cooldown. It has to be gone before
            // the trials below make their own.
            BattleGround ground;
            AttributeContainer& hero = ground.AddHero(id, 20, {});
            const Skill* skill = Trial::Learn(hero, {slot}, GetParam());
            // Has to come after the ground, which clears the texts as it starts.
            SpeakEnglish();
            text = row.GetDesc(nullptr, skill, false);
            rest = skill->coolTime * hero.GetStatValue(coolBonusRate);
        }
        Case c{id, slot, GetParam(), {}};
        Check(c, text);
        // It comes round after the cooldown that stands beside its name.
        const auto& uses = c.Duel().uses;
        // A use may start up to 1.5 seconds after the skill is ready: with a rest of 8, between 8
        // and 9.5. The basic attack in slot 0 has no such promise.
        for (size_t i = 1; slot > 0 && i < uses.size(); ++i)
            EXPECT_NEAR(uses[i].start - uses[i - 1].start, rest + 0.75, 0.75);
    });
}

// The words under a skill's text: what each level raises.
TEST_F(Promises, ALevelRaisesWhatItsSkillNames) {
    // The part is a pointer to a member, so the same sum serves for blows and heals. The average
    // over uses keeps a faster skill from looking stronger.
    auto ofAUse = [](const Seen& seen, auto part) {
        double sum = 0;
        for (const Use& use : seen.uses)
            sum += Sum(use.*part);
        return sum / double(seen.uses.size());
    };
    ForEachSkill([&](const std::string& id, int slot, const SkillCsvData& row) {
        // Shared by all three words, so each level is played once for each kind of fight.
        Case first{id, slot, young, {}}, last{id, slot, grown, {}};
        // These are the words as the table has them, before any translation, so they are compared
        // in Korean.
        for (const std::string& raised : {row.upgrade1, row.upgrade2, row.upgrade3}) {
            SCOPED_TRACE(id + " " + row.skillName + ", " + LocalizeManager::GetString(raised));
            double before = 0, after = 0, factor = 1;
            // least is how many times as much level 6 has to reach: where level 1 deals 100 in a
            // use, 2.5 asks for 250.
            auto compare = [&](double least, auto measure) {
                factor = least, before = measure(first), after = measure(last);
            };
            if (raised == "피해" || raised == "소환수")
                compare(2.5, [&](Case& c) { return ofAUse(c.Duel(), &Use::blows); });
            else if (raised == "치유량")
                compare(2, [&](Case& c) { return ofAUse(c.Duel(), &Use::heals); });
            else if (raised == "공격 횟수")
                compare(1.8, [&](Case& c) { return BlowsOfAUse(c.Duel()); });
            else if (raised == "재사용 속도")
                compare(1.5, [&](Case& c) { return double(c.Duel().uses.size()); });
            else if (raised == "범위")
                compare(1.2, [&](Case& c) {
                    // A skill that only stuns strikes nobody, so its reach shows in how many it
                    // holds.
                    return double(std::max(MostAtOnce(c.Crowd()),
                                           Forced(c.Crowd(), ForcerType::Stun).size()));
                });
            else
                EXPECT_EQ(raised, "");
            // For an empty word both are 0 and this holds.
            EXPECT_GE(after, before * factor);
        }
    });
}

// "Damage 70% → 84%" on a card: the text said the first before, and says the second afterwards.
TEST_F(Promises, ACardNamesWhatTheTextWillSay) {
    const std::regex change("([0-9]+%) → ([0-9]+%)");
    int changes = 0;
    ForEachSkill([&](const std::string& id, int slot, const SkillCsvData& row) {
        BattleGround ground;
        SpeakEnglish();
        Skill* skill = Trial::Learn(ground.AddHero(id, 20, {}), {slot}, young);
        while (skill->randomLevel < Skill::fullGrown) {
            // Card and text are read before the level goes up, since the card speaks of the next
            // one.
            std::string card = row.GetGainDesc(*skill), before = row.GetDesc(nullptr, skill, false);
            skill->AddRandomLevel(1);
            std::string after = row.GetDesc(nullptr, skill, false);
            std::smatch told;
            if (!std::regex_search(card, told, change))
                continue;
            ++changes;
            EXPECT_NE(before.find(told[1]), before.npos) << id << ": " << card << "\n" << before;
            EXPECT_NE(after.find(told[2]), after.npos) << id << ": " << card << "\n" << after;
        }
    });
    // Guards against a card format that the pattern no longer knows, with which nothing above
    // would be compared.
    EXPECT_GT(changes, 200);
}

// In full fever a skill comes round before its last use has worn off.
TEST_F(Promises, ALevelAlsoRaisesWhatNeverWearsOff) {
    ForEachSkill([&](const std::string& id, int slot, const SkillCsvData& row) {
        SCOPED_TRACE(id + " " + row.skillName);
        // Both fights go through Grow, so they are watched over the same stretch of time; only the
        // level they begin with differs.
        auto see = [&](int firstLevel) {
            return Trial(id, {slot}, {"", firstLevel, true}, Enemies::One, Blows::None).Grow();
        };
        Seen raised = see(1), always = see(Skill::fullGrown);
        for (auto part : {&Use::blows, &Use::heals}) {
            auto sum = [&](const Seen& seen) {
                double total = 0;
                for (const Use& use : seen.uses)
                    total += Sum(use.*part);
                return total;
            };
            // The uses of two fights need not fall alike into ten seconds, hence the margin of 30
            // percent.
            EXPECT_GE(sum(raised), sum(always) * 0.7);
        }
        // A stat that did not change in the raised fight reads as 0 here, which fails against the
        // factor of the other.
        for (const auto& [stat, factor] : always.furthest)
            if (stat.second != criticalRatePoint)
                EXPECT_NEAR(raised.furthest[stat], factor, 0.01) << EnumName(stat.second);
    });
}

TEST_F(Promises, AWhileHasAnEnd) {
    ForEachSkill([&](const std::string& id, int slot, const SkillCsvData& row) {
        // Both are tried, as some effects need many enemies around to come about at all.
        for (Enemies enemies : {Enemies::One, Enemies::Crowd}) {
            Seen left = Trial(id, {slot}, feverish, enemies, Blows::None).Rest();
            for (const auto& [stat, units] : left.changed)
                ADD_FAILURE() << id << " " << row.skillName << ": " << EnumName(stat.first)
                              << " stays changed on " << units.size();
            EXPECT_TRUE(left.forced.empty()) << id << " " << row.skillName;
        }
    });
}

// Among friends and monsters who walk about, whoever begins to strike also does.
TEST_F(Promises, NobodyStrikesTheAirInARealFight) {
    ForEachSkill([&](const std::string& id, int slot, const SkillCsvData& row) {
        // A use is judged when the next one starts, and the first start of a fight judges nothing.
        // A skill that never strikes therefore has uses - 4 misses over the four fights, which is
        // how helpers are told apart below.
        int uses = 0, misses = 0;
        for (int seed = 1; seed <= 4; ++seed) {
            BattleGround ground(seed);
            // The first letter gives each a place of its own: W, G and P stand at z 2, 1 and 0.
            for (const char* each : {"WarriorR", "GuardR", "PriestR"})
                ground.AddHero(each, 30, {-8, 0, float(each[0] % 5)}).SetGrade(4);
            AttributeContainer& hero = ground.AddHero(id, 30, {-7, 0, 0});
            Trial::Learn(hero, {slot}, young);
            // Hero and monsters get much more life, so that the fight lasts and gives many uses.
            hero.SetStatValue(ValueType::Multiply1Buff, life, 50);
            for (int i = 0; i < 10; ++i)
                ground
                    .AddMonster(std::array{"Wolf", "Goblin", "GoblinArcher"}[size_t(i % 3)], 42,
                                {float(4 + i % 3 * 3), 0, float(i * 2 - 9)})
                    .SetStatValue(ValueType::Multiply1Buff, life, 20);
            bool hasStruck = true;
            hero.skillUser->eventStartSkill.Add(&hero, [&](Skill&) {
                // Counts a miss if nothing was struck since the last start, and clears the mark
                // for the use that begins now.
                misses += !std::exchange(hasStruck, false);
                ++uses;
            });
            hero.skillUser->eventDamageSkill.Add(&hero, [&](auto&&...) { hasStruck = true; });
            ground.Fight(40);
        }
        // Some only help their friends.
        if (misses < uses - 4)
            EXPECT_LE(misses, 1 + uses / 7) << id << " " << row.skillName << ", of " << uses;
    });
}
