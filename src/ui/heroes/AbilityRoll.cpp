/*
 * Works out one re-roll of a hero's ability lines without changing the hero. The constructor
 * copies the price, the line count and the locked lines, and takes the locked rows out of the
 * pool. Draw then shuffles a copy of the pool and deals one row to each open position, so
 * HasEnoughRows has to be asked first. The remaining functions turn rows and values into text for
 * the panel and the log.
 */
#include "ui/heroes/AbilityRoll.h"

#include <algorithm>

#include "core/collections/ListExtensions.h"
#include "core/math/Random.h"
#include "data/GameConst.h"
#include "data/tables/CharacterUpgradeCsvData.h"
#include "ui/framework/LocalizeString.h"

namespace {
using Row = AbilityRoll::Row;

bool Multiplies(const Row& row) { return row.valueType == ValueType::Multiply1Fix; }

// The first position has a range of its own in the table; later ones share minValue to maxValue.
std::pair<double, double> BoundsOf(const Row& row, int position) {
    if (position == 0)
        return {row.GetFirstLineMinValue(), row.GetFirstLineMaxValue()};
    return {row.minValue, row.maxValue};
}

std::string ValueText(const Row& row, double value) {
    return NumberText(value, Multiplies(row) ? "N2" : "N0");
}

double DrawValue(const Row& row, int position) {
    auto [low, high] = BoundsOf(row, position);
    if (Multiplies(row))
        return vn::randRangef(float(low), float(high));
    // The bounds lose their fraction first: 7.5 is passed on as 7.
    return vn::randRangei(int(low), int(high));
}

const Row* FindRow(const std::string& id) {
    auto row = Row::dict.find(id);
    return row == Row::dict.end() ? nullptr : row->second;
}

int LineCount(const CharacterInfo& hero) {
    return std::min(int(hero.abilities.size()), AbilityRoll::maxLines);
}

std::string InBrackets(const std::vector<std::string>& items) {
    std::string text;
    for (const std::string& item : items)
        text += (text.empty() ? "" : ", ") + item;
    return "[" + text + "]";
}
}  // namespace

AbilityRoll::AbilityRoll(const CharacterInfo& hero, const std::vector<Row*>& rows)
    : price(PriceOf(hero)),
      linesBefore(LineCount(hero)),
      lockedList(maxLines),
      tempCsvDataList(rows.begin(), rows.end()) {
    size_t position = 0;
    for (const auto& [id, value] : hero.abilities) {
        // Flags go by position, so the hero needs at least one flag for each of its first six
        // lines.
        if (position < lockedList.size() && hero.abilityLockedInfos[position] == 1) {
            lockedList[position] = LockedInfo{id, value};
            // Lines are keyed by row id, so a locked row drawn again elsewhere would overwrite the
            // kept value.
            std::erase(tempCsvDataList, FindRow(id));
        }
        ++position;
    }
}

// A lock counts only where there is a line to keep.
int AbilityRoll::PriceOf(const CharacterInfo& hero) {
    int lines = LineCount(hero);
    auto flags = hero.abilityLockedInfos.begin();
    // Three lines with one lock cost AbilityPrices[2] * AbilityLockedPriceMod[1]. No line costs as
    // much as one.
    return GameConst::AbilityPrices[size_t(std::max(0, lines - 1))] *
           GameConst::AbilityLockedPriceMod[size_t(std::count(flags, flags + lines, 1))];
}

bool AbilityRoll::HasEnoughRows() const {
    // Three lines need four rows, six lines still six.
    return int(tempCsvDataList.size()) >= std::min(std::max(linesBefore, 1) + 1, maxLines);
}

AbilityRoll::Result AbilityRoll::Draw() const {
    Result result;
    // The line count is tested first, so a full hero never reads the rate table.
    result.gradeRose =
        linesBefore < maxLines && vn::rand01() < GameConst::AbilityRankUpRates[size_t(linesBefore)];
    std::vector<const Row*> rows = tempCsvDataList;
    ListExtensions::Shuffle(rows);
    int count = std::max(linesBefore, 1) + result.gradeRose;
    for (int position = 0; position < count; ++position) {
        // Throws if the pool is too short. A kept position passes over its row, so locks don't
        // lower the number of rows needed.
        const Row& row = *rows.at(size_t(position));
        if (const std::optional<LockedInfo>& kept = lockedList[size_t(position)])
            result.lines[kept->uniqueId] = kept->value;
        else
            result.lines[row.uniqueId] = DrawValue(row, position);
    }
    return result;
}

// With the second of three lines locked, the second list reads "[-, b, -]".
std::string AbilityRoll::Describe(const Lines& lines) const {
    std::vector<std::string> drawn, kept;
    for (const auto& [id, value] : lines)
        if (const Row* row = FindRow(id))
            drawn.push_back(LineText(*row, value));
    if (std::ranges::none_of(lockedList, [](const auto& line) { return line.has_value(); }))
        return InBrackets(drawn);
    for (int position = 0; position < linesBefore; ++position) {
        const std::optional<LockedInfo>& line = lockedList[size_t(position)];
        const Row* row = line ? FindRow(line->uniqueId) : nullptr;
        kept.push_back(row ? LineText(*row, line->value) : "-");
    }
    return InBrackets(drawn) + ", 잠금:" + InBrackets(kept);
}

std::string AbilityRoll::LineText(const Row& row, double value) {
    return Format(row.desc, ValueText(row, value));
}

std::string AbilityRoll::BestText(const Row& row, double value, int position) {
    auto [low, high] = BoundsOf(row, position);
    // Whole numbers are drawn, so half of one is out of reach.
    if (!Multiplies(row))
        return Format(LC(row.desc.find('%') != std::string::npos ? "최대 {0}%" : "최대 {0}"),
                      ValueText(row, int(high)));
    // A multiplier below 1 is best when lowest: .92 is shown the minimum, 1.08 the maximum.
    return value < 1 ? Format(LC("최소 x{0}"), ValueText(row, low))
                     : Format(LC("최대 x{0}"), ValueText(row, high));
}
