#pragma once

#include "ui/luck/EventGamePanel.h"
#include "ui/luck/RewardWheel.h"

// The roulette event: a ticket for each spin.
class RoulettePanel : public EventGamePanel {
    COMPONENT(RoulettePanel, EventGamePanel, wheel, rateParent, buttonGotoCostume)
    REQUIRED(wheel, rateParent)

    Ref<RewardWheel> wheel;
    Ref<SceneObject> rateParent;  // a row for each slot
    Ref<Button> buttonGotoCostume;

    static std::vector<WheelSlot> Slots();
    void OnClickGotoCostume();  // opens the bag at its boxes

    void OnCreated() override;

private:
    Game Rules() const override;
    void Start(int count) override;
    void Finish() override { wheel->Finish(); }
};
