#pragma once

#include <array>
#include <string>
#include <string_view>

#include "core/collections/OrderedMap.h"
#include "engine/base/Fields.h"

// One text of the game in all its languages; the Korean one is what the code asks for.
class LocalizeCsvData {
public:
    FIELDS(LocalizeCsvData, Key, EN, VI, TH, Zh_Hant, ES, PT, JA)
    ENUM_MEMBER(Type, KO, EN, VI, TH, Zh_Hant, ES, PT, JA)

    std::string Key, EN, VI, TH, Zh_Hant, ES, PT, JA;
    std::array<std::string, 8> allLanguages;  // by Type

    static OrderedMap<std::string, LocalizeCsvData*> dict;

    // False when the table has no rows; `dict` then stays as it was.
    static bool LoadSync();
    // The same from plain text; a later row replaces an earlier one.
    static bool ReloadSync(std::string_view bytes);
};
