#include "engine/input/Typing.h"

#include <SDL.h>

#include <algorithm>
#include <utility>

#include "engine/gfx/Renderer.h"
#include "engine/text/Unicode.h"
#include "engine/text/Utf.h"

using Kind = InputEvent::Kind;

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

// At once: a slow frame brings the control key together with the letter that it is held for.
int FollowControl(void*, SDL_Event* event) {
    if (event->type == SDL_SYSWMEVENT)
        PlainKey::FollowControl(*event->syswm.msg);
    return 0;
}

bool IsTaken(const std::variant<PlainKey, InputEvent>& kept) {
    return std::holds_alternative<PlainKey>(kept);
}

void GiveBack(const PlainKey& pressed) {
    InputEvent told{};
    told.key = pressed.key;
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

constexpr int latestAnswer = 10;  // in frames
}  // namespace

void Typing::FollowField(const Renderer& renderer) {
    bool taken = std::exchange(Input::wordTaken, false);
    if (taken) {
        forgetsWord = true;
        takenWord = openWord;
    }
    bool active = SDL_IsTextInputActive();
    if (active && (taken || !Input::textActive)) {
        SDL_StopTextInput();  // the next frame may start it anew
        SDL_EventState(SDL_SYSWMEVENT, SDL_DISABLE);
        SDL_DelEventWatch(FollowControl, nullptr);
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
    if (!active || field.x != besideX || field.y != besideY)
        SDL_SetTextInputRect(&field);
    besideX = field.x;
    besideY = field.y;
    if (!active) {
        SDL_StartTextInput();
        SDL_EventState(SDL_SYSWMEVENT, SDL_ENABLE);
        SDL_AddEventWatch(FollowControl, nullptr);
    }
}

void Typing::OnPress(const SDL_SysWMmsg& message) {
    PlainKey pressed;
    if (PlainKey::Read(message, pressed))
        kept.emplace_back(std::move(pressed));
}

void Typing::OnKey(const SDL_KeyboardEvent& event) {
    if (event.type == SDL_KEYDOWN && !kept.empty() && IsTaken(kept.back()))
        kept.pop_back();  // nobody did
    InputEvent told{};
    told.kind = event.type == SDL_KEYDOWN ? Kind::keyDown : Kind::keyUp;
    told.key = KeyOf(event.keysym);
    told.repeated = event.repeat != 0;
    told.control = event.keysym.mod & KMOD_CTRL;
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
    bool isHeld = event.key >= Key::RightShift && event.key <= Key::LeftAlt;
    if ((event.kind == Kind::keyDown && !isHeld) || event.kind == Kind::pointerDown)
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
