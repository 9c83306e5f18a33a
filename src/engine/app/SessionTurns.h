#pragma once

#include <cstddef>
#include <optional>

// Lets the games of a session with several players run frame by frame in turn, so that their clocks
// stay together and the run repeats however busy the machine is. The games stand in a ring of
// pipes: the turn arrives on file descriptor 3 and goes on through 4, and carries the number of the
// step that is next.
class SessionTurns {
public:
    explicit SessionTurns(bool begins);  // throws std::runtime_error without the pipes

    // Passes the turn on and waits until it is back. Nothing when another game has broken off.
    std::optional<size_t> Await(size_t step);
    void Pass(size_t step);

private:
    bool begins, hasTurn = false;
};
