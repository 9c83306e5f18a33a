#pragma once

// The date of a simulated run begins at the same moment everywhere and follows the real clock. A
// played session may move it on, and the next run on the same data folder goes on from there.
struct SimulatedDate {
    inline static double skipped = 0;  // seconds that passed without being played

    inline static bool isPutBack = false;  // a clock that ran ahead was corrected in this run

    // The machine sleeps for so many seconds before the next frame, which sees the whole gap.
    inline static double slept = 0;

    static void Restore();
    static void Keep();
};
