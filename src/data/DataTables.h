#pragma once

#include <span>

// The tables that the game loads at its start, in two batches. A loading screen runs them one after
// another and shows how many are done; an error names the cell that caused it.
class DataTables {
public:
    struct Table {
        const char* name;
        // Empties the containers; none for the levels, which outlive a change of language.
        void (*staticInit)();
        bool (*load)();           // false when the table has no rows
        bool mayBeEmpty = false;  // the game runs on without it
    };
    // Levels, heroes, upgrades, the shop, summon rates, quests, the guide, exchanges, skills.
    static std::span<const Table> FirstBatch();
    // Equipment, monsters and stages, which need one another in this order, and the mission pass.
    static std::span<const Table> SecondBatch();
    // Boxes, behind the progress display.
    static std::span<const Table> Extras();

    // Before the first load, and again before the tables are loaded in another language.
    static void StaticInit();
    // All of it at once, for whoever shows no progress.
    static void LoadAll();
    static bool AreLoaded();
};
