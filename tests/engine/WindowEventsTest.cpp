/*
 * Pushes made-up SDL events into the queue, lets WindowEvents::Pump take them out and checks the
 * outcome: which keys Input holds, or whether SDL lets the screen sleep. The subsystem has to be
 * up before the first push and is shut down at the end. The Renderer has no display, so no real
 * window is needed.
 */
#include "engine/input/WindowEvents.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include "engine/gfx/Renderer.h"
#include "engine/input/Input.h"

TEST(WindowEvents, LettersThatAreNotLatinCountByTheirPlace) {
    constexpr int thai = 0xE44, russian = 0x446;
    struct Case {
        SDL_Scancode place;
        SDL_Keycode letter;
        int key;
    };
    // A Thai or Russian letter on the W place has to count as Key::W, while the z a French layout
    // puts there stays 'z': a Latin letter outranks the place.
    const Case cases[] = {{SDL_SCANCODE_W, thai, Key::W},
                          {SDL_SCANCODE_W, russian, Key::W},
                          {SDL_SCANCODE_W, SDLK_z, 'z'},  // French
                          {SDL_SCANCODE_UP, SDLK_UP, Key::Up}};
    ASSERT_EQ(SDL_InitSubSystem(SDL_INIT_EVENTS), 0);
    RendererOptions options;
    options.display = Display::none;
    Renderer renderer(options);
    for (const Case& pressed : cases) {
        Input::Reset();
        SDL_Event event{};
        event.type = SDL_KEYDOWN;
        event.key.keysym.scancode = pressed.place;
        event.key.keysym.sym = pressed.letter;
        SDL_PushEvent(&event);
        WindowEvents::Pump(renderer);
        Input::NextFrame();
        EXPECT_TRUE(Input::KeyHeld(pressed.key)) << pressed.letter;
    }
    Input::Reset();
    SDL_QuitSubSystem(SDL_INIT_EVENTS);
}

TEST(WindowEvents, TheScreenMaySleepWhileTheWindowIsMinimised) {
    // SDL picks its video driver during init, so the hint has to come first.
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "dummy");
    ASSERT_EQ(SDL_InitSubSystem(SDL_INIT_VIDEO), 0);
    RendererOptions options;
    options.display = Display::none;
    Renderer renderer(options);
    auto happens = [&](SDL_WindowEventID what) {
        SDL_Event event{};
        event.type = SDL_WINDOWEVENT;
        event.window.event = what;
        SDL_PushEvent(&event);
        WindowEvents::Pump(renderer);
    };
    EXPECT_FALSE(SDL_IsScreenSaverEnabled());
    happens(SDL_WINDOWEVENT_MINIMIZED);
    EXPECT_TRUE(SDL_IsScreenSaverEnabled());
    happens(SDL_WINDOWEVENT_RESTORED);
    EXPECT_FALSE(SDL_IsScreenSaverEnabled());
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}
