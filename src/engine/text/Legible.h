#pragma once

#include "engine/math/Color.h"

// The colour as letters show it: pure signal colours glare on night blue, so they take the tones of
// the interface.
Color Legible(Color color);
