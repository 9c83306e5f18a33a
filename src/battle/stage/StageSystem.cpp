// The stage itself: how a chapter starts, and what goes on all the time.

#include "battle/stage/StageSystem.h"

#include <algorithm>

#include "battle/skills/Skill.h"
#include "battle/stage/BackgroundItem.h"
#include "battle/stage/MonsterSpawnGuide.h"
#include "battle/stage/SpreadSystem.h"
#include "battle/stage/StageView.h"
#include "battle/units/CharacterCreator.h"
#include "battle/units/CreatedStuff.h"
#include "battle/units/SkillUser.h"
#include "core/objects/VnObjectPool.h"
#include "data/DataPorts.h"
#include "data/GameConst.h"
#include "data/VEKConst.h"
#include "data/tables/StageCsvData.h"
#include "data/text/LocalizeManager.h"
#include "engine/base/ProgramLoad.h"
#include "engine/base/Random.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "player/AttributeContainer.h"
#include "player/User.h"

// Starts a chapter and keeps it going from step to step. StartChapter makes the reserved id the
// current chapter, reads the ground and the spawn markers, decides whether saved progress comes
// back, and then sends the first monsters; the heroes must already be in the party by then. The
// chapter, party, leader and stage state are references into BattleContext, so units and skills
// see a change at once. OnStep runs the timer that can send another wave, while the frame
// callbacks keep the clocks. The remaining queries answer for the guide, the leader and places in
// the team.
REGISTER_COMPONENT(StageSystem)

namespace {
// The reserved id is static, so it outlives the scene. When it is empty, RestartChapterInternal
// falls back to the player's saved chapter.
const AtProgramLoad reset(100, [] { StageSystem::reservedId.clear(); });
constexpr int mostLivingForBossTimer = 60;
}  // namespace

void StageSystem::OnCreated() {
    instance = this;
    // The level can be asked for while no stage exists, and the answer is then 1. `removeMonster`
    // below relies on a living instance instead, so OnDestroyed unsets it.
    DataPorts::battleNum = [] { return instance ? instance->battleNum : 1; };
    BattleContext& battle = BattleContext::Get();
    stageState = StageState::Ready;
    feverRate = 1;
    teleporting = false;
    currentChapterData = nullptr;
    levelItems = Scenes::Find("LevelItems");
    battle.currentDungeonNum = -1;
    battle.removeMonster = [](AttributeContainer& monster) { instance->RemoveMonster(monster); };
    battle.fxChargeTemplate = prefabFXCharge;
    battle.damageSkillEffectPref = damageSkillEffectPref;
    battle.damageStiffSkillEffectPref = damageStiffSkillEffectPref;
    battle.physicalProtectSkillEffectPref = physicalProtectSkillEffectPref;
    battle.magicalProtectSkillEffectPref = magicalProtectSkillEffectPref;
    if (User::instance)
        User::instance->eventStartGame.Add(this, &StageSystem::StartAfterLogin);
    if (buttonExit)
        buttonExit->eventClick.Add(this, &StageSystem::OnExit);
}

void StageSystem::OnDestroyed() {
    // Another stage may have taken over `instance` by now. The context is shared, so clearing it
    // here would wipe the party and chapter of that stage.
    if (instance.Get() != this)
        return;
    Clock::Resume("battle result");
    BattleContext::Get().removeMonster = nullptr;
    for (auto& team : battleCharacters)
        team.clear();
    leaderCharacter = nullptr;
    currentChapterData = nullptr;
    stageState = StageState::Ready;
    DestroyMonsterPools();
    CharacterCreator::DestroyPetPools();
}

// The number of the run is copied when the action is booked and compared when it is due. Booked in
// run 4, it does nothing once StartChapter or a departure has raised `run` to 5.
void StageSystem::After(float seconds, ClockKind clock, std::function<void()> action) {
    Tween::Call(seconds, clock, [this, action = std::move(action), of = run] {
        if (of == run)
            action();
    }).SetTarget(this);
}

// --- a chapter starts

void StageSystem::StartChapter() {
    ++run;
    ++totals.starts;
    elapsedTime = 0;
    remainSpawnTimeForBoss = 0;
    dealedDamageForDPSMeters.fill(0);
    // The old chapter must be kept before the next line replaces it, because IsResumed compares
    // the two.
    prevChapterData = currentChapterData;
    currentChapterData = ChapterCsvData::dict.at(reservedId);
    ShowButtons();
    // Needs the new chapter to be set, since the guide chapter takes its spawn points from other
    // markers.
    ReadGround();

    UserInfo& player = *User::instance->userInfo;
    bool resume = IsResumed();
    // `monsterWaveNum` is the wave last sent, so one is taken off to fight the interrupted wave
    // again: a saved 7 becomes 6, and wave 7 comes next.
    monsterWaveNum = resume ? player.chapterMonsterWaveNum - 1 : 0;
    // A resumed field keeps its seed, and a content mode leaves the seed of the field alone, so it
    // is still there on the way back.
    if (!resume && currentChapterData->IsChapterField())
        player.chapterRandomSkillSeed = Random::rules.Range(0, 10000);
    eventChangeWave(monsterWaveNum);
    for (const auto& hero : battleCharacters[0])
        SpreadSystem::instance->AddBattleCharacters(0, *hero);
    playerDeadCount = 0;
    SetMonsterKillCount(0);
    dungeonMonsterKillCounts.clear();
    SetStageLevel(1, false);
    SetStageExp(IsFirstGuideChapter() ? guidedExp : 0);
    stageState = StageState::Going;
    if (!GameConst::cheatUseTestChar) {
        StageView::eventMusic(StageRules::GetMusic(*currentChapterData));
        // Comes after the reset to level 1 above, because on a resume it raises the level and
        // experience again from the saved values.
        SetFever(resume);
    }
    SpawnMonsters();
    eventStartStage(*currentChapterData);
    ShowTeleportEffectForPlayer(false);
}

void StageSystem::ShowButtons() {
    bool isField = currentChapterData->IsChapterField();
    if (buttonAutoNext)
        buttonAutoNext->SetActive(isField);
    if (buttonAutoNextDungeon)
        buttonAutoNextDungeon->SetActive(!isField);
    if (buttonExit) {
        buttonExit->object->SetActive(true);
        buttonExit->interactable = currentChapterData->IsChapterDungeon();
    }
}

void StageSystem::ReadGround() {
    // Cleared before the background is looked for, so without one no marker of the previous place
    // stays in use. The bounds keep their last values in that case.
    monsterSpawns.clear();
    BackgroundItem* place = BackgroundItem::Active();
    if (!place)
        return;
    BattleContext& battle = BattleContext::Get();
    auto [min, max] = place->Ground();
    battle.minPosX = min.x;
    battle.minPosZ = min.z;
    battle.maxPosX = max.x;
    battle.maxPosZ = max.z;
    if (IsFirstGuideChapter())
        for (auto* marker : place->object->GetComponentsInChildren<MonsterSpawnGuide>(true))
            monsterSpawns.push_back(marker);
    else
        for (auto* marker : place->object->GetComponentsInChildren<MonsterSpawn>(true))
            monsterSpawns.push_back(marker);
}

// The party comes back from a content mode to the chapter that it was playing.
bool StageSystem::IsResumed() const {
    // `entersAnotherField` can't be left out: RestartStageInternal has already written the new
    // number into `currentChapterNum`, so the last comparison would also hold for a field just
    // entered. On the first start there is no previous chapter, and nothing is resumed.
    return prevChapterData && prevChapterData->IsChapterDungeon() && !entersAnotherField &&
           currentChapterData->IsChapterField() &&
           currentChapterData->chapterNum == User::instance->userInfo->currentChapterNum;
}

// A team that outgrows its chapter fights faster; skills grown before an interruption come back.
void StageSystem::SetFever(bool resume) {
    User& user = *User::instance;
    const ChapterCsvData& chapter = *currentChapterData;
    // Content modes found by their id have their own team, so its power counts here; otherwise the
    // team of the fields is measured.
    bool hasOwnTeam = StageRules::FindDungeon(chapter.uniqueId);
    double reference = chapter.IsChapterField()
                           ? chapter.recommendPower
                           : ChapterCsvData::GetChapterPower(chapter, battleNum);
    feverRate = StageRules::GetFeverRate(
        user.GetTeamPower(hasOwnTeam ? chapter.uniqueId : "chapter"), reference);
    int restored = 0;
    for (int place = 0; place < int(battleCharacters[0].size()); ++place) {
        AttributeContainer& hero = *battleCharacters[0][place];
        hero.SetFeverMode(feverRate);
        if (resume)
            restored += RestoreSkillLevels(hero, place);
    }
    if (!resume)
        return;
    // Levels without a skill yet offer theirs again.
    const UserInfo& player = *user.userInfo;
    // The restored levels are set without offering a skill, and the rest follow one by one so that
    // each makes its own offer. With a saved stage level of 6 and 3 restored skill levels, the
    // stage goes to 4 silently and then takes two steps to 6.
    SetStageLevel(restored + 1, false);
    for (int left = player.chapterStageLevel - restored - 1; left > 0; --left)
        AddStageLevel(1);
    SetStageExp(IsFirstGuideChapter() ? guidedExp : player.chapterStageExp);
}

// Returns the levels really added, which may be fewer than were saved. If 3 were saved but the
// skill is now 2 short of `fullGrown`, it gains 2, and SetFever offers the third as a new choice.
// Heroes or slots without a saved entry, and empty skill slots, add nothing.
int StageSystem::RestoreSkillLevels(AttributeContainer& hero, int place) {
    const auto& saved = User::instance->userInfo->chapterSkillAddLevels;
    int levels = 0;
    if (place < int(saved.size()))
        for (int slot = 0; slot < int(saved[place].size()); ++slot)
            if (Skill* skill = hero.skillUser->skillContainer.At(slot))
                // A star gained meanwhile has lifted the level that it begins with.
                for (int i = 0; i < saved[place][slot] && skill->randomLevel < Skill::fullGrown;
                     ++i, ++levels)
                    skill->AddRandomLevel(1);
    return levels;
}

void StageSystem::StartTestChapter(const std::string& chapterId,
                                   const std::vector<Ref<AttributeContainer>>& heroes) {
    constexpr int level = 3;
    // StartChapter takes its chapter from here, so the id must be stored before the call below.
    reservedId = chapterId;
    SceneObject* poses = Scenes::Find("StartPoses");
    // Heroes beyond the number of start poses don't join, and without poses the party stays empty.
    for (size_t i = 0; poses && i < heroes.size() && i < poses->Children().size(); ++i) {
        AttributeContainer& hero = *heroes[i];
        const CharacterCsvData& row = *CharacterCsvData::dict.at(hero.Name());
        AddHero(hero, *poses->Child(int(i)));
        hero.SetCharacterInfo(std::make_shared<CharacterInfo>(row, level));
        hero.SetCsvData(row, false);
        hero.skillUser->SetSkillIdx();
        hero.Reset(true, false);
    }
    PrepareMonsters(*ChapterCsvData::dict.at(chapterId));
    StartChapter();
}

// --- all the time

void StageSystem::OnStep() {
    BattleContext& battle = BattleContext::Get();
    battle.isFirstGuideChapter = IsFirstGuideChapter();
    battle.isInfinityMode = IsInfinityMode();
    elapsedFixedTime += Clock::Step;
    // A remaining time of 0 means that no timer runs. The countdown also stands still during a
    // teleport and in any state but Going.
    if (stageState != StageState::Going || teleporting || remainSpawnTimeForBoss <= 0)
        return;
    remainSpawnTimeForBoss -= float(Clock::Step);
    if (remainSpawnTimeForBoss > 0)
        return;
    // Zeroed before the wave is sent, so a time set while spawning isn't overwritten. With 59
    // monsters the wave comes; with 60 the timer is spent without one.
    remainSpawnTimeForBoss = 0;
    if (battleCharacters[1].size() < mostLivingForBossTimer)
        SpawnMonsters();
}

// How far the game time of this frame is from the time of the fixed steps.
void StageSystem::OnFrame() { diffTime = float(Clock::GameTime() - Clock::StepTime()); }

void StageSystem::OnLateFrame() {
    // Counts frames of the fight alone and starts from 0 with a chapter, unlike
    // `elapsedFixedTime`, which OnStep raises in every state.
    if (IsBattleState())
        elapsedTime += Clock::GameDelta();
}

bool StageSystem::IsBattleState() const {
    return stageState == StageState::Going || stageState == StageState::Gather ||
           stageState == StageState::MoveNext;
}

bool StageSystem::IsSpreadState() const {
    // Leaves out Gather, which IsBattleState counts as battle.
    return stageState == StageState::Going || stageState == StageState::MoveNext;
}

bool StageSystem::IsFirstGuideChapter() const {
    // The tests for a chapter and a user come first because OnStep asks on every step, even before
    // either exists.
    return !GameConst::cheatUseTestChar && currentChapterData && User::instance &&
           currentChapterData->chapterNum == ChapterCsvData::firstFieldNum &&
           User::instance->userInfo->guideQuestIdx < 2;
}

bool StageSystem::IsGuideBanTelportChapter() const {
    // Unlike IsFirstGuideChapter, this needs both a user and a current chapter. The first field is
    // barred at guide steps up to 2, the second up to 5.
    int guide = User::instance->userInfo->guideQuestIdx;
    return (currentChapterData->chapterNum == ChapterCsvData::firstFieldNum && guide < 3) ||
           (currentChapterData->chapterNum == ChapterCsvData::secondFieldNum && guide < 6);
}

bool StageSystem::IsInfinityMode() const {
    if (!User::instance)
        return false;
    const UserInfo& player = *User::instance->userInfo;
    // Holds when the current chapter has been cleared before: cleared 12 and current 12 gives
    // true, current 13 gives false.
    return player.clearedChapterNum >= player.currentChapterNum;
}

AttributeContainer* StageSystem::GetLeader() const { return leaderCharacter; }

bool StageSystem::IsLeader(const AttributeContainer& attr) const {
    return leaderCharacter.Get() == &attr;
}

void StageSystem::SetLeader(AttributeContainer& attr) {
    if (IsLeader(attr))
        return;
    // Stored before the event, so listeners that ask for the leader already get the new one.
    leaderCharacter = &attr;
    eventChangeLeader(attr);
}

int StageSystem::GetBattleCharacterIdx(const AttributeContainer& attr) const {
    constexpr int inNoTeam = 99;
    bool isField = !currentChapterData || currentChapterData->IsChapterField();
    // Searches the saved team by id, so it also finds heroes who aren't on the field.
    // GetBattleCharacter0Idx below compares the objects that are fighting.
    const auto& team =
        User::instance->userInfo->GetTeamCharacters(isField ? "chapter" : reservedId);
    auto place = std::find(team.begin(), team.end(), attr.UniqueId());
    return place == team.end() ? inNoTeam : int(place - team.begin());
}

int StageSystem::GetBattleCharacter0Idx(const AttributeContainer& attr) const {
    const auto& party = battleCharacters[0];
    auto place = std::ranges::find_if(party, [&](const auto& hero) { return hero.Get() == &attr; });
    return place == party.end() ? -1 : int(place - party.begin());
}

// One more hero for every five stages: 4 gives 1, 5 gives 2, and from 20 on it stays at 5.
int StageSystem::GetStartCharacterCount(int stageNum) { return std::clamp(stageNum / 5 + 1, 1, 5); }

// A row serves twenty stages, and after 280 they begin again.
const StageCsvData* StageSystem::GetStageCsvData(int stageNum) {
    // Takes the first entry that reaches far enough, so the table must be in rising order of
    // level. If entries begin at 1 and 21, stage 25 passes the first, which ends at 20, and gets
    // the second; stage 305 wraps to 25 and gets the same. Null when no entry reaches the stage.
    for (const auto& [id, rows] : StageCsvData::dict)
        if (!rows.empty() && rows.front()->level + 19 >= stageNum % 280)
            return rows.front();
    return nullptr;
}

void StageSystem::OnExit() {
    StageView::eventAsk(
        {LocalizeManager::GetString("알림"),
         LocalizeManager::GetString("던전을 포기하고 나가시겠습니까?\n열쇠는 소모되지 않습니다."),
         [] {
             // Read when the player agrees, not when the question opens. A content mode leaves
             // this number unchanged, so the way out leads to the field fought before, and
             // IsResumed can bring its progress back.
             int chapterNum = User::instance->userInfo->currentChapterNum;
             instance->TeleportByUI(*ChapterCsvData::chapterNumDict.at(chapterNum), 1);
             StageView::eventCloseAllFrames();
         }});
}

void StageSystem::OnClickNaverLounge() const { StageView::eventOpenUrl(VEKConst::naverLoungeUrl); }
