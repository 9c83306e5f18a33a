#pragma once

#include "engine/ui/Label.h"
#include "ui/social/notices/NoticeRotation.h"

// A strip across which the server's short notices run from right to left.
class TextNotice : public Component {
    COMPONENT(TextNotice, Component, textNotice, parentForOff, backdrop)
    REQUIRED(textNotice)
    static constexpr float showSpeed = 60;  // canvas units a second

    Ref<Label> textNotice;          // anchored to the strip's left edge
    Ref<SceneObject> parentForOff;  // shown while there are notices
    Ref<SceneObject> backdrop;      // shown while one runs

    void OnNotice(const std::vector<VEKNotice>& notices);

    void OnCreated() override;
    void OnEnabled() override { SetNotice(); }
    void OnLateFrame() override;

private:
    void SetNotice();  // the current one waits at the right edge
    void PlaceText();
    void Scroll();

    NoticeRotation rotation;
    float scrolled = 0;
};
