// How a run ends: what a clear books and pays, and what a defeat does.

#include <algorithm>

#include "battle/stage/AutoSwitch.h"
#include "battle/stage/StageSystem.h"
#include "battle/stage/StageView.h"
#include "battle/units/Life.h"
#include "core/io/FJson.h"
#include "core/log/Trace.h"
#include "data/tables/EquipmentCsvData.h"
#include "data/text/LocalizeManager.h"
#include "engine/res/Preferences.h"
#include "engine/text/Utf.h"
#include "engine/ui/Button.h"
#include "player/AdBuff.h"
#include "player/AttributeContainer.h"
#include "player/GuidePort.h"
#include "player/User.h"

namespace {
// Whoever counts players may be out of order; a clear is booked all the same.
void ReportMilestone(const std::string& milestone) {
    // An exception leaving this function would skip the rest of the clear in CalcResult, including
    // rewards, ticket and save.
    try {
        StageView::eventMilestone(milestone);
    } catch (const std::exception& error) {
        vn::traceError(error.what());
    }
}

bool IsMilestone(int chapterNum) {
    constexpr int milestones[] = {10100, 10200, 10300, 10400, 10500, 10600, 10700, 10800, 10900,
                                  11000, 11100, 21000, 22100, 31000, 33100, 42000, 44100, 51000};
    return std::find(std::begin(milestones), std::end(milestones), chapterNum) !=
           std::end(milestones);
}

// Looks up an int field of the player's record by its name and returns a reference, so assigning
// to it changes the record itself. The name must belong to an existing int field, as neither is
// tested.
int& NumberOf(const char* name) {
    return *static_cast<int*>(
        RecordOf<UserInfo>().Find(name)->address(User::instance->userInfo.get()));
}
}  // namespace

// Books the clear, pays a dungeon's rewards, takes the ticket and then saves, so that one save
// holds all of it. It needs the kill tally and battleNum of the run just finished.
void StageSystem::CalcResult() {
    const ChapterCsvData& chapter = *currentChapterData;
    User& user = *User::instance;
    // Reset before booking, because JoinHero may raise it again below.
    banTeleportForGuide = false;
    // Compares addresses: only the very chapter that is the player's current target counts as a
    // first clear. Others are booked as a repeat, by kind.
    if (user.GetTargetChapterDataWithoutPower() == &chapter)
        BookFirstClear();
    else if (chapter.IsChapterField())
        user.AddQuestCount(QuestMission::clearChapter, chapter.chapterNum, 1);
    else if (chapter.IsChapterDungeon())
        BookDungeonClear();
    std::vector<VEKReward> gained;
    if (chapter.IsChapterDungeon())
        GetDungeonRewards(chapter, battleNum, 1, gained, false);
    // Field chapters are not in the dungeon table, so this costs them nothing.
    ConsumeTicket(chapter.uniqueId, 1);
    SavePort::saveNow();
    // The rewards are captured by copy because the list is gone by the time the result is shown.
    if (chapter.IsChapterDungeon())
        After(1, ClockKind::game, [this, gained] { ShowDungeonResult(gained, 1); });
}

void StageSystem::BookFirstClear() {
    const ChapterCsvData& chapter = *currentChapterData;
    User& user = *User::instance;
    user.ClearChapter(chapter);
    for (const VEKReward& row : chapter.rewards) {
        VEKReward reward = row.Draw();
        UserLogRow log;
        log.eventName = log.type = "챕터";
        log.cause = "클리어";
        log.detail = chapter.name;
        user.GetReward(reward, log);
    }
    // The friends of the first hours.
    if (chapter.chapterNum == ChapterCsvData::firstFieldNum) {
        // JoinHero reads the guide index to decide on the teleport ban, so the index moves on only
        // afterwards.
        JoinHero("WarriorR", {"WarriorR", "ArcherR"});
        GuidePort::addGuideQuestIdx(GuidePort::OpenEvent::next);
    } else if (chapter.chapterNum == ChapterCsvData::secondFieldNum) {
        // Empty names leave their slots alone, so only the third place changes.
        JoinHero("PriestR", {"", "", "PriestR"});
    }
    if (IsMilestone(chapter.chapterNum))
        ReportMilestone(std::to_string(chapter.chapterNum));
    ShowChapterClearEffectAni();
}

void StageSystem::ShowChapterClearEffectAni() const {
    StageView::eventFirstClear(*currentChapterData);
}

void StageSystem::JoinHero(const std::string& heroId, const std::vector<std::string>& team) {
    User& user = *User::instance;
    user.PickCharacter(*CharacterCsvData::dict.at(heroId), -1);
    // A reference into the player's record: writing the slots changes the team directly, and the
    // text saved below already includes them.
    UserInfo::Team& party = user.userInfo->GetTeamCharacters("chapter");
    for (size_t slot = 0; slot < team.size() && slot < party.size(); ++slot)
        if (!team[slot].empty())
            party[slot] = team[slot];
    SavePort::setString("teamCharacters", UserInfo::TeamsText(user.userInfo->teamCharacters));
    SavePort::setRemainSaveTime(0.01f);
    // As long as the guide has quests left, EndWave must not carry the player off to the next
    // chapter.
    banTeleportForGuide = !GuideCsvData::IsPastLast(user.userInfo->guideQuestIdx);
    Tween::Call(1, ClockKind::real, [] {
        GuidePort::refreshGuideQuest(GuidePort::OpenEvent::clearChapter);
    }).SetTarget(this);
}

// Raises the best run if it was beaten and counts the quests either way. Modes outside the dungeon
// table keep no record and are merely saved.
void StageSystem::BookDungeonClear() {
    const auto* dungeon = StageRules::FindDungeon(currentChapterData->uniqueId);
    if (dungeon) {
        User& user = *User::instance;
        int& best = NumberOf(dungeon->best);
        // After run 7 beats a best of 6, the record becomes 7 and the stored number of the current
        // run 8. Repeating an easier run changes neither.
        if (best < battleNum) {
            best = battleNum;
            SavePort::setInt(dungeon->best, best);
            Preferences::SetInt("current" + currentChapterData->uniqueId + "Num", best + 1);
            // Inside this branch a best of 1 can only have just been reached, so the milestone is
            // reported once and not on repeats.
            if (currentChapterData->IsChapterArcade() && best == 1)
                ReportMilestone("arcade");
        }
        user.AddQuestCount(dungeon->mission, battleNum, 1);
        user.AddQuestCount(QuestMission::clearDungeon, battleNum, 1);
        constexpr int arcadeLesson = 7;
        if (currentChapterData->IsChapterArcade() && user.userInfo->guideQuestIdx == arcadeLesson)
            GuidePort::addGuideQuestIdx(GuidePort::OpenEvent::next);
    }
    SavePort::saveNow();
}

// The result is 1 after a clear and 0 after a defeat, which comes with an empty list.
void StageSystem::ShowDungeonResult(const std::vector<VEKReward>& gained, int result) {
    Clock::Pause("battle result");
    User::instance->EventBattleResult(*currentChapterData, gained, result, int(elapsedTime),
                                      monsterKillCount);
}

// A ticket is spent when a clear is booked; Defeat makes no such call.
void StageSystem::ConsumeTicket(const std::string& uniqueId, int count) {
    if (const auto* dungeon = StageRules::FindDungeon(uniqueId); dungeon && User::instance)
        User::instance->AddInt(dungeon->ticket, -count);
}

void StageSystem::GetDungeonRewards(const ChapterCsvData& chapter, int run, int completeCount,
                                    std::vector<VEKReward>& gained, bool isSweep) {
    User& user = *User::instance;
    int level = chapter.GetMonsterLevel(run);
    // Kills of one run are scaled by the number of completions: 40 kills and three completions pay
    // as 120.
    for (const auto& [id, count] : dungeonMonsterKillCounts) {
        const CharacterCsvData& monster = *CharacterCsvData::dict.at(id);
        if (!chapter.IsChapterWorldBoss() || monster.IsWorldBoss())
            GetMonsterKillReward({monster, level, chapter, int64_t(count) * completeCount}, nullptr,
                                 &gained, KillReward::fight);
    }
    // Emptied once paid, or the same kills would be paid again with the next result.
    dungeonMonsterKillCounts.clear();

    // An id without an equipment row gives nothing and adds no row to the list.
    auto give = [&](const std::string& id, int count) {
        EquipmentCsvData** row = EquipmentCsvData::dict.Find(id);
        if (!row)
            return;
        user.PickEquipment(**row, count);
        gained.emplace_back(RewardType::equipment, count, id);
    };
    // A full party spends a marble and remembers itself.
    constexpr size_t fullParty = 5;
    if (!isSweep && battleCharacters[0].size() == fullParty && user.userInfo->memoryMarbles >= 1) {
        user.AddInt("memoryMarbles", -1);
        for (const auto& hero : battleCharacters[0])
            give(hero->UniqueId(), 2);
    }

    auto pay = StageRules::GetDungeonPay(chapter, run, completeCount, user.GetGoldBonus(),
                                         user.GetIngotBonus());
    // The ad factor comes after the bonus and touches gold alone, as the ingots have already been
    // derived from the plain amount.
    pay.gold *= int64_t(AdBuff::reward.Factor());
    user.AddLong("gold", pay.gold);
    // Added as a row of its own, not merged with the gold from kills.
    gained.emplace_back(RewardType::gold, double(pay.gold));
    user.AddLong("ingot", pay.ingots);
    gained.emplace_back(RewardType::ingot, double(pay.ingots));
    const std::string mode = ToLower(chapter.uniqueId);
    // Hot time counts if it ran at the start or is running now, so a run that outlasts it keeps
    // the double pieces. Sweeps never get them.
    bool isDouble = !isSweep && (enteredInHotTime || user.IsHotTime(mode));
    give(mode, pay.pieces * (isDouble ? 2 : 1));
    for (int i = 0; i < completeCount; ++i)
        GetDropEquipment(nullptr, &gained, chapter.uniqueId == "boss" ? 2 : 1);
    user.AddInt("abilityCoin", pay.abilityCoins);
    gained.emplace_back(RewardType::abilityCoin, pay.abilityCoins);
}

// --- the party

void StageSystem::ChooseLeader() {
    // The first living hero in party order leads. If nobody lives, the old leader stays.
    for (const auto& hero : battleCharacters[0])
        if (!hero->life->IsDead()) {
            SetLeader(*hero);
            return;
        }
}

// Choosing again lets a revived hero near the front take the lead back.
void StageSystem::OnResurrectTeam0(Life&) {
    ++currentTeamMemberCount[0];
    ChooseLeader();
}

void StageSystem::OnDieTeam0(Life& life) {
    if (teleporting || !currentChapterData)
        return;
    ++playerDeadCount;
    ++totals.heroDeaths;
    --currentTeamMemberCount[0];
    if (IsLeader(*life.attr))
        ChooseLeader();
    // A run that is decided stays so, whoever dies after it.
    if (currentTeamMemberCount[0] <= 0 && stageState == StageState::Going)
        Defeat();
}

void StageSystem::Defeat() {
    constexpr float mourning = 2;
    const ChapterCsvData& chapter = *currentChapterData;
    StageView::eventSound("defeatSound");
    // Decided before anything is delayed, so further deaths in the meantime cannot start a second
    // defeat.
    Decide();
    if (chapter.IsChapterVillage())
        return;
    remainSpawnTimeForBoss = 0;
    if (chapter.IsChapterDungeon()) {
        // Toggle flips the switch, so without the test a defeat would turn it on.
        if (AutoSwitch::nextDungeon.IsOn())
            AutoSwitch::nextDungeon.Toggle();
        eventPreDefeat();
        After(mourning, ClockKind::real, [this] {
            ShowDungeonResult({}, 0);
            SavePort::saveNow();
        });
        return;
    }
    AutoSwitch::StopAfterDefeat();
    StageView::eventToast(
        {LocalizeManager::GetString("모두 죽어서 이전 챕터로 이동합니다."), 3, {1, 1, 1, 1}, true});
    eventPreDefeat();
    // Before the first stage lies the village, where nobody fights.
    bool isFirst = !chapter.prevData || !chapter.prevData->IsChapterField();
    // The first field is simply repeated. The reference names the chapter itself and not a local,
    // so the delayed call can still use it.
    const ChapterCsvData& next = isFirst ? chapter : *chapter.prevData;
    After(mourning, ClockKind::real, [this, &next] { TeleportByUI(next, 1); });
}
