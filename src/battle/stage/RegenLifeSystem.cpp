#include "battle/stage/RegenLifeSystem.h"

#include "engine/base/ProgramLoad.h"
#include "engine/loop/Clock.h"
#include "player/AttributeContainer.h"
#include "player/User.h"

REGISTER_COMPONENT(RegenLifeSystem)

static const AtProgramLoad reset(100, [] { RegenLifeSystem::instance = nullptr; });

void RegenLifeSystem::OnCreated() {
    instance = this;
    remainRegenTime = regenTime;
}

void RegenLifeSystem::OnDestroyed() {
    attributes.clear();
    if (instance.Get() == this)
        instance = nullptr;
}

void RegenLifeSystem::RemoveItem(AttributeContainer& unit) { std::erase(attributes, &unit); }

void RegenLifeSystem::OnStep() {
    if (User::instance && User::instance->started && remainRegenTime > 0)
        remainRegenTime -= float(Clock::Step);
}
