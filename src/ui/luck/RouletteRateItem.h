#pragma once

#include "data/VEKReward.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

// A prize of the roulette, and its chance.
class RouletteRateItem : public Component {
    COMPONENT(RouletteRateItem, Component, imageIcon, textName, textRate)
    REQUIRED(imageIcon, textName, textRate)

    Ref<Image> imageIcon;
    Ref<Label> textName, textRate;

    void SetReward(const VEKReward& reward, float rate);  // a rate of 1 is certain
};
