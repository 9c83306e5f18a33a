#pragma once

#include <array>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "core/collections/OrderedMap.h"
#include "data/VEKReward.h"
#include "data/enums/AttributeType.h"
#include "data/enums/QuestMission.h"
#include "data/text/BigDouble.h"
#include "engine/base/Event.h"
#include "engine/loop/Routine.h"
#include "engine/scene/Component.h"
#include "engine/text/DateTime.h"
#include "player/GuildInfo.h"
#include "player/GuildMemberInfo.h"
#include "player/MailInfo.h"
#include "player/NoticeInfo.h"
#include "player/SummonHistory.h"
#include "player/UserInfo.h"

class AttributeContainer;
class ChapterCsvData;
class CharacterCsvData;
class CharacterUpgradeCsvData;
class EquipmentCsvData;
class QuestCsvData;
class SceneObject;

// Differences of stats, in the order in which a popup shows them.
using StatChanges = std::vector<std::pair<AttributeType, double>>;

// The player: the record, a stat block for each hero, guild, mails and clocks, and the events on
// which every screen refreshes. One for each game scene; the record outlives a change of scene.
class User : public Component {
    COMPONENT(User, Component)

    static inline Ref<User> instance;
    static inline std::shared_ptr<UserInfo> staticUserInfo;  // read at the last login

    // --- state
    std::shared_ptr<GuildInfo> guildInfo;  // none: in no guild
    std::vector<GuildMemberInfo> guildMemberInfos;
    std::shared_ptr<UserInfo> userInfo;
    std::vector<MailInfo> mails;
    std::vector<NoticeInfo> popNotices;
    float diffTime = 0;  // device clock ahead of the server's, in seconds
    int pvpNum = 0;
    std::string serverId;
    float elapsedTimeFromStartGame = 0;
    std::map<std::string, Ref<AttributeContainer>> myAttrs;  // by hero id
    std::vector<Ref<AttributeContainer>> attrList;           // as they were built
    std::vector<Ref<AttributeContainer>> attrsForPowerSort;  // the strongest first
    OrderedMap<std::string, std::shared_ptr<EquipmentInfo>> nonEquipableEquipments;
    bool started = false;
    OrderedMap<std::string, std::vector<std::string>> deleteDict;
    std::vector<std::string> tempAdventureTeam;
    DateTimeOffset modServerTime;
    bool needCalcPower = true;
    std::vector<VEKReward> rewards;
    OrderedMap<QuestType, std::vector<int>> rewardDictForEvent;
    int rewardCount = 0;
    std::array<SummonHistory, 9> summonHistories;
    DateTimeOffset nextRewardAdResetTime, nextGoldAdResetTime;
    std::map<int, bool> purchasedWeeklyProducts;
    double guildBattleDayAddMinute = -25;
    bool showNaverLounge = false;
    bool forceChangeToSingle = false, forceChangeToMulti = false;
    const ChapterCsvData* forceChangeTargetChapterData = nullptr;
    int forceChangeTargetBattleNum = -1;
    bool reqGetHotTime = false;
    bool lastHotTimeBuff = false;
    std::set<std::string> hotTimeBuffs;
    static constexpr std::array<float, 10> checkServerTimes{15,  30,  60,  90,   180,
                                                            360, 600, 900, 1800, 3600};
    float remainCheckServerTime = 10;
    int checkServerTimeIdx = 0;
    float remainCheckRefillTime = 1;
    float remainChapterCheckTime = 1, remainBossCheckTime = 1, remainGuildBattleCheckTime = 1;
    std::shared_ptr<VEKNotice> maintenanceNotice;
    bool needReqTodaySummonHistory = true, needReqYesterdaySummonHistory = true;
    int64_t elapsedServerlongTime = 0;
    RoutineHandle attendanceRoutine;
    // Bonuses of the account's upgrades.
    int teamLevel = 1;
    double goldBonus = 0, ingotBonus = 0;
    std::array<double, 100> levelUpBonuses{};
    std::map<std::string, double> monsterBonuses;
    std::set<std::string> applyedGuildBuffs;
    float remainGuildBuffCheckTime = 0.01f;
    int defenseDayWeekDay = 0;

    // --- events, with what they carry
    Event<GuildInfo*> eventChangeGuildInfo;
    Event<int, int> eventChangeGuildBuff;  // bonus, votes
    Event<GuildMemberInfo&> eventChangeGuildMemberInfo;
    Event<const std::vector<GuildMemberInfo>&> eventChangeGuildMemberInfos;
    Event<const std::string&> eventChangeMyDateTimes;
    // The names of skills that grew with the stats may be missing.
    Event<const StatChanges&, AttributeContainer*, const std::vector<std::string>*> eventChangeStat;
    Event<> eventChangeQuestLevel;
    Event<CharacterInfo&> eventChangeCharacter;
    Event<bool, const std::set<std::string>&> eventChangeHotTimeBuff;
    Event<const std::string&, int> EventUpdateUserInfoInt;
    Event<const std::string&, double> EventUpdateUserInfoDouble;
    Event<const std::string&, const BigDouble&> EventUpdateUserInfoBigDouble;
    Event<const std::string&, int64_t> EventUpdateUserInfoLong;
    Event<const std::string&, int> EventPurchaseProduct;
    Event<int> EventChangePvpNum;
    Event<int> EventChangeChapterDayNum;
    Event<const std::string&> EventChangeNickName;
    Event<const std::string&> EventChangeProfileImageId;
    Event<const std::string&> eventChangeTeamCharacters;
    // Stage, elapsed seconds, added gold, everything gained.
    Event<const ChapterCsvData&, float, double, const std::vector<VEKReward>&> EventOffLineReward;
    Event<QuestType, int> EventChangeMyQuest;
    Event<const std::string&, const std::string&> EventChangeMySetBonuses;
    Event<double, double, double> eventChangePower;  // all, best five, best one
    Event<> eventChangeChatBlockUser;
    Event<const std::string&> eventChangeCostume;
    Event<int> eventChangeSatellite, eventEquipSatellite;
    Event<> eventChangeEquippedCostume;
    Event<const std::string&> eventChangeBattleInfosFromCS;
    Event<> EventChangeCrafts;
    Event<EquipmentInfo&> eventChangeEquipment;
    Event<EquipmentInfo&, int64_t, bool> eventChangeEquipOrUnEquip;  // hero, worn or taken off
    Event<int, int> EventChangeEquipments;
    Event<int> EventChangeSkillSlot, EventUnEquipSkill;
    Event<int, const std::string&> EventEquipSkill, EventRemoveEquipSkill;
    Event<> eventChangeMails, eventChangePopNotices;
    Event<int> eventChangeAdventure;
    Event<> eventClearedChapter;
    // Stage, rewards; result, time, kills.
    Event<const ChapterCsvData&, const std::vector<VEKReward>&, int, int, int> eventBattleResult;
    Event<> eventRemovedAccountAtLogin, eventLoadSuccess, eventIntro, eventStartGame,
        eventCheckStartOffLineReward, eventStartGameFailed, eventAttendance;
    Event<const std::vector<VEKNotice>&> eventNotice;
    Event<> eventHotTimes, eventServerEvents, eventChangeServerEvent, eventChangePassSeason;
    Event<> eventStartResearchDungeon, eventPreCompleteResearchDungeon,
        eventFailCompleteResearchDungeon, eventCompleteResearchDungeon;
    Event<> eventChangePackageSkill;
    Event<const std::string&, int> eventChangeUpgrade;
    Event<AttributeContainer&> eventChangeCharacterGrade, eventChangeCharacterLevel;
    Event<> eventChangeRemoteConfig, eventOneSecondTime;
    Event<const std::string&> eventChangeCalledTitleKey;

    // Screens listen to numbers of the record by the name of their field. The caller has written
    // the field already; with `save` it goes to the server too.
    void InvokeEventUpdateUserInfoInt(const std::string& name, int value, bool save);
    void InvokeEventUpdateUserInfoLong(const std::string& name, int64_t value, bool save);
    void InvokeEventUpdateUserInfoDouble(const std::string& name, double value, bool save);
    void InvokeEventUpdateUserInfoBigDouble(const std::string& name, const BigDouble& value,
                                            bool save);
    void SetUserInfoDouble(const std::string& name, double value);

    void EventChangeCharacterGrade(AttributeContainer& attr) { eventChangeCharacterGrade(attr); }
    void EventChangeCharacterLevel(AttributeContainer& attr) { eventChangeCharacterLevel(attr); }
    void EventChangePackageSkill() { eventChangePackageSkill(); }

    // Nobody owns costumes yet.
    int GetMyCostume(const std::string& uniqueId) const { return 0; }
    bool IsEquippedCostume(const std::string& uniqueId) const { return false; }

    // Adds to a number of the record that has the name of its field, tells everybody and saves it.
    void AddInt(const std::string& name, int amount);
    void AddLong(const std::string& name, int64_t amount);

    // --- the start of play, in UserStart.cpp
    // Plays on with a record that was read, and builds its heroes on their objects of the stage.
    void SetRecord(std::shared_ptr<UserInfo> record);
    void InitUserInfo();
    void StartGame();

    // --- account upgrades and what they give, in UserUpgrades.cpp
    void AddUpgrade(const std::string& uniqueId, int addLevel);
    void SetUpgrades(const OrderedMap<std::string, int>& levels);
    void CalcAllBonuses();
    void CalcGoldBonus();
    void CalcIngotBonus();
    void CalcLevelUpBonus(int levelTens);
    void CalcTeamLevel();
    void CalcMonsterBonus(const std::string& uniqueId);
    int GetTeamLevel() const { return teamLevel; }
    int GetMaxLevel() const;
    double GetGoldBonus() const { return goldBonus; }    // in percent
    double GetIngotBonus() const { return ingotBonus; }  // in percent
    double GetLevelUpBonus(int levelTens) const { return levelUpBonuses.at(levelTens); }
    double GetMonsterBonus(const std::string& uniqueId) const;
    void RecalcStatAll();

    // --- items, in UserEquipment.cpp
    // A negative count uses materials up.
    void PickEquipment(const EquipmentCsvData& row, int count);
    // Sells an item that is never taken into the bag. The amounts rise at `textAnchor`, and the
    // item joins the list of what was gained; both may be missing.
    void GetIngotAndExtractionByEquipment(const EquipmentCsvData& row, SceneObject* textAnchor,
                                          std::vector<VEKReward>* gained);
    EquipmentInfo* GetNonEquipableEquipmentInfo(const std::string& uniqueId) const;
    int GetNonEquipableEquipmentCount(const std::string& uniqueId) const;

    // --- rewards, in UserRewards.cpp
    // Gives it to the player. A random reward becomes what was drawn, so that a popup can show it;
    // whoever hands in the row of a table passes a copy. `log` says what it was for.
    void GetReward(VEKReward& reward, UserLogRow log);

    // --- heroes, in UserHeroes.cpp
    // -1 for a new hero; else how many items of it a second one became.
    int PickCharacter(const CharacterCsvData& row, int count);
    void SetTeamCharacters(const std::string& type, const std::vector<std::string>& heroIds);

    // --- quests, in UserQuests.cpp
    // Counts for every quest with this mission; some only count one id or one number of it.
    void AddQuestCount(QuestMission mission, int addCount, const std::string& missionId = {});
    void AddQuestCount(QuestMission mission, int missionNum, int addCount);
    void AddQuestCount(const std::string& uniqueId, int addCount);
    void CalcQuestCount(QuestMission mission, bool checkLogin);
    std::optional<QuestInfo> GetQuestInfo(const std::string& uniqueId) const;
    int GetQuestLevel(const std::string& uniqueId) const;
    int GetQuestCount(const std::string& uniqueId) const;  // as it is kept
    bool IsServerEvent(ServerEventType type) const;
    bool IsCompleteBattlePass(ServerEventType type) const;
    void ClearChapter(const ChapterCsvData& chapter);
    bool IsClearedChapter(const ChapterCsvData& chapter) const;
    void EventBattleResult(const ChapterCsvData& chapter, const std::vector<VEKReward>& gained,
                           int result, int time, int kills) {
        eventBattleResult(chapter, gained, result, time, kills);
    }

    // --- power, in UserPower.cpp
    struct Powers {
        double all = 0, best5 = 0, best1 = 0;
    };
    Powers GetCharacterPowers();
    const std::vector<Ref<AttributeContainer>>& GetAttrsForPowerSort();
    double GetTeamPower(const std::string& team);
    double GetAdventurePower(int chapterNum);
    double GetTempTeamPower(const std::vector<std::string>& heroIds);
    AttributeContainer* GetAttrByUniqueId(const std::string& uniqueId) const;
    AttributeContainer* GetAttrByCharacterIdx(int64_t characterIdx) const;
    static AttributeContainer* GetAttrByUniqueIdForLevelItems(const std::string& uniqueId);
    // Builds the stats of one owned hero on its object of the stage.
    void InitAttr(int idx);
    void ChangeStat(const StatChanges& changes, AttributeContainer& attr,
                    const std::vector<std::string>* skills) {
        eventChangeStat(changes, &attr, skills);
    }
    // The stage after the last cleared one; null when none is left.
    const ChapterCsvData* GetTargetChapterDataWithoutPower() const;
    // The latest stage that the best five can master.
    const ChapterCsvData* GetTargetChapterDataWithPower(bool recommendPower) const;

    // What others need to know of the player, with sound answers while there is none.
    static double MonsterBonusOf(const std::string& uniqueId);
    static double LevelUpBonusOf(int levelTens);
    static int CurrentChapterNum();
    static void MarkPowerChanged();
    static void AnnounceInt(const std::string& name, int value, bool save);

    void OnCreated() override;
    void OnDestroyed() override;

private:
    double SumPowers(const std::vector<std::string>& heroIds);
    double SumUpgrades(double (CharacterUpgradeCsvData::*value)(int) const) const;
    void RefreshBonuses(const CharacterUpgradeCsvData& row);
    void SetUpgradeLevel(const std::string& uniqueId, int level);
    void SaveItem(const char* key, const EquipmentInfo& item);
    void GetEquipmentReward(VEKReward& reward);
    void GetMissionCoins(const VEKReward& reward, UserLogRow log, bool second);
    bool CountsNow(const QuestCsvData& row) const;
    void SetQuestProgress(const QuestCsvData& row, int count);
};
