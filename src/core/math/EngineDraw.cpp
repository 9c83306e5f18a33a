/*
 * Turns the engine's rule generator into unit draws and bounded indexes.
 */
#include "core/math/EngineDraw.h"

#include <algorithm>

#include "engine/base/Random.h"

float vn::engineDraw() { return Random::rules.Value(); }

int vn::engineIndex(int count) { return std::min(int(engineDraw() * float(count)), count - 1); }
