#include "app/GameManager.h"

#include "engine/base/ProgramLoad.h"

static const AtProgramLoad reset(100, [] { GameManager::Instance = nullptr; });
