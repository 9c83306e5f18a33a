/*
 * Finds a text's translation by its key. An unknown language counts as English, and without a row
 * or a filled cell the key itself comes back.
 */
#include "server/base/Refusal.h"

#include "data/text/LocalizeCsvData.h"

namespace server {

std::vector<std::string> Languages() {
    std::vector<std::string> names;
    for (int type = 0; type <= int(LocalizeCsvData::Type::JA); ++type)
        names.push_back(EnumName(LocalizeCsvData::Type(type)));
    return names;
}

std::string Translate(std::string_view key, std::string_view language) {
    auto row = LocalizeCsvData::dict.Find(key);
    auto type = ParseEnum<LocalizeCsvData::Type>(language).value_or(LocalizeCsvData::Type::EN);
    if (!row || (*row)->allLanguages[size_t(type)].empty())
        return std::string(key);
    return (*row)->allLanguages[size_t(type)];
}

std::string TranslateNotice(const std::string& korean, const std::string& english,
                            std::string_view language) {
    // An English text that differs from the table's is an operator's own and goes out as it
    // stands.
    return Translate(korean, "EN") == english ? Translate(korean, language) : english;
}

}  // namespace server
