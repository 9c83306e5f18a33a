/*
 * Keeps the tab and the selection of a making screen in step. A click on a tab sets the filter,
 * and a changed filter drops the selection, which hides the make button and raises eventUnselect.
 */
#include "ui/items/making/MakingFrame.h"

REGISTER_COMPONENT(MakingFrame)

void MakingFrame::OnCreated() {
    // In the order of Filter, because the index is cast to it: the third button, at 2, gives
    // GearArmorLeather.
    const Ref<Button> tabs[] = {buttonGearWeapon, buttonGearArmorCloth, buttonGearArmorLeather,
                                buttonGearArmorHeavy, buttonGearEtc};
    for (size_t i = 0; i < std::size(tabs); ++i)
        if (tabs[i])
            tabs[i]->eventClick.Add(this, [this, i] { SetFilter(Filter(i)); });
    if (buttonMake)
        buttonMake->object->SetActive(false);
    if (awakeOffForInit)
        object->SetActive(false);
}

void MakingFrame::SetFilter(Filter value) {
    if (std::exchange(filter, value) != value)
        UnselectItem();
}

void MakingFrame::UnselectItem() {
    if (!selectedItem)
        return;
    // The selection is null before eventUnselect runs, so a listener that calls this again returns
    // at once.
    std::exchange(selectedItem, nullptr)->imageSelected->SetActive(false);
    if (buttonMake)
        buttonMake->object->SetActive(false);
    eventUnselect();
}
