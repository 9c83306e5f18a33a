#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "ui/luck/Dice.h"

// Small things that developers put into a scene to try something out.

// A button that shows and hides an object; without one it freezes the game for good.
class TestComponent : public Component {
    COMPONENT(TestComponent, Component, toggleButton, toggleObject)
    Ref<Button> toggleButton;
    Ref<SceneObject> toggleObject;

    void OnClickToggle();
    void OnCreated() override;
    void OnDestroyed() override;
};

// Moves an object slowly to its right. The key 0 pulls the picture's colours apart for a moment.
class VnTest : public Component {
    COMPONENT(VnTest, Component, testObj)
    Ref<SceneObject> testObj;

    void OnClickUIButton();
    void OnCreated() override;
    void OnFrame() override;
};

// Sparkles when it is pressed.
class CompTest : public Component, public PointerDownHandler {
    COMPONENT(CompTest, Component)

    void OnPointerDown(PointerEvent& event) override;
};

// Writes what a die has rolled.
class DiceTest : public Component {
    COMPONENT(DiceTest, Component, dice, diceNum)
    REQUIRED(dice, diceNum)
    Ref<Dice> dice;
    Ref<Label> diceNum;

    void OnDiceRolled(int num) { diceNum->text = std::to_string(num); }
    void OnFirstRun() override { dice->eventDiceRollEnd.Add(this, &DiceTest::OnDiceRolled); }
};

// These two only take a click or a press away from what lies around them.
class EventHandlerCompTest : public Component, public PointerClickHandler {
    COMPONENT(EventHandlerCompTest, Component)
    void OnPointerClick(PointerEvent&) override {}
};
class P2DRaycastRecvTest : public Component, public PointerDownHandler {
    COMPONENT(P2DRaycastRecvTest, Component)
    void OnPointerDown(PointerEvent&) override {}
};
