#pragma once

#include <cstddef>
#include <string>
#include <string_view>

// Texts are UTF-8; the lengths and limits that players meet count UTF-16 units.

// Reads the code point at `position` and moves behind it; a broken byte reads as U+FFFD.
char32_t NextCodePoint(std::string_view text, size_t& position);
void AppendUtf8(std::string& text, char32_t codePoint);

size_t Utf16Length(std::string_view text);

// The first `units` UTF-16 units; a character that would be cut in half stays out.
std::string CutUtf16(std::string_view text, size_t units);

std::u16string ToUtf16(std::string_view text);
std::string FromUtf16(std::u16string_view text);

// Upper and lower case of every script, the same in all languages.
std::string ToUpper(std::string_view text);
std::string ToLower(std::string_view text);
