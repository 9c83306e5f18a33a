#pragma once

#include <string>

struct HostedUser;

// The device's copy of a signed-in account.
struct FBUserEditor {
    std::string DisplayName, Email, ProviderId, UserId;

    static FBUserEditor Stored();  // its id is empty when none is
    void Store() const;
    static void DeleteStored();
};

// Accounts as the log names them. Whoever knows an account's id can open it, so id and address are
// cut short.
struct FirebaseeExtension {
    // Who vouches for the user besides the sign-in service itself; empty when nobody does.
    static std::string Get3rdPartyProviderIdString(const HostedUser& user);
    static std::string ToFullString(const HostedUser* user);
    static std::string ToFullString(const FBUserEditor* user);
};
