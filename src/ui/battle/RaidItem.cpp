/*
 * Passes its button's click on with itself as argument.
 */
#include "ui/battle/RaidItem.h"

REGISTER_COMPONENT(RaidItem)

void RaidItem::OnCreated() {
    button->eventClick.Add(this, [this] { eventClick(*this); });
}
