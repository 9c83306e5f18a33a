/*
 * Takes the turn from one pipe and hands it to the next, with hasTurn making sure that it is
 * passed on only once.
 */
#include "engine/app/SessionTurns.h"

#include <fcntl.h>
#include <unistd.h>

#include <stdexcept>
#include <utility>

namespace {
constexpr int arriving = 3, leaving = 4;
}

SessionTurns::SessionTurns(bool begins) : begins(begins) {
    // Fails if a pipe isn't open, and keeps child processes from inheriting the ends.
    if (fcntl(arriving, F_SETFD, FD_CLOEXEC) != 0 || fcntl(leaving, F_SETFD, FD_CLOEXEC) != 0)
        throw std::runtime_error("a session with several players is started by tests/played/play");
}

std::optional<size_t> SessionTurns::Await(size_t step) {
    Pass(step);
    // The beginning game takes its first turn without reading.
    hasTurn = std::exchange(begins, false) ||
              TEMP_FAILURE_RETRY(read(arriving, &step, sizeof step)) == sizeof step;
    return hasTurn ? std::optional(step) : std::nullopt;
}

void SessionTurns::Pass(size_t step) {
    if (std::exchange(hasTurn, false) && write(leaving, &step, sizeof step) != sizeof step)
        throw std::runtime_error("the turn can't be passed on");
}
