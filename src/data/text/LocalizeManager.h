#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "data/text/LocalizeCsvData.h"

// The language of the game. Every text that a player reads is written in Korean where it is needed
// and goes through GetString; placeholders are filled afterwards.
class LocalizeManager {
public:
    using Type = LocalizeCsvData::Type;

    // The text in the current language, or the key itself where a translation is missing.
    static std::string GetString(std::string_view key);

    static Type type;
    static bool IsKorean() { return type == Type::KO; }
    static bool IsEnglish() { return type == Type::EN; }
    // No language writes numbers with a decimal comma yet.
    static bool IsUseEuropeComma() { return false; }
    static char pointChar;

    // Takes the language stored on the device, or the one nearest to the system's ("ko", "pt-BR",
    // "zh-Hans"), which is then stored. Whoever starts the game calls it before the first text.
    static void Start(const std::string& storedLanguage, std::string_view systemLanguage);
    static void ChangeLanguage(Type newType);

    // The language's own name for itself.
    static std::string GetLangStr(Type type);

    // Upper rooms fill these: storing the choice, and the fonts that fit it.
    static std::function<void(const std::string& language)> storeLanguage;
    static std::function<void(Type)> changeFont;
    static std::function<void()> eventChangeLanguage;

    // Set while the game returns to the loading scene, which then loads the tables anew.
    static bool reloadCSV;
    static bool disableChangeEvent;
};
