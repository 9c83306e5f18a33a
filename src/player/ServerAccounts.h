#pragma once

#include <string>

#include "core/io/Json.h"

// The device's account on each server. The preferences hold that of the server in use, where the
// login reads it; those of the others wait beside it, by the identity that a server tells when it
// is asked. An address would not do: its port changes.
struct ServerAccounts {
    // The next login is on this server: puts its account in the place of the one in use.
    static void Enter(const std::string& identity);
    // That account was there. Keys from before the game noted their server are known from now on.
    static void Recognise(const std::string& userId);
    static Json InUse();  // its id and key
    // The player has confirmed that the account in use is no longer this device's.
    static void Forget();

    // An old copy of a server's database doesn't know who joined later, and the newer one does
    // again. So a login names the accounts that this device had there before, the latest first.
    static Json Former();
    // The account in use becomes a former one. Returns them all, since the preferences may be wiped
    // before KeepFormer.
    static Json FormerWithThis();
    static void KeepFormer(const Json& accounts);

    // A guest whose game the player has given up for another. The login to that one names the
    // guest, so that the server removes a game which nobody can come back to.
    static void GiveUp(const Json& guest);  // what InUse was, before the preferences were wiped
    static Json GivenUp();                  // null: none
    static void ForgetGivenUp();

    // The preferences that outlive every account.
    static constexpr const char *serverInUse = "__server__", *elsewhere = "__otherServers__",
                                *givenUp = "__givenUpGuest__";
};
