/*
 * Works out strength, activity and results of made-up players from dice seeded with the player's
 * number, plus an hour, period or stage number where the answer should vary with it. Equal seeds
 * give equal answers, so nothing has to be stored. The order of draws is part of the result: one
 * added or moved changes those after it.
 */
#include "server/world/MadeUp.h"

#include <cmath>

#include "data/tables/ChapterCsvData.h"
#include "data/tables/CharacterCsvData.h"
#include "server/base/Dice.h"
#include "server/rules/GameTables.h"

namespace server::madeUp {
namespace {
// They gain a hundredth a day at first, and ever less: whoever has done all there is to do leaves
// the strongest of them behind.
double Growth(int64_t days) {
    // Day 1 gives about 1.0099, day 35 about 1.25, and the limit is 1.5. Negative days count as 0.
    constexpr double most = 0.5, firstDay = 0.01;
    return 1 + most * (1 - std::exp(-firstDay / most * double(std::max<int64_t>(0, days))));
}

std::vector<const ChapterCsvData*> FieldStages() {
    std::vector<const ChapterCsvData*> stages;
    for (const auto& [id, stage] : ChapterCsvData::dict)
        if (stage->IsChapterField())
            stages.push_back(stage);
    return stages;
}
}  // namespace

void SetStrength(Player& player, int rung, int rungs, int64_t days) {
    std::vector<const ChapterCsvData*> stages = FieldStages();
    Dice dice{player.userIdx};
    double first = std::max(1.0, stages.front()->recommendPower);
    // The margins keep neighbours apart: of 10 rungs, rung 0 ends at 0.09 and rung 1 begins at
    // 0.11. With stages from 100 to 1,000,000, a height of 0.55 gives about 15,849 before growth.
    double height = (rung + dice.Between(0.1, 0.9)) / rungs;
    player.power5 =
        std::round(first * std::pow(stages.back()->recommendPower / first, height) * Growth(days));
    player.powerAll = std::round(player.power5 * (1 + height * dice.Between(0.8, 2)));
    player.power1 = std::round(player.power5 * dice.Between(0.22, 0.36));
    // The last stage within reach wins. The first always counts, so even the weakest player gets a
    // chapter.
    for (const ChapterCsvData* stage : stages)
        if (stage == stages.front() || stage->recommendPower <= player.power5)
            player.counters["clearedChapterNum"] = stage->chapterNum;
}

Time LastSeen(int userIdx, Time now) {
    Time hourStart = now - now % hour;
    // With the hour in the seed, a player stays online or away for that whole hour instead of
    // changing between calls.
    Dice dice{userIdx, hourStart};
    return dice.Below(3) == 0 ? now : hourStart - 5 * minute - dice.Below(30 * hour);
}

std::string Portrait(int userIdx) {
    // Seed and first draw must stay the same as in TeamBattleRow, or the portrait would not match
    // the team.
    std::vector<const CharacterCsvData*> heroes = AllHeroes();
    return heroes.at(size_t(Dice{userIdx}.Below(heroes.size())))->uniqueId;
}

double BossDamage(const Standing& player, Time period) {
    return std::round(player.power5 * Dice{player.userIdx, period}.Between(40, 90));
}

std::optional<double> DefenseSeconds(const Standing& player, int defenseNum) {
    auto stage = std::ranges::find_if(
        ChapterCsvData::dict, [](const auto& entry) { return entry.second->IsChapterDefense(); });
    if (stage == ChapterCsvData::dict.end() || defenseNum < 0 || defenseNum > 10'000)
        return std::nullopt;
    double need = ChapterCsvData::GetChapterPower(*stage->second, std::max(1, defenseNum));
    if (player.power5 < need)
        return std::nullopt;
    // At exactly the needed power ease is 1 and the time 144 to 179 seconds; at ten times that
    // power ease is 2 and the time 84.5 to 102.
    double ease = 1 + std::log10(player.power5 / std::max(1.0, need));
    double seconds = 25 + 140 / ease * Dice{player.userIdx, defenseNum}.Between(0.85, 1.1);
    return std::round(seconds * 100) / 100;
}

Json TeamBattleRow(const Standing& player) {
    Dice dice{player.userIdx};
    std::vector<const CharacterCsvData*> heroes = AllHeroes();
    Json team = Json::Array();
    while (team.Count() < 5 && !heroes.empty()) {
        auto hero = heroes.begin() + dice.Below(heroes.size());
        team.Add((*hero)->uniqueId);
        heroes.erase(hero);
    }
    // With a power5 of 1024 and a draw of 2.5, victory is 25; with 10 defeats pvpPoint is 1000 +
    // 300 - 80 = 1220.
    int victory = int(std::log2(player.power5) * dice.Between(2, 3)), defeat = 5 + dice.Below(25);
    return Json::Object({{"profileImageId", team[size_t(0)]},
                         {"userNickName", player.name},
                         {"pvpPoint", 1000 + 12 * victory - 8 * defeat},
                         {"characters", team},
                         {"victory", victory},
                         {"defeat", defeat}});
}

}  // namespace server::madeUp
