/*
 * Turns table files into rows and the cells of a row into the fields of an object. Read and
 * ReadAsync fetch the parts of a table and pass them to Parse, which deciphers those in Base64
 * form and joins them all in one CsvTable. Mapping::Fill then matches columns to fields by name
 * and converts each cell by the type of its field. Plain numbers and booleans fall back to 0 or
 * false, while bad dates, enumeration members and integer keys throw an error that carries the
 * place of the cell.
 */
#include "data/csv/CsvReader.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <stdexcept>

#include "data/csv/TableCipher.h"
#include "data/csv/TableFiles.h"
#include "data/text/Digits.h"
#include "engine/base/Log.h"
#include "engine/text/DateTime.h"
#include "engine/text/Utf.h"

namespace {
// The result is a view into the given text, which must outlive it.
std::string_view Trim(std::string_view text) {
    constexpr std::string_view white = " \t\r\n\v\f";
    size_t first = text.find_first_not_of(white);
    return first == text.npos ? std::string_view()
                              : text.substr(first, text.find_last_not_of(white) - first + 1);
}

// std::from_chars accepts neither blanks nor a leading plus, so both are removed first; "+-5"
// keeps its plus and fails. Text left over fails too: "12a" returns false although `value` already
// holds 12, so callers must look at the result.
template <class T>
bool ParseWhole(std::string_view text, T& value) {
    text = Trim(text);
    if (text.size() > 1 && text[0] == '+' && text[1] != '-')
        text.remove_prefix(1);
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    return error == std::errc() && end == text.data() + text.size();
}

DateTimeOffset ParseDate(const CsvRow& row, std::string_view column, std::string_view text) {
    if (auto date = DateTimeOffset::Parse(text))
        return *date;
    throw Error(ErrorKind::format,
                row.Place(column) + ": \"" + std::string(text) + "\" is no date");
}
}  // namespace

// Commas and line breaks give plain tables away: "id,names" has a fitting length of 8 but fails at
// the comma. Only outer white space is trimmed, so Base64 broken into lines does not pass.
bool CsvReader::IsBase64String(std::string_view text) {
    text = Trim(text);
    if (text.size() % 4 != 0)
        return false;
    for (int padding = 0; padding < 3 && text.ends_with('='); ++padding)
        text.remove_suffix(1);
    return std::ranges::all_of(text, [](char c) {
        return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') ||
               c == '+' || c == '/';
    });
}

static CsvTable Parse(const std::string& file, std::vector<TableFile> files, int headerLineIdx) {
    CsvTable table;
    if (files.empty())
        Log::Info("file not found : " + file);
    for (TableFile& part : files) {
        // Must come before the Base64 test, which a blank text would pass and so reach the cipher.
        if (Trim(part.text).empty())
            continue;
        // Deciphering needs the name of the part, so it has to happen before the name is moved
        // into the table.
        if (CsvReader::IsBase64String(part.text))
            part.text = TableCipher::Decipher(part.text, part.name);
        table.Add(std::move(part.name), std::move(part.text), headerLineIdx);
    }
    return table;
}

CsvTable CsvReader::Read(const std::string& file, int headerLineIdx) {
    return Parse(file, ReadTableFiles(file), headerLineIdx);
}

// `file` is taken by value because the coroutine still uses it after it has been suspended.
Task<CsvTable> CsvReader::ReadAsync(std::string file, int headerLineIdx) {
    // In a simulated run no frame may depend on the speed of the disk.
    if (Clock::simulated) {
        // Waiting exactly one frame and then reading in place makes the result arrive in the same
        // frame on each run.
        co_await Frames(1);
        co_return Read(file, headerLineIdx);
    }
    // Only the fetch goes to the worker; deciphering and parsing follow after the wait.
    auto files = co_await OnWorker([file] { return ReadTableFiles(file); });
    co_return Parse(file, std::move(files), headerLineIdx);
}

CsvTable CsvReader::ReadBytes(std::string_view bytes, int headerLineIdx) {
    CsvTable table;
    table.Add("bytes", std::string(bytes), headerLineIdx);
    return table;
}

// A double too large for a float, such as 1e39, becomes infinite in the cast and gives 0, as does
// NaN.
float CsvReader::getFloat(std::string_view value) {
    float number = float(getDouble(value));
    return std::isfinite(number) ? number : 0;
}
double CsvReader::getDouble(std::string_view value) { return ParsePlainNumber(value).value_or(0); }

// The whole cell must be an integer in range: "1.5" and "3000000000" both give 0, though getInt64
// reads the second.
int32_t CsvReader::getInt(std::string_view value) {
    int32_t number = 0;
    return ParseWhole(value, number) ? number : 0;
}

int64_t CsvReader::getInt64(std::string_view value) {
    int64_t number = 0;
    return ParseWhole(value, number) ? number : 0;
}

// Exactly one UTF-16 unit is accepted; an empty cell, a longer text or a character that needs a
// surrogate pair gives the null character.
char16_t CsvReader::getChar(std::string_view value) {
    std::u16string text = ToUtf16(value);
    return text.size() == 1 ? text[0] : u'\0';
}

bool CsvReader::getBool(std::string_view value) {
    return value == "1" || ToLower(Trim(value)) == "true";
}

// Null tells FileRows to stop and answer false.
const std::string_view* CsvReader::FindKey(const CsvRow& row, std::string_view keyHeader) {
    const std::string_view* key = row.Find(keyHeader);
    if (!key)
        Log::Info("CSV Reader keyHeader not found : " + std::string(keyHeader));
    return key;
}

// Tries the exact name, then a whole number, then the name with its first letter raised, so "rare"
// finds a member "Rare". A number is returned without a check that some member has it.
int CsvReader::ParseMember(const CsvRow& row, std::string_view column, std::string_view text,
                           const EnumInfo& info) {
    if (auto value = info.Value(text))
        return *value;
    int number = 0;
    if (ParseWhole(text, number))
        return number;
    std::string upper(text);
    if (!upper.empty() && upper[0] >= 'a' && upper[0] <= 'z')
        upper[0] += 'A' - 'a';
    if (auto value = info.Value(upper))
        return *value;
    throw Error(ErrorKind::format, row.Place(column) + ": \"" + std::string(text) +
                                       "\" is no member of " + std::string(info.typeName));
}

// Throws where getInt would give 0, since unreadable keys would otherwise all be filed under 0.
int CsvReader::ParseIntKey(const CsvRow& row, std::string_view column, std::string_view text) {
    int number = 0;
    if (!ParseWhole(text, number))
        throw Error(ErrorKind::format,
                    row.Place(column) + ": \"" + std::string(text) + "\" is no whole number");
    return number;
}

void CsvReader::Mapping::Fill(void* data, const CsvRow& row) {
    if (onRow)
        onRow(row, record);
    // A row may have fewer cells than the table has columns. Only the names above its own cells
    // count, so a row of three cells in a table of five columns compares three names and gets a
    // mapping of its own.
    std::span header = std::span(row.source->columns).first(row.cells.size());
    if (!std::ranges::equal(header, columns)) {
        // The names are copied because the mapping is static in GetData and outlives the table
        // they came from.
        columns.assign(header.begin(), header.end());
        pairs.clear();
        // Fields without a column get no pair and keep their defaults. The index is the distance
        // from the first cell, which requires Find to point into row.cells.
        for (const Field& field : record.fields)
            if (const std::string_view* cell = row.Find(field.name))
                pairs.push_back({&field, size_t(cell - row.cells.data())});
    }
    for (const auto& [field, index] : pairs) {
        std::string_view cell = row.cells[index];
        void* value = field->address(data);
        switch (field->type->kind) {
            case FieldKind::boolean:
                *static_cast<bool*>(value) = getBool(cell);
                break;
            case FieldKind::int32:
                *static_cast<int32_t*>(value) = getInt(cell);
                break;
            case FieldKind::int64:
                *static_cast<int64_t*>(value) = getInt64(cell);
                break;
            case FieldKind::float32:
                *static_cast<float*>(value) = getFloat(cell);
                break;
            case FieldKind::float64:
                *static_cast<double*>(value) = getDouble(cell);
                break;
            case FieldKind::text:
                *static_cast<std::string*>(value) = cell;
                break;
            // An empty cell keeps the default. The value is written through an int pointer, so the
            // enumeration must have the size of an int.
            case FieldKind::enumeration:
                if (!cell.empty())
                    *static_cast<int*>(value) =
                        ParseMember(row, field->name, cell, *field->type->enumeration);
                break;
            // Lists are passed over without a message and stay as they were.
            case FieldKind::list:
                break;
            case FieldKind::other:
                // These two types share the kind `other` and are told apart by the address of
                // their type description.
                if (field->type == &FieldTypeOf<char16_t>()) {
                    *static_cast<char16_t*>(value) = getChar(cell);
                    break;
                }
                if (field->type == &FieldTypeOf<DateTimeOffset>()) {
                    if (!cell.empty())
                        *static_cast<DateTimeOffset*>(value) = ParseDate(row, field->name, cell);
                    break;
                }
                if (field->type->parse) {
                    if (!cell.empty())
                        try {
                            field->type->parse(value, cell);
                        } catch (const std::exception& error) {
                            // The parser knows nothing of the table, so its message is thrown
                            // again with the place of the cell in front.
                            throw Error(ErrorKind::format,
                                        row.Place(field->name) + ": " + error.what());
                        }
                    break;
                }
                // A type without a parser is only logged; the field keeps its default and the row
                // goes on.
                [[fallthrough]];
            default:
                Log::Error("Not support type : " + std::string(field->type->name));
        }
    }
}
