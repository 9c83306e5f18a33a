#pragma once

#include "ui/framework/widgets/LongPressButton.h"

// Held, its button buys on and on, until a toast tells why it cannot.
class HoldToBuy : public LongPressButton {
    COMPONENT(HoldToBuy, LongPressButton)

protected:
    void WhileLongPressed() override;
};
