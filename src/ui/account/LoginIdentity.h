/*
 * Carries the login values of a server reply into the preferences; neither way of storing calls
 * Preferences::Save, so that is left to the caller.
 */
#pragma once

#include <string>

#include "core/io/Json.h"
#include "engine/res/Preferences.h"

// With what the next login opens a game account.
struct LoginIdentity {
    std::string userId, loginKey, userNickName;
    int userIdx = 0;

    static LoginIdentity Read(const Json& reply) {
        // Filled by position: the order has to match the member declarations, three strings and
        // then the number.
        return {GetFieldString(reply, "userId"), GetFieldString(reply, "loginKey"),
                GetFieldString(reply, "userNickName"), GetFieldInt(reply, "userIdx")};
    }
    void Store() const {
        Preferences::SetString("__userId__", userId);
        Preferences::SetInt("__userIdx__", userIdx);
        Preferences::SetString("__loginKey__", loginKey);
    }
    void StoreWithName() const {
        Store();
        Preferences::SetString("__userNickName__", userNickName);
    }
};
