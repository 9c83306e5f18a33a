#pragma once

#include <span>

#include "engine/base/Random.h"
#include "ui/items/Item.h"

struct WheelSlot {
    VEKReward reward;
    float rate;  // all of a wheel add up to 1
};

// The first slot whose running sum is above the roll; slot 0 when rounding leaves none.
size_t DrawWheelSlot(std::span<const WheelSlot> slots, Random& random);

// Opens the reward popup with one cell for each reward, also for equal ones.
void ShowLuckResults(const std::vector<VEKReward>& rewards, const std::string& title);

// A wheel of eight slots that lie anticlockwise from the top. It waits while it is hidden.
class RewardWheel : public Component {
    COMPONENT(RewardWheel, Component, imageCircle, itemParent, pointer, runners)
    REQUIRED(imageCircle, itemParent, pointer, runners)

    Ref<SceneObject> imageCircle, itemParent;
    Ref<SceneObject> pointer;  // every slot that passes flicks it
    Ref<SceneObject> runners;  // lamps that run along the rim while the wheel turns
    Event<> eventShowedResults;

    void SetSlots(std::vector<WheelSlot> newSlots);
    // Grants all spins at once, turns to the first, and then lists them.
    void Spin(int count, const std::string& logType);
    void Finish();  // lists them at once, unless it has

    void OnFrame() override;

private:
    void ShowResults();
    void Turn(float degrees);
    void ShowMotion(float turned);
    void ShowWon(Item& item);

    std::vector<WheelSlot> slots;
    std::vector<Ref<Item>> items;
    std::vector<VEKReward> resultRewards;
    size_t resultIdx = 0;
    float remainRotateTime = 0, remainPopupTime = 0;
    float flick = 0;  // 1 as a slot hits the pointer, which then springs back
    int passedSlots = 0;
};
