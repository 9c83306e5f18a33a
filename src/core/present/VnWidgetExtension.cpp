#include "core/present/VnWidgetExtension.h"

#include "engine/ui/Label.h"

namespace VnWidgetExtension {

void SetInteractableExt(Selectable* button, bool value) {
    button->interactable = value;
    SetChildrenTextInteractableColor(button, value);
}

void SetChildrenTextInteractableColor(Selectable* button, bool value) {
    for (Label* label : button->object->GetComponentsInChildren<Label>())
        label->color.a = value ? 1 : 0.3f;
}

void SetChildrenTextSet(Selectable* button, const std::string& str) {
    for (Label* label : button->object->GetComponentsInChildren<Label>())
        label->text = str;
}

}  // namespace VnWidgetExtension
