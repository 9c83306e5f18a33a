/*
 * Offers the sort buttons found below `sortParent` and reports the picked one by its index.
 * OnCreated numbers the buttons, ShowSort then marks the current order and keeps the callback, and
 * OnButtonClick moves the mark and calls back without closing.
 */
#include "ui/framework/PopupSort.h"

#include "ui/framework/UiSound.h"

REGISTER_COMPONENT(PopupSort)

namespace {
void ShowMark(const Button* button, bool value) {
    if (SceneObject* mark = button ? button->object->Find("ImageSelected") : nullptr)
        mark->SetActive(value);
}
}  // namespace

void PopupSort::OnCreated() {
    instance = this;
    for (Button* button : sortParent->GetComponentsInChildren<Button>()) {
        // The place among the children is the number that callers pass in and get back, so moving
        // buttons in the scene changes its meaning.
        int index = int(buttonSorts.size());
        button->eventClick.Add(this, [this, index] { OnButtonClick(index); });
        ShowMark(button, false);
        buttonSorts.emplace_back(button);
    }
}

void PopupSort::Mark(Button* button) {
    ShowMark(currentSelectedButton, false);
    currentSelectedButton = button;
    ShowMark(button, true);
}

void PopupSort::ShowSort(int _sortIdx, std::function<void(int)> _eventOnSort) {
    eventOnSort = std::move(_eventOnSort);
    // Only marks, without calling back; `at` throws for an index that has no button.
    Mark(buttonSorts.at(size_t(_sortIdx)));
    SetOn();
}

void PopupSort::OnButtonClick(int sortIdx) {
    Button* button = buttonSorts[size_t(sortIdx)];
    if (currentSelectedButton.Get() == button)
        return;
    Mark(button);
    UiSound::Play(&AudioClips::costumeSelectSound);
    if (eventOnSort)
        eventOnSort(sortIdx);
}

void PopupSort::OnDestroyed() {
    BaseFrame::OnDestroyed();
    for (const Ref<Button>& button : buttonSorts)
        if (button)
            button->eventClick.Clear();
    buttonSorts.clear();
}
