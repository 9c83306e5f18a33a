// Which monsters come, where, and how many.

#include <algorithm>
#include <ranges>

#include "battle/Prefabs.h"
#include "battle/skills/Skill.h"
#include "battle/stage/AutoSwitch.h"
#include "battle/stage/MonsterSpawn.h"
#include "battle/stage/SpreadSystem.h"
#include "battle/stage/StageSystem.h"
#include "battle/stage/StageView.h"
#include "battle/units/Life.h"
#include "battle/units/Mover.h"
#include "battle/units/SkillUser.h"
#include "core/log/Trace.h"
#include "core/objects/VnObjectPool.h"
#include "data/GameConst.h"
#include "engine/base/ProgramLoad.h"
#include "engine/base/Random.h"
#include "player/AttributeContainer.h"
#include "player/User.h"

namespace {
// Each pool is listed once: CreateMonterPool adds it, while ClearMonsterPools and
// DestroyMonsterPools empty the list as they work through it.
std::vector<Ref<VnObjectPool>> monsterPools;  // in the order of their first use
const AtProgramLoad reset(100, [] { monsterPools.clear(); });

// Applied to x and z separately, so a crowd fills a square: a corner lies about 8.5 from the spawn
// point, not 6.
constexpr float scatter = 6;  // how far from their spawn point the monsters of a crowd appear
}  // namespace

// Pools of monsters that nobody meets again would only pile up.
void StageSystem::PrepareMonsters(const ChapterCsvData& chapter) {
    // Has to come before the new pools are made, since it takes down whatever is on the list at
    // that moment.
    DestroyMonsterPools();
    currentMonsterDatas = chapter.monsterDatas;
    for (const CharacterCsvData* row : currentMonsterDatas)
        CreateMonterPool(*row);
}

// Moves the counters on to the next wave. SpawnMonsters calls it before it reads the wave number
// or the monster table, because both may change here.
void StageSystem::BeginWave() {
    const ChapterCsvData& chapter = *currentChapterData;
    if (chapter.IsChapterDefense()) {
        constexpr const char* invaders[] = {"arcade", "vr", "labyrinth"};
        // A defense borrows the table of another chapter, in turn by battle: battle 7 gives 7 % 3
        // = 1, "vr". Pools for these rows are made on demand by SpawnMonster.
        currentMonsterDatas = ChapterCsvData::dict.at(invaders[battleNum % 3])->monsterDatas;
    }
    // With the test character the number stays at 1, however many waves come.
    monsterWaveNum = GameConst::cheatUseTestChar ? 1 : monsterWaveNum + 1;
    if (chapter.IsChapterWorldBoss())
        monsterWaveNum = std::min(monsterWaveNum, 3);
    // Counts every wave begun, even when the wave number itself is held at 1 or 3.
    ++totals.waves;
    eventChangeWave(monsterWaveNum);
    // Waves 1 to 4 are saved, 5 is not, 6 is again; so after wave 5 the saved progress is still
    // that of wave 4.
    if (chapter.IsChapterField() && monsterWaveNum % 5 != 0)
        SaveProgress();
    // The first wave starts the boss timer at 0. Later waves add the default to what is left, so
    // time not used up carries over.
    if (chapter.IsChapterWorldBoss())
        remainSpawnTimeForBoss =
            monsterWaveNum == 1 ? 0 : remainSpawnTimeForBoss + defaultSpawnTimeForBoss;
}

// Begins a wave, then puts up to perPoint monsters on each child of one marker. The living cap or
// the boss limit may end the wave early, wherever the loops stand.
void StageSystem::SpawnMonsters() {
    // Nobody attacks the village.
    if (monsterSpawns.empty() ||
        (currentMonsterDatas.empty() && !currentChapterData->IsChapterDefense()))
        return;
    // In a defense this also fills currentMonsterDatas, which is why an empty table is let through
    // above.
    BeginWave();
    const ChapterCsvData& chapter = *currentChapterData;
    auto wave = StageRules::GetWave(monsterWaveNum, chapter.GetNeedClearWave());
    auto candidates = StageRules::GetCandidates(wave);
    int level = User::staticUserInfo ? chapter.GetMonsterLevel(battleNum) : 1;
    int perPoint = StageRules::GetSpawnCount(level, wave);
    int cap = StageRules::GetLivingCap(perPoint);
    // Wave numbers start at 1 and the last marker serves all later waves: with 3 markers wave 2
    // takes index 1 and wave 7 takes index 2. A wave number of 0 would wrap around here.
    size_t marker = std::min(size_t(wave.number), monsterSpawns.size()) - 1;
    int spawned = 0;
    for (SceneObject* point : monsterSpawns[marker]->object->Children())
        for (int i = 0; i < perPoint; ++i) {
            // SpawnMonster raises this count, so it is compared anew before each monster, and
            // reaching the cap ends the whole wave, not just this point.
            if (currentTeamMemberCount[1] >= cap)
                return;
            Vec3 offset;
            // A lone monster stands on the point itself; only a crowd is scattered.
            if (perPoint > 1)
                offset = {Random::rules.Range(-scatter, scatter), 0,
                          Random::rules.Range(-scatter, scatter)};
            size_t place = size_t(candidates[Random::rules.Range(0, int(candidates.size()))]);
            // A place beyond the table falls back to its last row: place 5 in a table of 3 gives
            // row 2.
            const CharacterCsvData* row =
                currentMonsterDatas.at(std::min(place, currentMonsterDatas.size() - 1));
            // The table's world boss row only says that a boss comes; battleNum decides which one.
            if (row->IsWorldBoss())
                row = CharacterCsvData::dict.at(StageRules::GetWorldBossId(battleNum));
            Vec3 position = Mover::ClampWorldPos(point->Position().Flat() + offset);
            AttributeContainer* monster = SpawnMonster(*row, level, position);
            // A monster that could not be made does not count towards the boss limit.
            if (!monster)
                continue;
            // Keeps the scatter as drawn, even where clamping moved the monster.
            monster->offsetFromLeader = offset;
            if (row->rank >= Rank::rare)
                StageView::eventSound("bossWaveSound");
            // The count goes up with every monster made, whatever its rank, and includes the one
            // just placed.
            if (StageRules::IsBossLimit(row->rank, wave, ++spawned))
                return;
        }
}

// Takes a unit from its pool, gives it the row and level, and enters it in the monster list, the
// spread system and the team count. RemoveMonster takes back the handlers, the list entry and the
// spread entry.
AttributeContainer* StageSystem::SpawnMonster(const CharacterCsvData& row, int level,
                                              Vec3 position) {
    VnObjectPool* pool = CreateMonterPool(row);
    SceneObject* unit = nullptr;
    if (!pool || !pool->TryGetNextObject(position, {}, unit, levelItems)) {
        vn::traceError("몬스터 풀링 실패", row.uniqueId);
        return nullptr;
    }
    AttributeContainer& monster = *unit->GetComponent<AttributeContainer>();
    battleCharacters[1].push_back(&monster);
    monster.teamIdx = 1;
    // Bosses call their like from the same pool, for a while only.
    monster.summoner = nullptr;
    monster.life->SetLifeTime(0);
    monster.SetCharacterInfo(std::make_shared<CharacterInfo>(row, level));
    monster.SetCsvData(row, true);
    monster.mover->enabled = true;
    // RemoveMonster takes these two off again, so that a unit reused from the pool does not bring
    // old handlers along.
    monster.life->eventDie.Add(this, &StageSystem::OnDieTeam1);
    monster.life->eventResurrect.Add(this, &StageSystem::OnResurrectTeam1);
    SpreadSystem::instance->AddBattleCharacters(1, monster);
    ++currentTeamMemberCount[1];
    return &monster;
}

// What the party plays on from when it comes back from a content mode.
void StageSystem::SaveProgress() const {
    UserInfo& player = *User::instance->userInfo;
    player.chapterMonsterWaveNum = monsterWaveNum;
    player.chapterStageLevel = stageLevel;
    player.chapterStageExp = stageExp;
    // Cleared first, so that a missing hero or an empty slot does not keep the levels of an
    // earlier save.
    player.chapterSkillAddLevels = {};
    const auto& party = battleCharacters[0];
    // Only what was gained above the base level is stored: a skill at level 5 with base 2 saves 3.
    for (size_t hero = 0; hero < std::min(party.size(), player.chapterSkillAddLevels.size());
         ++hero)
        for (int slot = 0; slot < 3; ++slot)
            if (Skill* skill = party[hero]->skillUser->skillContainer.At(slot))
                player.chapterSkillAddLevels[hero][size_t(slot)] =
                    skill->randomLevel - skill->randomBaseLevel;
}

// Says whether another wave may come in this chapter rather than the chapter being over.
bool StageSystem::CanNextWave() const {
    const ChapterCsvData& chapter = *currentChapterData;
    // With 10 waves needed, waves 1 to 9 always lead on; from wave 10 the rules below decide.
    if (GameConst::cheatUseTestChar || monsterWaveNum < chapter.GetNeedClearWave())
        return true;
    if (!chapter.IsChapterField() || IsGuideBanTelportChapter())
        return false;
    if (!AutoSwitch::IsAutoNextOn() || !chapter.nextData)
        return true;
    // With auto-next on, waves repeat only while the team is too weak for the next chapter: power
    // 900 against a needed 1000 goes on, 1000 stops.
    return User::instance->GetTeamPower("chapter") < chapter.nextData->needPower;
}

void StageSystem::KillAllMonsters() {
    auto monsters = battleCharacters[1];  // their deaths may call the next wave
    for (const auto& monster : monsters | std::views::reverse)
        monster->life->SetLife(0);
}

void StageSystem::KillAllOurCharacters() {
    // Walks the party list itself, not a copy as KillAllMonsters does, so a hero's death must not
    // add to or remove from that list.
    for (const auto& hero : battleCharacters[0])
        hero->life->SetLife(0);
}

void StageSystem::RemoveMonster(AttributeContainer& monster) {
    monster.life->eventDie.Remove(this, &StageSystem::OnDieTeam1);
    monster.life->eventResurrect.Remove(this, &StageSystem::OnResurrectTeam1);
    std::erase(battleCharacters[1], &monster);
    SpreadSystem::instance->RemoveBattleCharacters(1, monster);
    // Pooled units are only switched off, to be taken again; others have no further use and are
    // destroyed.
    if (monster.GetComponent<VnPooledObject>())
        monster.object->SetActive(false);
    else
        monster.object->Destroy();
}

// Gives null when there is no prefab for the row's id, which SpawnMonster reports as a failure.
VnObjectPool* StageSystem::CreateMonterPool(const CharacterCsvData& row) {
    SceneObject* pref = Prefabs::Load("Prefab/Monster/" + row.uniqueId);
    if (!pref)
        return nullptr;
    constexpr int crowd = 30;
    VnObjectPool* pool = VnObjectPool::CreateObjectPool(
        pref, pref->name + " Pool", row.IsWorldBoss() ? 1 : crowd, true, true, true);
    // The same pool can come back for a row asked for before; listing it twice would refill or
    // destroy it twice.
    if (std::find(monsterPools.begin(), monsterPools.end(), pool) == monsterPools.end())
        monsterPools.push_back(pool);
    return pool;
}

void StageSystem::ClearMonsterPools() {
    // The list is emptied before the loop, so pools enter it again at their next use.
    for (const auto& pool : std::exchange(monsterPools, {}))
        if (pool)
            pool->InstantiatePool();
}

void StageSystem::DestroyMonsterPools() {
    for (const auto& pool : std::exchange(monsterPools, {}))
        if (pool) {
            pool->DeletePool(true);
            pool->object->Destroy();
        }
}
