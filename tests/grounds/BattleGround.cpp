/*
 * Builds a small battle that tests can fill with units and let run. The constructor restarts the
 * loop, seeds the random generators, defines plain templates and sets up the shared BattleContext
 * and the systems. Units of either team then go through Place, which ties a template to a table
 * row and enters the unit in the team list and the SpreadSystem. Fight advances the loop until a
 * side has fallen or time is up. Since BattleContext and the systems are shared, one ground at a
 * time is the rule.
 */
#include "grounds/BattleGround.h"

#include "battle/BattleView.h"
#include "battle/effects/SkillEffectSystem.h"
#include "battle/skills/Projectile.h"
#include "battle/skills/SectorSystem.h"
#include "battle/stage/RegenLifeSystem.h"
#include "battle/stage/SpreadSystem.h"
#include "battle/units/BattleContext.h"
#include "battle/units/CharacterIconSystem.h"
#include "battle/units/CreatedStuff.h"
#include "battle/units/Effect.h"
#include "battle/units/Life.h"
#include "battle/units/SkillUser.h"
#include "core/math/RandomMT.h"
#include "data/tables/CharacterCsvData.h"
#include "data/tables/LevelCsvData.h"
#include "engine/base/Random.h"
#include "engine/loop/Clock.h"
#include "engine/loop/Loop.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneFile.h"
#include "player/AttributeContainer.h"
#include "player/CharacterInfo.h"

namespace {
// Leaves at once when the templates are already there. The hero builds on the fighter, so the
// fighter is defined first.
void DefineFighter() {
    if (Templates::Exists("test/fighter"))
        return;
    Templates::Define("test/damage", R"(<object name="Damage">
        <CreatedStuff/><SkillEffectDamage/>
    </object>)");
    // One blow takes 0.2 + 0.1 + 0.2 = 0.5 seconds, as long as its cooldown.
    Templates::Define("test/fighter", R"(<object name="Fighter" template="units/unit">
        <SkillUser><skillContainer skills="Basic"/></SkillUser>
        <object name="Basic">
            <Skill skillName="Basic" coolTime="0.5" rangeType="Melee">
                <targetSearcher radius="1.8"/>
                <objectCreators creators="."/>
            </Skill>
            <SkillStateCasting castTime="0.2" channelingTime="0.1" recoverTime="0.2"/>
            <SkillEffectCreator damageRates="1"/>
        </object>
    </object>)");
    // The empty entries keep two slots free, so that the roll sits in the fourth, at index 3.
    Templates::Define("test/hero", R"(<object name="Hero" template="test/fighter">
        <SkillUser><skillContainer skills="Basic, , , RollFront"/></SkillUser>
        <object name="RollFront">
            <Skill skillName="Roll" coolTime="3" isHarmful="false"/>
            <SkillStateWithSkillMover/>
            <SkillMover type="ToFront" speedMod="3" endTime="0.3" createType="None"/>
        </object>
    </object>)");
}
}  // namespace

BattleGround::BattleGround(int seed, float halfSize) {
    auto fighters = CharacterCsvData::dict;  // tables outlive a restart here; loading takes time
    Loop::Restart();
    CharacterCsvData::dict = std::move(fighters);
    // Both generators take the same seed, so that a fight can be repeated.
    Random::SeedAll(seed);
    RandomMT::seed(seed);
    DefineFighter();
    if (LevelCsvData::list.empty())
        LevelCsvData::Load();
    BattleContext& battle = BattleContext::Get();
    battle.minPosX = battle.minPosZ = -halfSize;
    battle.maxPosX = battle.maxPosZ = halfSize;
    battle.stageState = StageState::Going;
    battle.levelItems = &SceneObject::Create("LevelItems");
    // Both kinds of damage share one template, which DefineFighter has to have defined by now.
    battle.damageSkillEffectPref = battle.damageStiffSkillEffectPref =
        Templates::Get("test/damage")->GetComponent<CreatedStuff>();
    // The monster leaves the SpreadSystem and the team list before its object is destroyed, so
    // neither is left with a unit that is gone. Team 1 is the monsters'.
    battle.removeMonster = [](AttributeContainer& monster) {
        SpreadSystem::instance->RemoveBattleCharacters(1, monster);
        std::erase(BattleContext::Get().battleCharacters[1], Ref<AttributeContainer>(&monster));
        monster.object->Destroy();
    };
    Effect::StaticInit("Effects");
    Projectile::StaticInit("Projectiles");
    SceneObject& systems = SceneObject::Create("Systems");
    systems.AddComponent<SectorSystem>();
    systems.AddComponent<SkillEffectSystem>();
    // Place reaches this one through its instance, so it has to exist before the first unit.
    systems.AddComponent<SpreadSystem>();
    systems.AddComponent<RegenLifeSystem>();
}

BattleGround::~BattleGround() {
    BattleView::fxOn = BattleView::numbersOn = false;
    // Clears the objects while the rows they were built from still exist.
    Scenes::Clear();
}

// Each row has its own allocation, so the returned reference stays good when later rows make the
// vector grow. A test may adjust the row through it.
CharacterCsvData& BattleGround::NewRow(const std::string& id) {
    CharacterCsvData& row = *rows.emplace_back(std::make_unique<CharacterCsvData>());
    row.uniqueId = id;
    row.attack = 10;
    row.life = 100;
    row.attackType = AttackType::physical;
    return row;
}

// The unit gets its team, character info and row before Reset, and joins the team list after it.
// The row is passed on by reference and belongs to the caller.
AttributeContainer& BattleGround::Place(SceneObject& pref, const CharacterCsvData& row, int teamIdx,
                                        int level, Vec3 position) {
    BattleContext& battle = BattleContext::Get();
    // The yaws differ by 180 degrees, so the teams face opposite ways.
    SceneObject& object =
        Instantiate(pref, position, Quat::Yaw(teamIdx == 0 ? 90 : 270), battle.levelItems);
    AttributeContainer& unit = *object.GetComponent<AttributeContainer>();
    auto& team = battle.battleCharacters[teamIdx];
    unit.teamIdx = teamIdx;
    unit.SetCharacterInfo(std::make_shared<CharacterInfo>(row, level));
    unit.SetCsvData(row, teamIdx == 1);
    unit.skillUser->SetSkillIdx();
    // Taken before push_back, so the size is the coming index: 0 for the first hero, 1 for the
    // second.
    if (teamIdx == 0)
        unit.battleCharacterIdx = int(team.size());
    unit.Reset(true, false);
    team.push_back(&unit);
    SpreadSystem::instance->AddBattleCharacters(teamIdx, unit);
    // The first hero placed leads; later ones leave the leader as it is.
    if (teamIdx == 0 && !battle.leaderCharacter)
        battle.leaderCharacter = &unit;
    return unit;
}

// A hero without a template of its own borrows test/hero, but its id must still be in the table,
// even when a pref is given.
AttributeContainer& BattleGround::AddHero(const std::string& id, int level, Vec3 position,
                                          SceneObject* pref) {
    std::string path = "units/heroes/" + id;
    if (!Templates::Exists(path))
        path = "test/hero";
    return Place(pref ? *pref : *Templates::Get(path), *CharacterCsvData::dict.at(id), 0, level,
                 position);
}

AttributeContainer& BattleGround::AddMonster(const std::string& id, int level, Vec3 position,
                                             SceneObject* pref) {
    return Place(pref ? *pref : *Templates::Get("units/monsters/" + id),
                 *CharacterCsvData::dict.at(id), 1, level, position);
}

AttributeContainer& BattleGround::Add(int teamIdx, Vec3 position, const std::string& pref) {
    // The size is read before NewRow adds the row, so the first id is fighter0.
    CharacterCsvData& row = NewRow("fighter" + std::to_string(rows.size()));
    std::string path = !pref.empty() ? pref : teamIdx == 0 ? "test/hero" : "test/fighter";
    return Place(*Templates::Get(path), row, teamIdx, 1, position);
}

int BattleGround::Living(int teamIdx) {
    int living = 0;
    // An entry may be empty, hence the test before life is touched.
    for (const auto& unit : BattleContext::Get().battleCharacters[teamIdx])
        living += unit && !unit->life->IsDead();
    return living;
}

// The limit is in game time and checked between steps of 0.02, so the result can pass it slightly.
// It is 0 when a team has nobody living at the start.
double BattleGround::Fight(double limit) {
    double begin = Clock::GameTime();
    while (Clock::GameTime() - begin < limit && Living(0) > 0 && Living(1) > 0)
        Loop::Run(0.02);
    return Clock::GameTime() - begin;
}
