#pragma once

#include <string>
#include <string_view>
#include <vector>

// One recipe line with the place it stands in, so that a mistake can be named.
struct RecipeLine {
    std::string text, file;
    int number = 0;
};

// Ends the bake with file, line and what was wrong.
[[noreturn]] void Fail(const RecipeLine& line, const std::string& what);

// All lines of a recipe without comments ("# ...") and empty ones. A line with lists in braces
// stands for several: "a_{1,2} {x,y}" is "a_1 x" and "a_2 y".
std::vector<RecipeLine> ReadRecipe(const std::string& file);

std::vector<std::string> Split(std::string_view text, char separator);
std::vector<std::string> Words(std::string_view text);
std::string Trim(std::string_view text);
std::string Lower(std::string text);

// A number as short as it can be written.
std::string Number(double value);
