// In real time, with the game's own server: from the login to the first monster, and what the
// longest frame takes while that server does not answer.

#include <unistd.h>

#include <algorithm>
#include <csignal>
#include <cstdio>
#include <fstream>
#include <thread>

#include "app/BattleStart.h"
#include "battle/stage/StageSystem.h"
#include "engine/app/Options.h"
#include "engine/loop/Loop.h"
#include "engine/res/DataFolder.h"
#include "net/HttpNetworkManager.h"
#include "net/ServerLink.h"
#include "player/User.h"

namespace {
using Time = ServerLink::Time;

double Since(Time::time_point start) {
    return std::chrono::duration<double>(Time::now() - start).count();
}

// Sixty frames a second until it is so. Answers the longest of them in milliseconds.
double RunUntil(const std::function<bool()>& done) {
    // Only the work of a frame counts here. The sleep is left out because the clock is read again
    // after it.
    double longest = 0;
    for (auto last = Time::now(); !done();) {
        // Counts from the start of the last frame, not from its end. After a frame longer than
        // 16.7 ms the moment has passed, so the next one follows at once.
        std::this_thread::sleep_until(last + std::chrono::microseconds(16'667));
        double passed = Since(last);
        last = Time::now();
        // Hands over the time that really passed, so the game keeps pace with the server even when
        // frames come late.
        Loop::Frame(passed);
        longest = std::max(longest, Since(last) * 1e3);
    }
    return longest;
}

// Changes the player's data in every tenth frame, which at sixty frames a second makes six times a
// second. The work sits in the condition because RunUntil asks it once before each frame.
double SaveOften(double seconds) {
    auto start = Time::now();
    return RunUntil([&] {
        if (Clock::Frame() % 10 == 0)
            User::instance->AddInt("dia", 1);
        return Since(start) > seconds;
    });
}
}  // namespace

int main(int count, char** words) {
    DataFolder folder({});
    Options options;
    options.data = DataFolder::Path();
    Loop::Restart();
    auto start = Time::now();
    BattleStart::LogIn(options, count > 1 ? words[1] : "tutorial-done");
    // Has to come first: the waits below read the user's fields and need the instance to exist.
    RunUntil([] { return User::instance != nullptr; });
    std::printf("server, tables and scene:       %6.0f ms\n", Since(start) * 1e3);
    // The next three figures all count from here, so each includes the one before it.
    start = Time::now();
    RunUntil([] { return User::instance->started; });
    std::printf("login to the start of play:     %6.0f ms\n", Since(start) * 1e3);
    RunUntil([] { return StageSystem::instance->currentTeamMemberCount[0] > 0; });
    std::printf("login to heroes on the field:   %6.0f ms\n", Since(start) * 1e3);
    RunUntil([] { return StageSystem::instance->currentTeamMemberCount[1] > 0; });
    std::printf("login to the first monster:     %6.0f ms\n", Since(start) * 1e3);

    std::printf("longest frame, six saves a second: %.2f ms\n", SaveOften(3));
    pid_t server = 0;
    // Linux lists the children of the main thread here, parted by spaces, and the first is taken
    // as the server. If nothing can be read, the number stays 0 and the run ends with 1, before
    // any signal is sent.
    std::ifstream("/proc/self/task/" + std::to_string(getpid()) + "/children") >> server;
    if (server <= 0)
        return 1;
    // Stops the process but leaves its connections open, so requests get no answer and no error
    // either.
    kill(server, SIGSTOP);
    std::printf("longest frame, server stalled:     %.2f ms\n", SaveOften(5));
    // Ends a stopped process too, so it need not be continued first.
    kill(server, SIGKILL);
    // Runs until no request is waiting any more, so the frames that deal with the broken
    // connections are among those measured.
    std::printf("longest frame, server killed:      %.2f ms\n",
                RunUntil([] { return HttpNetworkManager::instance->WaitingRequests() == 0; }));
    Loop::Restart();
}
