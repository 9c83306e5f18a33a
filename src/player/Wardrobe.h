#pragma once

#include "data/tables/EquipmentCsvData.h"

class AttributeContainer;
struct EquipmentInfo;

namespace Wardrobe {
// What lies in the bag and would suit the hero better than the piece it wears there; else null. New
// pieces come at level 1, so the hero must be stronger with it once it has been raised by what the
// player has and what melting the old one brings.
EquipmentInfo* BetterPiece(AttributeContainer& hero, EquipmentCsvData::Slot slot);
}  // namespace Wardrobe
