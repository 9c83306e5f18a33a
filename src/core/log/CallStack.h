#pragma once

#include <string>

// Who called whom, for looking into a fault. It reads the program's own file, which takes
// milliseconds, and misses functions that the compiler has put into their callers.
namespace vn {

// "Hero::Attack": 1 is the function that asks, 2 its caller, and so on. Empty above the first.
std::string methodName(int upLevel = 1);
std::string parentMethodName();

// "Attack(int, Life&)", of the function that asks and of its caller. A program keeps the types of
// its parameters, but not their names.
std::string currnetMethodNameAndParams();
std::string parentMethodNameAndParams();

// Where a caller so many levels up stands: "        ( Hero.cpp: 12 )". Empty in a program that was
// built without its lines.
std::string getLastCallStackInfoString(int upLevel, bool ansi = false);

}  // namespace vn
