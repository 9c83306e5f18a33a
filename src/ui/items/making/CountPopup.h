#pragma once

#include "ui/framework/BaseFrame.h"
#include "ui/items/Item.h"

// A popup in which the player picks how many of an item: one less, one more, or all there can be.
class CountPopup : public BaseFrame {
    COMPONENT(CountPopup, BaseFrame, item, buttonDown, buttonUp, buttonMax, textCount)
    REQUIRED(item, buttonDown, buttonUp, buttonMax, textCount)

    Ref<Item> item;
    Ref<Button> buttonDown, buttonUp, buttonMax;
    Ref<Label> textCount;
    int currentCount = 1;

    void OnClickDown();
    void OnClickUp();
    void OnClickMax() { SetCount(MaxCount()); }

    void OnCreated() override;

protected:
    virtual int MaxCount() const = 0;
    virtual void SetCount(int count);
};
