#pragma once

#include <optional>

// Special abilities cost dark matter by how many levels of them a hero has in all. The amounts soon
// outgrow what a player can hold, so they are whole numbers in doubles.
namespace SpecialPrices {

double Next(int totalLevel);
double PaidFor(int totalLevel);

// What a reset gives back; nothing when the player can't hold it besides what is there.
std::optional<int> Refund(int darkMatter, int totalLevel);

}  // namespace SpecialPrices
