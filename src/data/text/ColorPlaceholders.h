#pragma once

#include <string>
#include <string_view>

// Puts colour tags around the first `count` placeholders of a text: "{0}%" as one piece where it
// stands so, otherwise every "{0}". `found` tells whether there was any.
std::string ColorPlaceholders(std::string text, int count, std::string_view color,
                              bool* found = nullptr);

// Replaces every `from`.
std::string ReplaceAll(std::string text, std::string_view from, std::string_view to);
