/*
 * Switches the badge and its further dots together.
 */
#include "ui/framework/widgets/NoticeChild.h"

REGISTER_COMPONENT(NoticeChild)

void NoticeChild::SetNotice(bool value) {
    if (!iconNotice)
        return;
    bool before = iconNotice->ActiveSelf();
    iconNotice->SetActive(value);
    for (const Ref<SceneObject>& icon : iconNotices)
        if (icon)
            icon->SetActive(value);
    // Listeners hear only of a real change of the badge, which keeps repeated calls quiet on the
    // way up.
    if (IsNotice() != before)
        eventChangeNotice(!before);
}
