#pragma once

#include "engine/anim/Animator.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/PointerEvent.h"

// How frames come and go. A popup's board grows into its place while the room behind it dims; a
// full screen's header comes down and its content up.
class FrameMotion : public Component, public ClipTarget {
    COMPONENT(FrameMotion, Component, dim, board, header, content)

    Ref<Graphic> dim;
    float dimShare = 1;  // of the alpha that it was made with
    Ref<CanvasGroup> board;
    Ref<RectTransform> header;
    Ref<CanvasGroup> content;

    bool HasClip(std::string_view clip) const override { return clip == "open" || clip == "close"; }
    float ClipSeconds(std::string_view clip) const override { return clip == "open" ? .2f : .12f; }
    bool ClipLoops(std::string_view) const override { return false; }
    void ShowClip(std::string_view clip, float time, float blendSeconds) override;

    void OnCreated() override;

private:
    float dimAlpha = 1;
};

// A tap on a board goes no further, to the backdrop that would close the popup.
class TapShield : public Component, public PointerDownHandler, public PointerClickHandler {
    COMPONENT(TapShield, Component)

    void OnPointerDown(PointerEvent&) override {}
    void OnPointerClick(PointerEvent&) override {}
};
