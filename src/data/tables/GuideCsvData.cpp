/*
 * Loads the guide's steps, grouped by lesson number, and derives a numeric index and a mask
 * rectangle for them.
 */
#include "data/tables/GuideCsvData.h"

#include <algorithm>

#include "data/csv/CsvReader.h"
#include "data/text/WholeNumbers.h"

int GuideCsvData::GetInt(std::string_view text) { return CsvReader::getInt(text); }

void GuideCsvData::StaticInit() {
    dictList.clear();
    lastGuideIdx = 0;
}

bool GuideCsvData::Load() {
    OrderedMap<std::string, std::vector<GuideCsvData*>> rows;
    bool read = CsvReader::ReadListObject(rows, "guideQuestIdx", "Tables/Brannic - Guide");
    dictList = std::move(rows);
    if (!read)
        return false;
    for (auto& [number, steps] : dictList) {
        // Taking the maximum makes the result independent of the order of the lessons: 3, 12, 7
        // gives 12.
        lastGuideIdx = std::max(lastGuideIdx, GetInt(number));
        for (GuideCsvData* step : steps) {
            step->guideIdx = GetInt(step->guideQuestIdx);
            std::vector<int> sides = WholeNumbers(step->maskPadding);
            // No numbers leave the rectangle at its zeros, one to three are an error, and those
            // after the fourth are ignored.
            if (!sides.empty() && sides.size() < 4)
                throw Error(ErrorKind::format,
                            "Guide " + number + ": maskPadding needs four numbers");
            std::copy_n(sides.begin(), std::min<size_t>(4, sides.size()),
                        step->maskPaddingRect.begin());
        }
    }
    return true;
}
