#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// What the Unicode library knows about languages; the only door to it.
namespace Unicode {
// Byte places before which a line may break, in order; inside words too where a language writes
// without spaces.
std::vector<uint32_t> LineBreaks(std::string_view text);

// The long form of a date, such as "2026년 1월 5일 월요일"; culture names are ko, en, vi, th,
// zh-hant, es, pt and ja. Days count from 1970-01-01.
std::string LongDate(int64_t day, std::string_view culture);
}  // namespace Unicode
