#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Selectable.h"

// Makes a key pale while the player can't pay what it costs. It can still be pressed, and then says
// what is missing.
//
// It reads the price as the player does: the picture says of what, the number how much. "3/15" has
// both what is owned and what is needed. A price in anything else, such as money, is never pale,
// unless a badge of the key says whether it is worth a press.
class PriceLook : public Component {
    COMPONENT(PriceLook, Component, icon, count, badge)
    REQUIRED(count)

    Ref<Image> icon;
    Ref<Label> count;
    Ref<SceneObject> badge;

    void OnCreated() override;
    void OnLateFrame() override;

private:
    bool CanPay() const;

    Ref<Selectable> key;
};

namespace Prices {
// What the player owns of the goods that a picture stands for; below 0 when it is none of those
// that the player's record counts.
double Owned(std::string_view icon);
// Is the text a price that this much pays? What is no number can always be pressed.
bool IsPaidBy(std::string_view text, double owned);
}  // namespace Prices
