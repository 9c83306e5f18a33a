/*
 * Checks the four corners against the screen in each frame and switches the canvas group's alpha
 * when the answer changes.
 */
#include "ui/framework/widgets/ShowOrHideInVisible.h"

#include "engine/app/Screen.h"

REGISTER_COMPONENT(ShowOrHideInVisible)

void ShowOrHideInVisible::OnCreated() {
    rectTransform = object->rect;
    canvasGroup = GetComponent<CanvasGroup>();
    if (!canvasGroup)
        canvasGroup = &AddComponent<CanvasGroup>();
}

bool ShowOrHideInVisible::IsPartialVisibleFrom__() const {
    for (int corner = 0; corner < 4; ++corner) {
        Vec3 at = rectTransform->WorldCorner(corner);
        // The far edges are outside: on a screen 1920 wide, x = 1920 no longer counts.
        if (at.x >= 0 && at.x < Screen::size.x && at.y >= 0 && at.y < Screen::size.y)
            return true;
    }
    return false;
}

void ShowOrHideInVisible::OnFrame() {
    isVisible = IsPartialVisibleFrom__();
    if (isVisible != prevIsVisible)
        canvasGroup->alpha = isVisible ? 1 : 0;
    prevIsVisible = isVisible;
}
