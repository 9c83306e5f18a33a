#pragma once

#include <functional>
#include <string>

#include "engine/scene/SceneObject.h"

class SpeechBubbleUI;

// What the stage and the player's state have to say or to ask comes onto the screen.
class StageMessages : public Component {
    COMPONENT(StageMessages, Component)

    void OnCreated() override;
    void OnLateFrame() override;

private:
    using Message = std::function<void()>;

    // Nothing covers what was gathered while the player was away: what comes meanwhile is shown
    // when that is closed, the newest of each kind.
    void Tell(Message& waiting, Message message);
    void TellIncome(const std::string& text);
    void TakeIncomeBack();

    Message toast, income, lastIncome;
    Ref<SpeechBubbleUI> bubble;
    double toastUntil = 0, bubbleUntil = 0;
};
