#pragma once
// TEMP
#include "engine/scene/SceneObject.h"
class NoticeChild : public Component {
    COMPONENT(NoticeChild, Component)
    void SetNotice(bool on) { object->SetActive(on); }
};
