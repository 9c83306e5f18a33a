#pragma once

// The date of a simulated run begins at the same moment everywhere and follows the real clock. A
// played session may move it on, and the next run on the same data folder goes on from there.
struct SimulatedDate {
    inline static double skipped = 0;  // seconds that passed without being played

    static void Restore();
    static void Keep();
};
