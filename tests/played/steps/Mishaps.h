#pragma once

#include <string>

#include "engine/base/Random.h"

// The step "mishap midnight" of played sessions, and its like: what happens to a game from outside,
// whatever it is doing.
namespace Mishaps {
void OfferStep();
// The text of a step for any of them.
std::string Draw(Random& dice);
}  // namespace Mishaps
