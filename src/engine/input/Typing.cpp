#include "engine/input/Typing.h"

#include <SDL.h>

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
        taken.push_back(pressed);
}

void Typing::OnKey(const SDL_KeyboardEvent& event) {
    if (event.type == SDL_KEYDOWN && !taken.empty())
        taken.pop_back();  // nobody did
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
    areUsed |= !IsKorean(text);
    // Signs that are written without being composed are new.
    if (!forgetsWord || (text != takenWord && Unicode::IsBlankOrPunctuation(FirstOf(text))))
        Input::Feed(std::move(told));
}

void Typing::OnComposing(const char* text) {
    bool begins = *text && openWord.empty();
    if (*text) {
        isKorean = IsKorean(text);
        areUsed |= !isKorean;
    }
    if (begins) {
        TellWaiting();
        GiveBack(true);
        forgetsWord = false;
    }
    if (!*text)
        hasEmptied |= !openWord.empty();
    if (*text && !taken.empty())
        taken.pop_front();  // has brought this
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

void Typing::OnClick() {
    if (framesKept > 0)
        GiveBack(false);
}

void Typing::TellKept() {
    constexpr int latestAnswer = 10;  // in frames
    TellWaiting();
    if (openWord.empty()) {
        std::erase_if(taken, [](const PlainKey& pressed) { return pressed.key < 0; });
        if (!isKorean && !areUsed && !taken.empty() && ++framesKept < latestAnswer)
            return;
        GiveBack(false);
    }
    taken.clear();
    areUsed = false;
    framesKept = 0;
}

void Typing::TellWaiting() {
    for (InputEvent& event : std::exchange(waiting, {}))
        Input::Feed(std::move(event));
}

void Typing::GiveBack(bool upToLetter) {
    if (std::exchange(hasEmptied, false) && !taken.empty())
        taken.pop_front();
    auto tell = [](Kind kind, int key, const std::string& text = "") {
        InputEvent told{};
        told.kind = kind;
        told.key = key;
        told.text = text;
        Input::Feed(std::move(told));
    };
    // On some keyboards the one that begins a word has a sign elsewhere.
    for (; !areUsed && taken.size() > size_t(upToLetter); taken.pop_front()) {
        const PlainKey& pressed = taken.front();
        if (pressed.key < 0)
            return;
        tell(Kind::keyDown, pressed.key);
        if (!pressed.text.empty())
            tell(Kind::text, 0, pressed.text);
        tell(Kind::keyUp, pressed.key);
    }
}

void Typing::Tell(InputEvent event) {
    if (!openWord.empty() || !waiting.empty())
        waiting.push_back(std::move(event));
    else
        Input::Feed(std::move(event));
}
