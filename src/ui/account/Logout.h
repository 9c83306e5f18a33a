#pragma once

#include <functional>

// Takes the account off this device. Its progress stays on the server.
class Logout {
public:
    // Asks first. In the game it leads back to the title.
    static void LogoutGuestOrAccount(bool inGameLogined, std::function<void()> logoutCallback = {});
    static void ForceLogoutInTitle();
    // Stops the game and leaves the device as if nobody had logged in on it.
    static void ForgetAccountAndStopGame();
};
