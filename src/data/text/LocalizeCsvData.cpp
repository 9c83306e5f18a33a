/*
 * Fills the dictionary that finds a row of translations by its Korean text. Both loaders read
 * rows, resolve the escapes in all cells and then enter the rows by key. They differ on
 * duplicates: the first load keeps the earlier row, a reload puts the later one in its place.
 */
#include "data/text/LocalizeCsvData.h"

#include <vector>

#include "core/text/StringUtil.h"
#include "data/csv/CsvReader.h"

OrderedMap<std::string, LocalizeCsvData*> LocalizeCsvData::dict;

namespace {
void Unescape(LocalizeCsvData& row) {
    // The order must be that of Type, since allLanguages is indexed by it; Key holds the Korean
    // text and takes the place of KO.
    const std::string* cells[] = {&row.Key,     &row.EN, &row.VI, &row.TH,
                                  &row.Zh_Hant, &row.ES, &row.PT, &row.JA};
    for (size_t i = 0; i < std::size(cells); ++i)
        row.allLanguages[i] = StringUtil::Unescape(*cells[i], true);
}

// Two long texts are asked for by a short name.
std::string KeyOf(const std::string& korean) {
    if (korean.find("최고 등급은 <color=#E09225>S</color> 등급(옵션6개)입니다.") != korean.npos)
        return "abilityDesc";
    if (korean.find("기억의 구슬을 보유한채 던전 클리어 시") != korean.npos)
        return "memoryMarbleDesc";
    // The code knows the game by another name than its title shows, alone or in "[BRANNIC] ...".
    constexpr std::string_view title = "BRANNIC";
    // Position 0 is the title alone or in front, 1 is behind a bracket. When the title is missing,
    // find gives npos, which is far above 1.
    if (size_t at = korean.find(title); at <= 1)
        return std::string(korean).replace(at, title.size(), "Wyrmcrest");
    return korean;
}
}  // namespace

bool LocalizeCsvData::LoadSync() {
    std::vector<LocalizeCsvData*> rows;
    if (!CsvReader::ReadList(rows, "Tables/Brannic - Local"))
        return false;
    for (LocalizeCsvData* row : rows) {
        Unescape(*row);
        // The key comes from the unescaped text, so Unescape has to run first.
        std::string key = KeyOf(row->allLanguages[0]);
        if (!key.empty() && !dict.contains(key))
            dict.Add(key, row);
    }
    return true;
}

bool LocalizeCsvData::ReloadSync(std::string_view bytes) {
    std::vector<LocalizeCsvData*> rows;
    if (!CsvReader::ReadListBytes(rows, bytes))
        return false;
    for (LocalizeCsvData* row : rows) {
        Unescape(*row);
        if (!row->allLanguages[0].empty())
            dict[row->allLanguages[0]] = row;
    }
    return true;
}
