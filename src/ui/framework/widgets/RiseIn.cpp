/*
 * Fades and lifts each child into place with a tween of its own, each time the object is enabled.
 */
#include "ui/framework/widgets/RiseIn.h"

#include "engine/loop/Tween.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectTransform.h"

REGISTER_COMPONENT(RiseIn)

void RiseIn::OnEnabled() {
    for (SceneObject* child : object->Children()) {
        auto show = [group = Ref(child->GetComponent<CanvasGroup>())](float way) {
            group->alpha = way;
            // From 48 below at the start, over 24 halfway, to no shift at the end.
            group->object->rect->contentShift = {0, -48 * (1 - way)};
        };
        // Set at once, so that a child doesn't show while it waits for its turn.
        show(0);
        Tween::Make(
            .25f, ClockKind::real, [] {}, show)
            .SetEase(Ease::OutCubic)
            .SetDelay(interval * float(child->SiblingIndex()))
            .Link(child);
    }
}
