/*
 * Switches the object between no rotation and degrees each time another seconds of real time pass.
 */
#include "ui/luck/ChasingLights.h"

#include "engine/loop/Clock.h"
#include "engine/scene/SceneObject.h"

REGISTER_COMPONENT(ChasingLights)

void ChasingLights::OnFrame() {
    bool jumped = int64_t(Clock::RealTime() / seconds) % 2 == 1;
    object->SetLocalRotation(Quat::FromEuler({0, 0, jumped ? degrees : 0}));
}
