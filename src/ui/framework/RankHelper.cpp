/*
 * Looks up colours and names of a rank in one table, indexed by the rank's number, and turns hex
 * text into bytes. The getters go through LookOf, which has an answer for values outside the table
 * too. The order of the rows must therefore follow the order of Rank.
 */
#include "ui/framework/RankHelper.h"

#include <cmath>

#include "ui/framework/LocalizeString.h"

namespace {
struct Look {
    const char* name;
    // In the table `top` is `color` plus .3 in each channel, at most 1: .6666, .8588, 0 becomes
    // .9666, 1, .3.
    Color color, top;
    Color32 bytes;
    const char *hex, *hexTop, *hexBottom;
};

// clang-format off
constexpr Look looks[] = {
    {"일반", {1, 1, 1}, {1, 1, 1}, {255, 255, 255}, "#FFFFFF", "#FFFFFFFF", "#AAAAAAFF"},
    {"고급", {.6666f, .8588f, 0}, {.9666f, 1, .3f}, {170, 219, 0}, "#AADB00", "#FAFB50FF", "#AADB00FF"},
    {"희귀", {.2392f, .6588f, 1}, {.5392f, .9588f, 1}, {61, 168, 255}, "#3EA8FF", "#8EF8FFFF", "#3EA8FFFF"},
    {"영웅", {.7098f, .2392f, 1}, {1, .5392f, 1}, {181, 62, 255}, "#B53EFF", "#F58EFFFF", "#B53EFFFF"},
    {"전설", {.8784f, .5686f, .1451f}, {1, .8686f, .4451f}, {224, 145, 37}, "#E09225", "#F0E275FF", "#E09225FF"},
    {"신화", {.9843f, .349f, .349f}, {1, .649f, .649f}, {251, 89, 89}, "#FA5959", "#FFA5A5FF", "#FA5959FF"},
};
// clang-format on
constexpr Look noRank{"일반", {}, {}, {}, "#FFFFFF", "#FFFFFFFF", "#FFFFFFFF"};

const Look& LookOf(Rank rank) {
    // As size_t a negative value turns huge, so this one comparison catches both ends.
    return size_t(rank) < std::size(looks) ? looks[size_t(rank)] : noRank;
}
}  // namespace

Color RankHelper::GetColor(Rank rank) { return LookOf(rank).color; }
Color32 RankHelper::GetColor32(Rank rank) { return LookOf(rank).bytes; }
Color RankHelper::GetColorTop(Rank rank) { return LookOf(rank).top; }
std::string RankHelper::GetHexColor(Rank rank) { return LookOf(rank).hex; }
std::string RankHelper::GetHexColorTop(Rank rank) { return LookOf(rank).hexTop; }
std::string RankHelper::GetHexColorBottom(Rank rank) { return LookOf(rank).hexBottom; }
std::string RankHelper::GetLocalString(Rank rank) { return LC(LookOf(rank).name); }

Color32 RankHelper::HexToColor(std::string_view hex) {
    std::string digits(hex);
    std::erase(digits, '#');
    Color color;
    // Eight digits keep their alpha; other lengths from six up are cut to six, so "AADB001" is
    // read as "AADB00".
    if (digits.size() < 6 || !Color::Parse(digits.substr(0, digits.size() == 8 ? 8 : 6), color))
        return {255, 0, 255, 255};
    // Rounds, because a float that lands just below 170 would be cut to 169.
    auto byte = [](float part) { return uint8_t(std::lround(part * 255)); };
    return {byte(color.r), byte(color.g), byte(color.b), byte(color.a)};
}
