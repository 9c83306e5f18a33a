/*
 * Puts off scrolling to a delayed call, by which time the page may be gone or hidden; the entry is
 * looked up only then, and a null or inactive one leaves the list alone.
 */
#include "ui/framework/ListOpening.h"

#include "core/async/DelayCall.h"
#include "core/present/ScrollRectEnsureVisible.h"

void ListOpening::At(SceneObject& page, std::function<SceneObject*()> entry) {
    vn::delayCallIgnoreTimeScale(0, [page = Ref<SceneObject>(&page), entry] {
        if (!page || !page->ActiveInHierarchy())
            return;
        if (SceneObject* target = entry(); target && target->ActiveSelf())
            TweenVnExtension::DOScrollToItem(target->GetComponentInParent<ScrollRect>(), target,
                                             false);
    });
}
