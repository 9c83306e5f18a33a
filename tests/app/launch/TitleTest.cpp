/*
 * Starts the game from its first scenes against a scripted server and follows it through sign-in,
 * refusals, outages and damaged tables. Title keeps the clock simulated, collects the log and
 * offers Launch, which resets the loop and the preferences before loading a scene, so one test can
 * start the game several times. Answers are queued with Script before the step that asks for them.
 * The clock, the log sink and the quitting flag are global, so the destructor sets them back.
 */
#include <gmock/gmock.h>

#include <fstream>

#include "app/Initializer.h"
#include "app/IntroUI.h"
#include "app/ServerStart.h"
#include "app/net/ScriptedServer.h"
#include "core/log/Vn.h"
#include "data/text/LocalizeManager.h"
#include "engine/app/Options.h"
#include "engine/base/Log.h"
#include "engine/input/Input.h"
#include "engine/loop/Loop.h"
#include "engine/res/DataFolder.h"
#include "engine/res/Preferences.h"
#include "engine/res/Resources.h"
#include "engine/scene/Scene.h"
#include "grounds/GameGround.h"
#include "net/HttpNetworkManager.h"
#include "net/ServerLink.h"
#include "player/User.h"
#include "services/local/SystemPage.h"
#include "ui/battle/PadComponent.h"

using testing::HasSubstr;
using testing::Not;

namespace {
using Stored = std::map<std::string, std::string>;

// The start of the game in front of a scripted server.
class Title : public GameGround {
protected:
    Title() {
        Clock::simulated = true;
        Log::SetSink([this](LogLevel, std::string_view text) { log += std::string(text) + "\n"; });
    }
    ~Title() override {
        // The sink holds a pointer to this object, so it has to go before the object does.
        Log::SetSink({});
        Clock::simulated = false;
        AppEvents::quitting = false;
    }

    // Order counts: preferences, server address and language are all in place before the scene
    // loads, because the start depends on them. DeleteAll drops what an earlier launch in the same
    // test has left behind.
    void Launch(const char* scene, double seconds, const Stored& stored = {}, bool agreed = true) {
        Loop::Restart();
        Preferences::DeleteAll();
        for (const auto& [key, text] : stored)
            Preferences::SetString(key, text);
        Preferences::SetInt("__rule__", agreed);
        HttpNetworkManager::krHttpServerUrl = HttpNetworkManager::glHttpServerUrl = server.Url();
        ServerLink::lockStep = true;
        LocalizeManager::Start("ko_KR");
        vn::init();
        Scenes::Load(scene);
        Run(seconds);
        canvas = Scenes::Find("/MasterCanvas");
    }
    void SignInWithANewAccount() {
        Tap("Title/Safe/LoginMenu/Google");
        Scenes::FindComponent<SystemPage>()->Close(0);
        Run(.1);
    }
    std::string Prompt() { return IsOpen("Title/Safe/Prompt") ? TextAt("Title/Safe/Prompt") : ""; }

    DataFolder folder{""};
    ScriptedServer server;
    std::string log;
};

const char* const touch = "시작하려면 화면을 터치하세요.";
}  // namespace

TEST_F(Title, WhatTheDeviceHasStoredDecidesHowItBegins) {
    const Stored account{{"_FBUser_UserId", "abc"}, {"_FBUser_ProviderId", "apple.com"}};
    // On a map, insert keeps a value that is already there, so this can add keys but not change
    // any.
    auto with = [](Stored stored, const Stored& more) {
        stored.insert(more.begin(), more.end());
        return stored;
    };
    const Stored player{{"__userId__", "1"}, {"__appLaunched__", "2"}};
    struct Case {
        const char* what;
        Stored stored;
        bool menu, badge;
    };
    // The menu appears when no player is stored, even if an account is. An account gives the badge
    // and its id only together with a player, and not while the sign-in is on trial.
    for (const Case& c : std::vector<Case>{
             {"nothing", {}, true, false},
             {"a guest", player, false, false},
             {"a linked player", with(player, account), false, true},
             {"an account out of a backup", account, true, false},
             {"a sign-in on trial", with(with(player, account), {{"__tempSignedIn__", "1"}}), false,
              false}}) {
        Launch("GameScene", 1, c.stored);
        EXPECT_EQ(IsOpen("Title/Safe/LoginMenu"), c.menu) << c.what;
        EXPECT_EQ(Prompt(), c.menu ? "" : touch) << c.what;
        EXPECT_EQ(IsOpen("Title/Safe/Account"), c.badge) << c.what;
        EXPECT_EQ(Preferences::GetString("__firebaseId__"), c.badge ? "abc" : "") << c.what;
    }
}

TEST_F(Title, TheBackKeyAgreesToNothing) {
    Launch("GameScene", 1, {}, false);
    // Escape must neither close the terms nor count as consent, so the stored answer stays 0.
    Press(Key::Escape);
    Run(.5);
    EXPECT_TRUE(IsOpen("Title/PopupRule/Frame"));
    EXPECT_EQ(Preferences::GetInt("__rule__"), 0);
}

TEST_F(Title, TheTermsLeaveTheStickInItsPlace) {
    Launch("GameScene", 1);
    // Kept as a copy, because the second launch replaces the scene it was read from.
    const Vec2 place = PadComponent::instance->padOut->rect->AnchoredPosition();
    Launch("GameScene", 1, {}, false);
    EXPECT_EQ(PadComponent::instance->padOut->rect->AnchoredPosition(), place);
}

TEST_F(Title, ARefusedSignInLeavesNobodySignedInAndNoSecretInTheLog) {
    Launch("GameScene", 1);
    server.Script("/checkFirebaseId", {Json::Parse(R"({"success":false,"failReason":"busy"})")});
    SignInWithANewAccount();
    EXPECT_EQ(Toast(), "busy");
    EXPECT_FALSE(Preferences::HasKey("__firebaseId__"));
    EXPECT_TRUE(Get<Button>("Title/Safe/LoginMenu/Google").interactable);

    const std::string id = server.Take().at(0).body["firebaseId"].AsText();
    log += ReadWholeFile(DataFolder::Path() / "events.log").value();
    // The log may name the account by the last 4 characters of its id, but the last 8 must not
    // appear. Each text searched for below needs at least 8 characters, as substr throws when the
    // subtraction wraps around.
    EXPECT_THAT(log, HasSubstr(id.substr(id.size() - 4)));
    for (const std::string& secret : {id, Preferences::GetString("__fcm_token__"), {"@localhost"}})
        EXPECT_THAT(log, Not(HasSubstr(secret.substr(secret.size() - 8))));
    using std::filesystem::perms;
    for (const auto& file : std::filesystem::directory_iterator(DataFolder::Path()))
        EXPECT_EQ(file.status().permissions() & (perms::group_all | perms::others_all), perms::none)
            << file.path();
}

TEST_F(Title, AFailedLoginCanBeTriedAgain) {
    Launch("GameScene", 1);
    Tap("Title/Safe/LoginMenu/Guest");
    server.Script("/newLogin", {Json::Parse(R"({"success":false,"failReason":"full"})")});
    Tap("Title/Start");
    Run(2);
    EXPECT_THAT(Toast(), HasSubstr("full"));
    EXPECT_THAT(Prompt(), HasSubstr("로그인에 실패"));
    // A tap while the refusal is still shown sends nothing, so the server has seen a single login.
    // After about 3.5 seconds in all, the usual prompt is back.
    Tap("Title/Start");
    EXPECT_EQ(server.TakePaths(), "/newLogin");
    Run(1.5);
    EXPECT_EQ(Prompt(), touch);

    // Not once the game has been stopped for good.
    server.Script("/newLogin", {Json::Parse(R"({"success":false,"failReason":"full"})")});
    Tap("Title/Start");
    Run(.2);
    // Once the game is stopped the refusal has to stay; 4 seconds would otherwise be enough for
    // the prompt to return.
    HttpNetworkManager::instance->StopGame(false, false);
    Run(4);
    EXPECT_THAT(Prompt(), HasSubstr("로그인에 실패"));
}

TEST_F(Title, AMaintenanceThatEndsAtOnceDoesNotDisturbTheNextLogin) {
    Launch("GameScene", 1);
    Tap("Title/Safe/LoginMenu/Guest");
    // The maintenance ends one second after the server's time, so it is already over when the
    // popup is cancelled.
    server.Script("/newLogin", {Json::Parse(R"({"success":false,"failReason":"maintenance",
        "message":{"title_kr":"x","title_en":"x","url_kr":"","url_en":"",
        "serverTime":"2026-01-05T15:00:00+09:00","toDate":"2026-01-05T15:00:01+09:00"}})")});
    Tap("Title/Start");
    Run(1.2);
    Tap("Network/PopupServerInfo/Board/ButtonCancel");
    Run(.6);
    server.Script("/newLogin", {Json::Parse(R"({"success":false,"failReason":"full"})")});
    Tap("Title/Start");
    // Now about 3.4 seconds have passed since the first start and 1.6 since the second, so a timer
    // left over from the first would have replaced the text. The next 1.6 take the second past its
    // own three seconds.
    Run(1.6);
    // Three seconds after the first refusal, the second one is still to be read.
    EXPECT_THAT(Prompt(), HasSubstr("로그인에 실패"));
    Run(1.6);
    EXPECT_EQ(Prompt(), touch);
}

TEST_F(Title, TheIntroWaitsBehindTheQuestionWhetherToQuit) {
    Launch("GameScene", 1);
    User::instance->eventIntro();
    Run(2);
    Press(Key::Escape);
    Run(.5);
    ASSERT_TRUE(IsOpen("PopupTerminate"));
    // Neither key may reach the intro while the question is open. After the cancel, one Space is
    // enough to end it.
    Press(Key::Space);
    Press(Key::Return);
    Run(.5);
    EXPECT_TRUE(IntroUI::Instance->showingAni);
    Tap("PopupTerminate/Board/ButtonCancel");
    Run(.5);
    Press(Key::Space);
    EXPECT_FALSE(IntroUI::Instance->showingAni);
}

TEST_F(Title, AServerThatIsDownIsNamedAndWaitedFor) {
    Launch("GameScene", 1);
    server.Close();
    SignInWithANewAccount();
    Run(11);
    EXPECT_TRUE(IsOpen("Network/Waiting"));
    // The request made during the outage is not lost: it goes through once the server is back,
    // without another tap.
    server.Open();
    Run(11);
    EXPECT_FALSE(IsOpen("Network/Waiting"));
    EXPECT_EQ(Prompt(), touch);

    server.Close();
    Tap("Title/Start");
    Run(11);
    EXPECT_TRUE(IsOpen("Network/Waiting"));
    // Empties the list of requests, so the paths below come from the second outage alone.
    server.Take();
    server.Script("/newLogin", {Json::Parse(R"({"success":false})")});
    server.Open();
    Run(11);
    EXPECT_EQ(server.TakePaths(), "/checkFirebaseId /newLogin");
    // The errors logged during the outages are expected, so the baseline moves up to include them.
    errorsBefore = Log::ErrorCount();
}

TEST_F(Title, WhoComesWhileTheServerIsAwaySeesThatAndGoesOnWhenItAnswers) {
    // The file has to be in the data folder before ServerStart::Open runs.
    std::ofstream(DataFolder::Path() / "wire.key") << "MDEyMzQ1Njc4OWFiY2RlZg==\nfedcba9876543210";
    Options options;
    options.server = server.Url();
    auto comeAndWait = [&](ScriptedServer::Answer answer) {
        server.Close();
        server.Script("/getServerIdentity", std::move(answer));
        Loop::Restart();
        ServerStart::Open(options);
        vn::init();
        Scenes::Load("LoadingScene");
        Run(4);
        canvas = Scenes::Find("/Canvas");
        EXPECT_TRUE(IsOpen("Waiting"));
        EXPECT_FALSE(IsOpen("Loading"));
        EXPECT_THAT(TextAt("Waiting/Server"), HasSubstr(server.Url()));
        server.Open();
        // Run advances simulated time, while the connection needs real time, so each turn also
        // sleeps 10 milliseconds. The wait ends with the first request or after 300 turns, which
        // is 30 simulated seconds and at least 3 real ones.
        for (int i = 0; i < 300 && server.TakePaths().empty(); ++i) {
            Run(.1);
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        }
        Run(3);
    };
    comeAndWait({Json::Parse(R"({"success":true,"identity":"7"})")});
    EXPECT_EQ(Scenes::Active().name, "GameScene");
    EXPECT_EQ(Preferences::GetString("__server__"), "7");

    // A reply that cannot be read must not lead into the game but to a page that names the key
    // file.
    comeAndWait({.reply = {}, .raw = "enciphered otherwise"});
    ASSERT_TRUE(Scenes::FindComponent<SystemPage>());
    EXPECT_THAT(Scenes::FindComponent<SystemPage>()->textBody->text, HasSubstr("wire.key"));
    errorsBefore = Log::ErrorCount();
}

TEST_F(Title, ATableThatCannotBeReadIsNamedAndTheOnlyWayIsOut) {
    const std::filesystem::path tables = DataFolder::Path() / "tables";
    // The data folder goes first among the roots, so a table written there takes the place of the
    // regular one.
    Resources::Roots().insert(Resources::Roots().begin(), DataFolder::Path());
    for (auto [scene, table, content] :
         {std::tuple{"LoadingScene", "Chapter", "uniqueId,chapter\nx,many\n"},
          {"GameScene", "Quest", ""}}) {
        // Clears the previous round's table, so that just one is damaged at a time. The quitting
        // flag is reset below for the same reason: closing the page has set it.
        remove_all(tables);
        create_directories(tables);
        std::ofstream(tables / (std::string(table) + ".csv")) << content;
        AppEvents::quitting = false;
        Launch(scene, 4);
        EXPECT_EQ(Scenes::Active().name, scene);
        EXPECT_FALSE(Initializer::Instance && Initializer::Instance->loadResult);
        SystemPage* page = Scenes::FindComponent<SystemPage>();
        if (!page) {
            // Records the failure and goes on. An ASSERT would leave the test before the erase
            // below, and the folder would stay among the roots for later tests.
            ADD_FAILURE() << table;
            continue;
        }
        EXPECT_THAT(page->textBody->text, HasSubstr(table));
        page->Close(0);
        EXPECT_TRUE(AppEvents::quitting);
    }
    Resources::Roots().erase(Resources::Roots().begin());
    errorsBefore = Log::ErrorCount();
}
