#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "data/text/LocalizeCsvData.h"
#include "engine/base/Event.h"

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

    // Loads the texts of all languages, once for the whole run.
    static void StaticInit();
    // Does that when it is still to do and takes the language stored on the device, at first the
    // one nearest to the system's ("ko_KR", "pt-BR", "zh-Hans"). Whoever starts the game or a scene
    // calls it before the first text is shown.
    static void Start(std::string_view systemLanguage);
    static void ChangeLanguage(Type newType);
    static Event<> eventChangeLanguage;

    // The language's own name for itself.
    static std::string GetLangStr(Type type);

    // Chinese signs have another shape in Japan than in Korea.
    static void ChangeFont(Type type);
    // The interface fills this in; the server has no fonts.
    static std::function<void(const std::string& family)> setMainFont;

    // Set while the game returns to the loading scene, which then loads the tables anew.
    static bool reloadCSV;
    static bool disableChangeEvent;
};
