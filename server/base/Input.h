#pragma once

#include <string>
#include <string_view>

#include "core/io/Json.h"

// What comes from outside, made fit to be kept and shown to others.
namespace server {

std::string Trimmed(std::string_view text);

// Without markup, emoji, invisible characters and blanks at the ends, and at most so many UTF-16
// units long.
std::string CleanText(std::string_view text, size_t maxUnits);

// A name is taken as it was typed or not at all: CleanText leaves it alone, and it has no brackets
// and no accents without a letter.
bool IsProperName(std::string_view name, size_t maxUnits);

// Letters, digits and "_-.", 1 to 64 of them.
bool IsPlainId(std::string_view text);

// The JSON inside a text; null when it can't be read, is nested more than 16 deep, or has more
// values than a game would ever send.
Json NestedJson(std::string_view text);

}  // namespace server
