#pragma once

#include <string>
#include <vector>

// The whole game as one program: takes what the command line asks for, answers the exit code.
class Game {
public:
    static int Main(const std::vector<std::string>& arguments);
};
