#pragma once

#include <string>

struct SDL_SysWMmsg;

// A key as the window system tells it, before an input method has seen it. Only those count that
// no word is composed of: what they write, or else what they do.
struct PlainKey {
    int key = -1;  // none
    std::string text;

    // Answers whether the message tells of a key that went down.
    static bool Read(const SDL_SysWMmsg& message, PlainKey& pressed);
    // SDL hears of the control key only if no input method has taken it.
    static void FollowControl(const SDL_SysWMmsg& message);
};
