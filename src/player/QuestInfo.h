#pragma once

#include "engine/base/Fields.h"

// How far a quest is: the stage reached and the progress within it.
struct QuestInfo {
    FIELDS(QuestInfo, level, count)
    int level = 0;
    int count = 0;
};
