#pragma once

#include <deque>
#include <optional>
#include <string>
#include <variant>

#include "engine/input/Input.h"
#include "engine/input/PlainKey.h"

class Renderer;
struct SDL_KeyboardEvent;
union SDL_Event;

// What is typed, letter by letter or with an input method.
//
// An input method hands over a key that it has no use for, such as Return, just before the word
// that this key has ended. Here they change places. Others, the common one for Korean among them,
// take all keys and give the useless ones back in a way that SDL doesn't hear. Such a key is known
// by what it did: nothing, except for ending a Korean word. Older ones are asked when SDL has told
// the key already, so it waits here until they give it back. Typing.cpp begins with a list of them.
class Typing {
public:
    // Lets the player type while a text field is open.
    void FollowField(const Renderer& renderer);

    void OnPress(const SDL_SysWMmsg& message);  // before anybody takes the key
    void OnKey(const SDL_KeyboardEvent& event);
    void OnText(const char* text, const SDL_Event& before);
    void OnComposing(const char* text);
    // Input methods drop the open word when another window comes to the front, or write it late.
    void OnFocusLost();
    // What else the player does waits for the keys before it.
    void Tell(InputEvent event);
    void EndFrame();

private:
    static int FollowKeys(void* typing, SDL_Event* event);
    void TellKept(bool upToLetter);
    void ForgetTaken();  // the first one

    int besideX = 0, besideY = 0;  // the input method's window
    std::string openWord;          // still being composed
    bool forgetsWord = false;      // until the next one: the text has taken it already
    std::string takenWord;
    // Held since before the text was opened. An input method would take each repetition for a new
    // letter, so typing begins when they are up or another one is pressed.
    std::string leadingKeys;
    int heldKey = -1;                 // the last one pressed, by the window system's word
    std::optional<InputEvent> asked;  // the last key that an older input method may give back

    // In order, keys that an input method has taken, and what came while it hadn't answered; on a
    // slow machine a frame has several. Those for Korean answer at once, to a key that they have no
    // use for with an empty word. Others may say some frames later what they have made of one.
    std::deque<std::variant<PlainKey, InputEvent>> kept;
    bool areAnswered = false;  // the taken ones
    bool areUsed = false;
    bool hasEmptied = false;  // the word, without handing it over
    int framesKept = 0;
};
