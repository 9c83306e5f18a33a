#pragma once

#include <string>

// What the account screens tell the player, all in the same way. Texts arrive translated.
class AccountMessages {
public:
    static void Toast(const std::string& text);
    static void GoodNews(const std::string& text);
    // The same, when the title comes next: it takes the message along.
    static void GoodNewsOnLeaving(const std::string& text);
    static void TellWhatCameAlong();
    static void UnknownError(const std::string& error, bool logged = true);
    static void Notice(const std::string& text);
    // The game has been stopped: the only button leads to the title.
    static void LeaveForTitle(const std::string& text);
};
