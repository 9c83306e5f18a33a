#pragma once

#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "engine/math/Vec.h"

// Keys count like this: printable keys by their character, Escape 27, the rest from 256 up.
namespace Key {
enum : int {
    Backspace = 8,
    Tab = 9,
    Return = 13,
    Escape = 27,
    Space = 32,
    Quote = 39,
    Zero = 48,
    Semicolon = 59,
    A = 97,
    C = 99,
    D = 100,
    L = 108,
    S = 115,
    V = 118,
    W = 119,
    X = 120,
    Delete = 127,
    Up = 273,
    Down = 274,
    Right = 275,
    Left = 276,
    Insert = 277,
    Home = 278,
    End = 279,
    PageUp = 280,
    PageDown = 281,
    RightShift = 303,
    LeftShift = 304,
    RightControl = 305,
    LeftControl = 306,
    RightAlt = 307,
    LeftAlt = 308,
    Count = 512
};
}

// One thing the player did. Fingers have ids from 0 up, mouse buttons -1 (left), -2 and -3.
struct InputEvent {
    enum class Kind {
        keyDown,
        keyUp,
        pointerDown,
        pointerMove,
        pointerUp,
        wheel,
        text,
        composition
    };
    Kind kind;
    int key = 0;
    bool repeated = false;                // a held key that types on
    bool shift = false, control = false;  // held when this key went down, whatever came since
    int pointer = -1;
    Vec2 position;  // screen pixels from the lower left corner
    Vec2 wheel;
    std::string text;  // typed, or the part still being composed
};

// What the player does, frame by frame. Windows and played sessions feed the same queue.
class Input {
public:
    static void Feed(InputEvent event);
    // Takes what was fed since the last frame; the loop calls it first of all.
    static void NextFrame();

    static const std::vector<InputEvent>& Events();

    static bool KeyHeld(int key);
    static bool KeyPressed(int key);  // went down in this frame
    static bool KeyReleased(int key);

    struct Pointer {
        int id;
        Vec2 position;
        bool down = false, pressed = false, released = false;
    };
    // The mouse, and every finger on the screen or lifted in this frame.
    static const std::vector<Pointer>& Pointers();
    static const Pointer* FindPointer(int id);
    static Vec2 MousePosition();
    static int TouchCount();
    // The first finger, else the left mouse button; null when neither is there.
    static const Pointer* Primary();

    // Off: only the first finger counts until all are lifted.
    static bool multiTouch;

    // While a text is being entered, keys type.
    static void StartText(Vec2 position, float height);
    static void StopText();
    static bool textActive;
    // The text has taken the word that an input method still composes, which is to forget it.
    static bool wordTaken;
    static Vec2 textPosition;
    static float textHeight;

    static void Reset();
};

// What happens to the program as a whole.
struct AppEvents {
    inline static Event<bool> eventPause;  // true: the player left; false: is back
    inline static Event<> eventQuit;       // it ends now
    inline static Event<> eventResized;    // the picture has another size

    // Everybody may refuse the window's close button by answering false.
    inline static std::vector<std::function<bool()>> wantsToQuit;
    static void AskToQuit();
    static void Quit() { quitting = true; }
    inline static bool quitting = false;
};
