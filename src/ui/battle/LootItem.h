#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "ui/framework/RewardView.h"

// A small cell for something won: its picture on the frame of its rank, and how many.
class LootItem : public RewardView {
    COMPONENT(LootItem, RewardView, imageFrame, imageIcon, textCount)
    REQUIRED(imageFrame, imageIcon, textCount)

    Ref<Image> imageFrame, imageIcon;
    Ref<Label> textCount;

    void SetReward(const VEKReward& reward, const std::string& prefix) override;
};
