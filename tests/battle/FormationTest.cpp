// Can a player tell who is who? Fights of the written records, measured while they run.

#include <cstdio>
#include <cstdlib>

#include "StageGround.h"
#include "battle/units/Life.h"
#include "battle/units/Mover.h"
#include "battle/units/SkillUser.h"
#include "battle/skills/Skill.h"
#include "battle/skills/SkillMover.h"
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
        if (getenv("STUCK"))
            for (int i = 0; i < 25; ++i) {
                Loop::Run(0.02);
                for (auto& u : Stage().battleCharacters[0]) {
                    if (u->Name().substr(0, 6) != "Lancer")
                        continue;
                    std::string now = u->skillUser->currentActiveSkill ? u->skillUser->currentActiveSkill->Name() : "-";
                    Skill* leap = u->skillUser->skillContainer.At(1);
                    SkillMover* sm = leap->GetComponent<SkillMover>();
                    now += " flag" + std::to_string(u->mover->isSkillMoving) + " mover" + std::to_string(bool(u->mover->enabled)) +
                           " sm" + std::to_string(bool(sm->enabled)) + std::to_string(sm->isMoving) + " using" + std::to_string(leap->usingSkill) + " sel" + std::to_string(leap->selected) + " dead" + std::to_string(u->life->IsDead()) + " su" + std::to_string(bool(u->skillUser->enabled));
                    static std::string last;
                    if (now != last)
                        std::printf("K %.2f %s\n", look * 0.5 + i * 0.02, now.c_str());
                    last = now;
                }
            }
        else
            Loop::Run(0.5);
        heroes.Look(Stage().battleCharacters[0]);
        monsters.Look(Stage().battleCharacters[1]);
        heroes.LookFor(Stage().battleCharacters[0], Stage().battleCharacters[1]);
        if (getenv("LANCE") && look % 10 == 0 && look < 140)
            for (auto& u : Stage().battleCharacters[0])
                std::printf("L %d %s can %d mover %d skillmoving %d force %.1f active %s spread %.3f\n", look,
                            u->Name().c_str(), u->life->CanSpread(), bool(u->mover->enabled),
                            u->mover->isSkillMoving, u->mover->force.Length(),
                            u->skillUser->currentActiveSkill
                                ? u->skillUser->currentActiveSkill->Name().c_str()
                                : "-",
                            u->life->spreadForce.Length());
        if (dump) {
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
