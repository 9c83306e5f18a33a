/*
 * Loads the steps of the mission passes, builds their two rewards and groups them by event type.
 */
#include "data/tables/MissionPassCsvData.h"

#include "data/csv/CsvReader.h"

void MissionPassCsvData::StaticInit() {
    list.clear();
    dictList.clear();
}

bool MissionPassCsvData::Load() {
    // The groups are appended to below, so leftovers of an earlier load have to go first.
    StaticInit();
    bool read = CsvReader::ReadList(list, "Tables/Brannic - Mission");
    for (MissionPassCsvData* step : list) {
        step->freeReward = VEKReward(step->freeRewardType, step->freeAmount, step->freeRewardId);
        step->cashReward = VEKReward(step->cashRewardType, step->cashAmount, step->cashRewardId);
        dictList[step->type].push_back(step);
    }
    return read;
}
