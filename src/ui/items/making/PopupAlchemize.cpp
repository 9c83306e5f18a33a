/*
 * Lets the player pick a number out of one stack and reports it on confirming. The stack is copied
 * first, because the item gets the address of the copy and MaxCount reads its count.
 */
#include "ui/items/making/PopupAlchemize.h"

REGISTER_COMPONENT(PopupAlchemize)

void PopupAlchemize::SetCraft(const CraftInfo& craftInfo) {
    currentCraftInfo = craftInfo;
    item->SetCraftInfo(&currentCraftInfo);
    SetOn();
    SetCount(1);
}

void PopupAlchemize::OnClickConfirm() {
    eventConfirmCount(currentCount);
    SetOff();
}
