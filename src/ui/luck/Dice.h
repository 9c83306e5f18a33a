#pragma once

#include "engine/ui/Image.h"

// A die that shows what it has rolled.
class Dice : public Component {
    COMPONENT(Dice, Component, img)
    REQUIRED(img)

    static inline Ref<Dice> Instance;  // the last that was made

    Ref<Image> img;
    Event<int> eventDiceRollEnd;

    void RollFast();  // tells the face before it returns

    void OnCreated() override { Instance = this; }
};
