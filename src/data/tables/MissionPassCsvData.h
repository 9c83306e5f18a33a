#pragma once

#include <string>
#include <vector>

#include "core/collections/OrderedMap.h"
#include "data/VEKReward.h"
#include "data/enums/ServerEventType.h"
#include "engine/base/Fields.h"

// A step of a mission pass, with a reward for everybody and one for those who bought the pass.
class MissionPassCsvData {
public:
    FIELDS(MissionPassCsvData, type, num, freeRewardType, freeAmount, freeRewardId, cashRewardType,
           cashAmount, cashRewardId)

    ServerEventType type = ServerEventType::none;
    int num = 0;
    VEKReward::Type freeRewardType{}, cashRewardType{};
    int freeAmount = 0, cashAmount = 0;
    std::string freeRewardId, cashRewardId;
    VEKReward freeReward, cashReward;

    static inline std::vector<MissionPassCsvData*> list;
    static inline OrderedMap<ServerEventType, std::vector<MissionPassCsvData*>> dictList;

    static void StaticInit();
    static bool Load();
};
