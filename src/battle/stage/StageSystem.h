#pragma once

#include <array>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "battle/stage/StageRules.h"
#include "battle/units/BattleContext.h"
#include "core/collections/OrderedMap.h"
#include "data/VEKReward.h"
#include "engine/loop/Tween.h"
#include "engine/scene/Component.h"

class BackgroundItem;
class Button;
class Camera;
class Image;
class Label;
class Life;
class MonsterSpawn;
class StageCsvData;
class VnObjectPool;

// Runs the automatic battle: starts a chapter or a run of a content mode, sends the waves, counts
// and pays kills, decides clear and defeat, and moves the party on. `StageRules` holds its numbers.
class StageSystem : public Component {
    COMPONENT(StageSystem, Component, buttonExit, buttonAuto, buttonAutoSkill, buttonAutoNext,
              buttonAutoNextDungeon, darkPanelForTeleport, mapTitleForUI, objectMapLoading,
              prefabFXCharge, damageSkillEffectPref, damageStiffSkillEffectPref,
              physicalProtectSkillEffectPref, magicalProtectSkillEffectPref)

    static inline Ref<StageSystem> instance;
    static inline std::string reservedId;  // the chapter that the next start uses
    static constexpr float teleportTime = 0.6f;

    // --- set in the scene; a missing one skips only what needs it
    Ref<Button> buttonExit;
    Ref<SceneObject> buttonAuto, buttonAutoSkill, buttonAutoNext, buttonAutoNextDungeon;
    Ref<Image> darkPanelForTeleport;
    Ref<Label> mapTitleForUI;  // on an object with a CanvasGroup
    Ref<SceneObject> objectMapLoading;
    Ref<SceneObject> prefabFXCharge;
    Ref<CreatedStuff> damageSkillEffectPref, damageStiffSkillEffectPref,
        physicalProtectSkillEffectPref, magicalProtectSkillEffectPref;

    // --- what units and skills see of the stage too
    StageState& stageState = BattleContext::Get().stageState;
    std::array<std::vector<Ref<AttributeContainer>>, 2>& battleCharacters =
        BattleContext::Get().battleCharacters;  // the heroes, then the monsters
    Ref<AttributeContainer>& leaderCharacter = BattleContext::Get().leaderCharacter;
    const ChapterCsvData*& currentChapterData = BattleContext::Get().currentChapterData;
    float& feverRate = BattleContext::Get().feverRate;
    std::array<double, 5>& dealedDamageForDPSMeters =
        BattleContext::Get().dealedDamageForDPSMeters;     // by the place of a hero in the party
    bool& teleporting = BattleContext::Get().teleporting;  // deaths don't count meanwhile
    Ref<SceneObject>& levelItems = BattleContext::Get().levelItems;

    // --- the run
    int battleNum = 1;  // level of a content mode
    const ChapterCsvData* prevChapterData = nullptr;
    int monsterWaveNum = 0;                       // the wave last sent, from 1
    std::array<int, 2> currentTeamMemberCount{};  // the living
    int stageLevel = 1;
    float stageExp = 0;
    int monsterKillCount = 0, playerDeadCount = 0;  // since the chapter started
    OrderedMap<std::string, int> dungeonMonsterKillCounts;
    bool enteredInHotTime = false;  // the run pays so, even if that ends before it
    // Seconds of the fight, which may go on for days: a float would stop counting.
    double elapsedTime = 0, elapsedFixedTime = 0;
    float diffTime = 0;
    float defaultSpawnTimeForBoss = 35, remainSpawnTimeForBoss = 0;
    bool banTeleportForGuide = false;  // the guide wants to show something first
    std::vector<CharacterCsvData*> currentMonsterDatas;
    std::vector<Ref<MonsterSpawn>> monsterSpawns;
    Ref<BackgroundItem> currentBackground;

    // What happened since the scene began.
    struct Totals {
        int waves = 0, kills = 0, heroDeaths = 0, stagesCleared = 0, starts = 0;
    } totals;

    // --- events
    Event<const ChapterCsvData&> eventStartStage, eventClearStage;
    Event<> eventPreDefeat, eventStageReset;
    Event<int> eventChangeMonsterKillCount, eventChangeWave;
    Event<float> eventChangeStageExp;
    Event<int, bool> eventChangeStageLevel;  // whether it offers a skill
    Event<Skill&>& eventChangeSkillRandomLevel = BattleContext::Get().eventChangeSkillRandomLevel;
    Event<AttributeContainer&> eventChangeLeader;
    Event<> eventTeleportStart_FadeStart, eventTeleportStart_FadeEnd, eventTeleportEnd_FadeStart,
        eventTeleportEnd_FadeEnd;
    // Never raised; a scrolling scenery would listen to the first.
    Event<const std::string&> eventChangeBackground;
    Event<const std::vector<VEKReward>&> eventRewards;
    Event<> eventStartFever, eventEndFever;

    // --- the chapter, in StageSystem.cpp
    void StartChapter();
    void StartAfterLogin() { RestartChapterInternal(); }
    // The party of the test start: heroes that stand in the scene, at level 3.
    void StartTestChapter(const std::string& chapterId,
                          const std::vector<Ref<AttributeContainer>>& heroes);
    void SetStageStage(StageState state) { stageState = state; }
    bool IsBattleState() const;
    bool IsSpreadState() const;
    bool IsFirstGuideChapter() const;
    bool IsGuideBanTelportChapter() const;
    bool IsInfinityMode() const;
    AttributeContainer* GetLeader() const;
    bool IsLeader(const AttributeContainer& attr) const;
    void SetLeader(AttributeContainer& attr);
    // Its place in the team of the running chapter; 99 when it is in none.
    int GetBattleCharacterIdx(const AttributeContainer& attr) const;
    int GetBattleCharacter0Idx(const AttributeContainer& attr) const;  // -1: not on the field
    static int GetStartCharacterCount(int stageNum);
    static const StageCsvData* GetStageCsvData(int stageNum);
    static float GetTimeScale() { return float(Clock::Scale()); }
    void OnExit();
    void OnClickNaverLounge() const;

    // --- waves, in StageWaves.cpp
    void SpawnMonsters();
    void NextWave() { SpawnMonsters(); }
    bool CanNextWave() const;
    void KillAllMonsters();
    void KillAllOurCharacters();
    void RemoveMonster(AttributeContainer& monster);
    void OnResurrectTeam1(Life&) { ++currentTeamMemberCount[1]; }
    static VnObjectPool* CreateMonterPool(const CharacterCsvData& row);
    static void ClearMonsterPools();  // fills them anew and forgets them
    static void DestroyMonsterPools();

    // --- kills, in StageKills.cpp
    void OnDieTeam1(Life& life);
    int AddExp(float addExp);  // answers the levels gained
    void SetMonsterKillCount(int count);
    void EventChangeSkillRandomLevel(Skill& skill) { eventChangeSkillRandomLevel(skill); }
    void SetStageExp(float exp);
    void SetStageLevel(int level, bool skillEvent);
    void AddStageLevel(int addLevel) { SetStageLevel(stageLevel + addLevel, true); }
    int GetNeedExp() const { return StageRules::GetNeedExp(stageLevel); }
    int GetStageMaxLevel() const { return 4 * int(battleCharacters[0].size()); }
    // Consecutive numbers go through the heroes first, then through their skills.
    Skill* GetSkillByRandomSkillIdx(int idx, int heroCount) const;

    // What kills pay: for a fight, or for the time the player was away.
    enum class KillReward { fight, offline, moneyOnly };
    struct Kills {
        const CharacterCsvData& monster;
        int level;
        const ChapterCsvData& chapter;
        int64_t count = 1;
    };
    // Amounts rise at `textAnchor` and join the list of what was gained; both may be missing.
    static void GetMonsterKillReward(const Kills& kills, SceneObject* textAnchor,
                                     std::vector<VEKReward>* gained, KillReward kind);
    static int64_t GetMonsterKillGold(const Kills& kills);
    static int64_t GetMonsterKillIngot(const Kills& kills);
    // Better kinds of drops (0 kills, 1 completed runs, 2 the world boss) have better letters.
    static const EquipmentCsvData* GetDropEquipment(SceneObject* textAnchor,
                                                    std::vector<VEKReward>* gained, int dropKind,
                                                    bool autoSellWhenFull = true);
    static const EquipmentCsvData* GetDropEquipmentData(int dropKind);

    // --- clear and defeat, in StageResult.cpp
    void CalcResult();
    void ShowChapterClearEffectAni() const;
    void OnDieTeam0(Life& life);
    void OnResurrectTeam0(Life& life);
    void GetDungeonRewards(const ChapterCsvData& chapter, int run, int completeCount,
                           std::vector<VEKReward>& gained, bool isSweep);
    static void ConsumeTicket(const std::string& uniqueId, int count);

    // --- going elsewhere, in StageTeleport.cpp
    // One departure at a time: while the dark falls, another one only changes where it leads.
    void TeleportByUI(const ChapterCsvData& chapter, int run);
    void RestartStage();
    // The party fights in a content mode, or is on its way to one or back.
    bool IsDungeonRun() const;
    // The dark falls (true), or lifts again and shows where we are.
    void ShowTeleportEffectAni(bool start, float seconds);
    void ShowTeleportEffectForPlayer(bool start);
    void RestartStageInternal();  // when the dark has fallen
    void RestartChapterInternal();
    void Reset();

    void OnCreated() override;
    void OnStep() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void OnDestroyed() override;

private:
    // The very first fight begins one kill short of its first skill.
    static constexpr float guidedExp = 9;

    // A follow-up of this run; it lapses when another start or teleport begins.
    void After(float seconds, ClockKind clock, std::function<void()> action);

    void ShowButtons();
    void ReadGround();
    bool IsResumed() const;
    void SetFever(bool resume);
    int RestoreSkillLevels(AttributeContainer& hero, int place);
    void SaveProgress() const;

    void PrepareMonsters(const ChapterCsvData& chapter);
    void BeginWave();
    AttributeContainer* SpawnMonster(const CharacterCsvData& row, int level, Vec3 position);

    void Decide();     // the run is won or lost
    void CloseExit();  // nobody can leave it any more
    void EndWave(bool cleared);
    void MoveToNextChapter();
    static int64_t DrawMoney(const Kills& kills, double factor, double bonus);

    void BookFirstClear();
    void JoinHero(const std::string& heroId, const std::vector<std::string>& team);
    void BookDungeonClear();
    void ShowDungeonResult(const std::vector<VEKReward>& gained, int result);
    void ChooseLeader();
    void Defeat();

    void SetBackground(const std::string& prefab);
    void PlaceHeroes(const ChapterCsvData& chapter);
    void AddHero(AttributeContainer& hero, const SceneObject& place);
    void FadeOut(float seconds);
    void FadeIn(float seconds);
    void ShowMapTitle();

    int run = 0;                      // its number; follow-ups of older ones are void
    int departures = 0;               // each makes what is left of the arrival before it void
    bool entersAnotherField = false;  // than the one whose progress is kept
    std::vector<Ref<Camera>> shiftedCameras;  // a page may cover them at the arrival
};
