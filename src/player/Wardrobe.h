#pragma once

#include "data/tables/EquipmentCsvData.h"

class AttributeContainer;
struct EquipmentInfo;

namespace Wardrobe {
// What lies in the bag and would suit the hero better than the piece it wears there; else null.
EquipmentInfo* BetterPiece(const AttributeContainer& hero, EquipmentCsvData::Slot slot);
}  // namespace Wardrobe
