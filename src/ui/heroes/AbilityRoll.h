#pragma once

#include <optional>
#include <string>
#include <vector>

#include "player/CharacterInfo.h"

class CharacterUpgradeCsvData;

// One re-roll of a hero's ability lines, as it stands when the button is pressed: its price, the
// lines that are kept and the rows that the others may become.
class AbilityRoll {
public:
    using Row = CharacterUpgradeCsvData;
    using Lines = OrderedMap<std::string, double>;
    static constexpr int maxLines = 6;

    struct LockedInfo {
        std::string uniqueId;
        double value = 0;
    };

    AbilityRoll(const CharacterInfo& hero, const std::vector<Row*>& rows);

    int price = 0;  // 0: every one of six lines is locked
    int linesBefore = 0;
    std::vector<std::optional<LockedInfo>> lockedList;  // by position
    std::vector<const Row*> tempCsvDataList;

    static int PriceOf(const CharacterInfo& hero);
    // Also for the line that a lucky roll adds.
    bool HasEnoughRows() const;

    struct Result {
        Lines lines;
        bool gradeRose = false;
    };
    Result Draw() const;

    // The new lines, and those that were kept, for the player's log.
    std::string Describe(const Lines& lines) const;

    // "Damage x1.08", and the best that a line at that position can reach.
    static std::string LineText(const Row& row, double value);
    static std::string BestText(const Row& row, double value, int position);
};
