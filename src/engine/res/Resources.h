#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Files that come with the game, asked for by their path below an "assets" folder. What the build
// made out of texts lies beside the program and is found first.
class Resources {
public:
    // With or without its ending: "tables/Level" finds tables/Level.csv.
    static std::optional<std::filesystem::path> File(std::string_view path);
    static std::optional<std::string> Text(std::string_view path);

    // All files below a folder with this ending (".xml"), without the ending, sorted.
    static std::vector<std::string> Under(std::string_view folder, std::string_view ending);

    // The folders that are searched, in order; found from the program's own place at first.
    static std::vector<std::filesystem::path>& Roots();
    static std::vector<std::filesystem::path> RootsFrom(const std::filesystem::path& program);
};

std::optional<std::string> ReadWholeFile(const std::filesystem::path& path);
// Written beside it and moved into its place, so that readers see the old or the new one.
bool WriteWholeFile(const std::filesystem::path& path, std::string_view content,
                    bool onlyForTheUser = false);
// No room is left where this file or folder lies.
bool IsDiskFull(const std::filesystem::path& path);
