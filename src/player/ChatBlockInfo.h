#pragma once

#include <string>

#include "engine/base/Fields.h"

// A player whose messages are not shown.
struct ChatBlockInfo {
    FIELDS(ChatBlockInfo, userNickName, blockUserIdx)
    std::string userNickName;
    int blockUserIdx = 0;
};
