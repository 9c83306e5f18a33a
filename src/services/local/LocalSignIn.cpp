/*
 * Signs players in with accounts that are kept in a file on this machine. Both ways begin in
 * Choose, which lists the accounts of one provider and hands on the chosen id, or none.
 * LogInGoogle gives the id back to the caller, who brings it to SignInWithCredential, while
 * SignInWithProvider goes on by itself. Both end in SignIn, which looks the id up in the file and
 * sets the current user.
 */
#include "services/local/LocalSignIn.h"

#include "data/text/LocalizeManager.h"
#include "engine/text/Format.h"
#include "services/Secrets.h"
#include "services/local/ServiceFile.h"
#include "services/local/SystemPage.h"

namespace {
constexpr const char* accountsFile = "accounts.json";
constexpr size_t mostAccounts = 4;  // of one provider: as many as the page has room for

// A file that is absent, damaged or no list counts as no accounts.
Json::List AllAccounts() {
    Json accounts = ServiceFile::Read(accountsFile);
    return accounts.IsArray() ? accounts.Items() : Json::List();
}

// An account that can't be kept gets an id under which nobody signs in.
std::string AddAccount(const std::string& providerId, size_t number) {
    Json accounts = AllAccounts();
    std::string userId = Secrets::Draw(28);
    accounts.Add(Json::Object({{"provider", providerId}, {"number", number}, {"userId", userId}}));
    // When this fails the id is returned all the same, and SignIn, which looks in the file,
    // answers with a failure.
    ServiceFile::Write(accountsFile, accounts);
    return userId;
}

// Answers the id of the chosen account; none when the player closed the list.
void Choose(const std::string& providerId, std::function<void(std::optional<std::string>)> done) {
    SystemPage::Content page{
        LocalizeManager::GetString("계정 선택"),
        Format(LocalizeManager::GetString(
                   "{0}에 접속하지 않습니다.\n아래 계정은 이 컴퓨터에만 있습니다."),
               providerId == SignInService::appleProviderId ? "Apple" : "Google"),
        {}};
    // Grows together with the page's choices, so that the index of a choice is also the index of
    // its id.
    std::vector<std::string> ids;
    for (const Json& account : AllAccounts())
        if (account["provider"].AsText() == providerId) {
            ids.push_back(account["userId"].AsText());
            page.choices.push_back(
                Format(LocalizeManager::GetString("계정 {0}"), account["number"].AsInt()));
        }
    if (ids.size() < mostAccounts)
        page.choices.push_back(LocalizeManager::GetString("새 계정 만들기"));
    // The choice after the last id is the new account: with ids at 0 and 1, choice 2 adds one with
    // number 3. Numbers count within one provider.
    SystemPage::Show(page, [=](int choice) {
        if (choice == SystemPage::closed)
            done(std::nullopt);
        else if (size_t(choice) < ids.size())
            done(ids[size_t(choice)]);
        else
            done(AddAccount(providerId, ids.size() + 1));
    });
}
}  // namespace

void LocalSignIn::CheckAndFixDependencies(std::function<void(const std::string&)> done) {
    // Answers before the call returns.
    done("Available");
}

void LocalSignIn::LogInGoogle(std::function<void(std::optional<GoogleCredential>)> done) {
    Choose(googleProviderId, [done](std::optional<std::string> userId) {
        // The id fills the credential, from which SignInWithCredential takes it as the idToken.
        done(userId ? std::optional(GoogleCredential{*userId, *userId}) : std::nullopt);
    });
}

void LocalSignIn::SignInWithCredential(const GoogleCredential& credential, Done done) {
    done(SignIn(credential.idToken));
}

void LocalSignIn::SignInWithProvider(const Provider& provider, Done done) {
    Choose(provider.providerId, [this, done](std::optional<std::string> userId) {
        // A closed list gives an empty Result, and the current user stays as it was.
        done(userId ? SignIn(*userId) : Result());
    });
}

// A failure leaves an earlier user signed in, since `user` is set only after the id was found.
SignInService::Result LocalSignIn::SignIn(const std::string& userId) {
    for (const Json& account : AllAccounts())
        if (account["userId"].AsText() == userId) {
            int number = account["number"].AsInt();
            // Number 2 becomes "Player 2" and "player2@localhost". Two providers can each have a
            // number 2, so only the id tells such accounts apart.
            user = HostedUser{Format("Player {0}", number),
                              Format("player{0}@localhost", number),
                              "firebase",
                              userId,
                              {"firebase", account["provider"].AsText()}};
            return {Result::Kind::signedIn, ""};
        }
    return {Result::Kind::failed, "this machine keeps no such account"};
}
