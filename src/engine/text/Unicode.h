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

// For each byte, how often the direction of writing has turned there, in lines that run from left
// to right: odd is from right to left. Empty for a text without such letters.
std::vector<uint8_t> Directions(std::string_view text);

// The scripts that use a character, such as "Arabic" or "Tai Le".
std::vector<std::string> ScriptsOf(char32_t character);
// An accent or vowel sign, which is drawn onto the letter before it.
bool IsMark(char32_t character);
bool IsBlankOrPunctuation(char32_t character);

// The long form of a date, such as "2026년 1월 5일 월요일"; culture names are ko, en, vi, th,
// zh-hant, es, pt and ja. Days count from 1970-01-01.
std::string LongDate(int64_t day, std::string_view culture);
}  // namespace Unicode
