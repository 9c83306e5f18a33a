/*
 * Checks how chat entries become lines of text: the rank prefix, tags typed by players, guild news
 * built from JSON, blocked players, and the link for reports. The helpers build the two sorts of
 * entry, one said by a player and one that starts with the token for localized news. Text that
 * cannot be read must never reach the chat or use up one of its lines.
 */
#include "ui/social/chat/ChatLines.h"

#include <gtest/gtest.h>
#include <algorithm>

#include "core/present/VnColor.h"
#include "ui/framework/RankHelper.h"

using namespace ChatLines;

namespace {
Chat Said(int userIdx, std::string name, std::string message = "hi") {
    return Chat(0, std::move(name), "", -1, std::move(message), userIdx, 0);
}
Chat System(const std::string& json) { return Chat(std::string(localizeToken) + json); }
}  // namespace

TEST(ChatLines, RanksHaveTheColourOfTheirClass) {
    auto hex = [](Rank rank) { return "#" + VnColor::ToHex(RankHelper::GetColor(rank)); };
    // Each row lies inside or on the edge of a colour band: 100 is still epic, 101 already rare.
    // The third place has a sprite and its own ending, while 21 and 101 simply take "th".
    for (auto [rank, colour, text] :
         {std::tuple{3, hex(Rank::mythic), "<sprite name=\"ranks_2\"> 3rd"},
          {10, hex(Rank::mythic), "10th"},
          {21, hex(Rank::legend), "21th"},
          {100, hex(Rank::epic), "100th"},
          {101, hex(Rank::rare), "101th"},
          {10000, hex(Rank::uncommon), "10000th"}})
        EXPECT_EQ(GetRankPrefixStr(rank), "<color=" + colour + ">[" + text + "]</color>");
    // Sixteen characters reach up to the opening bracket, so only the colour is compared.
    EXPECT_EQ(GetRankPrefixStr(0).substr(0, 16), GetRankPrefixStr(10001).substr(0, 16));
    EXPECT_TRUE(GetRankPrefixStr(-1).ends_with("[-]</color>"));
}

TEST(ChatLines, OnlyTheGuildsColourSurvivesInAPlayersLine) {
    EXPECT_TRUE(ChatToString(Said(1, "<b>A</b>", "<size=900>x")).ends_with(" [A] : x\n"));
    EXPECT_TRUE(ChatToString(Said(1, "A", "<color=#ACFFA0>x</color>"))
                    .ends_with(" : <color=#ACFFA0>x</color>\n"));
}

TEST(ChatLines, GuildNewsGetTheirKoreanParticles) {
    // The particle follows the last syllable of the argument: 마스터 ends in a vowel and turns 이 into
    // 가, 밤 ends in a consonant and turns 로 into 으로. Tags are taken out of the argument.
    for (auto [json, text] :
         {std::pair{R"("format":"{0}이 되었습니다.","args":["마스터"]})", "마스터가 되었습니다."},
          {R"("format":"~{0}로 변경하였습니다.","args":["밤"]})", "~밤으로 변경하였습니다."},
          {R"("format":"~{0}로 변경하였습니다.","args":["<b>나무"]})", "~나무로 변경하였습니다."}})
        EXPECT_EQ(ChatToString(System(std::string(R"({"type":"guild",)") + json)),
                  std::string("<color=#ACFFA0>") + text + "</color>\n");
}

TEST(ChatLines, BrokenAndBlockedLinesLeaveRoomForOthers) {
    // Only two lines are wanted. Counted from the newest, the blocked player and the three broken
    // entries are passed over, which leaves the swapped one and "first". An argument that looks
    // like a placeholder is not filled in again, hence "{0} a".
    std::vector<Chat> chats = {Chat("too old"),
                               Chat("first"),
                               System("{"),
                               System(R"({"format":"{0} {1}","args":["a"]})"),
                               System(R"({"format":"x","args":[],"localizeRequiredArgIdxs":[-1]})"),
                               System(R"({"format":"{1} {0}","args":["a","{0}"]})"),
                               Said(7, "Pest")};
    Blocked blocked;
    blocked[7] = "Pest";
    std::string text = "before";
    WriteNewest(text, chats, blocked, 2);
    EXPECT_EQ(text, "first\n{0} a");
}

TEST(ChatLines, CandidatesForBlockingShowEachNameOnce) {
    Blocked blocked;
    blocked[7] = "Pest";
    // The player's own index 1 and the blocked 7 are left out. User 2 has used three names and
    // gets one entry with each of them once; a name that itself starts with a bracket stays whole.
    std::vector<ChatBlockInfo> found =
        BlockCandidates({Said(3, "(x"), Said(3, "(x"), Said(2, "C"), Said(2, "A"), Said(2, "B"),
                         Said(2, "B"), Said(2, "A"), Said(1, "Me"), Said(7, "Pest")},
                        1, blocked);
    ASSERT_EQ(found.size(), 2u);
    EXPECT_EQ(found[0].userNickName, "A (B) (C)");
    EXPECT_EQ(found[1].userNickName, "(x");

    std::vector<Chat> crowd;
    for (int i = 0; i < 30; ++i)
        crowd.push_back(Said(100 + i, "Someone"));
    // The list stops at twenty people.
    EXPECT_EQ(BlockCandidates(crowd, 1, blocked).size(), 20u);
}

TEST(ChatLines, NoSignCutsTheReportShort) {
    std::string link = ReportLink("a&b", "PC #1", "Linux?");
    EXPECT_TRUE(link.starts_with("mailto:")) << link;
    // The one bare sign separates the two fields of the link; those from the user's data are
    // written as %26.
    EXPECT_EQ(std::ranges::count(link, '&'), 1) << link;
    EXPECT_TRUE(link.ends_with("User%20ID%3A%0Aa%26b%0APC%20%231%0ALinux%3F%0A______")) << link;
}
