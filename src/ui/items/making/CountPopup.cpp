/*
 * Keeps the chosen count and its label together: the three buttons all go through SetCount, so a
 * subclass that overrides it sees every change they make.
 */
#include "ui/items/making/CountPopup.h"

#include <algorithm>

#include "ui/framework/LocalizeString.h"

REGISTER_COMPONENT(CountPopup)

void CountPopup::OnCreated() {
    buttonDown->eventClick.Add(this, &CountPopup::OnClickDown);
    buttonUp->eventClick.Add(this, &CountPopup::OnClickUp);
    buttonMax->eventClick.Add(this, &CountPopup::OnClickMax);
}

void CountPopup::OnClickDown() { SetCount(std::max(currentCount - 1, 1)); }

void CountPopup::OnClickUp() { SetCount(std::min(currentCount + 1, MaxCount())); }

void CountPopup::SetCount(int count) {
    currentCount = count;
    textCount->text = ToStringLC(count, "N0");
}
