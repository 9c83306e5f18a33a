#pragma once

#include "data/tables/CraftCsvData.h"
#include "ui/items/Item.h"

class PopupItemInfo;

// The row of ingredients under a recipe. Only those in use answer a tap; one that is a currency
// tells about itself in a popup.
class MaterialComponent : public Component {
    COMPONENT(MaterialComponent, Component, materials, popupItemInfo)
    REQUIRED(materials)

    std::vector<Ref<Item>> materials;
    Ref<PopupItemInfo> popupItemInfo;

    void SetMaterials(const std::vector<MaterialData>& materialDatas) { Use(materialDatas.size()); }
    // Those of the rows that the player holds, the last row first.
    void SetMaterials(const std::vector<CraftCsvData*>& rows);
    void SetMaterials(const CraftCsvData&) { Use(1); }
    void SetNull() { Use(0); }
    void OnSelectItem(Item& item);

    void OnCreated() override;

private:
    void Use(size_t count);

    std::vector<CraftInfo> existMaterials;
};
