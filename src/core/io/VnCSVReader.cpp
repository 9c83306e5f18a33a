/*
 * Cuts a text into lines, the lines into fields, and makes a Json object of each row under the
 * names of the first line. The cutting works on views into the caller's text, which must stay
 * alive until `Read` returns; only `ValueOf` copies a field, to clean it. Quotes stay on the
 * fields until then, since `Fields` needs them to tell which commas separate.
 */
#include "core/io/VnCSVReader.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <string>

namespace VnCSVReader {

static std::string_view Trimmed(std::string_view text, std::string_view characters) {
    size_t first = text.find_first_not_of(characters);
    return first == text.npos ? std::string_view()
                              : text.substr(first, text.find_last_not_of(characters) + 1 - first);
}

// At all four kinds of line break, quoted or not.
static std::vector<std::string_view> Lines(std::string_view text) {
    std::vector<std::string_view> lines;
    while (true) {
        size_t end = text.find_first_of("\r\n");
        lines.push_back(text.substr(0, end));
        if (end == text.npos)
            return lines;
        // Two different break characters in a row add up to 23 in either order and count as one
        // break. Two equal ones add up to 20 or 26 and are two breaks, with an empty line between.
        bool pair = end + 1 < text.size() && text[end] + text[end + 1] == '\r' + '\n';
        text.remove_prefix(end + (pair ? 2 : 1));
    }
}

// At commas with an even number of quotes behind them.
static std::vector<std::string_view> Fields(std::string_view line) {
    std::vector<std::string_view> fields;
    // Counts down the quotes still ahead. In `1,"a,b",2` the commas have 2, 1 and 0 quotes behind
    // them, so the middle one belongs to its field.
    auto quotes = std::ranges::count(line, '"');
    size_t begin = 0;
    for (size_t i = 0; i < line.size(); i++) {
        quotes -= line[i] == '"';
        if (line[i] == ',' && quotes % 2 == 0) {
            fields.push_back(line.substr(begin, i - begin));
            begin = i + 1;
        }
    }
    fields.push_back(line.substr(begin));
    return fields;
}

template <class T>
static bool ReadNumber(std::string_view digits, Json& value) {
    T number;
    // The whole text must be used up: "12a" stops early and is no number. The finite test below
    // turns away "inf" and "nan", which from_chars accepts for a double.
    auto [end, code] = std::from_chars(digits.data(), digits.data() + digits.size(), number);
    if (code != std::errc() || end != digits.data() + digits.size())
        return false;
    value = number;
    return std::isfinite(value.AsNumber());
}

static Json ValueOf(std::string_view field) {
    std::string text(Trimmed(field, "\""));
    std::erase(text, '\\');
    // "007" and "1,234" are numbers of a table, though not of JSON.
    std::string digits(Trimmed(text, " \t"));
    std::erase(digits, ',');
    // from_chars takes a minus sign but no plus.
    if (digits.starts_with('+'))
        digits.erase(0, 1);
    Json value;
    // Whole numbers are tried first; one with a fraction, or too large for 64 bits, is then read
    // as a double.
    if (ReadNumber<int64_t>(digits, value) || ReadNumber<double>(digits, value))
        return value;
    bool embedded = (text.starts_with('{') && text.ends_with('}')) ||
                    (text.starts_with('[') && text.ends_with(']'));
    return embedded && Json::TryParse(text, value) ? value : Json(text);
}

std::vector<Json> Read(std::string_view textData) {
    std::vector<std::string_view> lines = Lines(textData);
    std::vector<std::string_view> columns = Fields(lines.front());
    std::vector<Json> rows;
    for (size_t i = 1; i < lines.size(); i++) {
        std::vector<std::string_view> fields = Fields(lines[i]);
        // Skips blank lines, such as the one behind a final line break, and also any row whose
        // first field is empty.
        if (fields.front().empty())
            continue;
        Json row = Json::Object();
        // A short row lacks its last columns, and fields beyond the header are dropped.
        for (size_t c = 0; c < std::min(columns.size(), fields.size()); c++)
            row.Set(Trimmed(columns[c], " \t"), ValueOf(fields[c]));
        rows.push_back(std::move(row));
    }
    return rows;
}

}  // namespace VnCSVReader
