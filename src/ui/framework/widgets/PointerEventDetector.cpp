/*
 * Relays pointer events to its listeners and adds one for a long hold. A press starts the count,
 * OnFrame adds real time to it, and a release or an exit stops it. The release also saves whether
 * the hold was long, because the click that follows needs to know.
 */
#include "ui/framework/widgets/PointerEventDetector.h"

#include "engine/loop/Clock.h"
#include "ui/framework/widgets/LongPressButton.h"

REGISTER_COMPONENT(PointerEventDetector)

void PointerEventDetector::OnPointerDown(PointerEvent& event) {
    _ResetLongDown();
    isDown = true;
    pointerId = event.pointerId;
    onPointerDown(event);
}

void PointerEventDetector::OnFrame() {
    // A hold is reported once; a release that Input already knows ends the count before it is told
    // here.
    if (!isDown || longDownDispatched || LongPress::IsLetGo(pointerId))
        return;
    curDownTime += Clock::RealDelta();
    if (curDownTime < LongDownTime)
        return;
    longDownDispatched = true;
    PointerEvent nothing;
    onPointerDownLong(nothing);
}

void PointerEventDetector::OnPointerUp(PointerEvent& event) {
    // The click comes after the release and asks whether this hold was a long one.
    longDownDispatchedSaved = longDownDispatched;
    isDown = false;
    // Clears the live flag, so the saved copy must be taken before this.
    _ResetLongDown();
    onPointerUp(event);
}

void PointerEventDetector::OnPointerClick(PointerEvent& event) {
    // With the option on, a click after a long hold is swallowed; otherwise each click passes.
    if (!ifLongDownDispachedDoesNotClick || !longDownDispatchedSaved)
        onPointerClick(event);
}

void PointerEventDetector::OnPointerExit(PointerEvent& event) {
    isDown = false;
    _ResetLongDown();
    onPointerExit(event);
}
