#pragma once

#include <source_location>
#include <string>

// Where in the code a line comes from; the defaults stand for the place of the call.
namespace vn {

// "Hero::Attack", also inside its lambdas.
std::string currentMethodName(std::source_location at = std::source_location::current());

// "        ( Hero.cpp: 12 )", black on terminals that know colours when asked for.
inline std::string getLastCallStackInfoString(
    bool ansi = false, std::source_location at = std::source_location::current()) {
    std::string file = at.file_name();
    file = file.substr(file.rfind('/') + 1) + ": " + std::to_string(at.line());
    return ansi ? "        \x1b[30m( " + file + " )\x1b[m" : "        ( " + file + " )";
}

}  // namespace vn
