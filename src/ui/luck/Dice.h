#pragma once

#include "engine/ui/Image.h"

// A die that shows what it has rolled.
class Dice : public Component {
    COMPONENT(Dice, Component, img)
    REQUIRED(img)

    Ref<Image> img;
    Event<int> eventDiceRollEnd;

    void RollFast();  // tells the face before it returns
};
