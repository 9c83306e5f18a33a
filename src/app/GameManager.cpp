#include "app/GameManager.h"

#include "engine/base/ProgramLoad.h"

REGISTER_COMPONENT(GameManager)

static const AtProgramLoad reset(100, [] { GameManager::Instance = nullptr; });
