/*
 * Collects reset functions while static objects are built and runs them later by rising order.
 */
#include "engine/base/ProgramLoad.h"

#include <algorithm>
#include <vector>

namespace {
struct Entry {
    int order;
    std::function<void()> reset;
};
// Built on first use, so it exists whichever file registers first.
std::vector<Entry>& Entries() {
    static std::vector<Entry> entries;
    return entries;
}
}  // namespace

AtProgramLoad::AtProgramLoad(int order, std::function<void()> reset) {
    Entries().push_back({order, std::move(reset)});
}

void AtProgramLoad::RunAll() {
    // Stable, so equal orders keep their order of registration.
    std::stable_sort(Entries().begin(), Entries().end(),
                     [](const Entry& a, const Entry& b) { return a.order < b.order; });
    for (const Entry& entry : Entries())
        entry.reset();
}
