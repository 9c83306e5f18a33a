#pragma once

#include "engine/anim/Animator.h"
#include "engine/loop/Routine.h"
#include "engine/ui/Label.h"

// A hint that changes its words and goes with an animation.
class OffComponent : public Component {
    COMPONENT(OffComponent, Component, animator)
    REQUIRED(animator)

    Ref<Animator> animator;
    bool reserveOffTrigger = false;  // goes at the end of this frame
    Ref<Label> guideText;

    void SetOff() { object->SetActive(false); }

    void OnCreated() override;
    void OnLateFrame() override;
    void OnDisabled() override;

    // --- no caller in the game yet
    void SetGuideText(const std::string& str);

private:
    Routine ChangeText(std::string str);
};
