#pragma once

#include <filesystem>
#include <string>
#include <vector>

namespace server {

// The command line of brannic-server.
struct Options {
    std::filesystem::path data, settings = {};
    std::vector<std::filesystem::path> records = {};
    int port = 0;
    bool follow = false, withParent = false, help = false;

    static Options Parse(const std::vector<std::string>& arguments);  // throws what is wrong
    static const char* Usage();
};

}  // namespace server
