#pragma once

#include <functional>
#include <string>

// The community's pages inside the game. They can send the player to one of its screens.
class LoungeService {
public:
    struct Settings {
        std::string productName, clientId, clientSecret;
    };

    virtual ~LoungeService() = default;
    virtual void Initialize(const Settings& settings) = 0;
    virtual void Show() = 0;
    virtual void CloseView() = 0;

    // With a navigation code, on any thread.
    std::function<void(const std::string&)> onInGameMenuCode;
};
