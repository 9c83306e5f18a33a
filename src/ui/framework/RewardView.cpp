/*
 * Registers the component type; how a reward is drawn is left to subclasses.
 */
#include "ui/framework/RewardView.h"

REGISTER_COMPONENT(RewardView)
