/*
 * Looks through the kernel's power supplies for the first one that is a battery of the machine
 * itself, and turns its text files into a level and a charging flag.
 */
#include "services/Battery.h"

#include <algorithm>
#include <cstdlib>
#include <fstream>

namespace {
std::string WordOf(const std::filesystem::path& file) {
    std::string word;
    // A file that can't be read leaves the word empty, so a supply without a capacity is passed
    // over.
    std::ifstream(file) >> word;
    return word;
}
}  // namespace

std::optional<Battery> Battery::Read() {
    std::error_code unreadable;
    // With the error code, a missing directory gives an empty loop and no battery instead of an
    // exception.
    for (const auto& entry : std::filesystem::directory_iterator(supplies, unreadable)) {
        const std::filesystem::path& supply = entry.path();
        std::string percent = WordOf(supply / "capacity");
        if (WordOf(supply / "type") != "Battery" || WordOf(supply / "scope") == "Device" ||
            percent.empty())
            continue;
        // A capacity of "87" becomes .87.
        return Battery{std::clamp(std::strtof(percent.c_str(), nullptr) / 100, 0.f, 1.f),
                       WordOf(supply / "status") == "Charging"};
    }
    return std::nullopt;
}
