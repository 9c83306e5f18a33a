/*
 * Keeps each cover in the shared list while it is enabled, and drops dead entries whenever one
 * leaves.
 */
#include "presentation/numbers/NumberCover.h"

REGISTER_COMPONENT(NumberCover)

void NumberCover::OnEnabled() { shown.push_back(this); }

void NumberCover::OnDisabled() {
    std::erase_if(shown, [this](const auto& cover) { return !cover || cover.Get() == this; });
}
