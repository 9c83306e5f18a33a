// What the screens of heroes cost without drawing, for a player with all heroes: the frame in which
// each opens, and the slowest while its list scrolls. Promised: below 16 ms.

#include <benchmark/benchmark.h>

#include "app/BattleStart.h"
#include "data/tables/CharacterCsvData.h"
#include "engine/app/Program.h"
#include "engine/gfx/Renderer.h"
#include "engine/scene/Scene.h"
#include "engine/ui/ScrollRect.h"
#include "player/User.h"
#include "ui/framework/BaseFrame.h"
