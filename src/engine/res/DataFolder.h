#pragma once

#include <filesystem>

// Where a run keeps the preferences and the player's progress. Only its owner may read there, and
// only one game at a time plays on it.
class DataFolder {
public:
    // Makes the folder if it is missing and holds it while this object lives. Without a path it is
    // a new folder, which is removed at the end. Throws std::runtime_error with one clear line.
    explicit DataFolder(const std::filesystem::path& path);
    ~DataFolder();
    DataFolder(const DataFolder&) = delete;
    DataFolder& operator=(const DataFolder&) = delete;

    // The folder of this run; empty in tests without one.
    static const std::filesystem::path& Path();

    // The game's place among the user's data.
    static std::filesystem::path OfTheUser();
    static std::filesystem::path Home();
    static std::filesystem::path MakeTemporary();

private:
    bool temporary;
    int lock = -1;
};
