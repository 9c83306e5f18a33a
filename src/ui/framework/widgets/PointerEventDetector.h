#pragma once

#include "engine/scene/SceneEvent.h"
#include "engine/ui/PointerEvent.h"

using PointerEventRelay = SceneEvent<PointerEvent&>;

// Tells others what pointers do on its object, and when one is held there for a while.
class PointerEventDetector : public Component,
                             public PointerClickHandler,
                             public PointerDownHandler,
                             public PointerUpHandler,
                             public PointerEnterHandler,
                             public PointerExitHandler {
    COMPONENT(PointerEventDetector, Component, LongDownTime, ifLongDownDispachedDoesNotClick,
              onPointerClick, onPointerDown, onPointerUp, onPointerEnter, onPointerExit,
              onPointerDownLong)

    float LongDownTime = .3f;  // real seconds
    bool ifLongDownDispachedDoesNotClick = false;
    PointerEventRelay onPointerClick, onPointerDown, onPointerUp, onPointerEnter, onPointerExit;
    PointerEventRelay onPointerDownLong;  // with empty data

    bool longDownDispatched = false, longDownDispatchedSaved = false, isDown = false;
    float curDownTime = 0;
    int pointerId = 0;
    void _ResetLongDown() {
        longDownDispatched = false;
        curDownTime = 0;
    }

    void OnPointerClick(PointerEvent& event) override;
    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;
    void OnPointerEnter(PointerEvent& event) override { onPointerEnter(event); }
    void OnPointerExit(PointerEvent& event) override;
    void OnFrame() override;
    void OnDisabled() override { isDown = false; }  // the release is told to nobody out of sight
};
