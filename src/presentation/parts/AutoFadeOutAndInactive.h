#pragma once

#include "engine/loop/Tween.h"
#include "engine/ui/Image.h"

// A picture that sparkles when it appears, fades and hides itself.
class AutoFadeOutAndInactive : public Component {
    COMPONENT(AutoFadeOutAndInactive, Component, _img, sparkleTarget)

    Ref<Image> _img;
    Ref<SceneObject> sparkleTarget;

    void OnEnabled() override;
    void OnFrame() override;
    void OnDisabled() override;

private:
    void Restore();

    Tween _tween;
    bool _fadeStart = false;
};
