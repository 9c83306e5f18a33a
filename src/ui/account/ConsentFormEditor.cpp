/*
 * Makes the first button found below the object close the form.
 */
#include "ui/account/ConsentFormEditor.h"

REGISTER_COMPONENT(ConsentFormEditor)

void ConsentFormEditor::OnCreated() {
    object->GetComponentInChildren<Button>()->eventClick.Add(this, &ConsentFormEditor::Close);
}
