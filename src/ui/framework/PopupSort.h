#pragma once

#include <functional>

#include "ui/framework/BaseFrame.h"

// Lets the player choose the order of a list; it stays open while one tries them out.
class PopupSort : public BaseFrame {
    COMPONENT(PopupSort, BaseFrame, sortParent)
    REQUIRED(sortParent)

    Ref<SceneObject> sortParent;  // of the buttons, each with its mark "ImageSelected"
    std::vector<Ref<Button>> buttonSorts;
    Ref<Button> currentSelectedButton;
    static inline Ref<PopupSort> instance;

    void ShowSort(int _sortIdx, std::function<void(int)> _eventOnSort);

    void OnCreated() override;
    void OnDestroyed() override;

private:
    void OnButtonClick(int sortIdx);
    void Mark(Button* button);

    std::function<void(int)> eventOnSort;
};
