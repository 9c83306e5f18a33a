#pragma once

#include <vector>

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"

// One red dot. Whether its badge is active is its whole state; groups above listen to it.
class NoticeChild : public Component {
    COMPONENT(NoticeChild, Component, iconNotice, iconNotices)

    Ref<SceneObject> iconNotice;
    std::vector<Ref<SceneObject>> iconNotices;  // further dots that show and hide with it
    Event<bool> eventChangeNotice;

    void SetNotice(bool value);
    bool IsNotice() const { return iconNotice && iconNotice->ActiveSelf(); }
};
