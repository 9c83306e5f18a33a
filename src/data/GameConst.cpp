/*
 * Supplies what the header only declares: the rank colours, the table from sub-rank to rank class,
 * and the members that change at run time. Colours and ranks stay fixed, whereas the guild labels
 * are empty until ConstInit fetches them. A function handed to AtProgramLoad puts the changeable
 * members back to their starting values.
 */
#include "data/GameConst.h"

#include "data/text/LocalizeManager.h"
#include "engine/base/ProgramLoad.h"

namespace {
constexpr Color grey{0.66f, 0.66f, 0.66f, 1}, white{1, 1, 1, 1}, green{0.6666f, 0.8588f, 0, 1},
    blue{0.2392f, 0.6588f, 1, 1}, purple{0.7098f, 0.2392f, 1, 1},
    orange{0.8784f, 0.5686f, 0.1451f, 1}, redOrange{1, 0.4549f, 0.2784f, 1},
    red{1, 0.3529f, 0.3529f, 1}, pink{1, 0.3059f, 0.4353f, 1};

const AtProgramLoad reset(0, [] {
    GameConst::GuildRankStrs.clear();
    GameConst::GuildJoinTypeStrs.clear();
    GameConst::cheatUseTestChar = false;
    GameConst::cheatInvincibleMode = GameConst::CheatInvincibleMode::None;
});
}  // namespace

const std::array<Color, 12> GameConst::EquipmentRankColors{
    grey, white, green, blue, purple, purple, purple, purple, orange, redOrange, red, pink};
// In the order of SimpleRankStrs: "N" and "F" share grey, and "S" at index 6 gets orange.
const std::array<Color, 10> GameConst::SimpleRankColors{grey,   grey,   white,     green, blue,
                                                        purple, orange, redOrange, red,   pink};

// By index into SubRankStrs: the F and D steps are common, C and B uncommon, A rare. From there
// single steps count: 20 ("S") is epic, 21 ("SS") legend, 22 ("SSS") up to 31 mythic.
const std::array<Rank, 32> GameConst::SubRankRanks = [] {
    std::array<Rank, 32> ranks;
    for (int i = 0; i < 32; ++i)
        ranks[i] = i < 8     ? Rank::common
                   : i < 16  ? Rank::uncommon
                   : i < 20  ? Rank::rare
                   : i == 20 ? Rank::epic
                   : i == 21 ? Rank::legend
                             : Rank::mythic;
    return ranks;
}();

std::vector<std::string> GameConst::GuildRankStrs;
std::vector<std::string> GameConst::GuildJoinTypeStrs;
bool GameConst::cheatUseTestChar = false;
GameConst::CheatInvincibleMode GameConst::cheatInvincibleMode = CheatInvincibleMode::None;

// Whole lists are assigned, so a second call replaces the labels instead of adding to them. A
// cheat mode chosen earlier is lost here, while cheatUseTestChar stays.
void GameConst::ConstInit() {
    cheatInvincibleMode = CheatInvincibleMode::None;
    GuildRankStrs = {LocalizeManager::GetString("길드 마스터"),
                     LocalizeManager::GetString("부길드 마스터"),
                     LocalizeManager::GetString("일반 길드원")};
    GuildJoinTypeStrs = {LocalizeManager::GetString("즉시 가입"),
                         LocalizeManager::GetString("승인 가입"),
                         LocalizeManager::GetString("비공개")};
}
