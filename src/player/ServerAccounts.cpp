/*
 * Swaps the account keys in the preferences when the device changes servers, and remembers former
 * accounts and a given-up guest. Enter takes the current keys out, files them in one JSON object
 * under the server they belong to, and puts in those of the next server. Keys whose server is
 * unknown wait in a place of their own until Recognise or Forget names their user id.
 */
#include "player/ServerAccounts.h"

#include "engine/res/Preferences.h"

namespace {
constexpr const char* former = "__formerAccounts__";
// These keys travel with the account. The former accounts and the given-up guest are among them,
// so each server has its own. A new key of the account belongs here or in numbers, or it stays
// behind for the next server.
constexpr const char* texts[] = {"__userId__",           "__loginKey__",   "__userNickName__",
                                 "__firebaseId__",       "_FBUser_UserId", "_FBUser_DisplayName",
                                 "_FBUser_ProviderId",   "_FBUser_Email",  former,
                                 ServerAccounts::givenUp};
constexpr const char* numbers[] = {"__userIdx__", "__tempSignedIn__"};

// The place of keys whose server was not noted. They are tried on each new one.
constexpr const char* somewhere = "";

Json Elsewhere() {
    Json accounts;
    Json::TryParse(Preferences::GetString(ServerAccounts::elsewhere), accounts);
    return accounts.IsObject() ? accounts : Json::Object();
}

void KeepElsewhere(const Json& accounts) {
    if (accounts.Count() > 0)
        Preferences::SetString(ServerAccounts::elsewhere, accounts.Text());
    else
        Preferences::DeleteKey(ServerAccounts::elsewhere);
    Preferences::Save();
}

Json TakeAccount() {
    Json account = Json::Object();
    // Empty texts and zeros are left out, so a device without an account yields no fields and
    // Enter files nothing.
    for (const char* key : texts)
        if (std::string text = Preferences::GetString(key); !text.empty())
            account.Set(key, text);
    for (const char* key : numbers)
        if (int number = Preferences::GetInt(key))
            account.Set(key, number);
    for (const Json::Field& field : account.GetFields())
        Preferences::DeleteKey(field.name);
    return account;
}

void PutAccount(const Json& account) {
    for (const auto& [key, value] : account.GetFields())
        if (value.IsText())
            Preferences::SetString(key, value.AsText());
        else
            Preferences::SetInt(key, value.AsInt());
}

void ForgetSomewhere(const std::string& userId) {
    Json accounts = Elsewhere();
    // Another user's waiting keys stay untouched.
    if (accounts[somewhere]["__userId__"] == Json(userId) && accounts.Remove(somewhere))
        KeepElsewhere(accounts);
}
}  // namespace

void ServerAccounts::Enter(const std::string& identity) {
    std::string last = Preferences::GetString(serverInUse);
    if (last == identity)
        return;
    Json accounts = Elsewhere();
    // This must come before PutAccount, which writes to the same keys.
    if (Json account = TakeAccount(); account.Count() > 0)
        accounts.Set(last.empty() ? somewhere : last, std::move(account));
    // Keys of unknown origin are only copied, not removed, so they can be tried on the next server
    // too. On the first Enter they are filed and come straight back.
    PutAccount(accounts[accounts.Has(identity) ? identity : somewhere]);
    // These keys are now in the preferences; a copy left here would grow stale.
    accounts.Remove(identity);
    Preferences::SetString(serverInUse, identity);
    // Comes last because it also saves the preferences written above.
    KeepElsewhere(accounts);
}

void ServerAccounts::Recognise(const std::string& userId) { ForgetSomewhere(userId); }

// Reads the id from the preferences, so it has to run before they are wiped.
void ServerAccounts::Forget() { ForgetSomewhere(Preferences::GetString("__userId__")); }

Json ServerAccounts::InUse() {
    return Json::Object({{"userId", Preferences::GetString("__userId__")},
                         {"loginKey", Preferences::GetString("__loginKey__")}});
}

Json ServerAccounts::Former() {
    Json accounts;
    Json::TryParse(Preferences::GetString(former), accounts);
    return accounts.IsArray() ? accounts : Json::Array();
}

Json ServerAccounts::FormerWithThis() {
    constexpr size_t most = 8;
    std::string userId = Preferences::GetString("__userId__");
    Json accounts = Former();
    if (userId.empty())
        return accounts;
    Json::List& list = accounts.Items();
    // An account that is already listed moves to the front instead of appearing twice. With eight
    // others listed, the oldest drops out.
    std::erase_if(list, [&](const Json& account) { return account["userId"] == Json(userId); });
    list.insert(list.begin(), InUse());
    // The minimum keeps a shorter list from being filled up with empty entries.
    list.resize(std::min(list.size(), most));
    return accounts;
}

void ServerAccounts::GiveUp(const Json& guest) {
    Preferences::SetString(givenUp, guest.Text());
    Preferences::Save();
}

Json ServerAccounts::GivenUp() {
    Json guest;
    Json::TryParse(Preferences::GetString(givenUp), guest);
    return guest;
}

void ServerAccounts::ForgetGivenUp() { Preferences::DeleteKey(givenUp); }

void ServerAccounts::KeepFormer(const Json& accounts) {
    // An empty list writes nothing and leaves the stored one as it is.
    if (accounts.Count() > 0)
        Preferences::SetString(former, accounts.Text());
}
