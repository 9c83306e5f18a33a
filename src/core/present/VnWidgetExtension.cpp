#include "core/present/VnWidgetExtension.h"

#include "core/async/DelayCall.h"
#include "core/objects/Lookup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace {
// A button that is out of use turns dark, where the dark ink of a bright one could not be read. Its
// labels are pale meanwhile, and this keeps their own colour.
class OwnInk : public Component {
    COMPONENT(OwnInk, Component, color)
    Color color;
};

void FitInk(Label& label, bool onDark) {
    const Color pale = Color::Rgb(0xFFF6E6);
    Color& ink = label.color;
    OwnInk* own = label.GetComponent<OwnInk>();
    if (onDark && ink.r + ink.g + ink.b < 1) {
        (own ? *own : label.AddComponent<OwnInk>()).color = std::exchange(ink, pale);
    } else if (!onDark && own) {
        if (ink.r == pale.r && ink.g == pale.g && ink.b == pale.b)  // nobody has chosen another
            ink = own->color;
        SceneObject::Destroy(*own);
    }
}

// Texts on a hidden page are left alone. Those of a button that came into or out of use meanwhile
// follow when it is seen again.
class TextsBehind : public Component {
    COMPONENT(TextsBehind, Component)
    bool due = true;

    void OnEnabled() override {
        if (auto* button = GetComponent<Selectable>(); std::exchange(due, false) && button)
            VnWidgetExtension::SetChildrenTextInteractableColor(button, button->interactable);
    }
};

void FitTexts(Selectable* button) {
    if (button->object->ActiveInHierarchy())
        VnWidgetExtension::SetChildrenTextInteractableColor(button, button->interactable);
    else
        vn::GetOrAddComponent<TextsBehind>(*button->object).due = true;
}
}  // namespace

REGISTER_COMPONENT(OwnInk)
REGISTER_COMPONENT(TextsBehind)

namespace VnWidgetExtension {

void SetInteractableExt(Selectable* button, bool value) {
    button->interactable = value;
    if (value || !button->KeepsLooks())
        return FitTexts(button);
    vn::delayCallIgnoreTimeScale(Selectable::secondsToGrey, [waiting = Ref(button)] {
        if (waiting && !waiting->interactable)
            FitTexts(waiting);
    });
}

void SetChildrenTextInteractableColor(Selectable* button, bool value) {
    const Image* face = button->GetComponent<Image>();
    const bool turnsDark = face && face->sprite && face->sprite->name.starts_with("key_");
    for (Label* label : button->object->GetComponentsInChildren<Label>()) {
        FitInk(*label, !value && turnsDark);
        label->color.a = value ? 1 : 0.3f;
    }
}

void SetChildrenTextSet(Selectable* button, const std::string& str) {
    for (Label* label : button->object->GetComponentsInChildren<Label>())
        label->text = str;
}

}  // namespace VnWidgetExtension
