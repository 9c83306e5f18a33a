/*
 * Keeps the current language and translates Korean source texts into it. Start loads the table if
 * it is empty, settles the language from the preferences or the system and applies it;
 * ChangeLanguage stores and applies another and then tells the listeners. GetString reads the
 * shared type and dictionary at each call, so a text fetched before a change stays in the old
 * language.
 */
#include "data/text/LocalizeManager.h"

#include "data/GameConst.h"
#include "engine/base/ProgramLoad.h"
#include "engine/res/Preferences.h"

namespace {
constexpr const char* languageKey = "__language__";

using Type = LocalizeManager::Type;

Type Nearest(std::string_view system) {
    constexpr std::pair<std::string_view, Type> languages[] = {{"ja", Type::JA}, {"ko", Type::KO},
                                                               {"pt", Type::PT}, {"es", Type::ES},
                                                               {"th", Type::TH}, {"vi", Type::VI}};
    // "kok" is no Korean.
    std::string_view language = system.substr(0, system.find_first_of("_-.@"));
    // Whole codes are compared after the region is cut off: "pt-BR" becomes "pt" and gives PT.
    for (auto [code, type] : languages)
        if (language == code)
            return type;
    // Simplified Chinese has no texts of its own and gets the traditional ones; a device set to
    // traditional Chinese begins in English.
    for (std::string_view simplified : {"zh-Hans", "zh_Hans", "zh-CN", "zh_CN", "zh-SG", "zh_SG"})
        if (system.starts_with(simplified))
            return Type::Zh_Hant;
    return Type::EN;
}

// The type is set first, so that the font and the constants are set up with the new language
// already in force.
void Use(Type type) {
    LocalizeManager::type = type;
    LocalizeManager::ChangeFont(type);
    GameConst::ConstInit();
}

// Emptying the dictionary also makes the next Start load the table again.
const AtProgramLoad reset(10, [] {
    LocalizeManager::type = Type::KO;
    LocalizeManager::reloadCSV = false;
    LocalizeManager::disableChangeEvent = false;
    LocalizeManager::eventChangeLanguage.Clear();
    LocalizeCsvData::dict.clear();
});
}  // namespace

Type LocalizeManager::type = Type::KO;
char LocalizeManager::pointChar = '.';
Event<> LocalizeManager::eventChangeLanguage;
std::function<void(const std::string&)> LocalizeManager::setMainFont;
bool LocalizeManager::reloadCSV = false;
bool LocalizeManager::disableChangeEvent = false;

std::string LocalizeManager::GetString(std::string_view key) {
    if (LocalizeCsvData* const* row = LocalizeCsvData::dict.Find(key)) {
        // Korean goes through the row as well, because some keys are short names: "abilityDesc"
        // has to yield the long text.
        const std::string& text = (*row)->allLanguages[size_t(type)];
        // A cell of nothing but blanks counts as a missing translation.
        if (text.find_first_not_of(" \t\r\n") != text.npos)
            return text;
    }
    return std::string(key);
}

void LocalizeManager::StaticInit() {
    reloadCSV = disableChangeEvent = false;
    LocalizeCsvData::LoadSync();
}

void LocalizeManager::ChangeFont(Type language) {
    if (setMainFont)
        setMainFont(language == Type::JA ? "Noto Sans CJK JP" : "Noto Sans CJK KR");
}

void LocalizeManager::Start(std::string_view systemLanguage) {
    // After a failed load the dictionary is still empty, so the next Start tries again; until then
    // GetString returns its keys.
    if (LocalizeCsvData::dict.empty())
        StaticInit();
    auto stored = ParseEnum<Type>(Preferences::GetString(languageKey));
    // The guess is stored at once, so a later change of the system language does not alter the
    // game's.
    if (!stored) {
        stored = Nearest(systemLanguage);
        Preferences::SetString(languageKey, EnumName(*stored));
    }
    Use(*stored);
}

void LocalizeManager::ChangeLanguage(Type newType) {
    Preferences::SetString(languageKey, EnumName(newType));
    Use(newType);
    if (!disableChangeEvent)
        eventChangeLanguage();
}

std::string LocalizeManager::GetLangStr(Type type) {
    // The order must be that of Type, whose value is the index.
    constexpr const char* names[] = {"한국어",   "English", "Tiếng Việt", "แบบไทย",
                                     "繁體中文", "Español", "Português",  "日本語"};
    return size_t(type) < std::size(names) ? names[size_t(type)] : "English";
}
