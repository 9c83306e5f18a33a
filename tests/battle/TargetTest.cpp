/*
 * Places units around a hero at the origin and checks whom the targeting code picks. Each unit's
 * life object carries the sector entity that the grid and the searchers work with. Searches fill
 * an entity list, conditions on alliance, ground or air and life state filter it, and a limit may
 * then sort and cut it. Most results are compared as x coordinates, so positions double as names
 * for the units.
 */
#include <gmock/gmock.h>

#include "battle/skills/SectorSystem.h"
#include "battle/skills/TargetSearcherStatic.h"
#include "battle/units/Life.h"
#include "battle/units/Mover.h"
#include "battle/units/SkillUser.h"
#include "engine/loop/Loop.h"
#include "grounds/BattleGround.h"
#include "player/AttributeContainer.h"

using testing::ElementsAre;
using testing::UnorderedElementsAre;

namespace {
// The hero is created by calling Unit, which uses the ground, so the ground has to be declared
// first.
class Targets : public testing::Test {
protected:
    BattleGround ground;
    AttributeContainer& hero = Unit(0, {});

    // The body radius matters only where a search counts bodies, as the melee flag of Found does;
    // otherwise the centre decides.
    AttributeContainer& Unit(int teamIdx, Vec3 position, float radius = 0.5f) {
        AttributeContainer& unit = ground.Add(teamIdx, position);
        unit.skillUser->enabled = false;
        unit.life->radius = radius;
        return unit;
    }
    static SectorEntity* Entity(const AttributeContainer& unit) { return unit.life->sectorEntity; }
    // Gives the x of everyone found except the hero, in list order, so an empty result means that
    // nobody else was hit.
    std::vector<float> Found(const TargetSearcherCircle& searcher, bool melee = false) {
        EntityList found;
        searcher.Search(Entity(hero), hero.Position(), found, melee);
        std::vector<float> places;
        for (const auto& entity : found)
            if (entity != Entity(hero))
                places.push_back(entity->Position().x);
        return places;
    }
};
}  // namespace

TEST(ValueChecker, Compares) {
    using enum ValueChecker::CheckType;
    // The flags are the answers for 0.9, 1 and 1.1 against a bound of 1. The last row casts a
    // number to the type and expects false throughout, so an unhandled type matches nothing.
    for (auto [type, below, equal, above] :
         std::initializer_list<std::tuple<ValueChecker::CheckType, bool, bool, bool>>{
             {OrAbove, false, true, true},
             {OrUnder, true, true, false},
             {Exactly, false, true, false},
             {Above, false, false, true},
             {Under, true, false, false},
             {ValueChecker::CheckType(5), false, false, false}}) {
        EXPECT_EQ(ValueChecker::Check(type, 0.9, 1), below);
        EXPECT_EQ(ValueChecker::Check(type, 1, 1), equal);
        EXPECT_EQ(ValueChecker::Check(type, 1.1, 1), above);
    }
}

TEST_F(Targets, RelationsDecide) {
    AttributeContainer &mate = Unit(0, {1, 0, 0}), &enemy = Unit(1, {2, 0, 0});
    // Bit 1 is self, 2 friends and 4 enemies, so 3 takes self and friends. The value 6 is special:
    // it accepts the hero as well, though bit 1 is not set and neither 2 nor 4 does so alone.
    for (auto [alliance, self, friendly, hostile] :
         std::initializer_list<std::tuple<int, bool, bool, bool>>{{1, true, false, false},
                                                                  {2, false, true, false},
                                                                  {3, true, true, false},
                                                                  {4, false, false, true},
                                                                  {6, true, true, true},
                                                                  {65535, true, true, true}}) {
        TargetCondition condition{.applyAlliance = AllianceType(alliance)};
        EXPECT_EQ(condition.IsValid(hero, hero), self) << alliance;
        EXPECT_EQ(condition.IsValid(hero, mate), friendly) << alliance;
        EXPECT_EQ(condition.IsValid(hero, enemy), hostile) << alliance;
    }
    TargetCondition ground{.applyGroundAir = GroundAirType::Ground};
    enemy.groundAirType = GroundAirType::Air;
    EXPECT_FALSE(ground.IsValid(hero, enemy));
    // The default condition wants living targets, so the same enemy is refused now and accepted
    // only when the dead are asked for. It is still in the air then, which the default ground
    // setting allows.
    enemy.life->SetLife(0);
    EXPECT_FALSE(TargetCondition{}.IsValid(hero, enemy));
    EXPECT_TRUE(TargetCondition{.targetState = TargetCondition::State::Dead}.IsValid(hero, enemy));
}

TEST_F(Targets, CirclesConesAndBodies) {
    // Turns the hero's front to +x. The cone checks below depend on it.
    hero.object->SetRotation(Quat::Yaw(90));
    Unit(1, {5, 0, 0});
    // The centre is 0.4 beyond the radius of 5, but the body of 0.5 reaches in to 4.9, so only the
    // melee search finds it.
    Unit(1, {5.4f, 0, 0});
    Unit(1, {-3, 0, 0});
    Unit(1, {2, 0, 1.99f});  // 45 degrees beside the front
    // About 46.3 degrees off the front, just outside the half angle of a 90 degree cone. The unit
    // before it, at about 44.9, is just inside.
    Unit(1, {2.1f, 0, 2.2f});
    TargetSearcherCircle searcher;
    searcher.radius = 5;
    EXPECT_THAT(Found(searcher), UnorderedElementsAre(5, -3, 2, 2.1f));
    EXPECT_THAT(Found(searcher, true), UnorderedElementsAre(5, 5.4f, -3, 2, 2.1f));
    // The angle is the full opening, 45 degrees to each side, so the unit behind at -3 drops out
    // too.
    searcher.angle = 90;
    EXPECT_THAT(Found(searcher), UnorderedElementsAre(5, 2));
    // A further cone adds what the first one missed, as far as the searcher reaches.
    searcher.additionalTargets = {{.radius = 1, .angle = 360}};
    // The units at distances 3 and about 3.04 come in although the added cone has a radius of 1.
    // The unit at 5.4 stays out, as the searcher's own radius of 5 still bounds the search.
    EXPECT_THAT(Found(searcher), UnorderedElementsAre(5, 2, -3, 2.1f));
    // The dead stand in a layer of their own.
    searcher = {};
    searcher.targetCondition.targetState = TargetCondition::State::Dead;
    EXPECT_THAT(Found(searcher), ElementsAre());
    AttributeContainer& fallen = Unit(1, {4, 0, 0});
    // Nothing else is called between death and search, so SetLife itself has to move the entity to
    // the layer of the dead, and Resurrect has to take it out again.
    fallen.life->SetLife(0);
    EXPECT_THAT(Found(searcher), ElementsAre(4));
    fallen.life->Resurrect(*fallen.object, 1);
    EXPECT_THAT(Found(searcher), ElementsAre());
}

TEST_F(Targets, CreatorsReachWhomTheirRuleNames) {
    // These two are 2 apart, so a splash of radius 3 around either reaches both, while the hero is
    // at least 6 away from them.
    AttributeContainer &near = Unit(1, {6, 0, 0}), &far = Unit(1, {8, 0, 0});
    AttributeContainer& beside = Unit(1, {0, 0, 2});
    TargetSearcherCircle searcher;
    searcher.radius = 3;
    // Unlike Found, this keeps the hero in the list. The hero and the unit beside it both have x =
    // 0, and the life and alliance changes further down tell them apart.
    auto reached = [&](TargetType rule, SectorEntity* target, SectorEntity* sender) {
        EntityList list;
        TargetSearcherStatic::GetTarget(rule, Entity(hero), target, sender, near.Position(),
                                        searcher, list, false);
        std::vector<float> places;
        for (const auto& entity : list)
            places.push_back(entity->Position().x);
        return places;
    };
    using enum TargetType;
    EXPECT_THAT(reached(Target, Entity(near), nullptr), ElementsAre(6));
    EXPECT_THAT(reached(Target, nullptr, nullptr), ElementsAre());
    EXPECT_THAT(reached(TargetSplash, Entity(near), nullptr), UnorderedElementsAre(6, 8));
    // Without a target the splash falls back to the position passed in, which is that of the near
    // unit, so the result is the same.
    EXPECT_THAT(reached(TargetSplash, nullptr, nullptr), UnorderedElementsAre(6, 8));
    EXPECT_THAT(reached(TargetSplashExceptTarget, Entity(near), nullptr), ElementsAre(8));
    EXPECT_THAT(reached(SelfSplash, Entity(near), nullptr), ElementsAre(0));
    // A missing sender gives an empty list; there is no fallback to the position here.
    EXPECT_THAT(reached(SenderSplash, Entity(near), nullptr), ElementsAre());
    EXPECT_THAT(reached(SenderSplashExceptSender, nullptr, Entity(far)), ElementsAre(6));
    // With the neighbour dead the list is empty, which shows that the 0 above was the neighbour:
    // the default alliance leaves the hero out of its own splash.
    beside.life->SetLife(0);
    EXPECT_THAT(reached(SelfSplash, Entity(near), nullptr), ElementsAre());
    searcher.targetCondition.applyAlliance = AllianceType::Self;
    // This time the 0 is the hero.
    EXPECT_THAT(reached(SelfSplash, Entity(near), nullptr), ElementsAre(0));
}

TEST_F(Targets, ALimitKeepsTheBest) {
    EntityList all;
    for (float x : {4.f, 1.f, 3.f, 2.f}) {
        AttributeContainer& unit = Unit(1, {x, 0, 0});
        // One unit is almost dead and the rest have equal life, so sorting by life rate has one
        // clear winner and ties behind it.
        unit.life->SetLife(x == 3 ? 1 : 50);
        all.push_back(Entity(unit));
    }
    struct Case {
        SortType sort;
        int order, limit;
        std::vector<float> kept;
    };
    // Order 0 sorts upwards and 1 downwards. By life rate the weak unit at 3 comes first, and the
    // tied ones keep their list order, 4 before 1. Without a sort the first entries stay. A limit
    // of 0 means no limit, and a limit equal to the list size leaves even the order alone.
    for (const auto& [sort, order, limit, kept] :
         std::initializer_list<Case>{{SortType::Distance, 0, 2, {1, 2}},
                                     {SortType::Distance, 1, 2, {4, 3}},
                                     {SortType::LifeRate, 0, 3, {3, 4, 1}},
                                     {SortType::None, 0, 2, {4, 1}},
                                     {SortType::Distance, 0, 4, {4, 1, 3, 2}},
                                     {SortType::Distance, 0, 0, {4, 1, 3, 2}}}) {
        TargetSearcher searcher;
        searcher.targetLimitCount = limit;
        searcher.sortTypeForTargetLimit = sort;
        searcher.sortOrderForTargetLimit = order;
        // CheckValid trims the list in place, so each case needs its own copy.
        EntityList list = all;
        TargetSearcherStatic::CheckValid(Entity(hero), Entity(hero), searcher, list);
        std::vector<float> places;
        for (const auto& entity : list)
            places.push_back(entity->Position().x);
        EXPECT_EQ(places, kept);
    }
}

TEST_F(Targets, CellsAreWalkedFromTheMiddleOutwards) {
    auto cells = [](int radius) { return RadiusHelper::GetRadiusHelper(radius).elements.size(); };
    // The counts are the whole-number cells whose distance from the middle is at most the radius:
    // for 2, that is 1 + 4 + 4 + 4 = 13.
    EXPECT_EQ(cells(1), 5u);
    EXPECT_EQ(cells(2), 13u);
    EXPECT_EQ(cells(7), 149u);
    EXPECT_EQ(cells(23), 1653u);
    std::vector<std::pair<int, int>> first;
    for (const auto& cell : RadiusHelper::GetRadiusHelper(2).elements)
        first.emplace_back(cell.x, cell.y);
    // Keeps the rings at distance 0, 1 and the square root of 2, and cuts the last four cells, at
    // distance 2. Within a ring, cells go by x and then by y.
    first.resize(9);
    using P = std::pair<int, int>;
    EXPECT_THAT(first, ElementsAre(P{0, 0}, P{-1, 0}, P{0, -1}, P{0, 1}, P{1, 0}, P{-1, -1},
                                   P{-1, 1}, P{1, -1}, P{1, 1}));
}

TEST_F(Targets, TheGridFindsTheNearestAndBearsThoseOutside) {
    SectorSystem& grid = *SectorSystem::instance;
    EXPECT_EQ(grid.GetNearestEnemy(SectorType::Normal, *Entity(hero)), nullptr);
    AttributeContainer& enemy = Unit(1, {20, 0, 0});
    EXPECT_EQ(grid.GetNearestEnemy(SectorType::Normal, *Entity(hero)), Entity(enemy));
    // The search for the nearest enemy has a limit of its own: 47.9 is still found and 48 no
    // longer is.
    enemy.mover->SetPosition({47.9f, 0, 0}, true);
    EXPECT_EQ(grid.GetNearestEnemy(SectorType::Normal, *Entity(hero)), Entity(enemy));
    enemy.mover->SetPosition({48, 0, 0}, true);
    EXPECT_EQ(grid.GetNearestEnemy(SectorType::Normal, *Entity(hero)), nullptr) << "too far";
    // Far outside the field the entity must stay registered somewhere. If this move lost it, the
    // step back to 2 would not make it findable again.
    enemy.mover->SetPosition({5000, 0, -5000}, true);
    enemy.mover->SetPosition({2, 0, 0}, true);
    EXPECT_EQ(grid.GetNearestEnemy(SectorType::Normal, *Entity(hero)), Entity(enemy));
    // Switching the object off takes the unit out of the search, though it is alive and close.
    enemy.object->SetActive(false);
    EXPECT_EQ(grid.GetNearestEnemy(SectorType::Normal, *Entity(hero)), nullptr);
}
