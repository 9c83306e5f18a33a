#pragma once

#include <deque>
#include <map>

#include "grounds/StageGround.h"
#include "player/RequestPort.h"

// The stage with the player's ports in the test's hands: what is saved, logged and asked is kept,
// and the test answers in the server's place.
class PlayerGround : public StageGround {
protected:
    void SetUp() override;
    void TearDown() override;

    // Just past the tutorial, and with today's attendance behind it.
    static std::shared_ptr<UserInfo> TodaysRecord();
    // Opens the stage and forgets what the start of play has saved and asked.
    void Play(std::shared_ptr<UserInfo> record = TodaysRecord());
    User& Me() { return *User::instance; }
    AttributeContainer& Hero(const std::string& id) { return *Me().GetAttrByUniqueId(id); }

    std::vector<std::string> Asked() const;  // the actions that wait for an answer
    // Answers the oldest request for that action; returns its body.
    Json Answer(const std::string& action, std::string_view reply = R"({"success": true})");
    void Later(double seconds);  // the date jumps, and a moment passes

    std::map<std::string, std::string> saved;
    std::vector<UserLogRow> log;
    std::deque<RequestPort::Request> requests;
    std::vector<std::string> toasts;
};
