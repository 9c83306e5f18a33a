/*
 * Plays the stage with its save and request ports redirected into the members of the test. SetUp
 * has to hook the ports before Play opens the stage, or the first requests would miss the queue.
 * From then on the game's requests wait in `requests` until Answer replies to them, while Later
 * moves the date.
 */
#include "grounds/PlayerGround.h"

#include <algorithm>

#include "engine/loop/Loop.h"
#include "engine/loop/SimulatedDate.h"
#include "engine/scene/SceneObject.h"

void PlayerGround::SetUp() {
    StageGround::SetUp();
    Clock::simulated = true;
    auto saveNumber = [this](const std::string& key, int64_t value) {
        saved[key] = std::to_string(value);
    };
    SavePort::setInt = saveNumber;
    SavePort::setLong = saveNumber;
    SavePort::setString = [this](const auto& key, const auto& text) { saved[key] = text; };
    // A fixed word instead of the time, so a test can compare it whatever the moment of saving.
    SavePort::setDateTime = [this](const std::string& key) { saved[key] = "stamped"; };
    SavePort::log = [this](const UserLogRow& row) { log.push_back(row); };
    RequestPort::send = [this](RequestPort::Request request) { requests.push_back(request); };
}

void PlayerGround::TearDown() {
    StageGround::TearDown();
    Clock::simulated = false;
    SimulatedDate::skipped = 0;
}

std::shared_ptr<UserInfo> PlayerGround::TodaysRecord() {
    auto record = NewRecord();
    record->lastAttendanceDate = record->lastAttendanceClientDate = record->savedCombatDateTime =
        record->adventureRewardTime = DateTimeOffset::Now();
    return record;
}

void PlayerGround::Play(std::shared_ptr<UserInfo> record) {
    Open(std::move(record));
    Clock::Pause("no fight");
    StageView::eventToast.Add(&Me(), [this](const auto& toast) { toasts.push_back(toast.text); });
    Answer("/checkEventAndNotice");
    // Comes last, since both the opening and the answer above may save something.
    saved.clear();
}

std::vector<std::string> PlayerGround::Asked() const {
    std::vector<std::string> actions;
    for (const RequestPort::Request& request : requests)
        actions.push_back(request.action);
    return actions;
}

Json PlayerGround::Answer(const std::string& action, std::string_view reply) {
    auto found = std::ranges::find(requests, action, &RequestPort::Request::action);
    if (found == requests.end())
        throw std::runtime_error("nobody asked for " + action);
    RequestPort::Request request = *found;
    // Copied and taken out before the reply runs: the handler may send a new request, and that
    // push into the deque would invalidate `found`.
    requests.erase(found);
    request.onReply(Json::Parse(reply));
    return request.body;
}

void PlayerGround::Later(double seconds) {
    // Later(3600) moves the date by an hour, yet the loop runs for only a tenth of a second.
    SimulatedDate::skipped += seconds;
    Loop::Run(0.1);
}
