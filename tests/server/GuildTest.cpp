#include "engine/text/Format.h"
#include "server/ServerTest.h"

namespace server {
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;

// Ann is the master, Vic and Val are vice masters, Max and Mia members; Abe has asked to join, and
// Rex is the master of another guild.
class Guilds : public ServerTest {
protected:
    Guilds() {
        guildIdx = Found(ann, "Owls");
        Found(rex, "Bats");
        for (const Guest* guest : {&vic, &val, &max, &mia, &abe})
            Do(*guest, "/requestGuild", About());
        for (const Guest* guest : {&vic, &val, &max, &mia})
            Do(ann, "/approveMember", About(*guest));
        for (const Guest* guest : {&vic, &val})
            Do(ann, "/saveGuildMember", About(*guest).Set("rank", 1));
    }

    int Found(const Guest& guest, const char* name) {
        Json body = Json::Object({{"guildName", name}, {"guildDesc", "Hoot"}, {"joinType", 1}});
        return Do(guest, "/setUpGuild", body)["updateUserInfo"]["guildIdx"].AsInt();
    }
    Json About(const Guest& other = {}) const {
        return Json::Object({{"guildIdx", guildIdx}, {"otherUserIdx", other.userIdx}});
    }
    // All that a request could change.
    std::string State() {
        Json guild = Do(val, "/getGuildInfo");
        return guild["guildInfo"].Text() + guild["guildMemberInfos"].Text() +
               Do(val, "/getRequestMembers")["requestMembers"].Text();
    }

    Guest vic = NewGuest(), val = NewGuest(), max = NewGuest(), mia = NewGuest(), abe = NewGuest(),
          rex = NewGuest();
    int guildIdx = 0;
};

TEST_F(Guilds, NoRequestDoesWhatTheRankForbids) {
    struct Attempt {
        const char* path;
        Json body;
        std::vector<const Guest*> byWhom;
    };
    std::vector<const Guest*> outsiders{&abe, &rex}, belowVice{&max, &abe, &rex},
        belowMaster{&vic, &max, &abe, &rex};
    const Attempt attempts[] = {
        {"/approveMember", About(abe), belowVice},
        {"/approveMember", About(NewGuest()), {&ann}},  // who never asked
        {"/approveMember", About(rex), {&ann}},
        {"/rejectMember", About(abe), belowVice},
        {"/saveGuildInfo", About().Set("notice", "x").Set("joinType", 0), belowVice},
        {"/saveGuildInfo", About().Set("guildName", "Mine").Set("guildMarkIdx", 3), belowMaster},
        {"/saveGuildMember", About(max).Set("rank", 1), belowMaster},
        {"/saveGuildMember", About(vic).Set("rank", 0), belowMaster},
        {"/saveGuildMember", About(val).Set("rank", 2), belowMaster},
        {"/saveGuildMember", About(ann).Set("rank", 2), {&ann, &vic, &max, &rex}},
        {"/saveGuildMember", About(max).Set("rank", -1), {&ann}},
        {"/saveGuildMember", About(max), {&ann}},
        {"/kickOutGuildMember", About(mia), belowVice},
        {"/kickOutGuildMember", About(val), belowMaster},
        {"/kickOutGuildMember", About(ann), {&ann, &vic, &max, &rex}},
        {"/voteGuildBuff", About().Set("count", 1).Set("buffIdx", 0), {&max, &abe}},  // no coins
        {"/joinGuild", About(), outsiders},
        {"/outGuild", About(), {&ann}},
        {"/destroyGuild", About(), {&ann, &vic, &max, &rex}}};
    std::string before = State();
    for (const Attempt& attempt : attempts)
        for (const Guest* guest : attempt.byWhom) {
            Ask(*guest, attempt.path, attempt.body);
            // Rex has rights in his own guild, which reach nobody of this one.
            if (Json own = attempt.body; own.Has("rank") || own["otherUserIdx"].AsInt()) {
                own.Remove("guildIdx");
                Ask(*guest, attempt.path, own);
            }
            ASSERT_EQ(State(), before)
                << guest->userIdx << attempt.path << ' ' << attempt.body.Text();
        }
    for (const Guest* guest : belowVice)
        EXPECT_FALSE(Ask(*guest, "/getRequestMembers", About()).Has("requestMembers"));
    for (const Guest* guest : outsiders)
        EXPECT_EQ(Outcome(Ask(*guest, "/getGuildInfo", About())), reasons::noGuild);
}

TEST_F(Guilds, WhatTheRankAllowsIsDoneAndToldAndMayBeAskedAgain) {
    FakePeer abes, mias;
    Connect(abe, abes);
    Connect(mia, mias);
    Take(abes);
    auto twice = [&](const Guest& guest, const char* path, const Json& body) {
        Json reply = Do(guest, path, body);
        EXPECT_EQ(Do(guest, path, body)["guildInfo"], reply["guildInfo"]) << path;
        return reply["guildInfo"];
    };
    EXPECT_EQ(twice(vic, "/approveMember", About(abe))["humanNum"], Json(6));
    EXPECT_THAT(abes.frames,
                ElementsAre(Format(R"(42/game,["setUserInfo",{{"guildIdx":{0}}}])", guildIdx),
                            R"(42/game,["reservedGuildInfos",{"approve":"Owls"}])"));
    EXPECT_EQ(Outcome(Ask(val, "/rejectMember", About(abe))), reasons::inGuild);
    EXPECT_EQ(twice(vic, "/saveGuildInfo", About().Set("notice", " <b>Hi</b> "))["notice"],
              Json("Hi"));
    EXPECT_THAT(mias.frames, ElementsAre(testing::_, testing::_, testing::_,
                                         HasSubstr("changeRank"), HasSubstr("guildInfoChanged")));

    twice(ann, "/saveGuildMember", About(abe).Set("rank", 1));
    EXPECT_EQ(Outcome(Ask(ann, "/saveGuildMember", About(mia).Set("rank", 1))), reasons::vicesFull);
    EXPECT_EQ(twice(ann, "/saveGuildMember", About(vic).Set("rank", 0))["masterName"],
              Record(vic)["userNickName"]);
    twice(ann, "/outGuild", About());

    // Max is away, and hears of it after the next login.
    twice(val, "/kickOutGuildMember", About(max));
    EXPECT_EQ(Login(max)["userInfo"]["guildIdx"], Json(0));
    EXPECT_EQ(Do(max, "/checkEventAndNotice")["reservedGuildInfos"], J(R"({"kickOut": "Owls"})"));

    Do(vic, "/removeAccount");
    EXPECT_EQ(Do(mia, "/getGuildInfo")["guildInfo"]["masterName"], Record(val)["userNickName"]);
}

TEST_F(Guilds, HostileNamesAreRefusedAndHostileTextsKeptPlain) {
    for (const char* name :
         {"<b>Owls", "Owls😀", "\u202Eslwo", "\u2003\u2800", "\u3164", "O\nwls", "Owls\U000E0041",
          "Owls\uFE0F", "\uFFFC", "\u0301", "Owls \u0301\u0302", "\U0001D173", "seventeen letters",
          "BATS", "Ｂａｔｓ", "B\u0430ts", "{0}"})
        EXPECT_FALSE(
            GetFieldBool(Ask(ann, "/saveGuildInfo", About().Set("guildName", name)), "success"))
            << name;
    for (const char* name : {"مرحبا", "สวัสดี", "Mây Trắng", "小燈籠"})
        EXPECT_EQ(
            Do(ann, "/saveGuildInfo", About().Set("guildName", name))["guildInfo"]["guildName"],
            Json(name));
    for (auto [typed, kept] : std::initializer_list<std::pair<std::string, std::string>>{
             {"\u202Ea\n<size=99>b😀", "a b"}, {std::string(100'000, 'w'), std::string(60, 'w')}})
        EXPECT_EQ(Do(vic, "/saveGuildInfo", About().Set("notice", typed))["guildInfo"]["notice"],
                  Json(kept));
}

TEST_F(Guilds, ANameThatLooksLikeAnothersIsTaken) {
    auto rename = [&](const Guest& guest, const char* name) {
        return Outcome(Ask(guest, "/changeNick", Json::Object({{"newNickName", name}})));
    };
    EXPECT_EQ(rename(vic, "\u00C4rger Paul"), "ok");
    for (const char* name : {"A\u0308rger Paul", "\u00E4rger paul", "\u00C4rger PauI",
                             "\u00C4rger P\u0430ul", "\u00C4rger Ｐaul"})
        EXPECT_EQ(rename(val, name), reasons::nameTaken) << name;
    // Each of these pairs is two ordinary names.
    for (auto [one, other] :
         {std::pair{"Ian", "Lan"}, {"ดาว", "ตาว"}, {"Mai", "Mài"}, {"김민", "긴민"}}) {
        EXPECT_EQ(rename(val, one), "ok") << one;
        EXPECT_EQ(rename(max, other), "ok") << other;
    }
}

TEST_F(Guilds, ANewNameOfTheMasterReachesTheMembers) {
    FakePeer mias;
    Connect(mia, mias);
    Take(mias);
    Json reply = Do(ann, "/changeNick", J(R"({"newNickName": "Annabel"})"));
    EXPECT_EQ(reply["guildInfo"]["masterName"], Json("Annabel"));
    EXPECT_THAT(mias.frames, ElementsAre(HasSubstr("changeRankUserIdx")));
    EXPECT_EQ(Do(mia, "/getGuildInfo")["guildInfo"]["masterName"], Json("Annabel"));
}

TEST_F(Guilds, MembersShowThePictureThatTheyHaveChosen) {
    Save(vic, R"({"profileImageId": "WarriorR"})");
    EXPECT_EQ(Do(ann, "/getGuildInfo")["guildMemberInfos"][size_t(1)]["profileImageId"],
              Json("WarriorR"));
}

TEST_F(Guilds, ApplicantsHearThatTheGuildIsGone) {
    Do(abe, "/requestGuild", Json::Object({{"guildIdx", Record(rex)["guildIdx"]}}));
    Do(rex, "/destroyGuild");
    EXPECT_EQ(Do(abe, "/checkEventAndNotice")["reservedGuildInfos"], J(R"({"reject": "Bats"})"));
}

TEST_F(Guilds, WhatAGuildHasDoneToAPlayerIsToldAgainWhenTheReplyIsLostAndThenNoMore) {
    struct Deed {
        const Guest& whom;
        const char* path;
        Json news;
        int guildIdx;
    };
    for (const auto& [whom, path, news, guild] :
         {Deed{max, "/kickOutGuildMember", J(R"({"kickOut": "Owls"})"), 0},
          Deed{abe, "/approveMember", J(R"({"approve": "Owls"})"), guildIdx}}) {
        number = "";
        Do(whom, "/checkUpdate");
        Do(ann, path, About(whom));
        number = "1";
        EXPECT_EQ(Ask(whom, "/checkUpdate", Json::Object(), true)["reservedGuildInfos"], news);
        Json reply = Do(whom, "/checkUpdate");
        EXPECT_EQ(reply["reservedGuildInfos"], news);
        EXPECT_EQ(reply["updateUserInfo"]["guildIdx"], Json(guild));
        number = "2";
        EXPECT_FALSE(Do(whom, "/checkUpdate").Has("reservedGuildInfos"));
        number = "3";
        Ask(whom, "/checkUpdate", Json::Object(), true);
        EXPECT_FALSE(Do(whom, "/checkUpdate").Has("reservedGuildInfos"));
    }
}

TEST_F(Guilds, AnExpulsionThatWasPushedIntoADeadLineIsToldWithTheNextReply) {
    number = "1";
    EXPECT_TRUE(Do(max, "/checkUpdate").Has("guildInfo"));
    FakePeer device;
    Connect(max, device);
    Do(ann, "/kickOutGuildMember", About(max));
    EXPECT_THAT(device.frames, Contains(HasSubstr("kickOut")));
    game->hub.Beat(25);
    game->hub.Beat(45);
    number = "2";
    Json reply = Do(max, "/checkUpdate");
    EXPECT_EQ(reply["updateUserInfo"]["guildIdx"], Json(0));
    EXPECT_TRUE(reply.Has("guildInfo") && reply["guildInfo"].IsNull());
    EXPECT_EQ(reply["reservedGuildInfos"], J(R"({"kickOut": "Owls"})"));
}

TEST_F(Guilds, VotesCountOnceAndRaiseTheGuild) {
    auto vote = [](int count, int idx = 0) {
        return Json::Object({{"count", count}, {"buffIdx", idx}});
    };
    Save(max, R"({"guildCoin": 70000})");
    EXPECT_EQ(Outcome(Ask(max, "/voteGuildBuff", vote(60001))), reasons::votesFull);
    EXPECT_EQ(Outcome(Ask(max, "/voteGuildBuff", vote(1, 16))), reasons::guildLevel);
    EXPECT_EQ(Outcome(Ask(max, "/voteGuildBuff", vote(-5))), reasons::bad);
    Ask(max, "/voteGuildBuff", vote(3500), true);
    Json reply = Do(max, "/voteGuildBuff", vote(3500)), guild = reply["guildInfo"];
    EXPECT_EQ(reply["myDateTime"]["gbuff_0"], Json(DateText(now + 3500 * minute)));
    EXPECT_EQ(Json::Array({guild["buffs"][size_t(0)], guild["level"], guild["exp"]}),
              J("[3500, 3, 500]"));
    EXPECT_EQ(GuildRules::PermanentVotes(16), 251'999);

    Later(week);
    Attend(max);
    Json row = Do(max, "/getGuildInfo")["guildMemberInfos"][size_t(3)];
    EXPECT_EQ(Json::Array({row["point"], row["weekPoint"]}), J("[3510, 10]"));
}

TEST_F(Guilds, AVoteIsPaidAlsoByAGameThatEndsBeforeItHearsTheAnswer) {
    auto coinsAfter = [&](const char* as, const char* after, std::string_view path, Json body) {
        number = as, heard = after;
        Do(max, path, body);
        return Record(max)["guildCoin"];
    };
    EXPECT_EQ(coinsAfter("1", "0", "/saveGameData", J(R"({"guildCoin": 70})")), Json(70));
    Json vote = J(R"({"count": 20, "buffIdx": 0})");
    for (int times = 0; times < 2; ++times)
        EXPECT_EQ(coinsAfter("2", "1", "/voteGuildBuff", vote), Json(50));
    EXPECT_EQ(coinsAfter("3", "1", "/saveGameData", J(R"({"guildCoin": 71})")), Json(51));
    EXPECT_EQ(coinsAfter("4", "3", "/saveGameData", J(R"({"guildCoin": 51})")), Json(51));
    EXPECT_EQ(coinsAfter("5", "4", "/saveGameData", J(R"({"guildCoin": 60})")), Json(60));
}

TEST_F(Guilds, NobodyJoinsInAWayThatIsOverNorAFullOne) {
    EXPECT_EQ(Outcome(Ask(abe, "/joinGuild", About())), reasons::joinTypeChanged);
    Do(ann, "/saveGuildInfo", About().Set("joinType", 0));
    EXPECT_EQ(Outcome(Ask(NewGuest(), "/requestGuild", About())), reasons::joinTypeChanged);
    for (int members = 5; members < 30; ++members)
        Do(NewGuest(), "/joinGuild", About());
    EXPECT_EQ(Outcome(Ask(NewGuest(), "/joinGuild", About())), reasons::guildFull);
    EXPECT_EQ(Outcome(Ask(ann, "/approveMember", About(abe))), reasons::guildFull);
    EXPECT_EQ(Do(ann, "/getRequestMembers")["requestMembers"].Count(), 1u);
}

TEST_F(Guilds, TheChatStoreTakesOnlyWhatWasAllowedAndOnlyMembersReadAlong) {
    FakePeer maxs, mias, rexs;
    Connect(max, maxs);
    Connect(mia, mias);
    Connect(rex, rexs);
    std::string own = chatLines::GuildChannel(guildIdx), all = "chat/kr/KO/normal";
    auto isDone = [&](FakePeer& peer, const char* event, const std::string& path,
                      const std::string& message = "") {
        Json value = Json::Object({{"message", message}, {"userNickName", "GM"}});
        game->hub.Receive(
            peer,
            "42/store,1" +
                Json::Array({event, Json::Object({{"path", path}, {"value", value}})}).Text());
        return !peer.frames.back().starts_with(R"(43/store,1[{"error")");
    };
    // Her game is one outside Korea.
    std::string miasOwn = Format("chat/gl/guild/{0}", guildIdx);
    EXPECT_TRUE(isDone(mias, "listen", miasOwn));
    EXPECT_FALSE(isDone(rexs, "listen", own) || isDone(rexs, "listen", "vudodo/kr/1001") ||
                 isDone(rexs, "set", "vudodo/kr/1001") || isDone(rexs, "remove", all));

    Json hello = J(R"({"chatType": 3, "message": "<size=99>hi😀"})");
    std::string coloured = "<color=#ACFFA0>hi</color>";
    EXPECT_FALSE(isDone(maxs, "push", own, coloured));
    EXPECT_EQ(Do(max, "/chat", hello)["message"], Json("hi"));
    EXPECT_FALSE(isDone(maxs, "push", own, "other") || isDone(maxs, "push", all, "hi") ||
                 isDone(maxs, "push", "chat/kr/KO/system", "hi"));
    EXPECT_TRUE(isDone(maxs, "push", own, coloured));
    EXPECT_THAT(mias.frames.back(), testing::AllOf(HasSubstr(coloured), HasSubstr(miasOwn),
                                                   testing::Not(HasSubstr("GM"))));
    Do(max, "/chat", hello);
    EXPECT_FALSE(isDone(maxs, "push", own, coloured)) << "a repeat allows no second line";
    EXPECT_EQ(Outcome(Ask(max, "/chat", Json(hello).Set("message", "more"))), reasons::chatFast);

    Take(mias);
    Do(ann, "/kickOutGuildMember", About(mia));
    EXPECT_THAT(mias.frames, testing::Not(Contains(HasSubstr("/store"))));
}

}  // namespace server
