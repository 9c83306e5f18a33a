#pragma once

#include <string>
#include <vector>

#include "data/VEKReward.h"
#include "engine/text/DateTime.h"

// One mail with its rewards.
struct MailInfo {
    FIELDS(MailInfo, mailIdx, rewards, title, message, state, createDate, untilDate)
    int64_t mailIdx = 0;
    std::vector<VEKReward> rewards;
    std::string title, message;
    int state = 0;  // 1: can be claimed
    DateTimeOffset createDate;
    std::string untilDate;
};
