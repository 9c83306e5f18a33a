/*
 * Measures how an account progresses over a sitting: stages cleared, defeats, waiting times and
 * the flow of each currency. Begin hooks into the game's events and opens the accounts, so it has
 * to run once before Watch, which is then called repeatedly to compare balances and stretch the
 * waiting times. PrintRow reports what happened since the previous row and starts a new stretch,
 * while PrintPurse and the offered states cover the whole sitting. MeasureWall and PrintRest work
 * apart from that and are polled until they return true.
 */
#include "balance/Curve.h"

#include <algorithm>
#include <cstdio>

#include "balance/Errands.h"
#include "battle/stage/AutoSwitch.h"
#include "battle/stage/StageSystem.h"
#include "battle/stage/StageView.h"
#include "data/GameConst.h"
#include "data/tables/ChapterCsvData.h"
#include "data/tables/QuestCsvData.h"
#include "engine/app/PlayedSession.h"
#include "player/AttributeContainer.h"
#include "player/User.h"

using Errands::Record;

namespace Curve {
namespace {
// So long without a new stage, after a defeat, is a wall.
constexpr double wallSeconds = 300;

// After each Watch, held equals earned minus spent. Starting with 100, gaining 50 and then paying
// 30 gives earned 150, spent 30 and held 120.
struct Account {
    std::string name;
    std::function<int64_t()> read;
    int64_t held = 0, earned = 0, spent = 0;
    int64_t opening = 0;  // of what was earned: left over from earlier sittings
};
std::vector<Account> purse;

// The first three are clock readings; chapterOneEnd and firstWall are seconds since began, with 0
// meaning that it hasn't happened yet.
double began = 0, lastClear = 0, lastRaise = 0, chapterOneEnd = 0, firstWall = 0;
Defeat lastDefeat;
// Since the last row.
struct Stretch {
    int defeats = 0, raises = 0;
    double longestStall = 0, longestIdle = 0;
} stretch;
// These cover the whole sitting, while the fields of the same name in stretch start over with each
// row.
double longestStall = 0, longestIdle = 0;

double Now() { return Clock::RealTime(); }
double Power() { return User::instance->GetTeamPower("chapter"); }

std::string Short(double amount) {
    const char* unit = " kMGTP";
    // The limit lies at 9999.5 so that rounding never yields five digits before the last unit:
    // 9999 stays as it is and 12345 becomes 12k. The check of unit[1] stops at the last letter.
    for (; amount >= 9999.5 && unit[1]; ++unit)
        amount /= 1000;
    return std::to_string(std::llround(amount)) + (*unit == ' ' ? "" : std::string(1, *unit));
}

void PrintEvent(const char* what) {
    if (!printsStages)
        return;
    const StageSystem& stage = *StageSystem::instance;
    const ChapterCsvData& place = *stage.currentChapterData;
    std::printf("  %5.1f min  %s %s %d after %.0f s, wave %d, at %.2f of its power\n",
                (Now() - began) / 60, what, place.uniqueId.c_str(), stage.battleNum,
                stage.elapsedTime, stage.monsterWaveNum,
                Power() / ChapterCsvData::GetChapterPower(place, stage.battleNum));
}

void OnFirstClear() {
    PrintEvent("cleared");
    lastClear = Now();
    // In this numbering 11100 reads as stage 1-11, so the time is taken when that stage is
    // cleared.
    if (Record().clearedChapterNum == 11100)
        chapterOneEnd = Now() - began;
}

void OnDefeat() {
    PrintEvent("LOST");
    // Defeats in dungeons are printed but not counted, because lastDefeat drives the wall and the
    // waiting in PushOn, which concern the field only.
    if (!StageSystem::instance->currentChapterData->IsChapterField())
        return;
    ++stretch.defeats;
    lastDefeat = {Now(), Power()};
}

void OpenAccounts() {
    purse.push_back({"gold", [] { return Record().gold; }});
    purse.push_back({"ingot", [] { return Record().ingot; }});
    // The field is looked up once and the lambda keeps a reference to it, so the UserInfo must
    // stay the same object for as long as the purse is read.
    for (const char* name :
         {"dia", "extraction", "abilityCoin", "darkMatter", "mileage", "guildCoin", "eventCoin",
          "dice", "rouletteTicket", "arcadeTicket", "vrTicket", "dungeonTicket", "defenseTicket",
          "bossTicket", "summonBox11Character", "summonBox11Equipment"})
        purse.push_back({name, [&count = Record().IntField(name)] { return count; }});
    for (std::string piece : {"arcade", "vr", "labyrinth", "defense", "boss"})
        purse.push_back(
            {piece, [piece] { return User::instance->GetNonEquipableEquipmentCount(piece); }});
}

// Of all that the sitting had to spend, in percent.
double Unspent(const Account& account) {
    // With 30 held and 90 spent this gives 25. The lower bound of 1 avoids a division by zero for
    // an account that was never used.
    return 100.0 * double(account.held) /
           double(std::max<int64_t>(1, account.held + account.spent));
}

// How many sittings like this one earn what lies unused.
double DaysUnused(const Account& account) {
    // What was there at the start is no income: held 80, earned 140 and opening 100 make 40 of
    // income and 2 days. Without income the divisor is 1, and the result is capped at 99.
    double income = double(std::max<int64_t>(1, account.earned - account.opening));
    return std::min(99.0, double(account.held) / income);
}

std::string ReadAccount(const std::string& name, double (*measure)(const Account&)) {
    auto account = std::ranges::find(purse, name, &Account::name);
    // An unknown name gives the text null instead of a number.
    return account == purse.end() ? "null" : std::to_string(measure(*account));
}
}  // namespace

void OfferStates() {
    // The lambda keeps a reference, so the value is read when it is asked for. That holds only for
    // variables that outlive this function, such as those of the namespace.
    auto minutes = [](const char* name, const double& seconds) {
        PlayedSession::Offer(name, [&seconds] { return std::to_string(seconds / 60); });
    };
    minutes("curve.chapterOne", chapterOneEnd);
    minutes("curve.longestStall", longestStall);
    minutes("curve.longestIdle", longestIdle);
    PlayedSession::OfferFamily("unspent",
                               [](const std::string& name) { return ReadAccount(name, Unspent); });
    PlayedSession::OfferFamily(
        "unused", [](const std::string& name) { return ReadAccount(name, DaysUnused); });
}

void Begin() {
    began = lastClear = lastRaise = Now();
    User& user = *User::instance;
    user.eventClearedChapter.Add(&user, OnFirstClear);
    user.eventBattleResult.Add(&user, [](auto&, auto&, int result, int, int) {
        if (result > 0 && StageSystem::instance->currentChapterData->IsChapterDungeon())
            PrintEvent("won");
    });
    StageSystem::instance->eventPreDefeat.Add(&user, OnDefeat);
    OpenAccounts();
    // Sets the opening balance, so savings from before count as had but not as income.
    for (Account& account : purse)
        account.held = account.earned = account.opening = account.read();
}

void Watch() {
    for (Account& account : purse) {
        // Only the net change between two calls is seen: 50 gained and 50 spent in between leave
        // no trace, so calls should be frequent.
        int64_t change = account.read() - account.held;
        (change > 0 ? account.earned : account.spent) += std::abs(change);
        account.held += change;
    }
    // After the last stage there is none to wait for.
    if (!User::instance->GetTargetChapterDataWithoutPower())
        lastClear = Now();
    stretch.longestStall = std::max(stretch.longestStall, Now() - lastClear);
    stretch.longestIdle = std::max(stretch.longestIdle, Now() - lastRaise);
    longestStall = std::max(longestStall, stretch.longestStall);
    longestIdle = std::max(longestIdle, stretch.longestIdle);
    // Set only once. The wall is noticed after 300 seconds without a new stage, but the time noted
    // is that of the last defeat.
    if (firstWall == 0 && lastDefeat.time > lastClear && Now() - lastClear > wallSeconds)
        firstWall = lastDefeat.time - began;
}

void NoteRaise() {
    ++stretch.raises;
    lastRaise = Now();
}

const Defeat& LastDefeat() { return lastDefeat; }

const QuestCsvData* MainQuest() {
    const auto& line = QuestCsvData::typeListDict.at(QuestType::main);
    // An index past the end means that the main quests are done; the cast also turns a negative
    // index into one past the end.
    return size_t(Record().mainQuestIdx) < line.size() ? line[size_t(Record().mainQuestIdx)]
                                                       : nullptr;
}

void PrintRow(const char* when) {
    const UserInfo& record = Record();
    double levels = 0, stars = 0, pieceLevels = 0, letters = 0, pieces = 0;
    auto team = Errands::Team();
    for (AttributeContainer* hero : team) {
        levels += hero->Level();
        stars += hero->Grade();
        for (const auto& piece : hero->equippedEquipments)
            if (piece) {
                ++pieces;
                pieceLevels += piece->level;
                letters += piece->csvData->subRankIdx;
            }
    }
    // A team without equipment would otherwise divide by zero; it is shown with rank index 0 and
    // level 0.
    pieces = std::max(1.0, pieces);
    const ChapterCsvData* next = User::instance->GetTargetChapterDataWithoutPower();
    // A stage number is split by its digits: 10300 becomes 1-3, from 10300 / 10000 and 10300 / 100
    // % 100. Past the last stage there is no target and its power is printed as 0.
    std::printf(
        "| %s | %d-%d | %s / %s | %.0f / %d | %.1f | %zu | %s %.0f | %d %d %d %d %d | %d | %.0f | "
        "%d "
        "| %.0f | %s |\n",
        when, record.clearedChapterNum / 10000, record.clearedChapterNum / 100 % 100,
        Short(Power()).c_str(), Short(next ? next->recommendPower : 0).c_str(),
        levels / double(team.size()), User::instance->GetMaxLevel(), stars / double(team.size()),
        record.myCharacters.size(),
        GameConst::EquipmentRankStrs[size_t(std::lround(letters / pieces))].data(),
        pieceLevels / pieces, record.arcadeNum, record.vrNum, record.dungeonNum, record.defenseNum,
        record.bossNum, stretch.defeats, stretch.longestStall / 60, stretch.raises,
        stretch.longestIdle / 60, MainQuest() ? MainQuest()->uniqueId.c_str() : "");
    std::fflush(stdout);
    // Later rows count from here. lastClear and lastRaise stay, so a wait that is still going on
    // appears in full in the next row too.
    stretch = {};
}

// Called again and again until it returns true; the static variables carry the state between
// calls. A share of 1 pushes on until a defeat and measures from there, while a smaller share
// lowers the team's levels and measures where it stands.
bool MeasureWall(const std::string& label, double share) {
    constexpr double settling = 25, measured = 300;
    // Marks for from: begins asks for a new setup, and stillWins is so far ahead that measuring
    // can't start before a defeat replaces it.
    constexpr double begins = -1, stillWins = 1e18;
    static double from = begins, defeat = 0, gold = 0;
    static bool counts = false;
    double now = Now();
    if (from == begins) {
        for (AttributeContainer* hero : Errands::Team())
            if (share < 1)
                hero->SetLevel(std::max(1, int(hero->Level() * share)));
        if (AutoSwitch::next.IsOn() != (share == 1))
            AutoSwitch::next.Toggle();
        defeat = lastDefeat.time;
        from = share == 1 ? stillWins : now + settling;
        // The listener is added only once across all measurements; a second one would count each
        // piece of loot twice.
        if (!std::exchange(counts, true))
            StageView::eventLoot.Add(User::instance, [](const VEKReward& loot) {
                gold += loot.type == RewardType::gold ? loot.doubleAmount : 0;
            });
    }
    // Another defeat may move the team to a different stage, so the settling time starts over and
    // the gold collected so far is dropped.
    if (defeat != lastDefeat.time) {
        defeat = lastDefeat.time;
        from = now + settling;
    }
    // Keeps the total at zero until the team has settled, so only the 300 measured seconds count.
    // 1500 gold in that time is 300 a minute.
    if (now < from)
        gold = 0;
    if (now < from + measured)
        return false;
    const ChapterCsvData& place = *StageSystem::instance->currentChapterData;
    std::printf("%s: repeats %d-%d at %.2f of its power, for %s gold a minute\n", label.c_str(),
                place.chapter, place.num, Power() / place.recommendPower,
                Short(gold * 60 / measured).c_str());
    // Lets the next call set up a fresh measurement.
    from = begins;
    return true;
}

bool PrintRest() {
    static bool listens = false, paid = false;
    // The listener is added at the first call that finds a user, and only then, so early calls do
    // no harm. The function stays true once a reward for time away was printed.
    if (User::instance && !std::exchange(listens, true))
        User::instance->EventOffLineReward.Add(
            User::instance, [](auto& place, float seconds, double, auto& rewards) {
                auto found = std::ranges::find(rewards, RewardType::gold, &VEKReward::type);
                // Rewards without gold count as 0. With gold, 3600 over 7200 seconds is 30 a
                // minute.
                double gold = found == rewards.end() ? 0 : found->doubleAmount;
                std::printf("away: rests at %d-%d, for %s gold a minute\n", place.chapter,
                            place.num, Short(gold * 60 / seconds).c_str());
                paid = true;
            });
    return paid;
}

// What was had includes the opening balance. Accounts that held and spent nothing are left out,
// and the lines on chapter one and the wall appear only if those were reached.
void PrintPurse() {
    std::printf("had/spent/kept:");
    for (const Account& account : purse)
        if (account.held + account.spent > 0)
            std::printf(" %s %s/%s/%s", account.name.c_str(), Short(double(account.earned)).c_str(),
                        Short(double(account.spent)).c_str(), Short(double(account.held)).c_str());
    std::printf("\ndays of income that lie unused:");
    for (const Account& account : purse)
        if (account.held > 0)
            std::printf(" %s %.1f", account.name.c_str(), DaysUnused(account));
    std::printf("\nstep %d of the pass\n", User::instance->GetQuestCount("missionPassFree"));
    if (chapterOneEnd > 0)
        std::printf("chapter 1 took %.1f minutes\n", chapterOneEnd / 60);
    if (chapterOneEnd > 0 && firstWall > 0)
        std::printf("the first wall came at minute %.0f\n", firstWall / 60);
    std::fflush(stdout);
}
}  // namespace Curve
