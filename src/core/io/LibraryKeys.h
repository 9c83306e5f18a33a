#pragma once

#include <filesystem>
#include <functional>
#include <optional>
#include <string>

#include "core/io/Transfer.h"

// What the library's cipher and its uploads have to know.
struct LibraryKeys {
    Bytes salt;
    std::string seedForKey, seedForValue;
    Transfer::Login guest;  // for FTP

    // Out of BRANNIC_LIBRARY_KEYS, else the file "library.key" of the folder, which is drawn when
    // it is missing. Both hold, with blanks between them, a salt of 16 hexadecimal digits, two
    // seeds of 32, and the guest's name and password if there is one.
    static LibraryKeys Of(const std::filesystem::path& dataFolder);
    // Of this run; none without a folder.
    static std::optional<LibraryKeys> Current();
};

std::string FromEnvironment(const char* name);  // empty when it is unset

// What only the owner may read: the file's text, which is drawn when the file is missing.
std::string StoredOrDrawn(const std::filesystem::path& file,
                          const std::function<std::string()>& draw);
