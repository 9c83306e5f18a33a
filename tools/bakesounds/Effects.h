#pragma once

#include <functional>
#include <string>

#include "Instrument.h"

// Makes the short sounds of a recipe, one after the other:
//
//     sound NAME [level DB] [room SHARE SECONDS]
//       WAVE words of a layer... [note A4] [at SECONDS] [length SECONDS]
//       play INSTRUMENT NOTE... [at SECONDS] [step SECONDS] [length SECONDS] [touch STRENGTH]
//
// A first line "placed" makes all of them the same on both sides, for sounds that the game places.
bool IsForEffects(const std::vector<RecipeLine>& lines);  // or for music
void MakeEffects(const std::vector<RecipeLine>& lines, const Orchestra& orchestra,
                 const std::function<void(const std::string& name, Sound& sound)>& done);
