/*
 * Opens the other book first, then closes the frame around this button.
 */
#include "ui/heroes/library/LibraryTab.h"

REGISTER_COMPONENT(LibraryTab)

void LibraryTab::OnCreated() {
    GetComponent<Button>()->eventClick.Add(this, [this] {
        other->SetOn();
        object->GetComponentInParent<BaseFrame>()->PopupClose();
    });
}
