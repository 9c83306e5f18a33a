#pragma once

#include <vector>

#include "engine/scene/Component.h"

class AttributeContainer;

// Knows the units of the battle and counts down once after the start. Nobody regenerates by it.
class RegenLifeSystem : public Component {
    COMPONENT(RegenLifeSystem, Component, regenTime)

    static inline Ref<RegenLifeSystem> instance;

    float regenTime = 2;
    float remainRegenTime = 0;
    std::vector<Ref<AttributeContainer>> attributes;

    void AddItem(AttributeContainer& unit) { attributes.push_back(&unit); }
    void RemoveItem(AttributeContainer& unit);

    void OnCreated() override;
    void OnStep() override;
    void OnDestroyed() override;
};
