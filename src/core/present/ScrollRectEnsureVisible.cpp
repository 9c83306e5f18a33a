/*
 * Scrolls a list so that an item comes to the middle of its window. CenterOnItem measures the way
 * between both middles in the list's own space, turns it into a share of the scrollable room and
 * sets the new normalized position or hands it to ScrollTo. The functions in TweenVnExtension are
 * the entry points for callers; DOScrollToItem adds the component to a list that lacks it, so the
 * window found once is kept there.
 */
#include "core/present/ScrollRectEnsureVisible.h"

#include "engine/ui/Mask.h"
#include "engine/ui/RectMask.h"

REGISTER_COMPONENT(ScrollRectEnsureVisible)

const RectTransform* ScrollRectEnsureVisible::Window() {
    // A window that is set or was found earlier ends the search; the last resort is the list's own
    // rect.
    if (maskTransform)
        return maskTransform;
    // Not the first mask below it when the list knows its own window: its entries may have masks.
    if (const ScrollRect* list = GetComponent<ScrollRect>(); list && list->viewport)
        maskTransform = list->viewport;
    else if (Mask* mask = object->GetComponentInChildren<Mask>(true))
        maskTransform = mask->object->rect;
    else if (RectMask* rectMask = object->GetComponentInChildren<RectMask>(true))
        maskTransform = rectMask->object->rect;
    else
        maskTransform = object->rect;
    return maskTransform;
}

Vec3 ScrollRectEnsureVisible::GetWidgetWorldPoint(const RectTransform* target) {
    // Takes the middle of the rect, not the object's origin, so an off-centre pivot does not shift
    // the result.
    Vec2 middle = target->LocalRect().Center();
    return target->object->TransformPoint({middle.x, middle.y, 0});
}

static Tween ScrollTo(ScrollRect* list, Vec2 place, float duration) {
    return Tween::To([list] { return list->NormalizedPosition(); },
                     [list](Vec2 p) { list->SetNormalizedPosition(p); }, place, duration,
                     ClockKind::real)
        .SetEase(Ease::OutCubic)
        .SetTarget(list);
}

Tween ScrollRectEnsureVisible::CenterOnItem(RectTransform* target, bool ani, float aniDur) {
    ScrollRect* list = GetComponent<ScrollRect>();
    if (!target || !list || !list->content)
        return {};
    // Both points are brought into the list's space first, so the way has the same unit as the
    // sizes below.
    Vec3 way = GetWorldPointInWidget(object->rect, GetWidgetWorldPoint(Window())) -
               GetWorldPointInWidget(object->rect, GetWidgetWorldPoint(target));
    Vec2 room = list->content->Size() - object->rect->Size();
    Vec2 place = list->NormalizedPosition();
    // A list that fits into its window has nowhere to go.
    if (list->horizontal && room.x > 0)
        place.x -= way.x / room.x;
    // With content 1000 high in a list of 400 the room is 600. An item 300 below the middle gives
    // a way of 300, so y drops by 0.5, from 1 at the top to 0.5. Without the check a room of 0
    // would divide by zero.
    if (list->vertical && room.y > 0)
        place.y -= way.y / room.y;
    // Items near an end therefore stop short of the middle, while an unrestricted list may go
    // beyond 0 and 1.
    if (list->movementType != MovementType::unrestricted)
        place = {Clamp01(place.x), Clamp01(place.y)};
    if (ani)
        return ScrollTo(list, place, aniDur);
    list->SetNormalizedPosition(place);
    return {};
}

namespace TweenVnExtension {

Tween DOScrollToItem(ScrollRect* scrollRect, SceneObject* obj, bool ani, float dur) {
    auto* helper = scrollRect->GetComponent<ScrollRectEnsureVisible>();
    if (!helper)
        helper = &scrollRect->AddComponent<ScrollRectEnsureVisible>();
    // An object without a rect is answered with an empty tween by CenterOnItem, but obj itself
    // must not be null.
    return helper->CenterOnItem(obj->rect, ani, dur);
}

Tween DOScrollToNormalizedPosition(ScrollRect* scrollRect, Vec2 normalizedPos, bool ani, float) {
    if (ani)
        return ScrollTo(scrollRect, normalizedPos, 0.3f);
    scrollRect->SetNormalizedPosition(normalizedPos);
    return {};
}

Tween DOScrollToTop(ScrollRect* scrollRect, bool ani, float dur) {
    // Only y changes, 1 being the top and 0 the bottom; x stays where the list is now.
    return DOScrollToNormalizedPosition(scrollRect, {scrollRect->NormalizedPosition().x, 1}, ani,
                                        dur);
}
Tween DOScrollToBottom(ScrollRect* scrollRect, bool ani, float dur) {
    return DOScrollToNormalizedPosition(scrollRect, {scrollRect->NormalizedPosition().x, 0}, ani,
                                        dur);
}

}  // namespace TweenVnExtension
