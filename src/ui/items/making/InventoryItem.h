#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

struct CraftInfo;

// A crafted item as an icon with its number.
class InventoryItem : public Component {
    COMPONENT(InventoryItem, Component, imageIcon, textCount)
    REQUIRED(imageIcon, textCount)

    Ref<Image> imageIcon;
    Ref<Label> textCount;

    void SetCraftInfo(const CraftInfo& craftInfo);
};

// A crafted item's icon and number at the top of an information pane.
class ItemInfoFrame : public InventoryItem {
    COMPONENT(ItemInfoFrame, InventoryItem)

    void SetItem(const CraftInfo& craftInfo) { SetCraftInfo(craftInfo); }
};
