#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

class CostumeCsvData;

// A costume in a list, or the entry for wearing none.
class CostumeItem : public Component {
    COMPONENT(CostumeItem, Component, imageFrame, imageIcon, imagePriceIcon, imageSelected,
              objectLocked, objectEquipped, button, textEquip)
    REQUIRED(imageIcon, imagePriceIcon, imageSelected, objectLocked, textEquip)

    Ref<Image> imageFrame, imageIcon, imagePriceIcon;
    Ref<SceneObject> imageSelected, objectLocked, objectEquipped;
    Ref<Button> button;
    Ref<Label> textEquip;
    Event<CostumeItem&> eventOnClick;
    const CostumeCsvData* csvData = nullptr;  // none: no costume
    int type = 0;                             // where it is worn

    void SetData(const CostumeCsvData* row, int slotType);
    void RefreshCostume();
    void RefreshEquippedCostume();

    void OnCreated() override;
};
