#pragma once

#include <span>
#include <string>

#include "data/DataTables.h"
#include "engine/loop/Routine.h"

// Loads the tables over several frames, for whoever starts the game. A table that fails is named to
// the player, who can then only quit: the routine never ends.
class TableLoading {
public:
    // The batches have been loaded in this run.
    static inline bool loadTask1Completed = false, loadTask2Completed = false;
    static bool IsComplete() { return loadTask1Completed && loadTask2Completed; }
    // Why the game's own server did not start, if so: the loading then ends in the same way.
    static inline std::string serverFailure;

    float task1Percent = 0, task2Percent = 0;

    Routine LoadFirstBatch();
    Routine LoadSecondBatch();

    // Tells the player what keeps the game from starting, and offers to quit.
    static void ShowObstacle(const std::string& text, const std::string& reason);

private:
    static Routine Load(std::span<const DataTables::Table> batch, float* percent);
};
