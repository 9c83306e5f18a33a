#pragma once

#include "engine/ui/Button.h"

// For developers: a button that has the server forget what was bought. It hides itself at first.
class ShopResetCheatItem : public Component {
    COMPONENT(ShopResetCheatItem, Component)

    void OnClickButton();

    void OnCreated() override;

private:
    Ref<Button> button;
};
