#pragma once

#include <vector>

#include "engine/math/Rect.h"

// Where the faces of the living heroes are on the screen. Numbers, calls and the life bars of
// monsters leave them free.
namespace HeroFaces {
void Find();  // once a frame, when everybody has taken their places
const std::vector<Rect>& Now();
const std::vector<Rect>& Heads();  // from the chin up to the life bar
}  // namespace HeroFaces
