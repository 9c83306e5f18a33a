/*
 * Puts an X11 key press or release into SDL's queue, as if it came from the window system.
 */
#include "engine/NativePress.h"

#include <SDL_events.h>
#include <SDL_syswm.h>

#include <deque>

void PushNativePress(unsigned place, bool shift, bool released, bool numLock) {
    // The event carries a mere pointer, so messages must outlive the call, and a deque does not
    // move them when it grows.
    static std::deque<SDL_SysWMmsg> messages;
    SDL_SysWMmsg& message = messages.emplace_back();
    message.subsystem = SDL_SYSWM_X11;
    XKeyEvent& press = message.msg.x11.event.xkey;
    press = {};
    press.type = released ? KeyRelease : KeyPress;
    press.keycode = place;
    press.state = (numLock ? Mod2Mask : 0) | (shift ? ShiftMask : 0);
    SDL_Event event{};
    event.type = SDL_SYSWMEVENT;
    event.syswm.msg = &message;
    SDL_PushEvent(&event);
}
