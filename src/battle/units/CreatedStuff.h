#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

// Marks the root of everything that a creator makes: effects on units, projectiles, summons.
class CreatedStuff : public Component {
    COMPONENT(CreatedStuff, Component)

    Event<CreatedStuff&> eventOnDisableCreatedStuff, eventOnDestroyCreatedStuff;

    void OnDisabled() override { eventOnDisableCreatedStuff(*this); }
    void OnDestroyed() override { eventOnDestroyCreatedStuff(*this); }
};
