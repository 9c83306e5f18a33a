#pragma once

// What kind of character a code point is.
namespace Unicode {

bool IsWordCharacter(char32_t character);  // letters of any script, marks, digits, "_"
bool IsWhiteSpace(char32_t character);

}  // namespace Unicode
