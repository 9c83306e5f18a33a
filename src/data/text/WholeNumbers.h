#pragma once

#include <string_view>
#include <vector>

// Numbers written into a cell, "100, 200,300". Blanks around them are allowed; anything else that
// is no 32-bit whole number fails, an empty piece too. An empty text holds none.
std::vector<int> WholeNumbers(std::string_view text);
std::vector<float> Numbers(std::string_view text);
int WholeNumber(std::string_view text);
