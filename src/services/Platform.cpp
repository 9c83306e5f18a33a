/*
 * Fills the platform with the local services at program load, and works out a country from the
 * name of a system's language.
 */
#include "services/Platform.h"

#include <cctype>

#include "engine/base/ProgramLoad.h"
#include "services/local/LocalAds.h"
#include "services/local/LocalEventLog.h"
#include "services/local/LocalLounge.h"
#include "services/local/LocalMessaging.h"
#include "services/local/LocalNotifications.h"
#include "services/local/LocalSignIn.h"
#include "services/local/LocalStore.h"

// Every service is made anew, so nothing set in Platform before this step remains there.
static const AtProgramLoad reset(60, [] {
    Platform::kind = Platform::Kind::desktop;
    Platform::country = "KR";
    Platform::signIn = std::make_shared<LocalSignIn>();
    Platform::messaging = std::make_shared<LocalMessaging>();
    Platform::store = std::make_shared<LocalStore>();
    Platform::ads = std::make_shared<LocalAds>();
    Platform::events = std::make_shared<LocalEventLog>();
    Platform::notifications = std::make_shared<LocalNotifications>();
    Platform::lounge = std::make_shared<LocalLounge>();
});

std::string Platform::CountryOf(const std::string& systemLanguage) {
    // A position past the end counts as no capital. The cast matters because isupper is undefined
    // for negative characters.
    auto capital = [&](size_t at) {
        return at < systemLanguage.size() && std::isupper(uint8_t(systemLanguage[at]));
    };
    // Cutting at the dot keeps the hyphen of "UTF-8" from being taken for the separator; without a
    // dot the whole name stays.
    std::string_view name = std::string_view(systemLanguage).substr(0, systemLanguage.find('.'));
    size_t at = name.find_last_of("_-");
    // Exactly two capitals must follow the last separator: "de_DE.UTF-8" gives "DE", while
    // "zh_Hans" and "C" give nothing.
    if (at == name.npos || !capital(at + 1) || !capital(at + 2) || capital(at + 3))
        return "";
    return systemLanguage.substr(at + 1, 2);
}
