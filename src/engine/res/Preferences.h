#pragma once

#include <filesystem>
#include <string>
#include <string_view>

// Settings that stay on this device, by key. They reach the disk only by Save, whole or not at
// all, in a file that nobody but the user may read. Without a file they live as long as the run.
class Preferences {
public:
    static int GetInt(std::string_view key, int fallback = 0);
    static float GetFloat(std::string_view key, float fallback = 0);
    static std::string GetString(std::string_view key, std::string_view fallback = "");
    static void SetInt(std::string_view key, int value);
    static void SetFloat(std::string_view key, float value);
    static void SetString(std::string_view key, std::string_view value);
    static bool HasKey(std::string_view key);
    static void DeleteKey(std::string_view key);
    static void DeleteAll();
    static bool Save();

    // Reads the file if it is there, and saves to it from now on.
    static void Use(std::filesystem::path file);
};
