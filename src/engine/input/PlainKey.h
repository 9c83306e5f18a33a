#pragma once

#include <string>

struct SDL_SysWMmsg;

// A key as the window system tells it, before an input method has seen it. Only those count that
// no word is composed of: what they write, or else what they do.
struct PlainKey {
    int key = -1;  // none
    std::string text;
    bool released = false;
    bool repeated = false;  // still held

    // Answers whether the message tells of a key.
    static bool Read(const SDL_SysWMmsg& message, PlainKey& pressed);
    // Whether this is the key of that name. All that only write are alike.
    bool MayBe(int told) const;
    // Whether the window system tells of every key.
    inline static bool areTold = false;
    // Whether a letter goes down, and isn't just repeated. SDL mustn't have read the key yet.
    static bool IsNewLetter(const SDL_SysWMmsg& message);
    // SDL hears of the control key only if no input method has taken it.
    static void FollowControl(const SDL_SysWMmsg& message);
};
