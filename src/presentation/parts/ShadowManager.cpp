/*
 * Loads the shadow setting at creation, on if none is stored; a toggle stores the new value before
 * it tells the listeners.
 */
#include "presentation/parts/ShadowManager.h"

#include "engine/res/Preferences.h"

REGISTER_COMPONENT(ShadowManager)

void ShadowManager::OnCreated() {
    instance = this;
    isRealShadows = Preferences::GetInt("__shadow__", 1) != 0;
}

void ShadowManager::ToggleShadow() {
    isRealShadows = !isRealShadows;
    Preferences::SetInt("__shadow__", isRealShadows);
    EventChangeShadows(isRealShadows);
}
