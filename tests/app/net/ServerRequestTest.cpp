#include "ui/framework/ServerRequest.h"

#include "app/net/NetworkGround.h"
#include "engine/text/Format.h"
#include "player/Pledge.h"

namespace {
class ServerRequests : public NetworkGround {};
}  // namespace

// With the gems that are to spare: while the server thinks, the price is held back.
TEST_F(ServerRequests, NothingIsGrantedAfterARefusalAndAClosedScreenIsLeftAlone) {
    const std::string success = R"({"success": true})", refusal = R"({"success": false})";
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
        if (!isOpen)
            screen.Destroy();
        Run(.1);
        server.Release();
        EXPECT_TRUE(RunUntil([] { return Network().WaitingRequests() == 0; }));
        EXPECT_EQ(done, expected);
        EXPECT_EQ(Pledge::Spare("allDia"), 230);
    }
}
