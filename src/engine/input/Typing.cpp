#include "engine/input/Typing.h"

#include <SDL.h>

#include <algorithm>
#include <utility>

#include "engine/gfx/Renderer.h"
#include "engine/text/Unicode.h"
#include "engine/text/Utf.h"

using Kind = InputEvent::Kind;

// What arrives for one key, in this order. A press is the window system's own event (OnPress); key,
// text and composition are SDL's. The open word is the one that is still being composed.
//
//   input method                for a key that it has no use for    for one that it uses
//   none                        press, key, text
//   ibus-hangul                 press, the open word as text,       press, composition
//                               composition "", but no key
//   fcitx5-hangul, ibus-unikey  press, key, the open word as text,  press, composition
//                               the last two in changing order
//   ibus-anthy, ibus-chewing    press, key, text                    press, composition, perhaps
//                                                                   frames later
//   uim, nabi (by XIM)          key, the open word as text, press,  key
//                               text
//
// uim and nabi show the open word in a window of their own. nabi lets several keys of a slow frame
// pass before it answers; then SDL may tell them again, each after its press.

namespace {
int KeyOf(const SDL_Keysym& pressed) {
    SDL_Keycode code = pressed.sym;
    if (code > 0 && code < 128)
        return code;
    // Thai, Russian and others write their own letters: there the key's place counts.
    bool isLetter = !(code & SDLK_SCANCODE_MASK);
    if (isLetter && pressed.scancode >= SDL_SCANCODE_A && pressed.scancode <= SDL_SCANCODE_Z)
        return 'a' + (pressed.scancode - SDL_SCANCODE_A);
    switch (code) {
        case SDLK_UP:
            return Key::Up;
        case SDLK_DOWN:
            return Key::Down;
        case SDLK_RIGHT:
            return Key::Right;
        case SDLK_LEFT:
            return Key::Left;
        case SDLK_INSERT:
            return Key::Insert;
        case SDLK_HOME:
            return Key::Home;
        case SDLK_END:
            return Key::End;
        case SDLK_PAGEUP:
            return Key::PageUp;
        case SDLK_PAGEDOWN:
            return Key::PageDown;
        case SDLK_RSHIFT:
            return Key::RightShift;
        case SDLK_LSHIFT:
            return Key::LeftShift;
        case SDLK_RCTRL:
            return Key::RightControl;
        case SDLK_LCTRL:
            return Key::LeftControl;
        case SDLK_RALT:
            return Key::RightAlt;
        case SDLK_LALT:
            return Key::LeftAlt;
        case SDLK_AC_BACK:
            return Key::Escape;
        case SDLK_KP_ENTER:
            return Key::Return;
        default:
            return -1;
    }
}

bool IsModifier(int key) { return key >= Key::RightShift && key <= Key::LeftAlt; }

char32_t FirstOf(const std::string& word) {
    size_t place = 0;
    return word.empty() ? 0 : NextCodePoint(word, place);
}

bool IsKorean(const std::string& word) {
    char32_t first = FirstOf(word);
    return (first >= 0x1100 && first < 0x1200) || (first >= 0x3130 && first < 0x3190) ||
           (first >= 0xAC00 && first < 0xD7B0);
}

// Its text follows the key at once.
bool Writes(const SDL_Event& event) {
    SDL_Keycode code = event.key.keysym.sym;
    return event.type == SDL_KEYDOWN && code >= ' ' && code != SDLK_DELETE &&
           (!(code & SDLK_SCANCODE_MASK) ||
            (code >= SDLK_KP_DIVIDE && code <= SDLK_KP_PERIOD && code != SDLK_KP_ENTER));
}

bool IsTaken(const std::variant<PlainKey, InputEvent>& kept) {
    return std::holds_alternative<PlainKey>(kept);
}

void GiveBack(const PlainKey& pressed) {
    InputEvent told{};
    told.key = pressed.key;
    told.repeated = pressed.repeated;
    told.kind = Kind::keyDown;
    Input::Feed(told);
    if (!pressed.text.empty()) {
        InputEvent written{};
        written.kind = Kind::text;
        written.text = pressed.text;
        Input::Feed(std::move(written));
    }
    told.kind = Kind::keyUp;
    Input::Feed(std::move(told));
}

std::string HeldLetters() {
    std::string held;
    for (char key = Key::Space; key < Key::Delete; ++key)
        if (Input::KeyHeld(key))
            held += key;
    return held;
}

constexpr int latestAnswer = 10;  // in frames
}  // namespace

void Typing::FollowField(const Renderer& renderer) {
    bool taken = std::exchange(Input::wordTaken, false);
    if (taken) {
        forgetsWord = true;
        takenWord = openWord;
    }
    bool open = SDL_IsTextInputActive() || !leadingKeys.empty();
    if (open && (taken || !Input::textActive)) {
        leadingKeys.clear();
        SDL_StopTextInput();  // the next frame may start it anew
        SDL_EventState(SDL_SYSWMEVENT, SDL_DISABLE);
        SDL_DelEventWatch(FollowKeys, this);
        SDL_SetModState(SDL_Keymod(SDL_GetModState() & ~KMOD_CTRL));
        openWord.clear();
        return;
    }
    if (!Input::textActive)
        return;
    // The input method opens its window beside the field.
    Vec2 low = renderer.ToWindow(Input::textPosition);
    Vec2 high = renderer.ToWindow(Input::textPosition + Vec2{0, Input::textHeight});
    SDL_Rect field{int(high.x), int(high.y), 300, int(low.y - high.y)};
    if (!open || field.x != besideX || field.y != besideY)
        SDL_SetTextInputRect(&field);
    besideX = field.x;
    besideY = field.y;
    if (!open) {
        heldKey = Input::KeyHeld(Key::Return) ? Key::Return : -1;
        leadingKeys = HeldLetters();
        if (leadingKeys.empty())
            SDL_StartTextInput();
        SDL_EventState(SDL_SYSWMEVENT, SDL_ENABLE);
        SDL_AddEventWatch(FollowKeys, this);
    }
}

// At once: a slow frame brings several keys together, and what one changes counts for the next.
int Typing::FollowKeys(void* typing, SDL_Event* event) {
    bool isNative = event->type == SDL_SYSWMEVENT;
    if (isNative)
        PlainKey::FollowControl(*event->syswm.msg);
    std::string& leading = static_cast<Typing*>(typing)->leadingKeys;
    if (leading.empty())
        return 0;
    // Only the last key pressed is repeated: a new one silences those that are still held.
    if (isNative ? PlainKey::IsNewLetter(*event->syswm.msg) : Writes(*event) && !event->key.repeat)
        leading.clear();
    else if (event->type == SDL_KEYUP)
        std::erase(leading, KeyOf(event->key.keysym));
    if (leading.empty())
        SDL_StartTextInput();
    return 0;
}

void Typing::OnPress(const SDL_SysWMmsg& message) {
    PlainKey pressed;
    if (!PlainKey::Read(message, pressed))
        return;
    if (pressed.released) {
        if (pressed.key == heldKey)
            heldKey = -1;
        return;
    }
    pressed.repeated = pressed.key >= 0 && pressed.key == heldKey;
    heldKey = pressed.key;
    if (asked && (asked->control || pressed.MayBe(asked->key)))
        Tell(*std::exchange(asked, {}));
    else
        kept.emplace_back(std::move(pressed));
}

void Typing::OnKey(const SDL_KeyboardEvent& event) {
    bool goesDown = event.type == SDL_KEYDOWN;
    InputEvent told{};
    told.kind = goesDown ? Kind::keyDown : Kind::keyUp;
    told.key = KeyOf(event.keysym);
    told.repeated = event.repeat != 0;
    told.control = event.keysym.mod & KMOD_CTRL;
    if (goesDown && !kept.empty() && IsTaken(kept.back())) {
        told.repeated |= std::get<PlainKey>(kept.back()).repeated;
        kept.pop_back();  // nobody did
    } else {
        asked.reset();
        if (goesDown && PlainKey::areTold && SDL_IsTextInputActive()) {
            asked = told;
            if (!IsModifier(told.key))
                return;
        }
    }
    if (told.key >= 0)
        Tell(std::move(told));
}

void Typing::OnText(const char* text, const SDL_Event& before) {
    InputEvent told{};
    told.kind = Kind::text;
    told.text = text;
    if (Writes(before)) {
        // Where no layout has Latin letters, Ctrl+A comes with a letter too.
        int held = before.key.keysym.mod;
        if (!(held & KMOD_CTRL) || (held & (KMOD_ALT | KMOD_MODE)))
            Tell(std::move(told));
        return;
    }
    openWord.clear();
    hasEmptied = false;
    areAnswered = IsKorean(text);
    areUsed |= !areAnswered;
    // Signs that are written without being composed are new.
    if (!forgetsWord || (text != takenWord && Unicode::IsBlankOrPunctuation(FirstOf(text))))
        Input::Feed(std::move(told));
}

void Typing::OnComposing(const char* text) {
    if (*text) {
        areUsed |= !IsKorean(text);
        if (openWord.empty()) {
            TellKept(true);
            forgetsWord = false;
        }
        ForgetTaken();  // has brought this
    } else {
        areAnswered |= openWord.empty() || IsKorean(openWord);
        hasEmptied |= !openWord.empty();
    }
    openWord = text;
    InputEvent told{};
    told.kind = Kind::composition;
    told.text = text;
    Input::Feed(std::move(told));
}

void Typing::OnFocusLost() {
    heldKey = -1;  // its release isn't told
    if (openWord.empty())
        return;
    InputEvent told{};
    told.kind = Kind::text;
    told.text = takenWord = std::exchange(openWord, {});
    Input::Feed(std::move(told));
    forgetsWord = true;
}

void Typing::Tell(InputEvent event) {
    // Shift may belong to the next sign. Anything else comes too late for a word to begin.
    if ((event.kind == Kind::keyDown && !IsModifier(event.key)) || event.kind == Kind::pointerDown)
        framesKept = latestAnswer;
    if (openWord.empty() && kept.empty())
        Input::Feed(std::move(event));
    else
        kept.emplace_back(std::move(event));
}

void Typing::EndFrame() {
    areAnswered |= areUsed || !openWord.empty();
    if (!std::exchange(areAnswered, false) && ++framesKept < latestAnswer) {
        for (auto& one : std::exchange(kept, {}))
            if (!IsTaken(one))
                Input::Feed(std::move(std::get<InputEvent>(one)));
            else if (std::get<PlainKey>(one).key >= 0)
                kept.push_back(std::move(one));
        if (!kept.empty())
            return;
    }
    areUsed |= !openWord.empty();
    TellKept(false);
    areUsed = false;
    framesKept = 0;
}

void Typing::TellKept(bool upToLetter) {
    if (std::exchange(hasEmptied, false))
        ForgetTaken();
    for (; !kept.empty(); kept.pop_front()) {
        if (!IsTaken(kept.front())) {
            Input::Feed(std::move(std::get<InputEvent>(kept.front())));
            continue;
        }
        const PlainKey& pressed = std::get<PlainKey>(kept.front());
        // On some keyboards the one that begins a word has a sign elsewhere.
        if (upToLetter && (pressed.key < 0 || std::none_of(kept.begin() + 1, kept.end(), IsTaken)))
            return;
        if (!areUsed && pressed.key >= 0)
            GiveBack(pressed);
    }
}

void Typing::ForgetTaken() {
    auto first = std::find_if(kept.begin(), kept.end(), IsTaken);
    if (first != kept.end())
        kept.erase(first);
}
