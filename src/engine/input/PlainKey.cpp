/*
 * Reads X11 key events by the place of the key, so that keys are known whatever an input method
 * makes of them. Read looks the key code up in the tables and yields a key with its text, and
 * MayBe compares that with a key named elsewhere. IsNewLetter and FollowControl work beside SDL's
 * own record of keys and modifiers: one reads it, the other corrects it. Without X11 no message
 * counts as a key.
 */
#include "engine/input/PlainKey.h"

#include <algorithm>
#include <map>

#include "engine/input/Input.h"

// Its names for events would hide some of ours.
#include <SDL_keyboard.h>
#include <SDL_syswm.h>

namespace {
constexpr unsigned word = 0;  // no key: an input method hands over what it has composed
constexpr unsigned leftControl = 37, space = 65, rightControl = 105;
constexpr unsigned firstNumber = 79, minus = 82, plus = 86, lastNumber = 91;  // number block

// By the place on the keyboard. Input methods for Korean have the American signs.
struct Signs {
    // Key code of the first sign; each further character belongs to the next code. Both strings
    // must be equally long, as one index serves both.
    unsigned first;
    std::string_view plain, shifted;
};
constexpr Signs signs[] = {{10, "1234567890-=", "!@#$%^&*()_+"},
                           {34, "[]", "{}"},
                           {47, ";'`", ":\"~"},
                           {51, "\\", "|"},
                           {59, ",./", "<>?"},
                           {space, " ", " "},
                           {63, "*", "*"},
                           {firstNumber, "789-456+1230.", "789-456+1230."},
                           {106, "/", "/"}};
constexpr std::pair<unsigned, std::string_view> letters[] = {
    {24, "qwertyuiop"}, {38, "asdfghjkl"}, {52, "zxcvbnm"}};

const std::map<unsigned, int> keys = {{22, Key::Backspace}, {36, Key::Return}, {104, Key::Return},
                                      {110, Key::Home},     {111, Key::Up},    {113, Key::Left},
                                      {114, Key::Right},    {115, Key::End},   {116, Key::Down},
                                      {119, Key::Delete}};
}  // namespace

bool PlainKey::Read(const SDL_SysWMmsg& message, PlainKey& pressed) {
#ifdef SDL_VIDEO_DRIVER_X11
    const XKeyEvent& event = message.msg.x11.event.xkey;
    if (message.subsystem != SDL_SYSWM_X11 ||
        (event.type != KeyPress && event.type != KeyRelease) || event.keycode == word)
        return false;
    // From here on the message does tell of a key. One that doesn't count keeps -1 and an empty
    // text.
    pressed = {};
    pressed.released = event.type == KeyRelease;
    bool shift = event.state & ShiftMask;
    // Shift and space change between Korean and Latin letters.
    if ((event.state & (ControlMask | Mod1Mask | Mod4Mask)) || (shift && event.keycode == space))
        return true;
    bool numLock = event.state & Mod2Mask;
    // Without Num Lock the number block moves the cursor instead of writing, except for minus and
    // plus.
    if (!numLock && event.keycode >= firstNumber && event.keycode <= lastNumber &&
        event.keycode != minus && event.keycode != plus)
        return true;
    if (auto found = keys.find(event.keycode); found != keys.end())
        pressed.key = found->second;
    for (const Signs& row : signs)
        if (event.keycode >= row.first && event.keycode < row.first + row.plain.size()) {
            // Code 11 with shift: place 1 in the first row, so the key is '2' and the text "@".
            // Letters are in none of these rows and keep -1.
            size_t place = event.keycode - row.first;
            pressed.key = row.plain[place];
            pressed.text = (shift ? row.shifted : row.plain)[place];
        }
    return true;
#else
    return false;
#endif
}

bool PlainKey::MayBe(int told) const {
    auto onlyWrites = [](int key) {
        return std::ranges::none_of(keys, [=](const auto& known) { return known.second == key; });
    };
    // Keys outside the table of keys that act, -1 among them, match one another, but Return
    // matches only Return.
    return key == told || (onlyWrites(key) && onlyWrites(told));
}

bool PlainKey::IsNewLetter(const SDL_SysWMmsg& message) {
#ifdef SDL_VIDEO_DRIVER_X11
    const XKeyEvent& event = message.msg.x11.event.xkey;
    if (message.subsystem != SDL_SYSWM_X11 || event.type != KeyPress)
        return false;
    for (const auto& [first, row] : letters)
        if (event.keycode >= first && event.keycode < first + row.size()) {
            int letter = row[event.keycode - first] - 'a';
            // SDL still has the state before this event, so a letter it already holds down is a
            // repeat. Its scancodes run from A to Z: code 24 is 'q', 16 places after A.
            return !SDL_GetKeyboardState(nullptr)[SDL_SCANCODE_A + letter];
        }
#endif
    return false;
}

void PlainKey::FollowControl(const SDL_SysWMmsg& message) {
#ifdef SDL_VIDEO_DRIVER_X11
    const XEvent& event = message.msg.x11.event;
    if (message.subsystem != SDL_SYSWM_X11 || (event.type != KeyPress && event.type != KeyRelease))
        return;
    // X11 gives the modifiers as they were just before the event, so for a control key itself the
    // kind of event decides.
    bool held = event.xkey.state & ControlMask;
    if (event.xkey.keycode == leftControl || event.xkey.keycode == rightControl)
        held = event.type == KeyPress;
    // The other modifiers stay untouched; either control key is passed on as the left one.
    int others = SDL_GetModState() & ~KMOD_CTRL;
    SDL_SetModState(SDL_Keymod(held ? others | KMOD_LCTRL : others));
#endif
}
