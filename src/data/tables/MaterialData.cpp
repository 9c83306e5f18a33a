/*
 * Turns pairs of id and count into ingredients linked to their rows in the equipment table.
 */
#include "data/tables/MaterialData.h"

#include "data/tables/EquipmentCsvData.h"

std::vector<MaterialData> MaterialData::List(
    std::initializer_list<std::pair<const std::string&, int>> ingredients) {
    std::vector<MaterialData> list;
    // Tested before the lookup, since an empty id names no item.
    for (const auto& [id, count] : ingredients)
        if (!id.empty() && count > 0)
            list.push_back({id, count, EquipmentCsvData::dict.at(id)});
    return list;
}
