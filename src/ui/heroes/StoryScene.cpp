/*
 * Registers the component, which publishes itself through Instance when created.
 */
#include "ui/heroes/StoryScene.h"

REGISTER_COMPONENT(StoryScene)
