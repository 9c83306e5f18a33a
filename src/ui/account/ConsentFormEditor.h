#pragma once

#include "engine/ui/Button.h"

// Stands where an advertising service would show its consent form. Closing it removes it.
class ConsentFormEditor : public Component {
    COMPONENT(ConsentFormEditor, Component)

    void Close() { object->Destroy(); }

    void OnCreated() override;
};
