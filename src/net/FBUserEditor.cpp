/*
 * Keeps the profile of a signed-in account in the preferences and describes accounts for the log.
 * Stored, Store and DeleteStored walk one table of keys and fields, so they always cover the same
 * set. None of them calls Preferences::Save; that is left to the caller.
 */
#include "net/FBUserEditor.h"

#include "engine/res/Preferences.h"
#include "engine/text/Utf.h"
#include "services/Secrets.h"
#include "services/SignInService.h"

namespace {
// GameSaveDataManager.cpp names these keys again to carry them through a wipe, so a key that is
// added or renamed here must change there too.
constexpr std::pair<const char*, std::string FBUserEditor::*> keys[] = {
    {"_FBUser_DisplayName", &FBUserEditor::DisplayName},
    {"_FBUser_Email", &FBUserEditor::Email},
    {"_FBUser_ProviderId", &FBUserEditor::ProviderId},
    {"_FBUser_UserId", &FBUserEditor::UserId}};

// Serves both account types, which share these field names; only the provider part differs and is
// passed in.
template <class User>
std::string Describe(const User& user, const std::string& providers) {
    return "{" + user.DisplayName + "," + Secrets::Ending(user.Email) + "," + providers + "," +
           Secrets::Ending(user.UserId) + "}";
}
}  // namespace

FBUserEditor FBUserEditor::Stored() {
    FBUserEditor user;
    for (auto [key, field] : keys)
        user.*field = Preferences::GetString(key);
    return user;
}

void FBUserEditor::Store() const {
    for (auto [key, field] : keys)
        Preferences::SetString(key, this->*field);
}

void FBUserEditor::DeleteStored() {
    for (auto [key, field] : keys)
        Preferences::DeleteKey(key);
}

std::string FirebaseeExtension::Get3rdPartyProviderIdString(const HostedUser& user) {
    // Takes the first entry without "firebase" in it, whatever its case: of "firebase" and
    // "google.com" it returns "google.com".
    for (const std::string& provider : user.providerData)
        if (ToLower(provider).find("firebase") == std::string::npos)
            return provider;
    return "";
}

std::string FirebaseeExtension::ToFullString(const HostedUser* user) {
    if (!user)
        return "{null}";
    return Describe(*user, user->ProviderId + ",[" + Get3rdPartyProviderIdString(*user) + "]");
}

std::string FirebaseeExtension::ToFullString(const FBUserEditor* user) {
    return user ? Describe(*user, user->ProviderId) : "{null}";
}
