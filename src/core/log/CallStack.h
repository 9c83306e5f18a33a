#pragma once

#include <string>

// Who called whom, for looking into a fault. It reads the program's own file, which takes
// milliseconds, and misses functions that the compiler has put into their callers.
namespace vn {

// "Hero::Attack": 1 is the function that asks, 2 its caller, and so on. Empty above the first.
std::string methodName(int upLevel = 1);
std::string parentMethodName();

}  // namespace vn
