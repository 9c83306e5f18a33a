#pragma once

// Special abilities cost dark matter by how many levels of them a hero has in all. The amounts soon
// outgrow what a player can hold, so they are whole numbers in doubles.
namespace SpecialPrices {

double Next(int totalLevel);
double PaidFor(int totalLevel);

// What the player holds after a reset; the purse is full at the largest int.
int AfterRefund(int darkMatter, int totalLevel);

}  // namespace SpecialPrices
