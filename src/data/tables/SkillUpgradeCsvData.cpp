/*
 * Turns the upgrade sheet into one list of factors per named column, with the first data line at
 * index 0.
 */
#include "data/tables/SkillUpgradeCsvData.h"

#include "data/csv/CsvReader.h"
#include "data/text/Digits.h"

std::pair<bool, SkillUpgradeCsvData::Values> SkillUpgradeCsvData::ReadSkillUpgrade(
    const std::string& file, int headerLineIdx) {
    CsvTable table = CsvReader::Read(file, headerLineIdx);
    Values values;
    // Stops before the last row; adding 1 on the left keeps an empty table from wrapping below
    // zero.
    for (size_t line = 0; line + 1 < table.rows.size(); ++line) {
        const CsvRow& row = table.rows[line];
        for (size_t i = 0; i < row.cells.size(); ++i) {
            std::string_view column = row.source->columns[i];
            // Columns without a heading may hold anything, as they are never parsed.
            if (column.empty())
                continue;
            auto value = ParsePlainNumber(row.cells[i]);
            if (!value)
                throw Error(ErrorKind::format, row.Place(column) + ": no number");
            values[std::string(column)].push_back(float(*value));
        }
    }
    return {!table.rows.empty(), std::move(values)};
}

bool SkillUpgradeCsvData::Load() {
    auto [read, values] = ReadSkillUpgrade("Tables/SkillUpgrade");
    // Reached after a complete parse, so a cell that is no number leaves the earlier dict
    // untouched.
    dict = std::move(values);
    return read;
}
