#pragma once

#include <vector>

#include "engine/input/Input.h"

struct SDL_KeyboardEvent;
union SDL_Event;

// What is typed, letter by letter or with an input method.
//
// An input method hands over a key that it has no use for, such as Return, just before the word
// that this key has ended. Here they change places.
class Typing {
public:
    // Lets the player type while a text field is open.
    void FollowField(float windowHeight);

    void OnKey(const SDL_KeyboardEvent& event);
    void OnText(const char* text, const SDL_Event& before);
    void OnComposing(const char* text);
    void TellWaiting();  // when no more events are there

private:
    void Tell(InputEvent event);

    bool composes = false;
    bool forgetsWord = false;  // until the next one: the text has taken it already
    std::vector<InputEvent> waiting;
};
