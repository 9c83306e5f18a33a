#pragma once

#include <functional>
#include <span>
#include <vector>

#include "data/tables/CraftCsvData.h"
#include "ui/items/Item.h"

class UserInfo;

// What the player could wear and nobody does: the best rank first, then weapons, armor and
// accessories, each in the order of the table. Of one kind the piece that has grown most leads, so
// that it is found among the new ones.
std::vector<EquipmentInfo*> SpareEquipments(const UserInfo& player);

// The cells of a list of equipment: copies of its first one, which are kept and filled anew. It
// shows whole rows, and always an empty cell.
class EquipmentGrid {
public:
    using OnSelect = std::function<void(Item&)>;

    // `onSelect` hears the clicks of all cells for as long as `owner` lives.
    void Init(Item& baseItem, size_t minItemChunk, size_t itemChunk, SceneItem* owner,
              OnSelect onSelect);
    void Fill(const std::vector<EquipmentInfo*>& pieces);
    void FillWithCrafts(std::vector<CraftInfo> listed);
    void Mark(std::span<EquipmentInfo* const> better);  // with an arrow, and no others
    // Makes the cells for so many pieces ahead of time, and answers how many would show.
    size_t Reserve(size_t pieces);
    Item* CellOf(const EquipmentInfo* piece) const;  // null when it is not listed

    std::vector<Ref<Item>> items;

private:
    void Show(const std::vector<EquipmentInfo*>& pieces, std::vector<CraftInfo> listed);

    std::vector<CraftInfo> crafts;  // the cells point into it
    size_t fewest = 0, chunk = 1;
    SceneItem* owner = nullptr;
    OnSelect onSelect;
};
