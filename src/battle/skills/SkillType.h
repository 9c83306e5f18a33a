/*
 * Sorts skills into kinds; TemplateRules demands a cooldown of Special ones.
 */
#pragma once

#include "engine/base/Enums.h"

ENUM(SkillType, Basic, Special, Passive, Unique, Equipment)
