/*
 * Takes SDL's events out of its queue and hands them on: pointers, fingers and the wheel as
 * InputEvents, keys and text to one Typing object, quitting and hiding to AppEvents. Pointer
 * events pass through Typing::Tell, so that they stay behind keys that an input method hasn't
 * answered yet. Pump has to frame the polling with FollowField before it and EndFrame after it.
 * The window's hidden state is kept here between calls, changed by window events and read through
 * IsHidden.
 */
#include "engine/input/WindowEvents.h"

#include <SDL.h>

#include <algorithm>
#include <map>
#include <utility>

#include "engine/gfx/Picture.h"
#include "engine/gfx/Renderer.h"
#include "engine/input/Input.h"
#include "engine/input/ScreenSleep.h"
#include "engine/input/Typing.h"
#include "engine/res/Resources.h"
#include "engine/ui/EventSystem.h"

namespace {
// Asked for presses and releases alike, so that a release that still matches doesn't reach Typing
// either.
bool AsksForFullScreen(const SDL_KeyboardEvent& event) {
    return event.keysym.sym == SDLK_F11 ||
           (event.keysym.sym == SDLK_RETURN && (event.keysym.mod & KMOD_ALT));
}

// Fingers get small numbers, the lowest free one first.
int FingerNumber(SDL_FingerID id, bool lifted) {
    static std::map<SDL_FingerID, int> numbers;
    auto found = numbers.find(id);
    if (found == numbers.end()) {
        int number = 0;
        // Counts up from 0 and looks through the whole map for each candidate, because the map is
        // ordered by finger id and not by number. With 0 and 2 in use, 0 is found taken, then 1 is
        // free and ends the loop.
        for (bool taken = true; taken;) {
            taken = false;
            for (const auto& [other, used] : numbers)
                taken |= used == number;
            number += taken;
        }
        found = numbers.emplace(id, number).first;
    }
    // Read before the erase, which makes `found` invalid. The release still carries the number of
    // its press, and the next finger may have it again.
    int number = found->second;
    if (lifted)
        numbers.erase(found);
    return number;
}

bool hidden = false;

void SetHidden(bool value) {
    // The exchange stores the new value and gives back the old one. Window events can repeat a
    // state, SHOWN followed by RESTORED for instance, and eventPause should hear of changes only.
    if (std::exchange(hidden, value) == value)
        return;
    // The screen stays on only for who can see the game.
    AllowScreenSleep(value);
    AppEvents::eventPause(value);
}

// No release will be told any more. Far from every button, it clicks none.
void LetGoOfPointers() {
    for (const Input::Pointer& pointer : Input::Pointers())
        if (pointer.down) {
            // Fed straight to Input and not through Typing::Tell, so it doesn't wait for keys that
            // are kept there.
            InputEvent release{};
            release.kind = InputEvent::Kind::pointerUp;
            release.pointer = pointer.id;
            release.position = {-10000, -10000};
            Input::Feed(release);
        }
}

void OnWindowEvent(const SDL_WindowEvent& event) {
    switch (event.event) {
        case SDL_WINDOWEVENT_MINIMIZED:
        case SDL_WINDOWEVENT_HIDDEN:
            // The pointers are let go first, so their releases are fed before anybody hears of the
            // pause.
            LetGoOfPointers();
            SetHidden(true);
            break;
        case SDL_WINDOWEVENT_RESTORED:
        case SDL_WINDOWEVENT_MAXIMIZED:
        case SDL_WINDOWEVENT_SHOWN:
            SetHidden(false);
            break;
        case SDL_WINDOWEVENT_FOCUS_LOST:
            LetGoOfPointers();
            break;
        case SDL_WINDOWEVENT_LEAVE:
            // A captured pointer goes on telling what it does outside.
            if (!(SDL_GetWindowFlags(SDL_GetWindowFromID(event.windowID)) &
                  SDL_WINDOW_MOUSE_CAPTURE))
                LetGoOfPointers();
            break;
    }
}
}  // namespace

void WindowEvents::ShowLastWords(const std::string& text) {
    SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, "Brannic", text.c_str(), nullptr);
}

void WindowEvents::Dress(const std::string& icon) {
    // The window is found through the current GL context, so one must be current on this thread.
    // Video must be running too: SDL names no driver before that, and a string_view can't be made
    // from null.
    SDL_Window* window = SDL_GL_GetCurrentWindow();
    SDL_SetWindowMinimumSize(window, 640, 360);
    PlainKey::areTold = std::string_view(SDL_GetCurrentVideoDriver()) == "x11";
    auto file = Resources::File(icon);
    // Without the picture the window keeps its default icon; its smallest size and the driver
    // check are already done.
    if (!file)
        return;
    Picture picture = Picture::LoadPng(*file);
    // Goes only to the middle, or each pair would be swapped back. Of 5 rows, 0 changes with 4 and
    // 1 with 3, while row 2 stays.
    for (int y = 0; y < picture.height / 2; ++y)  // an icon begins with its top row
        std::swap_ranges(picture.At(0, y), picture.At(0, y + 1),
                         picture.At(0, picture.height - 1 - y));
    // The surface borrows the pixels of `picture`, which must live until the icon is set. SDL
    // copies the icon, so the surface can go right after, and freeing it leaves the borrowed
    // pixels alone.
    SDL_Surface* surface =
        SDL_CreateRGBSurfaceWithFormatFrom(picture.pixels.data(), picture.width, picture.height, 32,
                                           picture.width * 4, SDL_PIXELFORMAT_RGBA32);
    SDL_SetWindowIcon(window, surface);
    SDL_FreeSurface(surface);
}

bool WindowEvents::IsHidden() { return hidden; }

void WindowEvents::Pump(Renderer& renderer) {
    // The initialiser of a static runs once, so the clipboard functions are set at the first Pump
    // and not again; the bool exists only to have something to initialise.
    static const bool sharesClipboard = [] {
        EventSystem::readClipboard = [] {
            char* text = SDL_GetClipboardText();
            // The text belongs to SDL's allocator and must go back through SDL_free, hence the
            // copy. Null becomes an empty string.
            std::string copy = text ? text : "";
            SDL_free(text);
            return copy;
        };
        EventSystem::writeClipboard = [](const std::string& text) {
            SDL_SetClipboardText(text.c_str());
        };
        return true;
    }();
    (void)sharesClipboard;

    // Static because keys may wait in it, and words stay open in it, from one frame to the next.
    static Typing typing;
    typing.FollowField(renderer);
    using Kind = InputEvent::Kind;
    SDL_Event event, before{};
    // Each `break` below leaves only the switch, so `before` is the event directly ahead, even one
    // that was ignored. At the first event of a Pump it is all zero. It is a shallow copy: after a
    // long composition its text pointer has been freed and must not be followed.
    for (; SDL_PollEvent(&event); before = event) {
        InputEvent told{};
        switch (event.type) {
            case SDL_QUIT:
                AppEvents::AskToQuit();
                break;
            case SDL_WINDOWEVENT:
                OnWindowEvent(event.window);
                if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST)
                    typing.OnFocusLost();
                break;
            case SDL_KEYDOWN:
            case SDL_KEYUP:
                if (AsksForFullScreen(event.key)) {
                    // A held key sends further presses marked as repeats. Only the first one
                    // switches; the others end here without reaching Typing.
                    if (event.type == SDL_KEYDOWN && !event.key.repeat)
                        renderer.SetFullScreen(!renderer.IsFullScreen());
                    break;
                }
                typing.OnKey(event.key);
                break;
            case SDL_SYSWMEVENT:
                typing.OnPress(*event.syswm.msg);
                break;
            case SDL_TEXTINPUT:
                typing.OnText(event.text.text, before);
                break;
            case SDL_TEXTEDITING:
                typing.OnComposing(event.edit.text);
                break;
            case SDL_TEXTEDITING_EXT:  // a long one
                typing.OnComposing(event.editExt.text);
                // Unlike the short events, which carry their text inside, this one points to
                // memory that SDL leaves to the receiver to free.
                SDL_free(event.editExt.text);
                break;
            case SDL_MOUSEMOTION:
                // SDL can also report touches as a mouse with this id. Fingers have their own
                // cases below and would otherwise count twice.
                if (event.motion.which == SDL_TOUCH_MOUSEID)
                    break;
                told.kind = Kind::pointerMove;
                told.position = renderer.FromWindow({float(event.motion.x), float(event.motion.y)});
                typing.Tell(told);
                break;
            case SDL_MOUSEBUTTONDOWN:
            case SDL_MOUSEBUTTONUP:
                if (event.button.which == SDL_TOUCH_MOUSEID ||
                    (event.button.button != SDL_BUTTON_LEFT &&
                     event.button.button != SDL_BUTTON_RIGHT))
                    break;
                told.kind = event.type == SDL_MOUSEBUTTONDOWN ? Kind::pointerDown : Kind::pointerUp;
                // Mouse buttons are numbered below zero, so they can't be mixed up with fingers,
                // whose numbers begin at 0.
                told.pointer = event.button.button == SDL_BUTTON_LEFT ? -1 : -2;
                told.position = renderer.FromWindow({float(event.button.x), float(event.button.y)});
                typing.Tell(told);
                break;
            case SDL_MOUSEWHEEL:
                told.kind = Kind::wheel;
                told.wheel = {event.wheel.preciseX, event.wheel.preciseY};
                told.position = Input::MousePosition();
                // Goes directly to Input, so unlike clicks and moves it may overtake keys that
                // Typing keeps.
                Input::Feed(told);
                break;
            case SDL_FINGERDOWN:
            case SDL_FINGERMOTION:
            case SDL_FINGERUP:
                told.kind = event.type == SDL_FINGERDOWN ? Kind::pointerDown
                            : event.type == SDL_FINGERUP ? Kind::pointerUp
                                                         : Kind::pointerMove;
                // Only the release gives the number back; press and movement look it up or assign
                // it.
                told.pointer = FingerNumber(event.tfinger.fingerId, event.type == SDL_FINGERUP);
                // SDL tells fingers as fractions of the window, counted from the top, while y
                // grows upwards here. With a Height() of 1000, a touch at 0.25 lands at 750.
                told.position = {event.tfinger.x * renderer.Width(),
                                 (1 - event.tfinger.y) * renderer.Height()};
                typing.Tell(told);
                break;
            default:
                break;
        }
    }
    typing.EndFrame();
}
