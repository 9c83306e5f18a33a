#pragma once

#include <string_view>
#include <vector>

#include "core/io/FJson.h"

// Small tables with a header row: each further row becomes an object of its columns. Numbers and
// embedded JSON are read, everything else stays text. The game's own tables have a reader of their
// own.
namespace VnCSVReader {

std::vector<Json> Read(std::string_view textData);

template <class T>
std::vector<T> ReadToList(const std::vector<Json>& rows) {
    std::vector<T> records;
    for (const Json& row : rows)
        FJson::Read(row, records.emplace_back());
    return records;
}
template <class T>
std::vector<T> ReadToList(std::string_view textData) {
    return ReadToList<T>(Read(textData));
}

}  // namespace VnCSVReader
