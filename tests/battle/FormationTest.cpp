// Can a player tell who is who? Fights of the written records, measured while they run.

#include <cstdio>
#include <cstdlib>

#include "StageGround.h"
#include "battle/units/Life.h"
#include "battle/units/Mover.h"
#include "battle/units/SkillUser.h"
#include "battle/skills/Skill.h"
#include "core/io/FJson.h"
#include "engine/loop/Loop.h"
#include "engine/res/Preferences.h"
#include "engine/res/Resources.h"
#include "player/AttributeContainer.h"

namespace {
// How a team stands, over all looks at it.
struct Formation {
    double nearest = 0;  // sum of everybody's distance to the nearest of the own side
    int units = 0, pairs = 0, merged = 0;

    void Look(const std::vector<Ref<AttributeContainer>>& team) {
        std::vector<AttributeContainer*> living;
        for (const auto& unit : team)
            if (unit && !unit->life->IsDead())
                living.push_back(&*unit);
        for (AttributeContainer* unit : living) {
            double best = 1e9;
            for (AttributeContainer* other : living) {
                if (other == unit)
                    continue;
                double apart = (unit->Position() - other->Position()).Flat().Length();
                best = std::min(best, apart);
                ++pairs;
                // Half of the smaller body is inside the other.
                if (apart < std::max(unit->life->radius, other->life->radius))
                    ++merged;
            }
            if (living.size() > 1) {
                nearest += best;
                ++units;
            }
        }
    }
    // Strangers on top of somebody hide him.
    void LookFor(const std::vector<Ref<AttributeContainer>>& team,
                 const std::vector<Ref<AttributeContainer>>& strangers) {
        for (const auto& unit : team)
            for (const auto& other : strangers)
                if (unit && other && !unit->life->IsDead() && !other->life->IsDead()) {
                    double apart = (unit->Position() - other->Position()).Flat().Length();
                    ++meetings;
                    if (getenv("WHO") && apart < std::max(unit->life->radius, other->life->radius))
                        std::printf("WHO %s %s %s %s d%.1f on %s %s\n", other->Name().c_str(),
                                    other->mover->enabled ? "walks" : "stands",
                                    other->skillUser->currentActiveSkill && other->skillUser->currentActiveSkill->target == unit->life->sectorEntity ? "at him" : "elsewhere",
                                    other->skillUser->currentActiveSkill ? other->skillUser->currentActiveSkill->Name().c_str() : "-", apart,
                                    unit->Name().c_str(), unit->mover->enabled ? "walks" : "stands");
                    covered += apart < std::max(unit->life->radius, other->life->radius);
                }
        looks += 1;
    }
    double Covered() const { return looks ? double(covered) / looks : 0; }
    int meetings = 0, covered = 0, looks = 0;
    double Apart() const { return units ? nearest / units : 0; }
    double Merged() const { return pairs ? double(merged) / pairs : 0; }
};
}  // namespace

class FormationTest : public StageGround, public testing::WithParamInterface<const char*> {};

TEST_P(FormationTest, HeroesKeepApart) {
    Json json = Json::Parse(*Resources::Text("records/" + std::string(GetParam()) + ".json"));
    for (const Json::Field& preference : json["preferences"].GetFields())
        Preferences::SetInt(preference.name, preference.value.AsInt());
    auto record = std::make_shared<UserInfo>();
    FJson::Read(json["userInfo"], *record);
    Open(record);
    Formation heroes, monsters;
    bool dump = getenv("DUMP");
    if (getenv("STAT"))
        for (auto& u : Stage().battleCharacters[0])
            u->life->eventDie.Add([](Life& life) { std::printf("DIES %s\n", life.Name().c_str()); });
    for (int look = 0; look < (getenv("STAT") ? 1200 : 180); ++look) {
        Loop::Run(0.5);
        heroes.Look(Stage().battleCharacters[0]);
        monsters.Look(Stage().battleCharacters[1]);
        heroes.LookFor(Stage().battleCharacters[0], Stage().battleCharacters[1]);
        if (dump && look < 80) {
            std::printf("%5.1f w%d ", look * 0.5, Stage().monsterWaveNum);
            for (int team : {0, 1})
                for (auto& u : Stage().battleCharacters[team])
                    if (u && !u->life->IsDead())
                        std::printf("%.5s(%.1f %.1f) ", u->Name().c_str(), u->Position().x,
                                    u->Position().z);
            std::printf("\n");
        }
    }
    if (getenv("STAT"))
        for (auto& u : Stage().battleCharacters[0])
            std::printf("STAT %s life %.0f armor %.1f\n", u->Name().c_str(), u->life->maxLife,
                        u->GetStatValue(AttributeType::armor));
    std::printf("%-12s heroes %.2f apart, %.1f %% merged; monsters %.2f apart, %.1f %% merged; "
                "%.2f cover heroes; %.1f field; %d kills, %d deaths, %d stages\n",
                GetParam(), heroes.Apart(), heroes.Merged() * 100, monsters.Apart(),
                monsters.Merged() * 100, heroes.Covered(), double(monsters.units) / heroes.looks, Stage().totals.kills, Stage().totals.heroDeaths,
                Stage().totals.stagesCleared);
}

INSTANTIATE_TEST_SUITE_P(Records, FormationTest,
                         testing::Values("tutorial-done", "harbour", "junkyard", "mine", "glassland",
                                         "snowfield"));
