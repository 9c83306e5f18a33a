#pragma once

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/PointerEvent.h"
#include "engine/ui/RectTransform.h"

// The stick that steers the party's leader. A press anywhere in its large area brings its ring
// there; how far the knob is pulled does not matter, only where to. Distances are screen pixels.
class PadComponent : public Component,
                     public PointerDownHandler,
                     public PointerUpHandler,
                     public PointerExitHandler {
    COMPONENT(PadComponent, Component, padBack, padOut, padIn, padRest, interactable)
    REQUIRED(padBack, padOut, padIn)

    Ref<RectTransform> padBack;  // takes the press
    Ref<SceneObject> padOut;     // the ring, with a group that fades it
    Ref<SceneObject> padIn;      // the knob
    Ref<CanvasGroup> padRest;    // a faint stick where it lies, until the ring shows
    bool interactable = true;
    bool isPointerDown = false;
    Vec3 oriPosPad;     // of the ring at rest
    Vec3 moveBeginPos;  // where the pull began
    int padTouchId = -1;
    static inline Ref<PadComponent> instance;

    // How a pull steers the leader and where it takes the knob.
    struct Pull {
        Vec2 movement, knob;
    };
    static Pull GetPull(Vec2 distance);

    void SetPadInPosition(float x, float y);  // the knob, so far from where the pull began
    void Release();

    void OnPointerDown(PointerEvent& event) override;
    bool TakesQuickPresses() const override { return true; }
    void OnPointerUp(PointerEvent& event) override;
    void OnPointerExit(PointerEvent& event) override;

    void OnCreated() override;
    void OnFirstRun() override;
    void OnFrame() override;
    void OnDisabled() override;
    void OnDestroyed() override;

    // --- no caller in the game yet
    // Shows a direction of the keyboard on the pad at rest; none lets it go.
    void SetPadInPositionByKey(float x, float y);
    void OnTeleportEnd_FadeEnd();  // shows the pad for a moment

private:
    // Other fingers neither take the stick nor let it go.
    bool Holds(const PointerEvent& event) const {
        return isPointerDown && event.pointerId == padTouchId;
    }
    void OnResizeScreen();
    void OnFrameOpened();
    void ShowRing();
    void FadeRing(float delay);

    Vec2 padBackOriSize, _canvasSize, _padOutAncPos;
    float _safeAreaRightOffset = 0;
    int _oriSiblingIdx = 0;
};
