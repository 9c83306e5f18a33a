#pragma once

#include "ui/framework/BaseFrame.h"

// The button that swaps one of the library's two books for the other.
class LibraryTab : public Component {
    COMPONENT(LibraryTab, Component, other)

    Ref<BaseFrame> other;

    void OnCreated() override;
};
