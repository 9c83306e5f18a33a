#pragma once

#include "engine/loop/Tween.h"
#include "engine/ui/ScrollRect.h"

// Brings an item of a list into the middle of its window.
class ScrollRectEnsureVisible : public Component {
    COMPONENT(ScrollRectEnsureVisible, Component, maskTransform)

    Ref<RectTransform>
        maskTransform;  // the window; found when it is needed and the scene sets none

    // At once, or as a tween in real time; an empty tween when there is nothing to move.
    Tween CenterOnItem(RectTransform* target, bool ani = false, float aniDur = 0.3f);
    static Vec3 GetWidgetWorldPoint(const RectTransform* target);
    static Vec3 GetWorldPointInWidget(const RectTransform* target, Vec3 worldPoint) {
        return target->object->InverseTransformPoint(worldPoint);
    }

private:
    const RectTransform* Window();
};

namespace TweenVnExtension {

Tween DOScrollToItem(ScrollRect* scrollRect, SceneObject* obj, bool ani = true, float dur = 0.3f);
// Always takes 0.3 seconds.
Tween DOScrollToNormalizedPosition(ScrollRect* scrollRect, Vec2 normalizedPos, bool ani = true,
                                   float dur = 0.3f);
Tween DOScrollToTop(ScrollRect* scrollRect, bool ani = true, float dur = 0.3f);
Tween DOScrollToBottom(ScrollRect* scrollRect, bool ani = true, float dur = 0.3f);

}  // namespace TweenVnExtension
