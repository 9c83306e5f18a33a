#pragma once

#include <filesystem>
#include <optional>

#include "server/settings/Settings.h"

namespace server {

// Entries without sense, such as a coupon without a code: a mistake, or only worth a warning.
enum class Useless { refused, told };

// Lays a text of "[section]" and "key = value" lines over the settings. Sections of a list replace
// the whole list. A mistake throws an error that names line and key.
void ReadSettings(std::string_view text, Settings& settings, Useless useless = Useless::refused);

// The operator's file over the settings that come with the game. It need not exist yet.
class SettingsFile {
public:
    // `builtIn` are assets, the later over the earlier. Fails when the file has a mistake.
    SettingsFile(std::initializer_list<const char*> builtIn, std::filesystem::path file);

    const Settings& Current() const { return current; }
    void SetKnownSeasons(const Season& pass, const Season& event);

    // True when other settings hold from now on. A mistake is logged and the old ones stay. Without
    // the file there are only those that come with the game.
    bool Refresh(Time time);

private:
    Settings Read(Useless useless) const;
    bool IsUnreadable() const;

    std::filesystem::path file;
    std::string text;
    Time lastRead = 0;
    bool complained = false;
    Settings base, current;
};

}  // namespace server
