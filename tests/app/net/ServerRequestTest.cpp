/*
 * Sends requests to the scripted server and checks which callbacks of a ServerRequest run, in
 * which order, and what the player is told. Each test queues an answer for "/ask", sends the
 * request and runs the game until no request is waiting. The answers cover success, refusal, a
 * callback that throws and a maintenance.
 */
#include "ui/framework/ServerRequest.h"

#include <gmock/gmock.h>

#include "app/net/NetworkGround.h"
#include "data/text/LocalizeManager.h"
#include "engine/text/Format.h"
#include "player/Pledge.h"
#include "ui/framework/AlertUI.h"

namespace {
class ServerRequests : public NetworkGround {
protected:
    ServerRequests() { ServerLink::lockStep = false; }

    static bool IsAnswered() { return Network().WaitingRequests() == 0; }
};
}  // namespace

// With the gems that are to spare: while the server thinks, the price is held back.
TEST_F(ServerRequests, NothingIsGrantedAfterARefusalAndAClosedScreenIsLeftAlone) {
    const std::string success = R"({"success": true})", refusal = R"({"success": false})";
    // Each word is a callback and the gems to spare as it ran. Of 230 gems 200 are pledged, which
    // leaves 30 until the answer is in. With the screen gone only settle still runs, and only
    // after a success.
    for (auto [reply, isOpen, expected] :
         {std::tuple{success, true, "off:30 settle:230 on:230 show:230 "},
          {success, false, "off:30 settle:230 "},
          {refusal, true, "off:30 on:230 refused:230 "},
          {refusal, false, "off:30 "}}) {
        Record().dia = 230;
        Record().cashDia = 0;
        std::string done;
        auto note = [&done](const char* what) {
            done += Format("{0}:{1} ", what, Pledge::Spare("allDia"));
        };
        server.Script("/ask", {.reply = Json::Parse(reply), .late = true});
        SceneObject& screen = SceneObject::Create("Screen");
        ServerRequest{.action = "/ask",
                      .pledge = Pledge::Take("allDia", 200),
                      .allow = [&](bool value) { note(value ? "on" : "off"); },
                      .settle = [&](const Json&) { note("settle"); },
                      .show = [&](const Json&) { note("show"); },
                      .refused = [&](const Json&) { note("refused"); }}
            .Send(&screen);
        // The answer is still held back here, so it arrives when the screen no longer exists.
        if (!isOpen)
            screen.Destroy();
        Run(.1);
        server.Release();
        EXPECT_TRUE(RunUntil(IsAnswered));
        EXPECT_EQ(done, expected);
        // A refusal on a closed screen calls nothing that could note the gems, so their return is
        // checked here.
        EXPECT_EQ(Pledge::Spare("allDia"), 230);
    }
}

TEST_F(ServerRequests, TheLogKeepsItsWordsWhateverThePlayerSpeaks) {
    LocalizeManager::ChangeLanguage(LocalizeManager::Type::EN);
    // The server answers with success. It is the exception out of show that leads to the failure
    // text and the log.
    auto fail = [](const Json&) { throw std::runtime_error("oops"); };
    for (auto [failed, logged] :
         {std::pair{ServerRequest::OnError(), "ask 실패.(연결이 원활하지 않습니다.): oops"},
          {ServerRequest::Tells("구입 실패."), "구입 실패.(연결이 원활하지 않습니다.): oops"}}) {
        server.Script("/ask", {Json::Parse(R"({"success": true})")});
        ServerRequest{.action = "/ask", .show = fail, .failed = failed}.Send();
        EXPECT_TRUE(RunUntil(IsAnswered));
        EXPECT_THAT(TakeError(), testing::HasSubstr(logged));
    }
    EXPECT_THAT(Toast(), testing::Not(testing::HasSubstr("실패")));
    // The language outlives the test, so it is set back for those that follow.
    LocalizeManager::ChangeLanguage(LocalizeManager::Type::KO);
}

TEST_F(ServerRequests, AMaintenanceIsToldByItsNoticeAlone) {
    server.Script("/ask", {Json::Parse(R"({"success": false, "failReason": "maintenance",
        "message": {"title_kr": "점검", "serverTime": "2026-01-05T00:00:00Z", "toDate": "2026-01-06T00:00:00Z"}})")});
    ServerRequest{.action = "/ask"}.Send();
    EXPECT_TRUE(RunUntil(IsAnswered));
    EXPECT_TRUE(IsOpen("Network/PopupServerInfo/Board"));
    EXPECT_FALSE(AlertUI::instance->imageAlert->object->ActiveSelf()) << Toast();
}
