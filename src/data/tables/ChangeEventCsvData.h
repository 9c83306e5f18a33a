#pragma once

#include <string>
#include <vector>

#include "data/VEKReward.h"
#include "data/enums/ServerEventType.h"
#include "engine/base/Fields.h"

// What event coins buy while an exchange event runs.
class ChangeEventCsvData {
public:
    FIELDS(ChangeEventCsvData, num, rewardType, amount, rewardId, price, dayLimit, limit, needEvent,
           linkedShopId)

    int num = 0;
    VEKReward::Type rewardType{};
    int amount = 0;
    std::string rewardId;
    int price = 0;     // in event coins
    int dayLimit = 0;  // counts while `limit` is below 1
    int limit = 0;
    ServerEventType needEvent = ServerEventType::none;
    std::string linkedShopId;  // product under which the exchanges are counted
    VEKReward reward;

    static inline std::vector<ChangeEventCsvData*> list;

    static void StaticInit() { list.clear(); }
    static bool Load();
};
