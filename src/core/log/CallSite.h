#pragma once

#include <algorithm>
#include <source_location>
#include <string>

// Where in the code a line comes from; the defaults stand for the place of the call.
namespace vn {

// "Hero::Attack"
inline std::string currentMethodName(std::source_location at = std::source_location::current()) {
    std::string name = at.function_name();
    name.resize(std::min(name.rfind('('), name.size()));
    return name.substr(name.rfind(' ') + 1);
}

// "        ( Hero.cpp: 12 )", black on terminals that know colours when asked for.
inline std::string getLastCallStackInfoString(
    bool ansi = false, std::source_location at = std::source_location::current()) {
    std::string file = at.file_name();
    file = file.substr(file.rfind('/') + 1) + ": " + std::to_string(at.line());
    return ansi ? "        \x1b[30m( " + file + " )\x1b[m" : "        ( " + file + " )";
}

}  // namespace vn
