#pragma once

#include <functional>
#include <string>

// What the login asks of the sign-in service and the device's other services. Without them
// everybody is a guest.
struct AccountPort {
    struct Profile {
        std::string displayName, email, providerId, userId;
    };
    // "GuestId", "GoogleId" or "AppleId". Throws for an account of another provider.
    static inline std::function<std::string()> loginType = [] { return "GuestId"; };
    // The server knows of a sign-in that is linked to this device's account.
    static inline std::function<void(const Profile&)> signedIn = [](const Profile&) {};
    static inline std::function<void()> signOut = [] {};
    // Writes the accepted terms and the language again after the preferences were emptied.
    static inline std::function<void()> restoreGlobalPrefs = [] {};
    // Enters the player in the chat's list of who is online.
    static inline std::function<void()> initChat = [] {};
    static inline std::function<void()> cancelAllNotis = [] {};
    // Tells the attribution service.
    static inline std::function<void()> trackNewAccount = [] {};
};
