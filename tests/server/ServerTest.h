#pragma once

#include <gmock/gmock.h>

#include "server/ServerGround.h"

inline void PrintTo(const Json& json, std::ostream* out) { *out << json.Text(); }

namespace server {

// A fresh server with one player, Ann.
class ServerTest : public testing::Test, public ServerGround {
protected:
    static Json J(std::string_view text) { return Json::Parse(text); }
    static std::string Outcome(const Json& reply) {
        return reply["success"].AsBool() ? "ok" : reply["failReason"].AsText();
    }
    // The reply, which must be a success.
    Json Do(const Guest& guest, std::string_view path, const Json& body = Json::Object()) {
        Json reply = Ask(guest, path, body);
        EXPECT_EQ(Outcome(reply), "ok") << path << ' ' << body.Text();
        return reply;
    }
    Json Save(const Guest& guest, std::string_view keys) {
        return Do(guest, "/saveGameData", J(keys));
    }
    // As the game does it: asks, resets its own day, and reports that.
    Json Attend(const Guest& guest) {
        Json reply = Do(guest, "/checkAttendance");
        Save(guest, R"({"dateTime_lastAttendanceClientDate": 1})");
        return reply;
    }
    static std::vector<std::string> Take(FakePeer& peer) { return std::exchange(peer.frames, {}); }

    Guest ann = NewGuest();
};

}  // namespace server
