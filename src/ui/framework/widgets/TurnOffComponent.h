#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

// Wakes hidden objects once, so that they are ready before anybody shows them.
class TurnOffComponent : public Component {
    COMPONENT(TurnOffComponent, Component, type, objectsForInit)
    ENUM_MEMBER(Type, AtWake, AtStart)

    Type type = Type::AtWake;
    std::vector<Ref<SceneObject>> objectsForInit;

    void OnCreated() override;
    void OnFirstRun() override;

private:
    void WakeAll();
};
