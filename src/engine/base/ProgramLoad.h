#pragma once

#include <functional>

// Static state (caches, tables, events; a Ref empties itself) is emptied here, once before the
// first scene of a run. A class registers its reset beside the state:
//
//     static const AtProgramLoad reset(100, [] { cache.clear(); });
//
// Lower numbers run first.
class AtProgramLoad {
public:
    AtProgramLoad(int order, std::function<void()> reset);

    // Brings the process back to its first moment; tests call it between runs.
    static void RunAll();
};
