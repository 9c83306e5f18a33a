#pragma once

#include <span>
#include <string>
#include <utility>
#include <vector>

class EquipmentCsvData;

// An ingredient: an item of the equipment table and how many of it.
struct MaterialData {
    std::string uniqueId;
    int count = 0;
    EquipmentCsvData* csvData = nullptr;

    // Those of the pairs that have an id and a count. Fails on an id that is no item.
    static std::vector<MaterialData> List(
        std::initializer_list<std::pair<const std::string&, int>> ingredients);
};
