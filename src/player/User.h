#pragma once

#include <array>
#include <functional>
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
#include "data/enums/SummonType.h"
#include "data/tables/CostumeCsvData.h"
#include "data/tables/EquipmentCsvData.h"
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
class GuildBonusCsvData;
class Json;
class QuestCsvData;
class SceneObject;
struct ItemInfo;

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
    double diffTime = 0;  // device clock ahead of the server's, in seconds
    int pvpNum = 0;
    std::string serverId;
    double elapsedTimeFromStartGame = 0;
    std::map<std::string, Ref<AttributeContainer>> myAttrs;  // by hero id
    std::vector<Ref<AttributeContainer>> attrList;           // as they were built
    std::vector<Ref<AttributeContainer>> attrsForPowerSort;  // the strongest first
    OrderedMap<std::string, std::shared_ptr<EquipmentInfo>> nonEquipableEquipments;
    bool started = false;
    DateTimeOffset modServerTime;  // the server's clock at UTC+9, moved on every frame
    // A preview of changed items: the values before, and the change that is reported.
    OrderedMap<AttributeType, double> tempStatDict, changeStatDict;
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
    bool reqGetHotTime = false, reqAdventureTime = false;  // asked, and not answered yet
    bool lastHotTimeBuff = false;
    std::set<std::string> hotTimeBuffs;
    std::optional<DateTimeOffset> hotTimeOpened;  // the one that they belong to
    static constexpr std::array<float, 10> checkServerTimes{15,  30,  60,  90,   180,
                                                            360, 600, 900, 1800, 3600};
    double heldTime = 0;  // seconds for which the guide has held the fight, until it goes on
    float remainCheckServerTime = 10;
    int checkServerTimeIdx = 0;
    float remainCheckRefillTime = 1;
    float remainChapterCheckTime = 1, remainBossCheckTime = 1, remainGuildBattleCheckTime = 1;
    std::shared_ptr<VEKNotice> maintenanceNotice;
    bool needReqTodaySummonHistory = true, needReqYesterdaySummonHistory = true;
    int64_t elapsedServerlongTime = 0;
    std::optional<RoutineHandle> attendanceRoutine;  // set until the server has counted the day
    // Bonuses of the account's upgrades.
    int teamLevel = 1;
    double goldBonus = 0, ingotBonus = 0;
    std::array<double, 100> levelUpBonuses{};
    std::map<std::string, double> monsterBonuses;
    std::set<std::string> applyedGuildBuffs;
    float remainGuildBuffCheckTime = 0.01f;
    int defenseDayWeekDay = 0;
    std::set<std::string> completingResearches;  // the server has been asked for their levels

    // --- events, with what they carry
    Event<GuildInfo*> eventChangeGuildInfo;
    Event<int, int> eventChangeGuildBuff;  // bonus, votes
    Event<GuildMemberInfo&> eventChangeGuildMemberInfo;
    Event<const std::vector<GuildMemberInfo>&> eventChangeGuildMemberInfos;
    Event<const std::string&> eventChangeMyDateTimes;
    // Carries the changes, the hero, and the names of skills that grew with the stats, if any did.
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
    // Carries the stage, the elapsed seconds, the added gold and everything gained.
    Event<const ChapterCsvData&, float, double, const std::vector<VEKReward>&> EventOffLineReward;
    Event<QuestType, int> EventChangeMyQuest;
    Event<const std::string&, const std::string&> EventChangeMySetBonuses;
    Event<double, double, double> eventChangePower;  // all, best five, best one
    Event<> eventChangeChatBlockUser;
    Event<const CostumeCsvData&> eventChangeCostume;
    Event<int> eventChangeSatellite, eventEquipSatellite;
    Event<> eventChangeEquippedCostume;
    Event<const std::string&> eventChangeBattleInfosFromCS;
    Event<> EventChangeCrafts;
    Event<EquipmentInfo&> eventChangeEquipment;
    Event<EquipmentInfo&, int64_t, bool> eventChangeEquipOrUnEquip;  // hero, worn or taken off
    Event<EquipmentCsvData::Type, int> EventChangeEquipments;
    Event<const ItemInfo&> EventChangeItem;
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

    // Adds to a number of the record that has the name of its field, tells everybody and saves it.
    // The sum stops at the limits of its type; a name that is no such number throws.
    void AddInt(const std::string& name, int amount);
    void AddLong(const std::string& name, int64_t amount);

    // --- what screens ask about features that the game does not have: costumes, crafting, sets,
    // playing together
    bool IsMulti() const { return false; }
    int GetMyCostume(const std::string& uniqueId) const { return 0; }
    int GetMyCostume(const CostumeCsvData&) const { return 0; }
    bool IsEquippedCostume(const CostumeCsvData*, int type) const { return false; }
    int GetCraftCountByUniqueId(const std::string& uniqueId) const { return 0; }
    int GetMakePrice() const { return 99999; }
    int GetSetBonusInfo() const { return 0; }
    int GetBattleBestNum(const std::string& battleId) const { return 0; }
    float GetFeverSpeed() const { return 0; }

    // --- login and the start of play, in UserLogin.cpp and UserStart.cpp
    // Finds out whose device this is and logs in. One of eventStartGameFailed,
    // eventRemovedAccountAtLogin and eventLoadSuccess follows, the last with eventIntro or
    // eventStartGame.
    void LoadGame();
    void DeserializeUserInfo(const Json& response);
    // Plays on with a record that was read, and builds its heroes on their objects of the stage.
    void SetRecord(std::shared_ptr<UserInfo> record);
    void InitUserInfo();
    void SetRemoteConfig(const Json& remoteConfig);
    void StartGame();
    void SetCalledTitleKey(const std::string& calledTitleKey);
    bool IsForceChangingMode() const { return forceChangeToSingle || forceChangeToMulti; }
    static void ForceGotoTitle();

    // --- clocks, in UserTime.cpp and UserHotTimes.cpp
    void SetServerTime(const std::string& serverTimeStr);  // with or without its quotes
    void SetServerTime(DateTimeOffset serverTime);
    bool TakeServerTime(const Json& reply);  // false when the reply carries none
    double GetDiffTime() const { return diffTime; }
    DateTimeOffset GetModServerTime() const { return modServerTime; }
    void SetMyDateTime(const std::string& key, DateTimeOffset date);
    void SetMyDateTimes(const OrderedMap<std::string, DateTimeOffset>& dates);  // instead of all
    // How long it is until the date of that name: below 0 when it has passed, 0 when there is none.
    double GetRemainSeconds(const std::string& key, float addCheckSeconds = 0) const;
    void SetLastRewardAdTime(DateTimeOffset time);
    void SetLastGoldAdTime(DateTimeOffset time);
    int GetRemainRewardAdTime() const;
    int GetRemainGoldAdTime() const;
    void SetHotTimes(std::vector<HotTimeInfo> hotTimes);
    bool IsHotTime(const std::string& mode) const;  // its runs drop double

    // --- mails, notices and events, in UserNews.cpp
    // `where` names the caller in the report of a failure.
    void CheckEventAndNotice(const std::string& where);
    void SetMails(std::vector<MailInfo> all);
    void AddMails(const std::vector<MailInfo>& addMails);  // the last one ends in front
    void AddMail(const MailInfo& mail) { AddMails({mail}); }
    void DeleteMail(int64_t mailIdx);
    void DeleteAllConfirmMails();
    // Bought already, and only to be collected.
    bool HasAdRemovalInMail() const;
    void SetNewNotices(std::vector<VEKNotice> notices);
    void SetMaintenanceNotice(const VEKNotice& notice);
    void SetPopNotices(std::vector<NoticeInfo> notices);
    void DeleteNotice(int noticeIdx);
    void SetServerEvents(std::vector<ServerEvent> events);
    void SetPassSeason(const ServerEventInfo& info);
    const ServerEvent* GetServerEvent(ServerEventType type) const;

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
    double GetCharacterGoldBonusRate() const { return 1; }
    double GetCharacterExpBonusRate() const { return 1; }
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
    EquipmentInfo* GetEquipmentInfo(const EquipmentCsvData& row) const;  // of a material
    int GetNonEquipableEquipmentCount(const std::string& uniqueId) const;
    int GetNonEquippedEquipmentCount(const EquipmentInfo& source) const;  // spare copies of it
    void AddEquipmentsFromCS(const Json& item);                           // pushed by the server
    // Announces and saves a material whose count the caller has changed.
    void EventChangeEquipment(const EquipmentCsvData& row);
    // The caller has compared price and level with what the player has.
    void UpgradeEquipment(EquipmentInfo& item, int64_t price);
    void BreakthroughEquipment(EquipmentInfo& item, int price);
    void ModifyEquipment(EquipmentInfo& item, std::vector<double> resultValues);  // costs nothing
    void RemoveEquipableEquipment(EquipmentInfo& item);

    // --- wearing items, in UserWearing.cpp; each change is reported by eventChangeStat
    // Both return the slot, or one of the negative numbers that AttributeContainer explains.
    int EquipEquipment(AttributeContainer& attr, EquipmentInfo& item);
    int UnequipEquipment(AttributeContainer& attr, EquipmentInfo& item);
    bool UnequipEquipmentAll(AttributeContainer& attr);
    bool AutoEquipEquipment(AttributeContainer& attr);  // fills empty slots only
    // The best unworn item by the first of these stats that any has; else the highest letter.
    EquipmentInfo* GetEquipableBestEquipment(EquipmentCsvData::Slot slot, AttributeType needStat1,
                                             AttributeType needStat2 = AttributeType::none,
                                             AttributeType needStat3 = AttributeType::none) const;
    // Previews: what goes is noted first, then what comes is reported. Any item may be missing.
    using ThreeItems = std::array<const EquipmentInfo*, 3>;
    void SetPrevStats(const EquipmentInfo* next, const EquipmentInfo* prev, bool onlyMainStat);
    void SetNextStats(AttributeContainer& attr, const EquipmentInfo* next);
    void SetPrev3Stats(const ThreeItems& prev, bool onlyMainStat);
    void SetNext3Stats(AttributeContainer& attr, const ThreeItems& next, bool onlyMainStat);

    // --- rewards, in UserRewards.cpp
    // Gives it to the player. A random reward becomes what was drawn, so that a popup can show it;
    // whoever hands in the row of a table passes a copy. `log` says what it was for.
    void GetReward(VEKReward& reward, UserLogRow log);
    static std::string GetCostumeTypeKoStr(CostumeCsvData::Type type);

    // --- heroes, in UserHeroes.cpp
    // Returns -1 for a new hero. A second one leaves items, and their number is returned.
    int PickCharacter(const CharacterCsvData& row, int count);
    void SetTeamCharacters(const std::string& type, const std::vector<std::string>& heroIds);
    // An empty list ends the adventure.
    void SetAdventure(int adventureNum, const std::vector<std::string>& heroIds);
    void SetProfile(const AttributeContainer& attr);

    // --- income while the player is away, in UserIncome.cpp
    // Gold and ingots of the stored adventure, or of a team that is being put together.
    std::pair<int64_t, int64_t> GetAdventureRewardPair(int teamNum, double elapsedTime);
    std::pair<int64_t, int64_t> GetAdventureRewardPair(const std::vector<std::string>& heroIds,
                                                       double elapsedTime);
    void GetAdventureReward();
    void GetOffLineReward(bool fromStartGame);
    void EventCheckStartOffLineReward();
    // Whoever leaves the guide's words unanswered for a minute is away, until the fight goes on.
    bool IsResting() const;
    void OnTeleportEnd() { CollectIncome(false); }

    // --- quests, in UserQuests.cpp
    // Counts towards every quest with this mission, except those that wait for another id or
    // number.
    void AddQuestCount(QuestMission mission, int addCount, const std::string& missionId = {});
    void AddQuestCount(QuestMission mission, int missionNum, int addCount);
    void AddQuestCount(const std::string& uniqueId, int addCount);
    void CalcQuestCount(QuestMission mission, bool checkLogin);
    void CompleteEndedQuests();
    std::optional<QuestInfo> GetQuestInfo(const std::string& uniqueId) const;
    int GetQuestLevel(const std::string& uniqueId) const;
    int GetQuestCount(const std::string& uniqueId) const;  // as it is kept
    int GetMainQuestCurrentIdx() const { return userInfo->mainQuestIdx; }
    // These change nothing for an id without a row; only the first and the last make a record.
    void SetQuestLevel(const std::string& uniqueId, int level);
    void SetQuestCount(const std::string& uniqueId, int count);
    void ResetQuestInfo(const std::string& uniqueId);
    void SetQuestInfoFromCS(const std::string& uniqueId, int level, int count);
    void InsertQuestInfoFromCS(const std::string& uniqueId, int level, int count);
    bool IsPurchasedCurrentSeasonPass() const;
    bool IsServerEvent(ServerEventType type) const;
    bool IsCompleteBattlePass(ServerEventType type) const;
    void ClearChapter(const ChapterCsvData& chapter);
    bool IsClearedChapter(const ChapterCsvData& chapter) const;
    void EventClearedChapter() { eventClearedChapter(); }
    void EventBattleResult(const ChapterCsvData& chapter, const std::vector<VEKReward>& gained,
                           int result, int time, int kills) {
        eventBattleResult(chapter, gained, result, time, kills);
    }

    // --- claiming quests, in UserClaims.cpp; the caller knows that there is something to claim
    // An advertisement that ends in the next day still pays, but `counts` for no quest of that day.
    void GetQuestReward(const std::string& uniqueId, bool counts = true);
    // Many at once, shown in one popup. Each takes and saves all levels that the quest has reached
    // and answers how many; its targets may be lower by `offCount`.
    void GetQuestRewardStart();
    int GetQuestRewardIng(const QuestCsvData& row, int offCount = 0);
    void GetQuestRewardEnd();
    // One step of a pass or of attendance. With `isIng` it waits for the popup of the End call.
    void GetMissionAndAttendanceReward(const std::string& uniqueId, const VEKReward& reward,
                                       bool isIng);
    void GetMissionAndAttendanceRewardEnd();
    // How the log calls a kind of quest.
    static std::string GetQuestTypeKoStr(QuestType type);
    static std::string GetLogTypeKoStr(QuestType type);

    // --- what was bought and summoned, in UserShop.cpp
    // Counts a purchase that the server has accepted; price and goods are the shop's business.
    void PurchaseProduct(const std::string& productId, int purchaseCount = 1);
    void RemoveProduct(const std::string& productId);
    void ResetProducts();
    void ResetRandomShopItems();
    int GetPurchasedProductCount(const std::string& productId) const;
    int GetPeriodProduct(const std::string& productId) const;  // -1: none
    bool IsPurchasedMembership(int membershipDay) const;
    bool IsPurchasedWeeklyProduct(int dayOfWeek) const;
    bool HasAdRemoveItem() const { return GetQuestCount("adRemove") > 0; }
    void AddSummonExp(SummonType type, int exp);  // gains one level at most
    int GetSummonLevel(SummonType type) const;
    int GetSummonExp(SummonType type) const;
    int GetSummonRewardedIdx(SummonType type) const;

    // --- guild, in UserGuild.cpp
    void SetGuildInfo(std::shared_ptr<GuildInfo> info);  // none after leaving
    void SetGuildMemberInfos(std::vector<GuildMemberInfo> members);
    void SetGuildMemberInfo(const GuildMemberInfo& member);
    void ChangeGuildLevel(int level);
    void ChangeGuildBuff(int idx, int count);
    int GetMaxGuildNum() const { return GetMaxGuildHumanNum(guildInfo ? guildInfo->level : 0); }
    static int GetMaxGuildHumanNum(int level);
    std::vector<GuildMemberInfo> GetGuildMemberInfosSorted(GuildMemeberSortType sortType) const;
    int GetMyGuildRank() const;  // -1: no member
    std::string GetGuildName() const { return guildInfo ? guildInfo->guildName : ""; }
    int GetGuildMarkIdx() const { return guildInfo ? guildInfo->guildMarkIdx.value_or(-1) : -1; }
    int GetGuildIdx() const { return userInfo->guildIdx; }
    static std::string GuildNameStr(const std::string& guildName, int guildMarkIdx,
                                    const std::string& bracketLeft = "[",
                                    const std::string& bracketRight = "]");
    static int GetGuildBuffMaxCount(int idx);  // the votes that make a bonus last
    bool IsActiveGuildBuff(const GuildBonusCsvData& row) const;
    // Timers, to be called once a frame by whoever wants them; the tick does not.
    void CalcGuildBuff();
    void CalcGuildBattleAndDefense();
    void CalcBoss();
    void CalcChapter();

    // --- name, title and bests, in UserProfile.cpp
    void AddChatBlockUser(int userIdx, const std::string& userNickName);
    void RemoveChatBlockUser(int userIdx);
    void SetNickname(const std::string& nickname, int price);  // after the server has agreed
    static std::string CalledTitleOfKey(const std::string& calledTitleKey);
    static std::string NickNameWithCalledTitleToStr(const std::string& nickName,
                                                    const std::string& calledTitleKey);
    int GetBattleBestReward(const std::string& battleId) const;
    int GetBattleMonsterReward(int battleNum, AttributeType type) const;

    // --- research, in UserResearch.cpp; times in seconds
    // From its start until the server has granted its level.
    bool IsResearchDungeonRunning(const std::string& uniqueId) const;
    float GetResearchDungeonTime(const std::string& uniqueId) const;
    float GetResearchDungeonRemainTime(const std::string& uniqueId) const;
    float GetResearchDungeonRemainRate(const std::string& uniqueId) const;  // the share done
    double GetResearchDungeonCompleteNowPriceUnit(const std::string& uniqueId) const;
    void CalcResearchDungeon();
    void UpgradeResearchDungeon(const std::string& uniqueId);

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
    static DateTimeOffset ServerNow();
    // Whether server and game have begun today. A new season begins with its first day.
    bool IsDayCounted() const;
    static void MarkPowerChanged();
    static void AnnounceInt(const std::string& name, int value, bool save);

    void OnCreated() override;
    void OnFrame() override;

private:
    // Sends a request whose answer is dropped when this scene is gone by then.
    using OnReply = std::function<void(const Json&)>;
    using OnError = std::function<void(const std::string&)>;
    void Ask(const std::string& action, Json body, OnReply onReply, OnError onError,
             bool saveFirst = true);
    static OnError LogsFailure(const char* what);

    void AskForLogin(const std::string& action, Json body, OnReply onSuccess);
    void LoadGameInternal(const std::string& userId, const std::string& loginKey,
                          const std::string& firebaseId);
    Routine InitGame(Json loginResponse);
    bool TakeLoginResponse(const Json& response);
    void SetSavedTimes();

    void CountRest(double passed);
    void CountPlayTime();
    void CheckNewDay();
    void ResetDay();
    void CalcRefillSomethings();
    void CalcHotTimeBuff();
    void CalcHotTimeReward();
    Routine CheckAttendance(float delayTime);
    void OnAttendance(const Json& reply);
    void AskTimeForAttendance();
    void StartPassSeason(const Json& season);
    void StartEventSeason(const Json& season);
    bool NoteSeason(const std::string& questId, int season);

    void CollectIncome(bool fromStartGame);
    bool IsAdventureRewardDue() const;
    bool IsOffLineRewardDue() const;
    void PayAdventures(double elapsedTime);
    void PayOffLineTime(float elapsedTime);
    std::vector<int> TakeOutOfAdventures(const std::string& heroId, const std::string& except);

    double SumPowers(const std::vector<std::string>& heroIds);
    double SumUpgrades(double (CharacterUpgradeCsvData::*value)(int) const) const;
    void RefreshBonuses(const CharacterUpgradeCsvData& row);
    void SetUpgradeLevel(const std::string& uniqueId, int level);

    void SaveItem(const char* key, const EquipmentInfo& item);
    void AppendItem(std::shared_ptr<EquipmentInfo> item);
    void ChangeItemStats(EquipmentInfo& item, const std::function<void()>& change);
    int PutOn(AttributeContainer& attr, EquipmentInfo& item);
    int TakeOff(AttributeContainer& attr, EquipmentInfo& item);
    void AnnounceWearing(const AttributeContainer& attr, EquipmentInfo& item, bool equipped);
    void ReportChangeStats(AttributeContainer& attr);

    void GetEquipmentReward(VEKReward& reward);
    void GetMissionCoins(const VEKReward& reward, UserLogRow log, bool second);
    bool CountsNow(const QuestCsvData& row) const;
    bool IsMainClearQuest(const QuestCsvData& row) const;
    void SetQuestProgress(const QuestCsvData& row, int count);
    void AnnounceQuest(const QuestCsvData& row);
    void WriteQuest(const std::string& uniqueId, QuestInfo quest);
    void SaveQuest(const std::string& uniqueId);
    void GrantAndList(VEKReward reward, const UserLogRow& log);
    void CountClaim(const QuestCsvData& row, int levels, bool countsAsDaily);
    void PayGuildCoins(const QuestCsvData& row, int levels);
    void ShowClaimedRewards(const std::string& titles = {});
    void CountClearedStages();

    struct Settlement;
    void Settle(const Settlement& settlement);
    void OnResearchDone(const std::string& uniqueId, const Json& reply);
};
