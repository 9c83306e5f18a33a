// How far the quests are, and which of them an action counts for.

#include <algorithm>

#include "core/collections/DictionaryExtensions.h"
#include "core/io/FJson.h"
#include "core/math/Saturating.h"
#include "data/GameConst.h"
#include "data/tables/ChapterCsvData.h"
#include "data/tables/CharacterUpgradeCsvData.h"
#include "data/tables/MissionPassCsvData.h"
#include "data/tables/QuestCsvData.h"
#include "player/User.h"

using enum QuestMission;

namespace {
// A mission without rows gives an empty list, so callers can loop without a check.
const std::vector<QuestCsvData*>& RowsOf(QuestMission mission) {
    return DictionaryExtensions::FindOrEmpty(QuestCsvData::missionListDict, mission);
}

// Quests of the main line that ask how far the player has come keep no progress of their own.
const int* ClearCounter(const QuestCsvData& row, const UserInfo& info) {
    // Returns a pointer so that one call answers two questions: null means the quest keeps its own
    // progress, otherwise it points to the number in the record that decides it.
    if (row.type != QuestType::main)
        return nullptr;
    switch (row.mission) {
        case clearChapter:
            return &info.clearedChapterNum;
        case clearArcade:
            return &info.arcadeNum;
        case clearVr:
            return &info.vrNum;
        case clearLabyrinth:
            return &info.dungeonNum;
        case clearDefense:
            return &info.defenseNum;
        case clearBoss:
            return &info.bossNum;
        default:
            return nullptr;
    }
}
}  // namespace

// The parity of the season picks the pair of events: season 3 runs missionEvent and dice, season 4
// missionEvent2 and roulette. Season 0 runs none of them. The battle pass depends on passSeason
// instead.
bool User::IsServerEvent(ServerEventType type) const {
    int season = userInfo->serverEvent.season;
    switch (type) {
        case ServerEventType::battlePass:
            return userInfo->passSeason.season > 0;
        case ServerEventType::missionEvent:
        case ServerEventType::dice:
            return season >= 1 && season % 2 == 1;
        case ServerEventType::missionEvent2:
        case ServerEventType::roulette:
            return season >= 1 && season % 2 == 0;
        case ServerEventType::changeEvent:
        case ServerEventType::attendance:
            return season >= 1;
        default:
            return false;
    }
}

bool User::IsCompleteBattlePass(ServerEventType type) const {
    if (!userInfo->serverEventDict.contains(type))
        return false;
    const auto* steps = MissionPassCsvData::dictList.Find(type);
    // The comparison serves as an index: 0 for the battle pass, 1 for any other type.
    std::string free(GameConst::MissionPassFrees[type != ServerEventType::battlePass]);
    return userInfo->myQuests.contains(free) &&
           GetQuestCount(free) >= (steps ? int(steps->size()) : 0);
}

// Whether its event runs, its day has come and its pass still has steps.
bool User::CountsNow(const QuestCsvData& row) const {
    if (row.needEvent != ServerEventType::none && !IsServerEvent(row.needEvent))
        return false;
    // A quest with needSevenDayNum 3 counts from day 3 on, and 0 sets no limit.
    if (row.needSevenDayNum > 0 && row.needSevenDayNum > userInfo->sevenDayNum)
        return false;
    return row.type != QuestType::battlePass || !IsCompleteBattlePass(row.needEvent);
}

bool User::IsMainClearQuest(const QuestCsvData& row) const { return ClearCounter(row, *userInfo); }

// The level of the pass's quest is compared with the season number, so level 4 covers season 4 but
// not season 5.
bool User::IsPurchasedCurrentSeasonPass() const {
    return GetQuestLevel(std::string(GameConst::BattlePassId)) >= userInfo->passSeason.season;
}

void User::SaveQuest(const std::string& uniqueId) {
    SavePort::setString("quest_" + uniqueId, FJson::Serialize(userInfo->myQuests[uniqueId]));
}

void User::AnnounceQuest(const QuestCsvData& row) {
    EventChangeMyQuest(row.type, row.typeIdx);
    SaveQuest(row.uniqueIdStr);
}

// Changes the count alone and keeps the level, whereas WriteQuest replaces both.
void User::SetQuestProgress(const QuestCsvData& row, int count) {
    userInfo->myQuests[row.uniqueIdStr].count = count;
    AnnounceQuest(row);
}

// Ids without a table row are ignored, because the announcement needs the row's type and index.
void User::WriteQuest(const std::string& uniqueId, QuestInfo quest) {
    if (QuestCsvData** row = QuestCsvData::dict.Find(uniqueId)) {
        userInfo->myQuests[uniqueId] = quest;
        AnnounceQuest(**row);
    }
}

void User::SetQuestLevel(const std::string& uniqueId, int level) {
    WriteQuest(uniqueId, {level, GetQuestCount(uniqueId)});
}

// Writes only to a quest that already has an entry and only when the count differs, which spares
// needless events and saves.
void User::SetQuestCount(const std::string& uniqueId, int count) {
    if (const QuestInfo* quest = userInfo->myQuests.Find(uniqueId); quest && quest->count != count)
        WriteQuest(uniqueId, {quest->level, count});
}

void User::ResetQuestInfo(const std::string& uniqueId) {
    const QuestInfo* quest = userInfo->myQuests.Find(uniqueId);
    if (quest && (quest->level != 0 || quest->count != 0))
        WriteQuest(uniqueId, {});
}

// Updates only quests that already have an entry. InsertQuestInfoFromCS is its counterpart and
// only adds missing ones, so neither does the other's work.
void User::SetQuestInfoFromCS(const std::string& uniqueId, int level, int count) {
    if (userInfo->myQuests.contains(uniqueId))
        WriteQuest(uniqueId, {level, count});
}

void User::InsertQuestInfoFromCS(const std::string& uniqueId, int level, int count) {
    if (!userInfo->myQuests.contains(uniqueId))
        WriteQuest(uniqueId, {level, count});
}

void User::AddQuestCount(QuestMission mission, int addCount, const std::string& missionId) {
    for (const QuestCsvData* row : RowsOf(mission)) {
        // Title quests marked checkLogin are measured from the player's state instead of being
        // counted up, so addCount plays no part for them.
        if (row->checkLogin && row->type == QuestType::title) {
            CalcQuestCount(mission, true);
            continue;
        }
        // Main quests beyond the current one gather no progress in advance unless their row sets
        // saveBeforeIng.
        bool isLater = row->type == QuestType::main && row->typeIdx > userInfo->mainQuestIdx;
        if ((isLater && !row->saveBeforeIng) ||
            (!row->missionId.empty() && row->missionId != missionId) || !CountsNow(*row))
            continue;
        // The record's own counter holds this progress, so listeners are told but nothing is
        // stored under the quest.
        if (ClearCounter(*row, *userInfo)) {
            EventChangeMyQuest(row->type, row->typeIdx);
            continue;
        }
        int count = userInfo->myQuests[row->uniqueIdStr].count;
        // The count for the highest level is the cap, and 0 means no cap. With a cap of 10, a
        // count of 8 plus 5 ends at 10, and a quest already at 10 isn't written again.
        int most = row->GetCount(row->maxLevel);
        if (most == 0)
            SetQuestProgress(*row, SaturatedSum(count, addCount));
        else if (count < most)
            SetQuestProgress(*row, std::min(most, SaturatedSum(count, addCount)));
    }
}

// Here the second argument is the stage number and the third the amount, unlike the overload that
// ends in a text. Rows with a missionNum below 1 accept any stage. Counts aren't capped.
void User::AddQuestCount(QuestMission mission, int missionNum, int addCount) {
    for (const QuestCsvData* row : RowsOf(mission)) {
        if ((row->missionNum >= 1 && row->missionNum != missionNum) || !CountsNow(*row))
            continue;
        if (ClearCounter(*row, *userInfo))
            EventChangeMyQuest(row->type, row->typeIdx);
        else
            SetQuestProgress(*row, SaturatedSum(GetQuestCount(row->uniqueIdStr), addCount));
    }
}

void User::AddQuestCount(const std::string& uniqueId, int addCount) {
    if (QuestCsvData** row = QuestCsvData::dict.Find(uniqueId)) {
        if (CountsNow(**row))
            SetQuestProgress(**row, SaturatedSum(GetQuestCount(uniqueId), addCount));
        return;
    }
    // An id without a table row still keeps its progress, but no event goes out, since there is no
    // type to name in it.
    userInfo->myQuests[uniqueId].count = SaturatedSum(GetQuestCount(uniqueId), addCount);
    SaveQuest(uniqueId);
}

// Sets progress to what the player has reached instead of adding to it, so repeated calls with the
// same state change nothing. With checkLogin, only rows marked for it are measured.
void User::CalcQuestCount(QuestMission mission, bool checkLogin) {
    auto reached = [&](const QuestCsvData& row) {
        switch (mission) {
            case clearChapter:
                return int(userInfo->clearedChapterNum >= row.missionNum);
            case attack:
                return userInfo->GetUpgrade("attack");
            case quantumJump:
                return userInfo->GetUpgrade("quantumJump");
            case researchDungeon: {
                int levels = 0;
                if (const auto* rows = CharacterUpgradeCsvData::typeListDict.Find(
                        CharacterUpgradeCsvData::Type::dungeon))
                    for (const auto* upgrade : *rows)
                        levels += userInfo->GetUpgrade(upgrade->uniqueId);
                return levels;
            }
            // The weakest of the six stats decides: attack 10, life 7 and the others 9 give 7.
            case mainStat: {
                int least = userInfo->GetUpgrade("attack");
                for (const char* stat : {"life", "armor", "ep", "regenLife", "regenEp"})
                    least = std::min(least, userInfo->GetUpgrade(stat));
                return least;
            }
            case attendanceDay:
                return userInfo->attendanceDay;
            default:
                return 0;
        }
    };
    for (const QuestCsvData* row : RowsOf(mission)) {
        if (checkLogin && !row->checkLogin)
            continue;
        int now = reached(*row), count = userInfo->myQuests[row->uniqueIdStr].count;
        int most = row->GetCount(row->maxLevel);
        // A quest at its cap is left alone even if the reached value is lower now: with a cap of
        // 10 and a count of 10, a value of 7 changes nothing.
        if (now == count || (most != 0 && count >= most))
            continue;
        SetQuestProgress(*row, most == 0 ? now : std::min(most, now));
    }
}

// Main quests with a clear counter have no stored entry, so their state is made up from the main
// line's position: level 1, count 1 for those already passed, level 0, count 1 for the current one
// once its stage is cleared, and nothing otherwise.
std::optional<QuestInfo> User::GetQuestInfo(const std::string& uniqueId) const {
    QuestCsvData** row = QuestCsvData::dict.Find(uniqueId);
    if (const int* counter = row ? ClearCounter(**row, *userInfo) : nullptr) {
        if ((*row)->typeIdx < userInfo->mainQuestIdx)
            return QuestInfo{1, 1};
        if ((*row)->typeIdx == userInfo->mainQuestIdx && *counter >= (*row)->missionNum)
            return QuestInfo{0, 1};
        return {};
    }
    const QuestInfo* quest = userInfo->myQuests.Find(uniqueId);
    return quest ? std::optional(*quest) : std::nullopt;
}

int User::GetQuestLevel(const std::string& uniqueId) const {
    QuestCsvData** row = QuestCsvData::dict.Find(uniqueId);
    if (const int* counter = row ? ClearCounter(**row, *userInfo) : nullptr)
        return (*row)->typeIdx < userInfo->mainQuestIdx ||
               ((*row)->typeIdx == userInfo->mainQuestIdx && *counter >= (*row)->missionNum);
    const QuestInfo* quest = userInfo->myQuests.Find(uniqueId);
    return quest ? quest->level : 0;
}

int User::GetQuestCount(const std::string& uniqueId) const {
    const QuestInfo* quest = userInfo->myQuests.Find(uniqueId);
    return quest ? quest->count : 0;
}

// The record is updated before the quests are counted, because clear quests of the main line read
// clearedChapterNum, and their listeners must see the new value.
void User::ClearChapter(const ChapterCsvData& chapter) {
    userInfo->clearedChapterNum = chapter.chapterNum;
    SavePort::setInt("clearedChapterNum", chapter.chapterNum);
    AddQuestCount(clearChapter, chapter.chapterNum, 1);
    eventClearedChapter();
}

// Research and heroes come to their last levels one day, and nobody can do more of either for a
// quest of the main line or of an event that waits.
void User::CompleteEndedQuests() {
    using Upgrade = CharacterUpgradeCsvData;
    // Raises the count to what the row asks and never lowers it. Main quests qualify from the
    // current one onward, event missions only while CountsNow holds.
    auto complete = [this](QuestMission mission) {
        for (const QuestCsvData* row : RowsOf(mission)) {
            bool waits = row->type == QuestType::main
                             ? row->typeIdx >= userInfo->mainQuestIdx
                             : row->type == QuestType::missionEvent && CountsNow(*row);
            if (waits && GetQuestCount(row->uniqueIdStr) < row->count)
                SetQuestProgress(*row, row->count);
        }
    };
    auto isResearched = [this](const Upgrade* row) {
        int level = userInfo->GetUpgrade(row->uniqueId);
        return level >= GameConst::MaxHunterLevel || row->IsMaxUpgrade(level);
    };
    if (std::ranges::all_of(
            DictionaryExtensions::FindOrEmpty(Upgrade::typeListDict, Upgrade::Type::normal),
            isResearched))
        complete(researchNormal);
    const auto& heroes = userInfo->myCharacters;
    auto isGrown = [](const auto& hero) { return hero->level >= GameConst::MaxHunterLevel; };
    // all_of is true for an empty list, so without the first check an account with no heroes would
    // pass as fully grown.
    if (!heroes.empty() && std::ranges::all_of(heroes, isGrown))
        complete(levelUpHunter);
}

// A quest that opens after its stage was cleared doesn't ask for it again.
void User::CountClearedStages() {
    // Main quests are left out because they read the counter themselves, and daily ones because an
    // old clear mustn't fill a new day. With 120 cleared, an untouched quest for stage 100 gets a
    // count of 1.
    for (const QuestCsvData* row : RowsOf(clearChapter))
        if (row->type != QuestType::main && !row->dayReset && row->missionNum >= 1 &&
            row->missionNum <= userInfo->clearedChapterNum && CountsNow(*row) &&
            GetQuestCount(row->uniqueIdStr) == 0)
            SetQuestProgress(*row, 1);
}

// Only the highest cleared number is kept, so every chapter up to it counts as cleared.
bool User::IsClearedChapter(const ChapterCsvData& chapter) const {
    return userInfo->clearedChapterNum >= chapter.chapterNum;
}
