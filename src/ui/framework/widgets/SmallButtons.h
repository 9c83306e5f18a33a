#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"

// Goes by itself a while after it appeared, and for good when it is switched off.
class DelayOffComponent : public Component {
    COMPONENT(DelayOffComponent, Component, time)

    float time = 0;  // real seconds
    float remainTime = 0;

    void OnEnabled() override { remainTime = time; }
    void OnFrame() override;
    void OnDisabled() override { object->SetActive(false); }
};

// Hides a whole layer of the interface, and shows it again.
class UIToggleButton : public Component {
    COMPONENT(UIToggleButton, Component, button, objectMeshCamera, canvasGroup)
    REQUIRED(button, canvasGroup)

    Ref<Button> button;
    Ref<SceneObject> objectMeshCamera;  // only there while the layer is
    Ref<CanvasGroup> canvasGroup;

    void OnClickButton();

    void OnCreated() override;
    void OnDestroyed() override;
};

// Opens a longer explanation; title and message are Korean texts or keys.
class ButtonDetail : public Component {
    COMPONENT(ButtonDetail, Component, title, message, frameSize, horizontalAlignmentOption)

    std::string title, message;
    Vec2 frameSize{660, 400};
    TextAlign horizontalAlignmentOption = TextAlign::left;
    Ref<Button> button;

    void OnClickButton();

    void OnCreated() override;
    void OnDestroyed() override;
};

// Answers with a toast, its text as it stands.
class MessageButton : public Component {
    COMPONENT(MessageButton, Component, button, message)
    REQUIRED(button)

    Ref<Button> button;
    std::string message;

    void OnClickButton();

    void OnCreated() override { button->eventClick.Add(this, &MessageButton::OnClickButton); }
    void OnDestroyed() override;
};
