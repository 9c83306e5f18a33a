/*
 * Drives the game's request queue against a scripted server and checks what is sent, in which
 * order, and what the player sees. A test lays down answers with Script, sends requests, lets the
 * game run for a stretch of time and then compares the requests taken from the server with the
 * replies, notices and pauses in the game. The early tests cover order, handlers and repeats after
 * failure; later ones cover the answers that stop the game, redirects, and the last saves made on
 * leaving. Pairs of runs such as 3.9 and 0.2 seconds pin a delay between two bounds.
 */
#include <gmock/gmock.h>

#include "app/net/NetworkGround.h"
#include "engine/input/Input.h"
#include "engine/platform/Links.h"
#include "engine/res/Preferences.h"
#include "engine/scene/Scene.h"
#include "player/RemoteConfig.h"
#include "services/local/SystemPage.h"
#include "ui/framework/ResourceUI.h"

using namespace std::chrono_literals;
using testing::ElementsAre;
using testing::HasSubstr;

using Requests = NetworkGround;

TEST_F(Requests, GoOutInOrderBehindThePendingSaveAndSayWhoAsks) {
    Record().httpToken = "token";
    // Leaves a change unsaved, so the first request sends a save ahead of itself: three asked,
    // four sent.
    Player().AddLong("gold", 5);
    std::vector<int> order;
    // The first path lacks its slash and still arrives as /ask. The asker's userIdx of 99 doesn't
    // survive either: the body carries the player's own 1, placed behind buildNum.
    for (int i : {1, 2, 3})
        Network()
            .ReqInfo(i == 1 ? "ask" : "/ask", Json::Object({{"userIdx", 99}, {"buildNum", i}}))
            .ThenAlways([&order, i](const Json&) { order.push_back(i); });
    Run(0.2);
    EXPECT_THAT(order, ElementsAre(1, 2, 3));
    auto sent = server.Take();
    ASSERT_EQ(sent.size(), 4u);
    EXPECT_EQ(sent[0].path, "/saveGameData");
    EXPECT_EQ(sent[1].path, "/ask");
    EXPECT_EQ(sent[1].body.Text(),
              R"({"buildNum":1,"userIdx":1,"httpToken":"token","subBuildStr":"",)"
              R"("platform":"LinuxPlayer"})");
}

TEST_F(Requests, AScreenThatIsGoneHearsNothingButThePlayerIsPaid) {
    SceneObject& screen = SceneObject::Create("Screen");
    std::string ran;
    server.Script("/ask", {Json::Parse(R"({"success":true,"updateUserInfo":{"dice":7}})")});
    Network()
        .ReqInfo("/ask")
        .Then(&screen, [&](const Json&) { ran += "screen "; })
        .ThenAlways([&](const Json&) { ran += "paid " + std::to_string(Record().dice); })
        .Finally(&screen, [&] { ran += " unlocked"; });
    // Destroyed before the reply comes, so the two handlers bound to the screen stay silent while
    // ThenAlways runs. That it reads 7 dice shows that updateUserInfo is applied before the
    // handlers are called.
    screen.Destroy();
    Run(0.1);
    EXPECT_EQ(ran, "paid 7");
}

TEST_F(Requests, AFailingHandlerReachesItsCatchOrTheLogAndTheQueueGoesOn) {
    std::string ran;
    // Thrown inside a handler, the error skips the next ThenAlways, lands in CatchAlways and still
    // passes FinallyAlways. The second request has no catch, so its error goes to the log, and the
    // third is answered all the same.
    auto fail = [](const Json&) { throw std::runtime_error("broken"); };
    Network()
        .ReqInfo("/ask")
        .ThenAlways(fail)
        .ThenAlways([&](const Json&) { ran += "skipped"; })
        .CatchAlways([&](const std::string& error) { ran += error; })
        .FinallyAlways([&] { ran += " finally"; });
    Network().ReqInfo("/ask").ThenAlways(fail);
    Ask();
    Run(0.2);
    EXPECT_EQ(ran, "broken finally");
    EXPECT_THAT(TakeError(), HasSubstr("broken"));
    EXPECT_EQ(replies, 1);
}

TEST_F(Requests, AreAwaitedInTasksAndRoutines) {
    std::string ran;
    Promise good = Promise::Pending(), bad = Promise::Pending();
    CancelToken gone = CancelToken::Make();
    // Promise and token are taken by value, so the suspended task holds its own copies; references
    // to the caller's arguments could dangle.
    auto listen = [&](Promise promise, CancelToken token) -> Task<> {
        try {
            ran += (co_await AsyncExtensionsTask::GetAwaiter(promise, token)).Text();
        } catch (const Error& error) {
            ran += error.what();
        }
    };
    Promise empty = Promise::Pending();
    RoutineWait wait = PromiseExtension::ToEnumerator(empty);
    listen(good, {});
    listen(bad, {});
    EXPECT_FALSE(wait.ready());
    good.Resolve(5);
    bad.Reject("lost");
    // Resolved without a value: a routine waits for the settling, not for a result.
    empty.Resolve({});
    EXPECT_TRUE(wait.ready());
    Run(0.1);
    EXPECT_EQ(ran, "5lost");

    Promise late = Promise::Pending();
    listen(late, gone);
    // Once cancelled, the task no longer counts as a listener, so the later rejection adds nothing
    // to ran and turns up in the log instead.
    gone.Cancel();
    Run(0.1);
    late.Reject("unheard");
    // Gives up the test's own hold on the promise before the log is searched for the unheard
    // error.
    late = {};
    EXPECT_EQ(ran, "5lost");
    EXPECT_THAT(TakeError(), HasSubstr("unheard"));

    Promise refused = Promise::Pending();
    wait = PromiseExtension::ToEnumerator(refused);
    refused.Reject("refused");
    refused = {};
    // A routine's wait doesn't end on a rejection; the error is only logged.
    EXPECT_FALSE(wait.ready());
    EXPECT_THAT(TakeError(), HasSubstr("refused"));
}

TEST_F(Requests, AFailedTransferFreezesTheGameAndIsMadeAgainAfterFourSeconds) {
    Json fine = Json::Object({{"success", true}});
    // Each of these counts as a failed transfer: an error status even with a good body, a broken
    // connection, and a body that is empty, null or a lone x. An answer of "<html>" is treated
    // differently and stops the game, see Endings.
    for (const ScriptedServer::Answer& failure :
         std::vector<ScriptedServer::Answer>{{.reply = fine, .status = 503},  // a full disk
                                             {.reply = fine, .cutOff = true},
                                             {.reply = {}, .raw = ""},
                                             {.reply = {}, .raw = "null"},
                                             {.reply = {}, .raw = "x"}}) {
        replies = 0;
        Record().httpToken = "old";
        server.Script("/ask", failure);
        Ask();
        Run(0.1);
        Record().httpToken = "new";
        Ask();
        // Makes 3.9 seconds since the first request, just short of the repeat; the 0.3 below go
        // past four.
        Run(3.8);
        EXPECT_TRUE(IsOpen("Network/Waiting/Board/Delay") && IsFrozen());
        EXPECT_EQ(replies, 0);
        Run(0.3);
        EXPECT_FALSE(IsOpen("Network/Waiting") || IsFrozen());
        EXPECT_EQ(replies, 2);
        std::vector<std::string> tokens;
        for (const auto& request : server.Take())
            if (request.path == "/ask")
                tokens.push_back(request.body["httpToken"].AsText());
        // The repeat sends the body as it was first made, with the old token, and the second
        // request waits behind it.
        EXPECT_THAT(tokens, ElementsAre("old", "old", "new"));
    }
}

TEST_F(Requests, WaitForAServerThatRefusesAndLogOnlyOtherFailures) {
    RemoteConfig::current.useErrorLog = true;
    // While the server refuses connections the request is tried again and again. Once it is open,
    // the first try meets the scripted 500 and a later one succeeds.
    server.Close();
    server.Script("/ask", {.reply = {}, .raw = "busy", .status = 500});
    Ask();
    Run(9);
    // Escape must not bring up the question whether to quit while the game is frozen.
    Press(Key::Escape);
    EXPECT_TRUE(IsFrozen());
    EXPECT_FALSE(IsOpen("PopupTerminate"));
    server.Open();
    Run(8);
    EXPECT_EQ(replies, 1);
    Network().SendReservedLogs(false);
    Run(0.1);
    // Exactly one entry is expected, for the 500; the refused connections left none. Parsing the
    // expected text and writing it out again gives both sides the same format.
    EXPECT_EQ(server.Take().back().body["array"].Text(),
              Json::Parse(R"([["v1.24","네트워크에러","/ask","ProtocolError","HTTP/1.1 500","",)"
                          R"(0.0,0.0,0,0,0.0,0.0,"busy",0]])")
                  .Text());
}

TEST_F(Requests, ASlowReplyHoldsUpNoFrameAndReleasesOnlyItsOwnPause) {
    ServerLink::lockStep = false;
    server.Script("/ask", {.reply = Json::Object(), .late = true});
    Ask();
    Run(3.9);
    EXPECT_FALSE(IsFrozen());
    Run(0.2);
    EXPECT_TRUE(IsOpen("Network/Waiting") && IsFrozen());
    // Pauses are held by name. When the reply ends the one for the waiting screen, this one has to
    // keep the game frozen.
    Clock::Pause("battle result");
    server.Release();
    ASSERT_TRUE(RunUntil([&] { return replies == 1; }));
    EXPECT_FALSE(IsOpen("Network/Waiting"));
    EXPECT_TRUE(IsFrozen());
    Clock::Resume("battle result");
    EXPECT_FALSE(IsFrozen());
}

TEST_F(Requests, AReplyThatComesTwiceCountsOnce) {
    // Applying the repeated reply as well would give 4 dice. The second request must still get a
    // reply of its own and not the leftover of the first.
    server.Script("/ask", {.reply = Json::Parse(R"({"addValues":{"dice":2}})"), .twice = true});
    Ask();
    Ask();
    Run(0.2);
    EXPECT_EQ(Record().dice, 2);
    EXPECT_EQ(replies, 2);
}

TEST_F(Requests, AReplyThatComesAfterAPushEndedTheGameSettlesNothing) {
    ServerLink::lockStep = false;
    server.Script("/ask", {.reply = Json::Parse(R"({"addValues":{"dice":2}})"), .late = true});
    Ask();
    Run(5);
    SocketIOManager::instance->OnPush("duplicateConnect", {});
    // No handler will run, so this counter is the only sign that the late reply has come in. It is
    // read before the release, or the change could be missed.
    int64_t ended = ServerLink::requestsEnded;
    server.Release();
    ASSERT_TRUE(RunUntil([&] { return ServerLink::requestsEnded > ended; }));
    EXPECT_THAT(Notice(), HasSubstr("다른 기기에서"));
    // Neither the handler ran nor were the dice added.
    EXPECT_EQ(replies + Record().dice, 0);
    EXPECT_FALSE(IsOpen("Network/Waiting"));
    EXPECT_TRUE(IsFrozen());
}

TEST_F(Requests, AMaintenanceStillLetsTheSavesThroughThatWaitTheirTurn) {
    ServerLink::lockStep = false;
    server.Script("/ask", {.reply = {}, .late = true});
    // Held by the server, so the save and the second request queue up behind it. The push then
    // lets the save through, 330 gold and the 5 added, drops the second request and logs out.
    Ask();
    Player().AddLong("gold", 5);
    Saves().SaveToServerNow();
    Ask();
    server.Release();
    SocketIOManager::instance->OnPush("kickForMaintenance", {});
    // There is no Run between the push and this line, so OnPush itself has to see the queue
    // through before it returns.
    auto sent = server.Take();
    ASSERT_EQ(sent.size(), 3u);
    EXPECT_EQ(sent[1].body["gold"].AsInt(), 335);
    EXPECT_EQ(sent[2].path, "/logout");
    EXPECT_EQ(replies, 0);
}

TEST_F(Requests, AnAnswerThatCantBeReadDropsNoSave) {
    ServerLink::lockStep = false;
    const ScriptedServer::Answer page{.reply = {}, .raw = "<html>"},
        refusal{Json::Parse(R"({"failReason":"badRequest"})")};
    // The unreadable page and the refusal each strike once at a request ahead of the save and once
    // at the save itself. Either way the second thing sent must be a save with the gold.
    for (const auto& [path, answer] : {std::pair{"/ask", page},
                                       {"/ask", refusal},
                                       {"/saveGameData", page},
                                       {"/saveGameData", refusal}}) {
        SCOPED_TRACE(path + answer.raw.value_or(" refused"));
        // The round before stopped the network, and nothing would be sent otherwise.
        Network().isFinishedNetwork = false;
        server.Script(path, answer);
        if (path == std::string("/ask"))
            Ask();
        Player().AddLong("gold", 5);
        const int64_t gold = Record().gold;
        Saves().SaveToServerNow();
        ASSERT_TRUE(RunUntil([&] { return Network().isFinishedNetwork; }));
        auto sent = server.Take();
        ASSERT_GE(sent.size(), 2u);
        EXPECT_EQ(sent[1].body["gold"].AsLong(), gold);
    }
}

// A failReason the network layer doesn't know reaches the handler like any reply, with no notice
// and no pause.
TEST_F(Requests, AnUnknownRefusalIsTheAskersAffair) {
    AskAndGet(R"({"success":false,"failReason":"길드 코인이 부족합니다."})");
    EXPECT_EQ(replies, 1);
    EXPECT_FALSE(IsFrozen());
}

namespace {
// One answer that stops the game, with the notice it brings, the paths still sent behind the
// request, and where the button leads.
struct Ending {
    const char* name;
    ScriptedServer::Answer answer;
    const char* notice;
    const char* sent;  // after the request
    enum { quits, title } button;
};
// Found by GoogleTest through its name, so a failing case is shown by its name instead of its
// bytes.
void PrintTo(const Ending& ending, std::ostream* out) { *out << ending.name; }
ScriptedServer::Answer Reply(const char* text) { return {Json::Parse(text)}; }

// The paths begin with a space because the test appends them straight to "/ask".
constexpr const char *error = "오류 발생으로", *lastWords = " /saveGameData /userLogArray /logout";

class Endings : public NetworkGround, public testing::WithParamInterface<Ending> {};
}  // namespace

TEST_P(Endings, StopTheGameBehindANoticeWhoseButtonLeadsOn) {
    const Ending& ending = GetParam();
    server.Script("/ask", ending.answer);
    Ask();
    // Queued behind the first and dropped with the stop: the paths checked below contain a single
    // /ask.
    Ask();
    // Gives a last save something to carry. Endings that list no /saveGameData leave it unsent.
    Player().AddLong("gold", 5);
    Run(0.2);
    EXPECT_THAT(Notice(), HasSubstr(ending.notice));
    EXPECT_TRUE(IsFrozen());
    // Once stopped, the network turns new requests down and hands back an empty promise.
    EXPECT_FALSE(Network().ReqInfo("/ask"));
    // Neither time, nor Escape, nor a tap in the corner may get past the notice; only its button
    // leads on.
    Run(10);
    Press(Key::Escape);  // asks whether to quit
    Run(0.6);
    TapAt({5, 5});
    EXPECT_EQ(replies, 0);
    EXPECT_EQ(server.TakePaths(), "/ask" + std::string(ending.sent));
    EXPECT_FALSE(AppEvents::quitting || IsLeavingForTitle());
    Confirm();
    EXPECT_TRUE(ending.button == Ending::quits ? AppEvents::quitting : IsLeavingForTitle());
}

// The block until midnight UTC is shown as 09:00, in Korean time, and a ban without a date as
// unlimited. The cases from badRequest on share one error notice: a refusal, text that isn't JSON,
// JSON that isn't an object, a section with an unreadable date, and a maintenance without its
// dates.
INSTANTIATE_TEST_SUITE_P(
    Network, Endings,
    testing::Values(
        Ending{"otherDevice", Reply(R"({"failReason":"duplicateConnect"})"), "다른 기기에서", "",
               Ending::quits},
        Ending{"blocked", Reply(R"({"failReason":"gameBlock","message":"No.","userNickName":"Tobi",
                         "untilBlock":"2026-02-01T00:00:00Z"})"),
               "No.\n\n~2026-02-01 09:00:00\n<color=#6EA7DB>이름</color>: Tobi", " /logout",
               Ending::quits},
        Ending{"addressBanned", Reply(R"({"failReason":"ipBanned"})"), "없습니다.\n\n~무기한",
               " /logout", Ending::quits},
        Ending{"sentOut", Reply(R"({"failReason":"onetimeBan","message":"Rest."})"), "Rest.",
               " /saveGameData /logout", Ending::title},
        Ending{"badRequest", Reply(R"({"failReason":"badRequest"})"), error, lastWords,
               Ending::title},
        Ending{"garbled", {.reply = {}, .raw = "<html>"}, error, lastWords, Ending::title},
        Ending{"noObject", Reply("[1]"), error, lastWords, Ending::title},
        Ending{"badSection", Reply(R"({"mail":{"createDate":"soon"}})"), error, lastWords,
               Ending::title},
        Ending{"maintenanceWithoutDates", Reply(R"({"failReason":"maintenance"})"), error,
               lastWords, Ending::title}));

TEST_F(Requests, AnOldGameSaysWithEveryPressWhereTheNewOneIs) {
    AskAndGet(R"({"failReason":"needUpdate"})");
    size_t before = Links::Opened().size();
    // Twice, because the notice has to stay usable after the system page was closed with Escape.
    for (int press = 0; press < 2; ++press) {
        Confirm();
        EXPECT_TRUE(SystemPage::IsOpen());
        Run(0.6);
        Press(Key::Escape);
        Run(0.6);
        EXPECT_FALSE(SystemPage::IsOpen());
    }
    EXPECT_EQ(Links::Opened().size(), before) << "no desktop knows a store's address";
}

TEST_F(Requests, AMaintenanceInTheFightEndsByTheServersClockAndLeadsToTheTitle) {
    // The two times lie 30 seconds apart and only their distance counts, whatever the device's
    // clock says. The doubled backslash leaves a literal \n in the title, which the popup must
    // turn into a line break.
    server.Script("/saveGameData", Reply(R"({"success":false,"failReason":"maintenance","message":{
        "title_kr":"점검\\n중","title_en":"Closed","url_kr":"","url_en":"",
        "serverTime":"2026-01-05T15:00:00+09:00","toDate":"2026-01-05T15:00:30+09:00"}})"));
    Player().AddInt("dia", 1);
    // At 29 seconds the maintenance still lasts; the two more below make 31, and the button
    // changes from confirm to cancel.
    Run(29);
    EXPECT_EQ(TextAt("Network/PopupServerInfo/Board/Content/TextDesc"), "점검\n중");
    EXPECT_EQ(Notice(), "");
    EXPECT_TRUE(IsFrozen() && IsOpen("Network/PopupServerInfo/Board/ButtonConfirm"));
    EXPECT_FALSE(IsOpen("Network/PopupServerInfo/Board/ButtonCancel"));
    Run(2);
    EXPECT_FALSE(IsOpen("Network/PopupServerInfo/Board/ButtonConfirm"));
    Confirm("Network/PopupServerInfo/Board/ButtonCancel");
    // Leaving may take a few frames; this allows it up to one second.
    for (int frames = 0; frames < 50 && !IsLeavingForTitle(); ++frames)
        Run(0.02);
    EXPECT_TRUE(IsLeavingForTitle());
}

TEST_F(Requests, FollowARedirectAndWaitForAnUpdate) {
    ScriptedServer global, test;
    HttpNetworkManager::glHttpServerUrl = global.Url();
    HttpNetworkManager::testHttpServerUrl = test.Url();
    // The request itself follows the redirect, so /ask shows up at both servers.
    AskAndGet(R"({"failReason":"redirectGlobal"})");
    global.Script("/ask", Reply(R"({"failReason":"waitForServerUpdate"})"));
    Ask();
    // Here the repeat comes after five seconds, between 4.9 and 5.2, not after four as with a
    // failed transfer.
    Run(4.9);
    EXPECT_TRUE(IsOpen("Network/Waiting/Board/ServerUpdate") && IsFrozen());
    Run(0.3);
    EXPECT_EQ(replies, 2);
    EXPECT_FALSE(IsFrozen());

    // For a login the same answer means another server instead of a wait: it is repeated at the
    // test server, and later requests stay there.
    global.Script("/newLogin", Reply(R"({"failReason":"waitForServerUpdate"})"));
    Network().ReqInfoNewLogIn({});
    Run(0.1);
    Ask();
    Run(0.1);
    EXPECT_EQ(server.TakePaths(), "/ask");
    // The redirected request, the one told to wait, its repeat, and the login.
    EXPECT_EQ(global.TakePaths(), "/ask /ask /ask /newLogin");
    EXPECT_EQ(test.TakePaths(), "/newLogin /ask");
}

TEST_F(Requests, LeavingLetsTheQueueRunEmptyAndSavesWhatItsRepliesGave) {
    server.Script("/ask", {.reply = {}, .raw = "", .status = 503});
    Player().AddLong("gold", 5);
    // The dice come only with the reply, after the first save has gone out, so a second save is
    // needed to keep them.
    Network().ReqInfo("/ask").ThenAlways([](const Json&) { Player().AddInt("dice", 3); });
    Player().summonHistories[1].results["sword1"] = 2;
    Network().StopGame(true, true, true);
    auto sent = server.Take();
    // A save, the request and its repeat after the 503, the last save, the log of summons and the
    // logout.
    ASSERT_EQ(sent.size(), 6u);
    EXPECT_EQ(sent[0].body["gold"].AsInt(), 335);
    EXPECT_EQ(sent[3].body["dice"].AsInt(), 3);
    EXPECT_TRUE(sent[3].body["logout"].AsBool());
    EXPECT_EQ(sent[4].body["data"].Text(), R"({"weapon":{"sword1":2}})");
    EXPECT_EQ(sent[5].path, "/logout");
    EXPECT_TRUE(sent[5].body["blockUser"].AsBool());
}

TEST_F(Requests, LeavingGivesUpOnAServerThatNeverAnswers) {
    for (const char* path : {"/saveGameData", "/userLogArray", "/logout"})
        server.Script(path, {.reply = {}, .late = true});
    Player().AddLong("gold", 5);
    Network().ReqInfoUserLog({.eventName = "event", .type = "type"});
    // Measured on the real clock, because quitting blocks until its time is used up.
    auto start = Time::now();
    AppEvents::eventQuit();
    EXPECT_GE(Time::now() - start, 5s);
    // Three seconds for the save and two for the log leave none for the third.
    EXPECT_EQ(server.TakePaths(), "/saveGameData /userLogArray");
}

TEST_F(Requests, TheLastSaveHoldsWhatASlowServerHasNotAnswered) {
    ServerLink::lockStep = false;
    server.Script("/saveGameData", {.reply = {}, .late = true});
    auto save = [](const char* item, const char* mails) {
        Saves().SetString(item, mails);
        Saves().SetString("mails", mails);
        Player().AddInt("dice", 1);
        Saves().SaveToServerNow();
    };
    // This save is sent and never answered; the one after it waits behind it and the gold isn't in
    // any save yet. The last save has to hold all three.
    save("ei_3", "[7]");
    save("eu_3", "[8,9]");
    Player().AddLong("gold", 5);
    auto start = Time::now();
    AppEvents::eventQuit();
    EXPECT_LT(Time::now() - start, 6s);
    auto sent = server.Take();
    ASSERT_GE(sent.size(), 2u);
    const Json& last = sent[1].body;
    EXPECT_TRUE(last["logout"].AsBool());
    EXPECT_EQ(last["gold"].AsInt(), 335);
    EXPECT_EQ(last["dice"].AsInt(), 2);
    // The lists of mails are joined, the newer one first, since replacing [7] by [8,9] would lose
    // a mail the server may never have stored.
    EXPECT_EQ(last["mails"].AsText(), "[8,9,7]");
    EXPECT_LT(last.Text().find("ei_3"), last.Text().find("eu_3"));
}

TEST_F(Requests, APlainDownloadIsReadOrRejected) {
    server.Script("/news", {.reply = {}, .raw = R"({"a":1})"});
    server.Script("/gone", {.reply = {}, .raw = "", .status = 404});
    std::set<std::string> got;
    for (const char* path : {"/news", "/gone"})
        Network()
            .ReqGetJson(server.Url() + path)
            .ThenAlways([&](const Json& json) { got.insert(json.Text()); })
            .CatchAlways([&](const std::string& text) { got.insert(text); });
    RunUntil([&] { return got.size() == 2; });
    // The set sorts its texts, so it doesn't matter which download ends first. A wait that ran out
    // would show here as a missing entry.
    EXPECT_THAT(got, ElementsAre("HTTP/1.1 404", R"({"a":1})"));
}

TEST_F(Requests, ForTestResourcesSayWhyTheyWereRefusedAndFreeTheGemButton) {
    ResourceUI& bar = *Scenes::FindComponent<ResourceUI>();
    server.Script("/cheatResources", {Json::Parse(R"({"success":false,"failReason":"no"})")});
    bar.ReqCheatResources("gold");
    // Checked before any Run: the button is locked by the call itself, and the refusal has to
    // unlock it again.
    EXPECT_FALSE(bar.buttonDia->interactable);
    Run(0.1);
    EXPECT_EQ(GetFieldString(server.Take().back().body, "type"), "gold");
    EXPECT_EQ(Toast(), "no");
    EXPECT_TRUE(bar.buttonDia->interactable);
}
