/*
 * Checks the world that the server fills with made-up players and guilds: its rankings, chat,
 * guild life and growth. The tests look at it through the requests of ordinary guests and let time
 * pass with Later before they ask again. Those that need other settings or another first language
 * build a ServerGround of their own, because the fixture creates Ann before the body of a test
 * runs.
 */
#include "data/tables/ChapterCsvData.h"
#include "engine/text/Utf.h"
#include "server/ServerTest.h"

namespace server {
using World = ServerTest;

TEST_F(World, NoListIsEmptyAndRankingsAreInOrder) {
    struct List {
        const char *path, *body, *falling;
    };
    for (auto [path, body, falling] : {List{"/powerRanking", R"({"rankType": 2})", "power"},
                                       {"/chapterRanking", "{}", "chapterNum"},
                                       {"/guildRanking", R"({"rankType": 1})", "level"},
                                       {"/bossRanking", R"({"type": "Boss"})", "damage"},
                                       {"/bossRanking", R"({"type": "Guild"})", "damage"},
                                       {"/defenseRanking", R"({"defenseNum": 1})", "recordTime"},
                                       {"/pvpRanking", "{}", "pvpPoint"}}) {
        Json reply = Do(ann, path, J(body));
        std::vector<double> values;
        // A shorter recordTime is the better one, so it is negated, and one check for falling
        // order fits these rows too.
        for (const Json& row : reply["rankings"].Items())
            values.push_back(row[falling].AsNumber() * (row.Has("recordTime") ? -1 : 1));
        ASSERT_TRUE(values.size() >= 12 && values.size() <= 50) << path << ' ' << values.size();
        // std::greater lets equal neighbours pass, so the first value must also exceed the last. A
        // list of equal values fails.
        EXPECT_TRUE(std::ranges::is_sorted(values, std::greater()) && values[0] > values.back())
            << path;
        EXPECT_LT(reply["myRank"]["rank"].AsInt(), 1) << path;
    }
    Save(ann, R"({"powerAll": 1e30, "power1": 1})");
    Later(10);
    EXPECT_EQ(Do(ann, "/powerRanking")["myRank"]["rank"], Json(1));
    // A rank may lie beyond the rows that are sent: they were 50 at most, and this one is 61.
    EXPECT_EQ(Do(ann, "/powerRanking", J(R"({"rankType": 2})"))["myRank"]["rank"], Json(61));
}

// The game keeps showing the last entry that it was sent.
TEST_F(World, WhoHasNoPlaceIsToldSo) {
    // The row from the list serves as the body of the request just as it came.
    Do(ann, "/joinGuild",
       Do(ann, "/getGuildsForJoin", J(R"({"joinType": 0})"))["guildInfos"][size_t(0)]);
    EXPECT_GT(Do(ann, "/bossRanking", J(R"({"type": "Guild"})"))["myRank"]["rank"].AsInt(), 0);
    Do(ann, "/outGuild");
    for (auto [path, body] : {std::pair{"/bossRanking", R"({"type": "Boss"})"},
                              {"/bossRanking", R"({"type": "Guild"})"},
                              {"/bossRanking", R"({"type": "GuildMember"})"},
                              {"/defenseRanking", R"({"defenseNum": 1})"}})
        EXPECT_EQ(Do(ann, path, J(body))["myRank"]["rank"], Json(-1)) << body;
    // This request leaves myRank out, where the rankings above send -1.
    EXPECT_FALSE(Do(ann, "/bossMyRank", J(R"({"type": "Guild"})")).Has("myRank"));
}

TEST_F(World, FriendsFindTheirLinesInTheChatHoursLater) {
    FakePeer device;
    Connect(ann, device);
    auto tell = [&](const char* event, const Json& value) {
        Json what = Json::Object({{"path", "chat/kr/KO/normal"}, {"last", 30}, {"value", value}});
        // A Socket.IO event: 42 is the packet type, /store the namespace and 1 the id for the
        // acknowledgement. The answer has to come during Receive, since the last frame is read
        // right after it.
        game->hub.Receive(device, "42/store,1" + Json::Array({event, what}).Text());
        return device.frames.back();
    };
    Do(ann, "/chat", J(R"({"message": "Who's there?"})"));
    tell("push", J(R"({"message": "Who's there?"})"));
    // Three hours pass in sixty steps with a tick and a question in each, as in a running game. At
    // the end there are seven lines, Ann's own among them, well below the 30 asked for.
    for (int line = 0; line < 60; ++line) {
        Later(3 * minute);
        game->Tick();
        Do(ann, "/checkUpdate");
    }
    std::string lines = tell("listen", {});
    EXPECT_THAT(lines, testing::HasSubstr("Who's there?"));
    size_t count = 0;
    for (size_t at = 0; (at = lines.find("\"message\"", at)) != lines.npos; ++at)
        ++count;
    EXPECT_EQ(count, 7u) << lines;
}

TEST(LargeWorld, ItsPlayersComeOnceToAGuildAndLeaveRoomForFriends) {
    ServerGround ground;
    ground.WriteSettings("[world]\nplayers = 300\nguilds = 2");
    Guest bob = ground.NewGuest();
    auto ask = [&](const char* path, const Json& body) { return ground.Ask(bob, path, body); };
    ask("/setUpGuild", Json::Parse(R"({"guildName": "Owls", "guildDesc": "Hoot", "joinType": 0})"));
    // seen holds Bob and those he has kicked out. During the first sixty visits the guild may fill
    // up to 20. After that he kicks the members he meets, and one who came back would already be
    // in the set.
    std::set<int> seen{bob.userIdx};
    for (bool isHostile : {false, true})
        for (int visit = 0; visit < 60; ++visit) {
            ground.Later(10 * minute);
            Json guild = ask("/getGuildInfo", Json::Object());
            EXPECT_LE(guild["guildInfo"]["humanNum"].AsInt(), 20);
            for (const Json& member : guild["guildMemberInfos"].Items())
                if (int other = member["userIdx"].AsInt(); isHostile && other != bob.userIdx) {
                    EXPECT_TRUE(seen.insert(other).second) << other << " is back";
                    ask("/kickOutGuildMember", Json::Object({{"otherUserIdx", other}}));
                }
        }
    EXPECT_GT(seen.size(), 60u);
}

TEST(WorldNames, FitTheLanguageOfTheFirstLogin) {
    auto isKorean = [](const std::string& text) {
        // NextCodePoint moves at forward, so the loop has no step of its own. One Hangul syllable,
        // U+AC00 to U+D7A3, is enough to call the text Korean.
        for (size_t at = 0; at < text.size();)
            if (char32_t c = NextCodePoint(text, at); c >= 0xAC00 && c <= 0xD7A3)
                return true;
        return false;
    };
    for (const char* language : {"EN", "KO"}) {
        // A new server for each language, since its first login settles the language of the names.
        ServerGround ground;
        Guest first;
        ground.Login(first, Json::Object({{"language", language}}));
        std::string names = ground.Ask(first, "/powerRanking")["rankings"].Text();
        std::string guilds = ground.Ask(first, "/getGuildsForJoin")["guildInfos"].Text();
        EXPECT_EQ(isKorean(names), isKorean(language == std::string("KO") ? "가" : "")) << names;
        EXPECT_EQ(isKorean(guilds), isKorean(names)) << guilds;
    }
}

TEST_F(World, MadeUpGuildsApproveAndMadeUpPlayersKnock) {
    Json open = Do(ann, "/getGuildsForJoin", J(R"({"joinType": 1})"))["guildInfos"];
    ASSERT_EQ(open.Count(), 6u);
    for (const Json& guild : open.Items())
        Do(ann, "/requestGuild", Json::Object({{"guildIdx", guild["guildIdx"]}}));
    Guest bob = NewGuest();
    Do(bob, "/setUpGuild", J(R"({"guildName": "Owls", "guildDesc": "Hoot", "joinType": 1})"));
    // A made-up guild answers after sixty seconds: nothing has come at 59, and at 60 the first of
    // the six approves, which leaves no request open with the others. By then one player has asked
    // to join Bob's guild.
    Later(59);
    EXPECT_FALSE(Do(ann, "/checkUpdate").Has("guildInfo"));
    Later(1);
    Json reply = Do(ann, "/checkUpdate"), first = open[size_t(0)];
    EXPECT_EQ(reply["updateUserInfo"]["guildIdx"], first["guildIdx"]);
    EXPECT_EQ(reply["reservedGuildInfos"]["approve"], first["guildName"]);
    EXPECT_EQ(Do(ann, "/getGuildsJoinRequest")["guildInfos"], Json::Array());
    EXPECT_EQ(Do(bob, "/getRequestMembers")["requestMembers"].Count(), 1u);
}

TEST_F(World, NobodyWaitsForAMomentThatACorrectedClockHadShown) {
    Later(3 * hour);
    Do(ann, "/requestGuild", Json::Object({{"guildIdx", 2}}));
    Guest bob = NewGuest();
    Do(bob, "/setUpGuild", J(R"({"guildName": "Owls", "guildDesc": "Hoot", "joinType": 1})"));
    // Both waits began three hours ahead of the corrected clock. Measured by those moments they
    // would last three hours too long; instead they are over at once.
    Later(-3 * hour);
    EXPECT_EQ(Do(ann, "/checkUpdate")["updateUserInfo"]["guildIdx"], Json(2));
    EXPECT_EQ(Do(bob, "/getRequestMembers")["requestMembers"].Count(), 1u);
}

TEST_F(World, TheMembersOfTheOwnGuildMakeUpItsDamage) {
    auto ranking = [&](const char* type) {
        return Do(ann, "/bossRanking", Json::Object({{"type", type}}));
    };
    EXPECT_EQ(ranking("GuildMember")["rankings"], Json::Array());
    Json guildIdx =
        Do(ann, "/getGuildsForJoin", J(R"({"joinType": 0})"))["guildInfos"][size_t(0)]["guildIdx"];
    Do(ann, "/joinGuild", Json::Object({{"guildIdx", guildIdx}}));
    Json members = ranking("GuildMember");
    double sum = 0;
    for (const Json& row : members["rankings"].Items()) {
        EXPECT_EQ(row["guildIdx"], guildIdx);
        sum += row["damage"].AsNumber();
    }
    // The ratio is compared, so the tolerance is relative and does not depend on how large the
    // damage is.
    EXPECT_NEAR(sum / ranking("Guild")["myRank"]["damage"].AsNumber(), 1, 1e-9);
}

TEST_F(World, ItGrowsAWhileAndCanBeOvertaken) {
    auto strongest = [&] {
        return Do(ann, "/powerRanking", J(R"({"rankType": 2})"))["rankings"][size_t(0)]["power"]
            .AsNumber();
    };
    double before = strongest();
    // Power follows from the time passed: 1.065 times the start after a week and 1.5 times after
    // 3007 days. Setting the clock back gives 1.065 again, so growth is not simply added up as
    // time goes by.
    Later(7 * day);
    EXPECT_NEAR(strongest() / before, 1.065, 0.001);
    Later(3000 * day);
    EXPECT_NEAR(strongest() / before, 1.5, 0.001);
    // What the last stage asks for is half of what a finished player has.
    double last = 0;
    for (const auto& [id, stage] : ChapterCsvData::dict)
        if (stage->IsChapterField())
            last = std::max(last, stage->recommendPower);
    EXPECT_LT(strongest(), 1.6 * last);

    Later(-3000 * day);  // a clock that was wrong by years has been corrected
    EXPECT_NEAR(strongest() / before, 1.065, 0.001);
}

}  // namespace server
