#pragma once

#include <functional>
#include <string>

#include "engine/scene/Component.h"

// What the player is shown of the connection. The interface derives from it; in a scene without
// one nothing is shown. Texts arrive translated.
class NetworkView : public Component {
    COMPONENT(NetworkView, Component)
    using Action = std::function<void()>;

    static inline Ref<NetworkView> instance;

    enum class Waiting { none, delay, serverUpdate, saving };
    virtual void ShowWaiting(Waiting reason) = 0;

    // A message after which the game cannot go on: only its button answers.
    struct StopNotice {
        std::string title, text;
        Action onConfirm;
        bool staysOpen = true;
        bool confirmsOnce = true;
    };
    virtual void ShowStopNotice(const StopNotice& notice) = 0;

    // The same for what the server says about its maintenance. Once that is over the player may
    // close it.
    virtual void ShowServerInfo(const StopNotice& notice) = 0;
    virtual void EndServerInfo(Action onClosed) = 0;

    virtual void ShowGuildNews(const std::string& text, bool isGood) = 0;
    // Covers everything while the game is being left.
    virtual void ShowDarkPanelForGameClose() = 0;

    void OnCreated() override { instance = this; }
};
