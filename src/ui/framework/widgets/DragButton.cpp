/*
 * Turns a press into a drag. OnPointerDown only notes where and when the press began; OnFrame then
 * decides when it becomes a drag, makes the copy and moves it, and EndDrag takes it away.
 * DragGroup keeps no drag of its own: it picks a button and passes the press and the release on to
 * it. The button being dragged is shared by all through currentDragingButton.
 */
#include "ui/framework/widgets/DragButton.h"

#include <cmath>

#include "battle/units/InputSystem.h"
#include "engine/app/Screen.h"
#include "engine/loop/Tween.h"
#include "engine/scene/Scene.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Image.h"

REGISTER_COMPONENT(DragButton)
REGISTER_COMPONENT(DragGroup)

namespace {
constexpr float lift = 14;  // the copy shows above the finger

SceneObject& CopyWithoutTouch(const SceneObject& original, SceneObject* parent) {
    SceneObject& copy = Instantiate(original, parent);
    copy.SetActive(true);
    // The copy lies near the finger and would otherwise catch the touches meant for what is below
    // it.
    for (Image* image : copy.GetComponentsInChildren<Image>(true))
        image->raycastTarget = false;
    return copy;
}
}  // namespace

void DragButton::OnCreated() {
    button = GetComponent<Button>();
    clonedParent = Scenes::Find("CanvasOverlay/ClonedObjectParent");
    InputSystem::eventTouch.Add(this, [this] {
        if (currentDragingButton.Get() == this)
            EndDrag();
    });
    if (Screen::size.x <= 0 || Screen::size.y <= 0)
        return;
    float ratio = Screen::size.x / Screen::size.y;
    if (std::abs(ratio - 16.0f / 9) < .01f)
        return;
    // On a wide screen this comes to the height over 720: at 2400 by 1080 the factor is 1.5, and
    // 25 pixels become 37.5.
    dragDistance *= (ratio > 16.0f / 9 ? Screen::size.x : Screen::size.y) / (ratio * 720);
}

void DragButton::OnPointerDown(PointerEvent& event) {
    if (!button->interactable)
        return;
    timePressStarted = Clock::RealTime();
    isPointerDown = true;
    longPressTriggered = false;
    touchStartPosition = event.position;
    pointerId = event.pointerId;
}

void DragButton::OnFrame() {
    if (!isPointerDown)
        return;
    // Asks for the finger that pressed, so that a second one doesn't pull the copy away.
    Vec2 pointer = EventSystem::PointerPosition(pointerId);
    if (longPressTriggered) {
        if (clonedButton)
            clonedButton->SetPosition({pointer.x, pointer.y + lift, 0});
        return eventMoveDrag();
    }
    // Either condition is enough to start: with the default values, a press held for more than 1.5
    // seconds or pulled farther than dragDistance.
    if (Clock::RealTime() - timePressStarted <= pressTime &&
        Distance(pointer, touchStartPosition) <= dragDistance)
        return;
    longPressTriggered = true;
    // Listeners run before the copy is made, so what they change on the target object still shows
    // in it.
    eventStartDrag();
    currentDragingButton = this;
    SceneObject& copy = CopyWithoutTouch(*targetCloneObject, clonedParent);
    copy.SetPosition(object->Position() + Vec3{0, lift, 0});
    clonedButton = &copy;
    eventMoveDrag();
}

void DragButton::EndDrag() {
    isPointerDown = false;
    // A short tap ends here without events, and so does a second call for the same drag, which can
    // come from the release and from eventTouch.
    if (!std::exchange(longPressTriggered, false))
        return;
    // Sent while the copy and currentDragingButton are still there, so that listeners can read
    // where the drag ended.
    eventEndDrag();
    if (clonedButton)
        clonedButton->Destroy();
    clonedButton = nullptr;
    currentDragingButton = nullptr;
}

void DragButton::CloneButtonForMove(Vec3 targetPos, float dur) {
    if (!clonedButton)
        return;
    SceneObject& copy = CopyWithoutTouch(*clonedButton, clonedParent);
    // The flight skips the first 40 percent of the way: from 0 to 100 it starts at 40. It needs
    // the copy of a running drag.
    Vec3 start = targetPos - (targetPos - clonedButton->Position()) * .6f;
    copy.SetPosition(start);
    Ref<SceneObject> flying = &copy;
    Ref<CanvasGroup> group = copy.GetComponent<CanvasGroup>();
    // The group lets one alpha fade the whole copy with its children.
    if (!group)
        group = &copy.AddComponent<CanvasGroup>();
    Tween::Make(
        dur, ClockKind::real, [] {},
        [=](float way) {
            flying->SetPosition(Lerp(start, targetPos, way));
            group->alpha = 1 - way;
        })
        .SetEase(Ease::OutCubic)
        .SetTarget(flying.Get())
        .OnComplete([flying] {
            if (flying)
                flying->Destroy();
        });
}

void DragGroup::OnCreated() {
    for (const Ref<SceneObject>& parent : dragButtonsParent)
        for (DragButton* drag : parent->GetComponentsInChildren<DragButton>()) {
            // Measured once, around the position: a button 100 wide at x 300 takes presses from
            // 225 to 375. Both lists share their index, and a button that moves later leaves its
            // area behind.
            Vec3 at = drag->Position();
            Vec2 size = drag->object->rect->WorldBox().Size() * 1.5f;
            dragButtons.emplace_back(drag);
            dragButtonModRects.push_back({at.x - size.x / 2, at.y - size.y / 2, size.x, size.y});
        }
}

void DragGroup::OnPointerDown(PointerEvent& event) {
    // Cleared first, so that the release after a press beside all buttons doesn't reach the last
    // one.
    currentButton = nullptr;
    float nearest = 1e9f;
    for (size_t i = 0; i < dragButtons.size(); ++i) {
        const Rect& room = dragButtonModRects[i];
        if (!dragButtons[i] || !dragButtons[i]->button->interactable ||
            !room.Contains(event.position))
            continue;
        Vec2 way = event.position - (room.Min() + room.Max()) * .5f;
        // The widened areas can overlap, so the nearest middle decides. Squared distances are
        // enough to compare, and on a tie the earlier button keeps the press.
        if (Dot(way, way) < nearest) {
            nearest = Dot(way, way);
            currentButton = dragButtons[i];
        }
    }
    if (currentButton)
        currentButton->OnPointerDown(event);
}

void DragGroup::OnPointerUp(PointerEvent&) {
    if (currentButton)
        currentButton->EndDrag();
}
