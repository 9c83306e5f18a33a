/*
 * Lets every hero and every monster of the table fight until each of its creators has made
 * something, and names those that never did. A Watch subscribes to the creators of the fighter and
 * of all that comes out of them, while FightUntil keeps changing the conditions of the fight so
 * that rare skills get their turn. For monsters the fight must also bring forth the effect named
 * in their row.
 */
#include <gmock/gmock.h>

#include <map>
#include <set>

#include "battle/effects/SkillEffectSurvive.h"
#include "battle/skills/Projectile.h"
#include "battle/skills/Skill.h"
#include "battle/units/Life.h"
#include "battle/units/ProjectileCreator.h"
#include "battle/units/SkillUseTrigger.h"
#include "battle/units/SkillUser.h"
#include "data/DataTables.h"
#include "data/tables/CharacterCsvData.h"
#include "engine/loop/Loop.h"
#include "grounds/BattleGround.h"
#include "player/AttributeContainer.h"

namespace {
// Follows a fighter's creators into everything that they make, and notes which have made something.
class Watch {
public:
    explicit Watch(AttributeContainer& fighter) : fighter(fighter) {
        Loop::Run(0.04);  // a monster takes up its own effect in its first step
        Add(*fighter.object, fighter.Name());
    }

    // An empty list means that every creator found so far has acted. It can grow again when a new
    // thing brings creators of its own.
    std::vector<std::string> Idle() const {
        std::vector<std::string> idle;
        for (const auto& [name, count] : made)
            if (count == 0)
                idle.push_back(name);
        return idle;
    }

    std::map<std::string, int> made;  // by creator
    std::set<std::string> things;

private:
    // Names are the path and the creator's number on its object. Triggers are numbered too: if the
    // first is a trigger and the second makes a shot, only \"#2\" is entered as waiting.
    void Add(SceneObject& object, const std::string& path) {
        int number = 0;
        for (ObjectCreator* creator : object.GetComponents<ObjectCreator>()) {
            std::string name = path + "#" + std::to_string(++number);
            // A trigger starts another skill and makes nothing itself.
            if (!SceneObject::As<SkillUseTrigger>(creator))
                made.emplace(name, 0);
            // An instance met again is not subscribed twice. Other copies of the same thing share
            // a name, and emplace above keeps the count already reached.
            if (known.insert(creator->InstanceId()).second)
                creator->eventCreateStuff.Add(&fighter, [this, name](CreatedStuff& stuff) {
                    ++made[name];
                    things.insert(stuff.Name());
                    // What has just been made may carry creators itself. It is followed under its
                    // own name, so the route by which it came doesn't matter.
                    Add(*stuff.object, stuff.Name());
                });
        }
        // Children that are CreatedStuff are skipped: an effect hanging on the fighter may have
        // been put there by somebody else.
        for (SceneObject* child : object.Children())
            if (!child->GetComponent<CreatedStuff>())
                Add(*child, path + "/" + child->name);
    }

    AttributeContainer& fighter;
    std::set<int32_t> known;
};

std::vector<std::string> Ids(bool monsters) {
    BattleGround ground;
    DataTables::LoadAll();
    std::vector<std::string> ids;
    for (const auto& [id, row] : CharacterCsvData::dict)
        if (row->isMonster == monsters && !id.starts_with("Pet"))
            ids.push_back(id);
    return ids;
}

// Everybody is hurt and nobody dies, so that every skill finds its occasion. Now and then one of
// the enemies falls, for what waits for a kill.
void FightUntil(AttributeContainer& fighter, BattleGround& ground,
                const std::function<bool()>& done) {
    std::vector<AttributeContainer*> all{&fighter, &ground.Add(fighter.teamIdx, {-3, 0, 2})};
    // Four enemies in a row, at z = -3, -1, 1 and 3.
    for (int i = 0; i < 4; ++i)
        all.push_back(&ground.Add(1 - fighter.teamIdx, {3, 0, float(i * 2 - 3)}));
    for (AttributeContainer* unit : all)
        unit->SetStatValue(ValueType::Multiply1Buff, AttributeType::life, 1e6);
    // Runs at least 40 rounds and at most 400; done is first asked after the fortieth.
    for (int second = 0; second < 400 && (second < 40 || !done()); ++second) {
        // Ten rounds at 70 percent of full life, then ten at 20, so that skills waiting for low
        // life are reached as well.
        for (AttributeContainer* unit : all)
            unit->life->SetLife(unit->life->maxLife * (second % 20 < 10 ? 0.7 : 0.2));
        // Next to no life is left, so the following blow is deadly and the protection has to act.
        if (fighter.object->GetComponentInChildren<SkillEffectSurvive>())
            fighter.life->SetLife(1e-6);
        // This one is not in the list above: its life is neither multiplied nor refilled, so it
        // can be killed.
        if (second % 5 == 0)
            ground.Add(1 - fighter.teamIdx, fighter.Position() + Vec3{1, 0, 0});
        Loop::Run(1);
    }
}
}  // namespace

TEST(Creators, EachOneOfEveryHeroActsInAFight) {
    auto ids = Ids(false);
    // Guards against a table that loads empty, with which the loop would pass without testing
    // anybody.
    EXPECT_GT(ids.size(), 30u);
    for (const std::string& id : ids) {
        BattleGround ground(7);
        AttributeContainer& hero = ground.AddHero(id, 20, {-4, 0, 0});
        hero.SetGrade(6);
        Watch watch(hero);
        FightUntil(hero, ground, [&] { return watch.Idle().empty(); });
        EXPECT_THAT(watch.Idle(), testing::IsEmpty()) << id;
    }
}

TEST(Creators, EachOneOfEveryMonsterActsInAFightAndItsOwnEffectLands) {
    auto ids = Ids(true);
    EXPECT_GT(ids.size(), 40u);
    // A shot keeps the effect of its first thrower, so none may serve two effects.
    std::map<std::string, std::string> effectOfShot;
    for (const std::string& id : ids) {
        BattleGround ground(7);
        AttributeContainer& monster = ground.AddMonster(id, 5, {-4, 0, 0});
        std::string effect = monster.csvData->monsterSkillId;
        Watch watch(monster);
        // A monster without an effect of its own has nothing to land. Otherwise the copy's name
        // must have turned up among the things made.
        auto landed = [&] { return effect.empty() || watch.things.contains(effect + "(Clone)"); };
        FightUntil(monster, ground, [&] { return watch.Idle().empty() && landed(); });
        EXPECT_THAT(watch.Idle(), testing::IsEmpty()) << id;
        EXPECT_TRUE(landed()) << id << " never leaves " << effect;
        Skill& basic = *monster.skillUser->skillContainer.At(0);
        // The first monster to use a shot enters its effect. For a later one emplace changes
        // nothing and returns the older entry, which must then be the same effect.
        if (auto* shot = basic.GetComponent<ProjectileCreator>())
            EXPECT_EQ(effectOfShot.emplace(shot->projectilePref->Name(), effect).first->second,
                      effect)
                << id << " shares " << shot->projectilePref->Name();
    }
}
