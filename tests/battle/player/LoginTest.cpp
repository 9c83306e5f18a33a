/*
 * Checks the login from the first request to the start of play. LogIn sends the requests, answers
 * them with a reply built by Reply and returns the body that the client sent, while the events
 * raised on the way are collected by name in heard. The device's Preferences carry the account
 * from one login to the next, so several tests log in more than once and look at what the second
 * request says. A login has to end in one clear way, and a failed one must leave no part of a
 * record behind.
 */
#include <gmock/gmock.h>

#include "engine/base/Log.h"
#include "engine/loop/Loop.h"
#include "engine/res/Preferences.h"
#include "grounds/PlayerGround.h"
#include "player/AccountPort.h"
#include "player/AttributeContainer.h"
#include "player/RemoteConfig.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {
class Login : public PlayerGround {
protected:
    void SetUp() override {
        PlayerGround::SetUp();
        // Opens the scene without a record, so that the login has to bring it.
        Open(nullptr);
        auto note = [this](Event<>& event, const char* name) {
            // The name is copied into the listener because it outlives the call of note.
            event.Add(&Me(), [=, this] { heard.push_back(name); });
        };
        note(Me().eventStartGameFailed, "failed");
        note(Me().eventRemovedAccountAtLogin, "removed");
        note(Me().eventLoadSuccess, "loaded");
        note(Me().eventIntro, "intro");
        note(Me().eventStartGame, "started");
        StageView::eventToast.Add(&Me(),
                                  [this](const auto& toast) { toasts.push_back(toast.text); });
    }

    // A login's reply with these fields of the record and of the reply itself replaced.
    static std::string Reply(std::string_view recordFields = "{}", std::string_view fields = "{}") {
        Json reply = Json::Parse(R"({"success": true, "serverId": "kr",
            "serverTime": "2026-01-05T03:00:00Z", "userInfo": {
            "userIdx": 1001, "userId": "id", "loginKey": "key", "guideQuestIdx": 8,
            "savedCombatDateTime": "2026-01-05T12:00:00+09:00",
            "myCharacters": [{"characterIdx": 1, "uniqueId": "ArcherR"}],
            "equipments": [{"uniqueId": "sword3", "characterIdx": 1, "count": 1, "level": 4}],
            "chatBlocks": [{"userNickName": "Loud", "blockUserIdx": 7}]}})");
        Json record = Json::Parse(recordFields), more = Json::Parse(fields);
        for (const Json::Field& field : record.GetFields())
            reply.Find("userInfo")->Set(field.name, field.value);
        for (const Json::Field& field : more.GetFields())
            reply.Set(field.name, field.value);
        return reply.Text();
    }
    Json LogIn(const std::string& reply) {
        heard.clear();
        // Must come before LoadGame, since the next step looks at the first request in the list
        // and would otherwise find one from an earlier login.
        requests.clear();
        Me().LoadGame();
        // The client does not ask for the sign-in every time, so this step is answered only when
        // it was sent.
        if (Asked().front() == "/getFirebaseUser")
            Answer("/getFirebaseUser");
        Json body = Answer("/newLogin", reply);
        // The end of a login is not announced at once with the reply; this gives it the frames it
        // needs.
        Loop::Run(0.6);
        return body;
    }

    std::vector<std::string> heard;
};
}  // namespace

TEST_F(Login, ANewDeviceGetsAnAccountAndComesBackToIt) {
    // The consent was given before there was an account. It travels with the first login and is
    // then deleted from the device. A consent that was never given is left out of the body and not
    // sent as a refusal.
    Preferences::SetInt("__adPushAgree__", 1);
    Preferences::SetString("__adPushAgreeTime__", "noon");
    Json body = LogIn(Reply(R"({"guideQuestIdx": 0})", R"({"first": true})"));
    EXPECT_EQ(body["userId"], Json(""));
    EXPECT_EQ(body["loginType"], Json("GuestId"));
    EXPECT_EQ(body["adPushAgreeTime"], Json("noon"));
    EXPECT_FALSE(body.Has("gdprAgree"));
    EXPECT_FALSE(Preferences::HasKey("__adPushAgree__")) << "the server has it now";
    EXPECT_THAT(heard, ElementsAre("loaded", "intro"));
    EXPECT_EQ(Player().currentChapterNum, 10100);
    EXPECT_EQ(Player().chatBlockUsers.at(7), "Loud");
    // 03:00 in UTC is noon on the server's clock.
    EXPECT_EQ(Me().modServerTime.Hour(), 12);

    Me().LoadGame();
    // The second login shows that id and key from the first reply were kept on the device.
    EXPECT_EQ(Answer("/getFirebaseUser")["loginKey"], Json("key"));
    body = Answer("/newLogin", Reply());
    EXPECT_EQ(body["userId"], Json("id"));
    EXPECT_EQ(body["loginKey"], Json("key"));
}

// An old copy of the server's database begins anew with the player, and the newer one comes back.
TEST_F(Login, AnAccountThatTheServerHasLostIsAskedForAgain) {
    Preferences::SetString("__userId__", "lost");
    Preferences::SetString("__loginKey__", "old");
    // The server does not know the account and opens a new one, "id". The device takes it over but
    // remembers "lost" among its former accounts.
    LogIn(Reply("{}", R"({"first": true})"));
    EXPECT_EQ(Preferences::GetString("__userId__"), "id");
    // The body goes out before the reply is read, so it still belongs to "id" and names "lost" as
    // former. The reply then gives "lost" back, and in the next login the two have changed places.
    Json body = LogIn(Reply(R"({"userId": "lost", "loginKey": "old"})"));
    EXPECT_EQ(body["formerAccounts"], Json::Parse(R"([{"userId": "lost", "loginKey": "old"}])"));
    body = LogIn(Reply(R"({"userId": "lost", "loginKey": "old"})"));
    EXPECT_EQ(body["loginKey"], Json("old"));
    EXPECT_EQ(body["formerAccounts"][size_t(0)]["userId"], Json("id"));
}

TEST_F(Login, ASignInNamesItsAccountWhateverTheDeviceHolds) {
    Preferences::SetString("__userId__", "guest");
    Preferences::SetString("__loginKey__", "old");
    Preferences::SetString("__firebaseId__", "linked");
    bool signedOut = false;
    AccountPort::signOut = [&] { signedOut = true; };
    // The device holds a guest and a sign-in. The sign-in is looked up first, and the account
    // found there goes into the login in place of the guest's.
    Me().LoadGame();
    Answer("/checkFirebaseId",
           R"({"success": true, "accountExist": true, "userId": "main", "loginKey": "new"})");
    Json body = Answer("/newLogin", Reply());
    EXPECT_EQ(body["userId"], Json("main"));
    EXPECT_EQ(body["loginKey"], Json("new"));
    EXPECT_EQ(body["firebaseId"], Json("linked"));
    // The record in the reply names no sign-in, so the client drops its own. This happens only
    // once the login has been worked through.
    Loop::Run(0.6);
    EXPECT_TRUE(signedOut) << "the record is linked to no sign-in";
}

TEST_F(Login, EachAnswerEndsInItsOwnWay) {
    struct Case {
        std::string reply;
        std::vector<std::string> heard;
        int errors = 0;
    };
    // A refusal for maintenance fails without a toast, while another reason is shown to the
    // player. Broken replies also log one error each. The list with "Nobody" puts a valid hero
    // first, so the login fails when part of the record has already been built. The good reply
    // comes last and shows that play can still start after all those failures.
    for (const Case& c : std::vector<Case>{
             {R"({"success": false, "failReason": "maintenance"})", {"failed"}},
             {R"({"success": false, "failReason": "No."})", {"failed"}},
             {Reply(R"({"removeAccountState": 1, "guideQuestIdx": 0})"), {"removed"}},
             {Reply("{}", R"({"serverTime": null})"), {"failed"}, 1},
             {Reply(R"({"myCharacters": [{"uniqueId": "ArcherR"}, {"uniqueId": "Nobody"}]})"),
              {"failed"},
              1},
             {Reply(R"({"equipments": [null]})"), {"failed"}, 1},
             {Reply(), {"loaded", "started"}}}) {
        LogIn(c.reply);
        EXPECT_EQ(heard, c.heard) << c.reply;
        // The log's count runs on through the cases, so the expected total grows with each one.
        EXPECT_EQ(Log::ErrorCount(), errorsBefore += c.errors) << c.reply;
        // The last event decides, so no case may have an empty list.
        EXPECT_EQ(Me().started, c.heard.back() == "started");
        if (c.errors > 0)
            EXPECT_TRUE(!User::staticUserInfo && Me().attrList.empty()) << "half a record is left";
    }
    EXPECT_THAT(toasts, ElementsAre("No."));
    EXPECT_TRUE(saved.contains("calledTitleKey")) << "every start of play saves";
}

TEST_F(Login, WhoHasAnAccountStartsNoneOnTheTestServer) {
    Preferences::SetString("__userId__", "mine");
    std::string notice;
    RequestPort::isTestServer = [] { return true; };
    RequestPort::setServerInfo = [&](const std::string& text) { notice = text; };
    // The test server answers with a new account although the device has one. The client must stop
    // before storing the id from the reply, and tells the player instead.
    LogIn(Reply("{}", R"({"first": true})"));
    EXPECT_THAT(heard, IsEmpty());
    EXPECT_NE(notice, "");
    EXPECT_EQ(Preferences::GetString("__userId__"), "mine");
}

TEST_F(Login, ASecondOneInTheSameSceneCountsNothingTwice) {
    const char* beforeTheIntro = R"({"guideQuestIdx": 0})";
    LogIn(Reply(beforeTheIntro));
    // Heroes and their bonuses are built by the login. If the second one added to the first, this
    // sum would grow.
    double power = Me().GetCharacterPowers().all;
    LogIn(Reply(beforeTheIntro));
    EXPECT_EQ(Me().GetCharacterPowers().all, power);
    // Equal values are not enough here: hero and sword must point into the new record, because the
    // old one has been replaced.
    EXPECT_EQ(Hero("ArcherR").curUserInfo, Me().userInfo);
    EXPECT_EQ(Hero("ArcherR").equippedEquipments[0], Player().equipments[0]);

    LogIn(Reply(R"({"guideQuestIdx": 0, "equipments": [],
                    "myCharacters": [{"characterIdx": 1, "uniqueId": "MageR"}]})"));
    EXPECT_FALSE(Me().GetAttrByUniqueId("ArcherR")) << "a hero of the account before";
}

TEST_F(Login, RemoteSettingsStayUnlessTheServerSendsSome) {
    LogIn(Reply("{}", R"({"remoteConfig": {"fpsHigh": 90, "useErrorLog": true}})"));
    // A reply without remoteConfig keeps 90 from the login before. An empty object is different:
    // it counts as sent, and fields it does not name return to their defaults.
    LogIn(Reply());
    EXPECT_EQ(RemoteConfig::current.fpsHigh, 90);
    LogIn(Reply("{}", R"({"remoteConfig": {}})"));
    EXPECT_EQ(RemoteConfig::current.fpsHigh, 120);
    EXPECT_FALSE(RemoteConfig::current.useErrorLog);
}
