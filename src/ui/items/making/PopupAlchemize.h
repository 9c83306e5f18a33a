#pragma once

#include "data/tables/CraftCsvData.h"
#include "ui/items/making/CountPopup.h"

// Asks how many of a stack go into the alchemy.
class PopupAlchemize : public CountPopup {
    COMPONENT(PopupAlchemize, CountPopup)

    CraftInfo currentCraftInfo;
    Event<int> eventConfirmCount;

    void SetCraft(const CraftInfo& craftInfo);  // and opens
    void OnClickConfirm() override;

protected:
    int MaxCount() const override { return currentCraftInfo.count; }
};
