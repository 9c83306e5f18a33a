/*
 * Picks and sorts the equipment that nobody wears, and shows such a list in a pool of cells. Init
 * takes the layout's first cell as the template, Reserve copies it until there are enough, and
 * Show gives each cell its content or empties it. Cells are never removed, only deactivated, so
 * references to them outlast a refill.
 */
#include "ui/items/EquipmentGrid.h"

#include <algorithm>
#include <tuple>

#include "data/tables/EquipmentCsvData.h"
#include "player/UserInfo.h"

std::vector<EquipmentInfo*> SpareEquipments(const UserInfo& player) {
    std::vector<EquipmentInfo*> spare;
    for (const auto& piece : player.equipments)
        if (piece->count > 0 && piece->characterIdx <= 0 && piece->csvData &&
            piece->csvData->IsEquipable())
            spare.push_back(piece.get());
    std::ranges::stable_sort(spare, {}, [](const EquipmentInfo* piece) {
        const EquipmentCsvData& row = *piece->csvData;
        // Tuples sort upwards, so the negated rank and level put the highest first.
        return std::tuple(-row.subRankIdx, row.slot, row.idxForSort, -piece->level);
    });
    return spare;
}

void EquipmentGrid::Init(Item& baseItem, size_t minItemChunk, size_t itemChunk, SceneItem* listener,
                         OnSelect handler) {
    fewest = minItemChunk;
    chunk = itemChunk;
    owner = listener;
    onSelect = std::move(handler);
    items = {&baseItem};
    baseItem.eventSelectItem.Add(owner, onSelect);
    Fill({});
}

size_t EquipmentGrid::Reserve(size_t pieces) {
    // With rows of 10 and at least 30 cells, 29 pieces show 30 cells and 30 pieces show 40. The
    // extra row keeps one cell empty.
    size_t shown = std::max(fewest, (pieces / chunk + 1) * chunk);
    while (items.size() < shown) {
        Item& cell = Instantiate(items[0], items[0]->object->Parent());
        cell.object->name = "Item" + std::to_string(items.size());
        cell.eventSelectItem.Add(owner, onSelect);
        items.emplace_back(&cell);
    }
    return shown;
}

void EquipmentGrid::Fill(const std::vector<EquipmentInfo*>& pieces) { Show(pieces, {}); }

void EquipmentGrid::FillWithCrafts(std::vector<CraftInfo> listed) { Show({}, std::move(listed)); }

void EquipmentGrid::Show(const std::vector<EquipmentInfo*>& pieces, std::vector<CraftInfo> listed) {
    // The cells get pointers into this vector, so it must be in place before the loop and stay
    // unchanged until the next Show.
    crafts = std::move(listed);
    size_t shown = Reserve(pieces.size() + crafts.size());
    for (size_t i = 0; i < items.size(); ++i) {
        items[i]->object->SetActive(i < shown);
        items[i]->SetEquipmentInfo(i < pieces.size() ? pieces[i] : nullptr);
        items[i]->SetCraftInfo(i < crafts.size() ? &crafts[i] : nullptr);
        items[i]->imageSelected->SetActive(false);
    }
}

Item* EquipmentGrid::CellOf(const EquipmentInfo* piece) const {
    auto cell = std::ranges::find(items, piece, [](Item* item) { return item->equipmentInfo; });
    // Without the check of piece, a null would match the first empty cell.
    return piece && cell != items.end() ? cell->Get() : nullptr;
}

void EquipmentGrid::Mark(std::span<EquipmentInfo* const> better) {
    for (Item* item : items)
        if (item->imageBetter)
            item->imageBetter->SetActive(item->equipmentInfo &&
                                         std::ranges::count(better, item->equipmentInfo) > 0);
}
