#pragma once

#include <functional>

#include "data/tables/MaterialData.h"
#include "ui/items/making/CountPopup.h"

class CraftCsvData;
class MakeEquipmentCsvData;
class MaterialComponent;

// How often the gold and the materials suffice; never for a recipe without materials.
int MaxMakeCount(int64_t gold, int price, const std::vector<MaterialData>& materials,
                 const std::function<int(const std::string&)>& owned);

// Asks the server to make a number of one crafted item for gold and materials.
class PopupMaking : public CountPopup {
    COMPONENT(PopupMaking, CountPopup, textPrice, materialComponent)
    REQUIRED(textPrice, materialComponent, buttonConfirm)

    Ref<Label> textPrice;
    Ref<MaterialComponent> materialComponent;
    Event<> eventMake;
    const CraftCsvData* currentCraftCsvData = nullptr;

    void SetCraftCsvData(const CraftCsvData& craftCsvData);  // and opens
    static int GetMaxMakeCraftCount(const CraftCsvData& csvData);

    void OnClickConfirm() override;
    void SetButtonsInteractable(bool value) override;

    // --- no caller in the game yet
    static int GetMaxMakeEquipmentCount(const MakeEquipmentCsvData& csvData);

protected:
    int MaxCount() const override { return GetMaxMakeCraftCount(*currentCraftCsvData); }
    void SetCount(int count) override;

private:
    int64_t TotalPrice() const;
};
