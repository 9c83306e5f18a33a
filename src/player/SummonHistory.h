#pragma once

#include <string>

#include "core/collections/OrderedMap.h"
#include "engine/base/Fields.h"

// Summon results on their way to the server.
struct SummonHistory {
    FIELDS(SummonHistory, type, results)
    std::string type;
    OrderedMap<std::string, int> results;
};
