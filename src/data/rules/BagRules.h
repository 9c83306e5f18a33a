#pragma once

// How much a player can own.
namespace BagRules {

// Records of things that the server keeps for a player. Equipment leaves room for the stacks, of
// which there are about a hundred kinds.
constexpr int mostItems = 10'000, mostPieces = 9'500;

}  // namespace BagRules
