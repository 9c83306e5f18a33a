#pragma once

#include "engine/loop/Tween.h"
#include "engine/ui/Button.h"
#include "presentation/sound/AudioClips.h"

// Makes any button jump a little when it is clicked, and sound.
class SimpleUIButton : public Component {
    COMPONENT(SimpleUIButton, Component, targetButton, useScaleEffect, dur, scaleByX, scaleByY,
              elasticity, ease, useUISound, uiSoundType)

    Ref<Button> targetButton;  // none: the object's own
    bool useScaleEffect = true;
    float dur = .2f, scaleByX = .2f, scaleByY = .2f, elasticity = 1;
    Ease ease = Ease::OutQuad;
    bool useUISound = false;
    SimpleUISoundType uiSoundType = SimpleUISoundType::None;
    Vec2 oriScale;

    void OnCreated() override;
    void OnDestroyed() override;

private:
    void OnClick();
    void SetScale(Vec2 by);

    Tween _tween;
};

// A button that tells which one it is.
template <class T>
class BaseButton : public Component {
    BRANNIC_FIELDS(BaseButton, Component, button, imageSelected)

    Ref<Button> button;
    Ref<SceneObject> imageSelected;
    Event<T&> eventClick;

    void OnCreated() override { button->eventClick.Add(this, &BaseButton::OnClickButton); }
    void OnDestroyed() override {
        if (button)
            button->eventClick.Clear();
    }
    virtual void OnClickButton() { eventClick(static_cast<T&>(*this)); }
};
