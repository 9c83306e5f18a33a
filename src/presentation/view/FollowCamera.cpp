/*
 * Takes the primary pointer's distance from where it was pressed and, on each frame of the drag,
 * moves the object the opposite way by a share of it. mouseDownPos stays put during the drag, so a
 * finger held still keeps the picture moving.
 */
#include "presentation/view/FollowCamera.h"

#include "engine/app/Screen.h"
#include "engine/input/Input.h"
#include "engine/world/Camera.h"

REGISTER_COMPONENT(FollowCamera)

void FollowCamera::OnFirstRun() {
    cam = GetComponent<Camera>();
    // At 254 dots per inch this is 10 pixels; a shorter drag doesn't move the camera.
    MINIMUM_SCROLL_START_DRAG_DISTANCE_THRESHOLD = Screen::dotsPerInch * 0.1f / 2.54f;
    mouseDownPos = Input::MousePosition();
}

void FollowCamera::OnFrame() {
    const Input::Pointer* pointer = Input::Primary();
    if (!cam || Input::TouchCount() > 1 || !pointer)
        return;
    if (pointer->pressed) {
        mouseDownPos = pointer->position;
        drag = true;
    } else if (pointer->released) {
        drag = false;
    }
    Vec2 way = pointer->position - mouseDownPos;
    if (!drag || way.Length() <= MINIMUM_SCROLL_START_DRAG_DISTANCE_THRESHOLD)
        return;
    // Without perspective the depth of the two points doesn't matter.
    Vec2 units = way / cam->View().PixelsPerUnit(cam->PictureSize());
    Vec3 step = cam->View().Right() * units.x + cam->View().Up() * units.y;
    object->SetPosition(object->Position() -
                        object->Rotation() * step * (CAMERA_SCROLL_SENSITIVITY_MULTIFLIER * 1.5f));
}
