#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/base/Ref.h"

class Random;
struct EquipmentInfo;

// How a piece of the player's equipment gets better: by a level for ingots, by a breakthrough that
// lifts its level limit, and by rolling its extras anew.
namespace EquipmentGrowth {

// The share of a stat's value that a reforge adds to it at least and at most.
constexpr float leastExtra = 0.02f, mostExtra = 0.25f;

bool IsBreakthroughStep(const EquipmentInfo& piece);
int BreakthroughPrice(const EquipmentInfo& piece);

// For red dots: it is the next step, and the player can pay it.
bool CanEnchant(const EquipmentInfo& piece);
bool CanBreakThrough(const EquipmentInfo& piece);
bool CanReforge(const EquipmentInfo& piece);

// One extra for each stat of the piece that adds, in the order of its row.
std::vector<double> RollExtras(const EquipmentInfo& piece, Random& random);

// Each pays and changes the piece, or says in a toast why not and answers false.
bool Enchant(EquipmentInfo& piece);
bool BreakThrough(EquipmentInfo& piece);
// Asks the server first. After an answer of true, `done` hears whether the piece was reforged,
// unless `owner` is gone by then.
bool Reforge(SceneItem* owner, EquipmentInfo& piece, std::function<void(bool)> done,
             const char* failureText = "재련 실패.");

// "12.5" below 1000, the game's short form from there on.
std::string GetNumberStr(double value);

}  // namespace EquipmentGrowth
