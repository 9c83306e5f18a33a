/*
 * Plays the operator of a server: writes settings with bans, maintenances, gifts, coupons, banners
 * and seasons, then looks at what players, open connections and the log get from them.
 * WriteSettings replaces the file and ticks the running server, while WriteWholeFile followed by
 * Restart shows how a starting server takes the same file. The clock stands still until Later
 * moves it, so the times in the texts are chosen around its start at noon. Further tests damage or
 * lock the database, let connections fall silent, and search the server's sources for texts
 * without a translation.
 */
#include <regex>
#include <set>

#include "core/Error.h"
#include "core/text/StringUtil.h"
#include "data/tables/CharacterCsvData.h"
#include "data/text/LocalizeCsvData.h"
#include "engine/base/Log.h"
#include "engine/res/Resources.h"
#include "engine/text/Format.h"
#include "server/ServerTest.h"
#include "server/rules/GameTables.h"
#include "server/store/Players.h"

namespace server {
using testing::Contains;
using testing::HasSubstr;
using testing::Not;
using Operator = ServerTest;

TEST_F(Operator, AMistakeInTheSettingsNamesLineAndKeyAndChangesNothing) {
    for (auto [text, place] :
         {std::pair{"[shop]\n\nbuffSeconds = soon", "line 3, buffSeconds"},
          {"[shop]\nbuffSecond = 1", "line 2, buffSecond"},
          {"[shops]", "line 1, [shops]"},
          {"days = 1", "line 1, days"},
          {"[seasons]\npassDays = 0", "line 2, passDays"},
          {"[hotTimes]\nbuffHours = 22:00-20:00", "line 2, buffHours"},
          {"[coupon]\nrewards = 5 exp", "line 2, rewards"},
          {"[coupon]\nrewards = 5 dia, 1 summonBox34", "line 2, rewards: players have no use for"},
          {"[coupon]\nuntil = tomorrow", "line 2, until"},
          {"[banners]\nheroes = MageR, Yeti", "line 2, heroes"},
          {"[newPlayer]\ndevGrade = 1", "line 2, devGrade"},
          {"[newPlayer]\ndia = 3000000000", "line 2, dia: expected a number from 0 to"},
          {"[ban]\nkind = all", "line 2, kind: there is no \"all\", only game, once, chat"},
          {"\xEF\xBB\xBF\n[mails]\ndays = 0", "line 2, [mails]"},
          {"[notice]\nmessage_en = K\xF6ln", "line 2, message_en: the file must be"},
          {"[coupon]\nrewards = 5 dia", "line 1, [coupon]"},
          {"[popNotice]\nidx = 2\ntitle_en = Hello", "line 1, [popNotice]"},
          {"[seasons]\nodd = dice", "line 2, odd"},
          {"[banners]\ncount = 3", "line 2, count"},
          {"[banners]\nheroes = DruidR, MageR", "line 2, heroes: only heroes of rank A"},
          {"[newPlayer]\ncurrentChapterNum = 3", "line 2, currentChapterNum: there is no stage 3"},
          {"[maintenance]\nfrom = 2026-03-01 04:00 +01:00\nuntil = 2026-03-01 05:00",
           "line 1, [maintenance]: \"until\" lies before"},
          {"[gift]\nfrom = 2026-03-01 04:00 +01:00\nuntil = 2026-03-01 05:00", "line 1, [gift]"},
          {"[gift]\ntitle = a\n[gift]\ntitle = b\n[shop]", "line 3, [gift]"},
          {"[gift]\nid = a\n[gift]\nid = b\n[gift]\nid = a", "line 5, [gift]"}}) {
        // A fresh object for each text, so that nothing read before one mistake is carried into
        // the next round.
        Settings settings;
        EXPECT_THAT([&] { ReadSettings(text, settings); },
                    testing::ThrowsMessage<Error>(HasSubstr(place)));
    }
    // The second file is refused as a whole for its unknown reward, and the first stays in force.
    // BRANNIC, which is accepted while there is no settings file, is still turned down here, so a
    // failed read does not bring the defaults back either.
    WriteSettings("[coupon]\ncode = A\nrewards = 5000000000 gold");
    WriteSettings("[coupon]\ncode = B\nrewards = 1 nothing");
    EXPECT_EQ(Outcome(Ask(ann, "/rewardCouponCode", R"({"couponCode": "BRANNIC"})")),
              reasons::coupon);
    Json gold =
        Do(ann, "/rewardCouponCode", J(R"({"couponCode": "A"})"))["mail"]["rewards"][size_t(0)];
    // 5,000,000,000 is beyond a 32-bit int, which ends at 2,147,483,647, so the sum travels in
    // doubleAmount and amount stays 0.
    EXPECT_TRUE(gold["amount"].AsInt() == 0 && gold["doubleAmount"].AsNumber() == 5e9);
}

TEST_F(Operator, UselessEntriesThatEarlierVersionsTookKeepNoServerFromStarting) {
    // Written without a tick, so that the running server does not take the file and the new one
    // meets it at its start. There a mistake must not throw as it does in ReadSettings, or an
    // operator could not start the server with an older file.
    WriteWholeFile(
        folder.path / "settings.ini",
        "[seasons]\nodd = none\n[banners]\ncount = 3\n[popNotice]\nidx = 7\ntitle_en = Hello\n"
        "[ban]\nmessage = Bye\n[gift]\nid = a\n[gift]\nid = a\n"
        "[coupon]\nrewards = 1 dia\n[coupon]\ncode = A\nrewards = 1 summonBox34, 5 dia");
    Restart();
    EXPECT_EQ(Outcome(Login(ann)), "ok");
    // The coupon works although its list also holds summonBox34, for which ReadSettings refuses a
    // whole text.
    EXPECT_EQ(Outcome(Ask(ann, "/rewardCouponCode", R"({"couponCode": "A"})")), "ok");
}

TEST_F(Operator, BannersNameTheFilesHeroesOfRankAOrAllWhenItHasNone) {
    std::string log;
    Log::SetSink([&](LogLevel, std::string_view text) { log += text; });
    // Two banners with two places each make four names. MageR and ArcherR are not of rank A: the
    // first list leaves DruidR and TideR, the second DruidR alone in all four places, and the
    // third nobody, so that four different heroes of rank A step in.
    for (auto [heroes, count] :
         {std::pair{"MageR, DruidR, TideR", 2u}, {"MageR, DruidR", 1u}, {"MageR, ArcherR", 4u}}) {
        WriteWholeFile(folder.path / "settings.ini",
                       Format("[banners]\nheroes = {0}\ndays = 7", heroes));
        Restart();
        Json banners = Login(ann)["userInfo"]["pickUpInfos"];
        EXPECT_EQ(banners.Count(), 2u);
        std::set<std::string> named;
        for (const Json& banner : banners.Items())
            for (const char* place : {"uniqueId1", "uniqueId2"})
                named.insert(banner[place].AsText());
        EXPECT_EQ(named.size(), count) << heroes;
        for (const std::string& hero : named)
            EXPECT_EQ(FindHero(hero)->subRank, "A") << heroes;
    }
    // The sink refers to the local log, so it has to be taken out before the test returns.
    Log::SetSink({});
    EXPECT_THAT(log, HasSubstr("line 2, heroes"));
    EXPECT_THAT(log, Not(HasSubstr("line 3")));
}

TEST_F(Operator, WhoStandsOnAStageThatDoesNotExistGetsBackIntoTheGame) {
    // The bad key is dropped by itself: bob starts at 0 instead of stage 3, but still gets the 7
    // dia from the line below it.
    WriteWholeFile(folder.path / "settings.ini", "[newPlayer]\ncurrentChapterNum = 3\ndia = 7");
    Restart();
    Guest bob;
    Json record = Login(bob)["userInfo"];
    EXPECT_EQ(Json::Array({record["currentChapterNum"], record["dia"]}), J("[0, 7]"));
    // Nor are there more stages than 21 in the second chapter, for who played when it had some.
    struct Case {
        int current, cleared, now;
    };
    // Who stands on a missing stage goes back to the last one cleared, and that one is first
    // brought down to a stage that exists. 22100 is stage 21 of the second chapter, its last: with
    // 22300 and 22200 the cleared stage falls to 22100 and the current one follows. With 22200 and
    // 20500 the current one becomes 20500, and with nothing cleared it becomes 0.
    for (auto [current, cleared, now] :
         {Case{3, 0, 0}, {22300, 22200, 22100}, {22200, 20500, 20500}, {22200, 0, 0}}) {
        {
            // The record is changed behind the server's back, as older data would look. The block
            // closes this second connection before the login reads the player again.
            Database db(folder.path / "server.db");
            Player joinedBefore = players::Find(db, ann.userIdx).value();
            joinedBefore.counters["currentChapterNum"] = current;
            joinedBefore.counters["clearedChapterNum"] = cleared;
            players::Save(db, joinedBefore);
        }
        record = Login(ann)["userInfo"];
        EXPECT_EQ(record["currentChapterNum"], Json(now)) << current;
        EXPECT_EQ(record["clearedChapterNum"], Json(now)) << current;
    }
}

TEST_F(Operator, AMaintenanceIsAnnouncedSendsGamesAwayAndStillTakesTheirSaves) {
    Guest developer = NewGuest();
    FakePeer device;
    Connect(ann, device);
    // It is 12:00, so the maintenance is half an hour away and lasts half an hour. The developer
    // is named by userId and may still use the server while it runs.
    WriteSettings(
        "[maintenance]\nfrom = 2026-01-05 12:30\nuntil = 2026-01-05 13:00\n"
        "[access]\ndevelopers = " +
        developer.userId);
    EXPECT_THAT(Do(ann, "/checkUpdate")["maintenanceNotice"].Text(), HasSubstr("12:30"));
    // The announcement came with the reply before, and the next reply does not repeat it.
    EXPECT_FALSE(Do(ann, "/checkServerTime").Has("maintenanceNotice"));
    Later(30 * minute);
    // At 12:30 the game is sent away, but a save on its way is still taken. The login after 13:00
    // finds this gold, which would be lost if saves were refused like other requests.
    Save(ann, R"({"gold": 3})");
    EXPECT_THAT(device.frames, Contains(R"(42/game,["kickForMaintenance"])"));
    EXPECT_EQ(Outcome(Ask(ann, "/checkUpdate")), "maintenance");
    EXPECT_EQ(Login(ann)["message"]["toDate"], Json("2026-01-05T13:00:00+09:00"));
    Do(developer, "/cheatResources");
    Later(30 * minute);
    EXPECT_EQ(Login(ann)["userInfo"]["gold"], Json(3));
    EXPECT_EQ(Outcome(Ask(ann, "/cheatResources")), reasons::noRight);
    EXPECT_EQ(Outcome(Login(ann, J(R"({"buildNum": 23})"))), "needUpdate");
    // Else it would take the server for another one, and put its account aside.
    EXPECT_TRUE(Ask({}, "/getServerIdentity", R"({"buildNum": 23})").Has("identity"));
}

TEST_F(Operator, AMaintenanceThatIsPutOffOrCalledOffIsNoLongerAnnounced) {
    // What the ticker shows of it, as the game puts its lists together.
    std::string notice, shown;
    int count = 0;
    auto ask = [&] {
        // A new number for each request, since a repeated one could pass for a copy of a request
        // that was already handled.
        number = std::to_string(++count);
        Json reply = Do(ann, "/checkUpdate");
        // A section adds its message in front of what is shown, while a reply with notices
        // replaces the whole list. A maintenance called off has to arrive as a section with an
        // empty message, or notice would keep the old text.
        if (const Json* section = reply.Find("maintenanceNotice")) {
            notice = (*section)["message"].AsText();
            shown = notice + shown;
        }
        if (reply.Has("notices"))
            shown = notice;
    };
    for (auto [from, expected] : {std::pair{"12:30", "12:30"}, {"12:45", "12:45"}, {"", ""}}) {
        WriteSettings(*from ? "[maintenance]\nfrom = 2026-01-05 " + std::string(from) : "");
        // An emptied file leaves the old settings in force for some seconds, but a new server
        // reads it as it is. The restart also shows that calling off works when the server's
        // memory of the announcement is gone.
        if (!*from)
            Restart();
        // Asked twice, so that a second reply which added the same line again would make shown
        // longer than notice.
        ask();
        ask();
        EXPECT_EQ(shown.substr(0, 5), expected);
        EXPECT_EQ(shown, notice);
    }
    Login(ann);
    Do(ann, "/checkEventAndNotice");
    EXPECT_FALSE(Do(ann, "/checkUpdate").Has("maintenanceNotice"));
}

TEST_F(Operator, BansHitWhomTheyNameForAsLongAsTheySay) {
    Guest bob = NewGuest(), cat = NewGuest();
    FakePeer device;
    Connect(ann, device);
    // A date without a time means its first moment: the ban until 2026-01-06 ends at midnight,
    // twelve hours after the clock's start, and ann gets in again then. A ban without a kind shuts
    // a player out of the game, while a chat ban refuses just the chat.
    WriteSettings(
        "[ban]\nplayer = Player1001\nuntil = 2026-01-06\n"
        "[ban]\nkind = chat\nplayer = " +
        bob.userId + "\n[ban]\nkind = once\nmessage = Out\nplayer = " + cat.userId);
    EXPECT_THAT(device.frames, Contains(HasSubstr(R"(["gameBlock",{"untilBlock":"2026-01-06T)")));
    EXPECT_EQ(Outcome(Login(ann)), "gameBlock");
    EXPECT_EQ(Outcome(Ask(bob, "/chat", R"({"message": "hi"})")), "chatBlock");
    // The ban that hits once is spent when its reply has been delivered, not when it is made. The
    // first reply is lost, so the second request is answered with it again, and after that cat can
    // play.
    for (bool isLost : {true, false})
        EXPECT_EQ(Outcome(Ask(cat, "/checkUpdate", Json::Object(), isLost)), "onetimeBan");
    Login(cat);
    Do(cat, "/checkUpdate");
    Later(12 * hour);
    EXPECT_EQ(Outcome(Login(ann)), "ok");
}

TEST_F(Operator, ABanStaysWithThePlayerWhoseNameItGave) {
    auto rename = [&](const Guest& who, const char* name) {
        Do(who, "/changeNick", Json::Object({{"newNickName", name}}));
    };
    Guest bob = NewGuest();
    rename(ann, "Loud");
    // The name is matched without regard to case. It is tied to the player who bears it at that
    // moment, and this tie has to outlive the renaming and the restart, or the ban would pass to
    // bob, who takes the name next.
    WriteSettings("[ban]\nkind = chat\nplayer = loud");
    rename(ann, "Quiet");
    rename(bob, "Loud");
    Restart();
    EXPECT_EQ(Outcome(Ask(ann, "/chat", R"({"message": "hi"})")), "chatBlock");
    Do(bob, "/chat", J(R"({"message": "hi"})"));

    FakePeer onlyTheChat, reader;
    Connect(bob, onlyTheChat);
    // In Socket.IO this packet leaves the namespace game, so store is the one the connection still
    // has. A ban must close such a connection as well, or its owner could go on reading the chat.
    game->hub.Receive(onlyTheChat, "41/game,");
    // Here the player is given by number. The new file no longer has the chat ban, so ann may
    // write again in the next step.
    WriteSettings("[ban]\nplayer = " + std::to_string(bob.userIdx));
    Do(ann, "/chat", J(R"({"message": "hi"})"));
    EXPECT_TRUE(onlyTheChat.closed);
    Connect(bob, reader);
    // A packet that starts with 44 is the Socket.IO refusal to join a namespace.
    EXPECT_THAT(reader.frames, Contains(HasSubstr("44/store")));
}

TEST_F(Operator, AMaintenanceWithoutAnEndLastsUntilItIsTakenOut) {
    WriteSettings("[maintenance]\nfrom = 2026-01-05 11:00");
    Later(100 * day);
    EXPECT_EQ(Outcome(Login(ann)), "maintenance");
    // A file with nothing but a remark is not an empty one, so it ends the maintenance at once,
    // without the delay that an emptied file has.
    WriteSettings("# over");
    EXPECT_EQ(Outcome(Login(ann)), "ok");
    std::string log;
    Log::SetSink([&](LogLevel, std::string_view text) { log += text; });
    // The clock is at 2026-04-15 by now, so this end is still ahead. Without a from it makes no
    // maintenance all the same; the log says so and players get in.
    WriteSettings("[maintenance]\nuntil = 2026-05-05 11:00");
    Log::SetSink({});
    EXPECT_THAT(log, HasSubstr("no maintenance"));
    EXPECT_EQ(Outcome(Login(ann)), "ok");
}

TEST_F(Operator, SettingsEndWithTheirFileButNotWhileAnEditorReplacesIt) {
    // An editor may delete or empty a file for a moment while it saves. The old settings therefore
    // hold at first, whether the file is gone or empty, and end when it is still so after 5
    // seconds.
    for (bool isEmptied : {false, true}) {
        WriteSettings("[maintenance]\nfrom = 2026-01-05 11:00");
        if (isEmptied)
            WriteSettings("");
        else
            std::filesystem::remove(folder.path / "settings.ini");
        EXPECT_EQ(Outcome(Login(ann)), "maintenance") << isEmptied;
        Later(5);
        EXPECT_EQ(Outcome(Login(ann)), "ok") << isEmptied;
    }
}

TEST_F(Operator, EachPieceOfGearIsARewardOfItsOwn) {
    WriteSettings("[coupon]\ncode = GEAR\nrewards = 3 equipment S, 5 equipment ArcherR");
    Json rewards = Do(ann, "/rewardCouponCode", J(R"({"couponCode": "GEAR"})"))["mail"]["rewards"];
    std::vector<int> amounts;
    for (const Json& reward : rewards.Items())
        amounts.push_back(reward["amount"].AsInt());
    // The three pieces of rank S become three rewards of 1, while the 5 for ArcherR stay one
    // reward with the amount 5.
    EXPECT_EQ(amounts, (std::vector{1, 1, 1, 5}));
}

TEST_F(Operator, GiftsAndTheRemoteConfigReachRunningGamesOnce) {
    Guest away = NewGuest();
    FakePeer device;
    Connect(ann, device);
    // Clears away the frames from joining, because the list below has to match exactly.
    Take(device);
    std::string text = "[gift]\nid = a\ntitle = Sorry\nrewards = 9 dia\n[remoteConfig]\nx = true\n";
    WriteSettings(text);
    // The file differs but its meaning does not, so neither the gift nor the configuration goes
    // out a second time.
    WriteSettings(text + "# a remark");
    EXPECT_THAT(device.frames,
                testing::ElementsAre(R"(42/game,["remoteConfig",{"remoteConfig":{"x":true}}])",
                                     HasSubstr("Sorry")));
    EXPECT_FALSE(Do(ann, "/checkUpdate").Has("mail"));
    // Who had no connection open gets the gift with the next reply instead.
    EXPECT_EQ(Do(away, "/checkUpdate")["mail"]["title"], Json("Sorry"));
}

TEST_F(Operator, IsToldWhomABanHitsAndThatAChangedGiftReachesNobodyAgain) {
    std::string log;
    Log::SetSink([&](LogLevel, std::string_view text) { log += std::string(text) + '\n'; });
    WriteSettings(
        "[ban]\nkind = chat\nplayer = player1001\n[gift]\ntitle = March\nrewards = 9 dia");
    EXPECT_THAT(log, HasSubstr("is for player 1001, Player1001"));
    EXPECT_THAT(log, Not(HasSubstr("gift")));
    WriteSettings("");
    // Without an id, another title does not make another gift. Who has had the one from March
    // would get nothing in April, and the operator learns this from the log.
    WriteSettings("[gift]\nfrom = 2026-04-01\ntitle = April\nrewards = 9 dia");
    EXPECT_THAT(log, HasSubstr("The gift without an id has changed"));
    log.clear();
    // What was told once is not told at each start, so the log stays empty although the file is
    // read anew.
    Restart();
    game->Tick();
    EXPECT_EQ(log, "");
    Log::SetSink({});
}

TEST_F(Operator, ARunningSeasonKeepsItsNumberAndEndWhenSeasonsGetAnotherLength) {
    auto season = [&] {
        Json pass = Login(ann)["userInfo"]["serverEvents"][size_t(0)];
        return pass["num"].Text() + ' ' + pass["toDate"].AsText().substr(0, 10);
    };
    EXPECT_EQ(season(), "14 2026-02-01");
    WriteSettings("[seasons]\npassDays = 10");
    Restart();
    EXPECT_EQ(season(), "14 2026-02-01");
    // This leads to noon on 2026-02-02, the day after season 14 ended. Season 15 runs ten days
    // from there, with 2026-02-11 as its last.
    Later(28 * day);
    EXPECT_EQ(season(), "15 2026-02-11");
    WriteSettings("[seasons]\npassDays = 10\nfirstDay = 2026-01-05");
    // A given first day numbers the seasons anew, the running one included. Counted in tens from
    // 2026-01-05, day 28 falls into the third, which lasts from 2026-01-25 to 2026-02-03.
    EXPECT_EQ(season(), "3 2026-02-03");
}

TEST_F(Operator, NobodyIsCalledLikeTheNumberOfAnotherPlayer) {
    // A ban may give a player by name or by number, so a name of digits alone could hit someone
    // else. One letter among them is enough to tell the two apart.
    EXPECT_EQ(Outcome(Ask(ann, "/changeNick", R"({"newNickName": "1002"})")), reasons::nameBad);
    Do(ann, "/changeNick", J(R"({"newNickName": "1002nd"})"));
}

TEST_F(Operator, AMaintenanceSpeaksTheLanguageThatTheGameHasNow) {
    WriteSettings("[maintenance]\nfrom = 2026-01-05 11:00");
    // The language comes with the very request that is refused, so the refusal has to take it from
    // there and not from what was saved before.
    EXPECT_THAT(Login(ann, J(R"({"language": "ES"})")).Text(), HasSubstr("mantenimiento"));
}

TEST_F(Operator, HotTimesWithoutRewardsDoNotCome) {
    Save(ann, R"({"guideQuestIdx": 14, "clearedChapterNum": 10900})");
    WriteSettings("[hotTimes]\nrewards =");
    EXPECT_EQ(Do(ann, "/checkUpdate")["hotTimes"].Count(), 0u);
    EXPECT_NE(Outcome(Ask(ann, "/getHotTimeReward")), "ok");
    Later(7 * hour);
    Do(ann, "/getHotTimeReward");
}

TEST_F(Operator, AGiftThatWasPushedIntoADeadLineComesWithTheNextReply) {
    FakePeer device;
    Connect(ann, device);
    WriteSettings("[gift]\nid = a\ntitle = Sorry\nrewards = 9 dia\n");
    EXPECT_THAT(device.frames, Contains(HasSubstr("Sorry")));
    // No pong answers these beats, and at 45 seconds the hub gives the connection up. What was
    // pushed into it then counts as not received, although Send had taken it.
    game->hub.Beat(25);
    game->hub.Beat(45);
    EXPECT_THAT(Do(ann, "/checkUpdate").Text(), HasSubstr("Sorry"));

    FakePeer reset;
    Connect(ann, reset);
    game->hub.Beat(80);
    // This connection ends through Forget instead of a missed pong, and the gift comes again here
    // too, with a different request.
    game->hub.Forget(reset);
    EXPECT_THAT(Do(ann, "/checkServerTime").Text(), HasSubstr("Sorry"));
}

TEST_F(Operator, WhileTheDatabaseIsHeldNothingHappensAndTheGameAsksAgain) {
    Database other(folder.path / "server.db");
    {
        // A second connection holds the database in a transaction until the block ends. The
        // request gets a null reply and must leave no trace: had the coupon been marked as used,
        // asking again would be refused.
        Database::Transaction holds(other);
        EXPECT_TRUE(Ask(ann, "/rewardCouponCode", R"({"couponCode": "BRANNIC"})").IsNull());
    }
    EXPECT_TRUE(Do(ann, "/rewardCouponCode", J(R"({"couponCode": "BRANNIC"})")).Has("mail"));
}

TEST_F(Operator, ADatabaseThatIsDamagedOrNewerIsRefusedAndLeftAlone) {
    // The server has to let go of the file before its bytes are read and exchanged.
    game.reset();
    auto file = folder.path / "server.db";
    std::string sound = ReadWholeFile(file).value(), newer = sound, scratched = sound;
    std::string withoutAnn = sound;  // in the index by which a login looks for her
    newer[63] = 99;                  // the last byte of the header's user version
    // Fills the page in the middle with x. Dividing by 4096 first rounds to a page start: of 20
    // pages, the one at 40960.
    scratched.replace(sound.size() / 4096 / 2 * 4096, 4096, 4096, 'x');
    constexpr char indexPage = 10;
    // Rounding a position down to 4096 gives the start of its page, whose first byte tells the
    // kind: 9000 lies in the page at 8192. Changing ann's id in index pages alone leaves her row
    // whole but out of reach for a search, so a login would not find her.
    for (size_t at = 0; (at = sound.find(ann.userId, at)) != sound.npos; ++at)
        if (sound[at / 4096 * 4096] == indexPage)
            withoutAnn[at] = 'x';
    // The fourth text breaks off inside the third page. SQLite by itself takes an empty file for a
    // new database, which would mean a server that starts without its players.
    for (const std::string& bytes : {newer, scratched, withoutAnn, sound.substr(0, 9000),
                                     std::string("text"), std::string()}) {
        WriteWholeFile(file, bytes);
        EXPECT_THAT([&] { Restart(); }, testing::ThrowsMessage<Error>(HasSubstr("server.db")));
        EXPECT_TRUE(ReadWholeFile(file) == bytes);
    }
    // With the sound database back in place, the error can come from the secret alone.
    WriteWholeFile(file, sound);
    auto secret = folder.path / "server.secret";
    for (const std::string& bytes : {std::string(64, '\0'), std::string(64, '0'), std::string()}) {
        WriteWholeFile(secret, bytes);
        EXPECT_THAT([&] { Restart(); }, testing::ThrowsMessage<Error>(HasSubstr("server.secret")));
    }
}

TEST_F(Operator, ASilentConnectionIsClosedAndOneThatAnswersPingsIsNot) {
    FakePeer awake, asleep, stranger;
    Connect(ann, awake);
    Connect(ann, asleep);
    game->hub.Open(stranger, "/socket.io/", 0);
    for (int seconds = 1; seconds <= 100; ++seconds) {
        game->hub.Beat(seconds);
        // A ping is the packet 2 and its answer 3. The stranger answers too but gave no player
        // when opening, and pongs alone do not keep such a connection.
        for (FakePeer* peer : {&awake, &stranger})
            if (std::ranges::count(Take(*peer), "2"))
                game->hub.Receive(*peer, "3");
        EXPECT_EQ(asleep.closed, seconds >= 45);
    }
    EXPECT_TRUE(!awake.closed && stranger.closed);
}

TEST_F(Operator, OnePlayerDoesNotTakeAllConnections) {
    Guest bob = NewGuest();
    FakePeer ofBob;
    Connect(bob, ofBob);
    std::array<FakePeer, 10> ofAnn;
    for (FakePeer& peer : ofAnn)
        Connect(ann, peer);
    // Ten connections for one player leave eight. The newest is among them, so a game that
    // connects again after a broken line is not locked out by its own old connections.
    EXPECT_EQ(std::ranges::count(ofAnn, true, &FakePeer::closed), 2);
    EXPECT_FALSE(ofBob.closed || ofAnn.back().closed);
}

// Refusals, mails and the lines of the chat reach the player through the game's table of texts.
TEST_F(Operator, EveryKoreanTextOfTheServerHasItsTranslations) {
    // Words of the game's log, and texts that travel beside their English form.
    const std::set<std::string> notKeys{"소환", "Welcome! 환영합니다!",
                                        "매일 출석하는 분 환영합니다.",
                                        "초보도 환영! 같이 성장해요."};
    // Matches a string literal within one line; a backslash takes the next character with it, so
    // an escaped quote does not end the match. The raw string needs its own delimiter because the
    // pattern contains a bracket followed by a quote.
    const std::regex literal(R"re("((?:[^"\\\n]|\\.)*)")re");
    int found = 0;
    for (const auto& file : std::filesystem::recursive_directory_iterator("server")) {
        std::string code = file.is_regular_file() && file.path().extension() != ".md"
                               ? ReadWholeFile(file).value()
                               : "";
        // The count goes up last in the condition, so it covers just the Korean texts that are
        // looked up.
        for (std::sregex_iterator at(code.begin(), code.end(), literal), end; at != end; ++at)
            if (std::string key = StringUtil::Unescape((*at)[1].str());
                StringUtil::CheckHangul(key) && !notKeys.contains(key) && ++found)
                EXPECT_TRUE(LocalizeCsvData::dict.contains(key)) << file.path() << ": " << key;
    }
    // Guards against a search that passes because it found next to nothing, as with a changed
    // folder or pattern.
    EXPECT_GT(found, 50);
}

}  // namespace server
