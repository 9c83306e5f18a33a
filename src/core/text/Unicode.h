#pragma once

#include <string>
#include <string_view>

// Characters of UTF-8 texts.
namespace Unicode {

// Takes the first character off the text; a broken byte gives U+FFFD. 0 at the end.
char32_t Take(std::string_view& text);
void Append(std::string& text, char32_t character);

bool IsWordCharacter(char32_t character);  // letters of any script, digits, "_", marks
bool IsWhiteSpace(char32_t character);
std::string ToUpper(std::string_view text);
std::string ToLower(std::string_view text);

// In 16-bit units, as players' names are measured.
int Length(std::string_view text);

}  // namespace Unicode
