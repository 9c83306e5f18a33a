#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

// The seconds of the local advertisement, and what is shown once they are over.
class AdCountdown : public Component {
    COMPONENT(AdCountdown, Component, seconds, textSeconds, imageRing, objectDone)
    REQUIRED(textSeconds, imageRing, objectDone)

    float seconds = 5;  // real time
    Ref<Label> textSeconds;
    Ref<Image> imageRing;
    Ref<SceneObject> objectDone;
    Event<> eventEnd;

    void OnFrame() override;

private:
    float elapsed = 0;
};
