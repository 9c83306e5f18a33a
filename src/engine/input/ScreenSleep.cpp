#include "engine/input/ScreenSleep.h"

#include <SDL.h>
#include <SDL_syswm.h>
#include <dlfcn.h>

// Where the desktop has no service for it, SDL keeps the screen on through X itself, and forgets
// to let go there.
static void LetGoOfX() {
#ifdef SDL_VIDEO_DRIVER_X11
    SDL_SysWMinfo info;
    SDL_VERSION(&info.version);
    SDL_Window* window = SDL_GL_GetCurrentWindow();
    if (!window || !SDL_GetWindowWMInfo(window, &info) || info.subsystem != SDL_SYSWM_X11)
        return;
    static void* library = dlopen("libXss.so.1", RTLD_LAZY);
    void* suspend = library ? dlsym(library, "XScreenSaverSuspend") : nullptr;
    if (suspend)
        reinterpret_cast<void (*)(Display*, int)>(suspend)(info.info.x11.display, False);
#endif
}

void AllowScreenSleep(bool allowed) {
    if (!allowed)
        return SDL_DisableScreenSaver();
    SDL_EnableScreenSaver();
    LetGoOfX();
}
