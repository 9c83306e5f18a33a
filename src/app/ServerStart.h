#pragma once

#include <string>

#include "engine/loop/Routine.h"

struct Options;

// Gives a run its server: the one that --server names, or else one of its own on the data folder.
class ServerStart {
public:
    // In a folder without players, the first account starts from `record`, a file below "records".
    // Fails with one line that says what is wrong.
    static void Open(const Options& options, const std::string& record = {});

    // Who plays on somebody else's server sees the game at once, and the loading scene waits until
    // that server answers. Its address; empty when nothing is waited for.
    static const std::string& Awaited();
    static Routine Await();
};
