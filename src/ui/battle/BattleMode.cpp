/*
 * Keeps the one table that ties a kind of battle to its ticket, its highest level and its prize,
 * together with the checks made before a battle starts. Screens look a mode up by type and read
 * the user's counts through the member pointers, so they need no switch of their own. PowerLimits
 * works out the power a stage or dungeon level asks for, and the BattleEntry checks return the
 * verdict after telling the player of a refusal.
 */
#include "ui/battle/BattleMode.h"

#include <algorithm>
#include <cmath>

#include "battle/stage/StageSystem.h"
#include "data/GameConst.h"
#include "data/tables/ChapterCsvData.h"
#include "data/text/NumberHelper.h"
#include "player/User.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/LocalizeString.h"
#include "ui/guide/GuideManager.h"

const BattleMode* BattleMode::Find(BattleType type) {
    using enum BattleType;
    using Kind = VEKReward::Type;
    // Static, so pointers returned by Find last as long as the program, and handlers may capture
    // them. The null entries matter: FindDungeon uses a null `cleared` to leave the guild's modes
    // out.
    static const BattleMode modes[] = {
        {arcade, "지하 상가", "arcadeTicket", &UserInfo::arcadeTicket, &UserInfo::arcadeNum,
         Kind::arcadeTicket, Kind::stamina},
        {vr, "가상 공간", "vrTicket", &UserInfo::vrTicket, &UserInfo::vrNum, Kind::vrTicket,
         Kind::powerCoin},
        {labyrinth, "지하 무덤", "dungeonTicket", &UserInfo::dungeonTicket, &UserInfo::dungeonNum,
         Kind::dungeonTicket, Kind::quantum},
        {defense, "도시 침공", "defenseTicket", &UserInfo::defenseTicket, &UserInfo::defenseNum,
         Kind::defenseTicket, Kind::abilityCoin},
        {boss, "월드 보스", "bossTicket", &UserInfo::bossTicket, &UserInfo::bossNum,
         Kind::bossTicket, Kind::darkMatter},
        {guild, nullptr, "guildBattleTicket", &UserInfo::guildBattleTicket, nullptr,
         Kind::guildBattleTicket, Kind::guildCoin},
        {guildDefense, nullptr, "guildDefenseTicket", &UserInfo::guildDefenseTicket, nullptr,
         Kind::guildDefenseTicket, Kind::guildCoin}};
    auto found = std::ranges::find(modes, type, &BattleMode::type);
    // A type without an entry gives null, which callers have to test.
    return found == std::end(modes) ? nullptr : found;
}

const BattleMode* BattleMode::FindDungeon(BattleType type) {
    const BattleMode* mode = Find(type);
    return mode && mode->cleared ? mode : nullptr;
}

// Reads the count through the member pointer of the mode. A type without a mode counts as having
// no tickets, so CheckTickets refuses it.
int BattleMode::TicketsOf(BattleType type) {
    const BattleMode* mode = Find(type);
    return mode ? (*User::instance->userInfo).*mode->ticket : 0;
}

// 0 stands both for a mode without levels and for a dungeon in which none has been won.
int BattleMode::ClearedOf(BattleType type) {
    const BattleMode* mode = FindDungeon(type);
    return mode ? (*User::instance->userInfo).*mode->cleared : 0;
}

PowerLimits PowerLimits::Of(const ChapterCsvData& chapter, int level) {
    // An ordinary stage carries both figures in its own data, and the level is ignored. For a
    // dungeon they are worked out from the level.
    if (!chapter.IsChapterDungeon())
        return {chapter.needPower, chapter.recommendPower};
    constexpr double entryShare = 0.133333;
    double recommended = ChapterCsvData::GetChapterPower(chapter, level);
    // A recommended power of 1000 gives 133.333, rounded down to an entry of 133.
    return {std::floor(recommended * entryShare), recommended};
}

void PowerLimits::Show(Label& textEntry, Label& textRecommended, double power) const {
    // Only a limit above the power turns red, so a team with exactly the power needed sees green,
    // in agreement with CheckPower.
    textEntry.text = Format(
        LC(entry > power ? "<color=#3fc6f7>입장 가능 전투력 :</color><color=#ff2a2a> {0}</color>"
                         : "<color=#3fc6f7>입장 가능 전투력 :</color><color=#acff2a> {0}</color>"),
        NumberHelper::GetNumString(entry, 0));
    textRecommended.text = Format(
        LC(recommended > power ? "<color=#3fc6f7>적정 전투력 :</color><color=#ff2a2a> {0}</color>"
                               : "<color=#3fc6f7>적정 전투력 :</color><color=#acff2a> {0}</color>"),
        NumberHelper::GetNumString(recommended, 0));
}

namespace {
// Passes the condition through unchanged, so a check can return it directly; the toast appears
// only on failure.
bool Demand(bool holds, std::string_view refusal) {
    if (!holds)
        AlertUI::Show(refusal);
    return holds;
}
}  // namespace

bool BattleEntry::CheckGuide(std::initializer_list<int> lessons) {
    // Passes when no guide exists, when none is running, or when the current lesson is listed. An
    // empty list therefore blocks every battle during a lesson.
    return Demand(!GuideManager::instance || !GuideManager::instance->IsIng() ||
                      std::ranges::count(lessons, User::instance->userInfo->guideQuestIdx) > 0,
                  "지금은 할 수 없습니다.");
}

bool BattleEntry::CheckPower(double power, double needed) {
    // Doesn't use Demand because the message has to name the power needed.
    if (power < needed)
        AlertUI::instance->ShowAlert(Format(LC("전투력이 부족합니다.\n필요 전투력 : {0}"),
                                            NumberHelper::GetNumString(needed, 0)));
    return power >= needed;
}

bool BattleEntry::CheckTickets(int owned, int needed) {
    // At least one ticket is required even if `needed` is 0, so 0 owned always fails.
    return Demand(owned > 0 && owned >= needed, "입장권이 부족합니다.");
}

bool BattleEntry::CheckInventory() {
    return Demand(
        User::instance->userInfo->GetUnequippedEquipmentCount() < GameConst::MaxEquipmentCount,
        "장비 보관함에 빈칸이 부족합니다.\n빈칸이 있어야 시작할 수 있습니다.");
}

bool BattleEntry::CheckNoDungeonRuns() {
    return Demand(!StageSystem::instance->IsDungeonRun(),
                  "먼저 진행중인 던전 전투를 종료해야 합니다.");
}
