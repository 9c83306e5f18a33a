/*
 * Registers the sheet; one created while Instance is set leaves it unchanged.
 */
#include "battle/stage/SingleGameConfig.h"

#include "engine/scene/SceneObject.h"

REGISTER_COMPONENT(SingleGameConfig)

void SingleGameConfig::OnCreated() {
    if (!Instance)
        Instance = this;
}
