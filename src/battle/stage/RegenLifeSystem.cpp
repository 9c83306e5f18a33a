/*
 * Sets a countdown to regenTime at creation and lowers it by one fixed step per OnStep once the
 * user has started. At zero or below it stays put.
 */
#include "battle/stage/RegenLifeSystem.h"

#include "engine/loop/Clock.h"
#include "player/AttributeContainer.h"
#include "player/User.h"

REGISTER_COMPONENT(RegenLifeSystem)

void RegenLifeSystem::OnCreated() {
    instance = this;
    remainRegenTime = regenTime;
}

void RegenLifeSystem::OnDestroyed() { attributes.clear(); }

void RegenLifeSystem::RemoveItem(AttributeContainer& unit) { std::erase(attributes, &unit); }

void RegenLifeSystem::OnStep() {
    if (User::instance && User::instance->started && remainRegenTime > 0)
        remainRegenTime -= float(Clock::Step);
}
