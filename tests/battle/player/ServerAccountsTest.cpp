#include "player/ServerAccounts.h"

#include <gtest/gtest.h>

#include "engine/res/Preferences.h"

namespace {
void Play(const char* account) {
    Preferences::SetString("__userId__", account);
    Preferences::SetString("__loginKey__", account);
}
std::string After(const char* server) {
    ServerAccounts::Enter(server);
    return Preferences::GetString("__userId__");
}
}  // namespace

TEST(ServerAccounts, AreFoundAgainUntilThePlayerLeavesThem) {
    Preferences::DeleteAll();
    // An older game has not noted where this one is: it is tried everywhere.
    Play("mine");
    EXPECT_EQ(After("friend"), "mine");
    Play("guest");
    EXPECT_EQ(After("other"), "mine");
    EXPECT_EQ(After("home"), "mine");
    ServerAccounts::Recognise("mine");
    EXPECT_EQ(After("new"), "");
    EXPECT_EQ(After("friend"), "guest");
    EXPECT_EQ(After("home"), "mine");

    // What a sign-in has left belongs to its server too.
    Preferences::SetString("__firebaseId__", "google");
    EXPECT_EQ(After("friend"), "guest");
    EXPECT_EQ(Preferences::GetString("__firebaseId__"), "");

    // After a logout there is nothing to come back to.
    Preferences::DeleteKey("__userId__");
    Preferences::DeleteKey("__loginKey__");
    EXPECT_EQ(After("home"), "mine");
    EXPECT_EQ(Preferences::GetString("__firebaseId__"), "google");
    EXPECT_EQ(After("friend"), "");
    Preferences::DeleteAll();
}
