/*
 * Reads the offers of the exchange table and then builds each one's reward from its type, amount
 * and id.
 */
#include "data/tables/ChangeEventCsvData.h"

#include "data/csv/CsvReader.h"

bool ChangeEventCsvData::Load() {
    std::vector<ChangeEventCsvData*> rows;
    bool read = CsvReader::ReadList(rows, "Tables/Brannic - Change");
    list = std::move(rows);
    for (ChangeEventCsvData* offer : list)
        offer->reward = VEKReward(offer->rewardType, offer->amount, offer->rewardId);
    return read;
}
