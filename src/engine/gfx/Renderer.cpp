/*
 * Opens an SDL window, shown or hidden, with an OpenGL ES 3 context, and collects worlds and
 * interfaces in one picture that EndFrame shows. The constructor settles the display, the samples
 * and the shader folder before it makes the two renderers and the picture. Worlds are drawn into a
 * target's frame and then resolved; interfaces, clears and reading back use the resolved side. The
 * flag drawn, shared by the drawing methods, tells whether the picture already holds something of
 * this frame.
 */
#include "engine/gfx/Renderer.h"

#include <SDL.h>

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/gfx/RenderBuffers.h"
#include "engine/gfx/UiRenderer.h"
#include "engine/gfx/WorldRenderer.h"
#include "engine/res/Resources.h"

struct Renderer::Parts {
    RendererOptions options;
    // Holds what was really opened, while options.display keeps the wish. Open sets it last, so
    // none after an attempt means failure.
    Display display = Display::none;
    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;

    int width = 0, height = 0;              // of the picture
    int chosenWidth = 0, chosenHeight = 0;  // of a resolution set apart from the window
    std::shared_ptr<RenderTexture> screen, kept;
    bool drawn = false;  // since the frame began

    std::unique_ptr<WorldRenderer> world;
    std::unique_ptr<UiRenderer> ui;
    FrameCounts counts;

    std::string problem;  // the first one that was met

    bool Open(Display wanted);
    bool Fail(const std::string& what);
    void Close();
    void FollowWindow();
    void FitDesktop();
    Vec2 WindowSize() const;  // in the desktop's units, which may be larger than pixels
    const Target& TargetOf(RenderTexture* texture) const {
        return (texture ? texture : screen.get())->GetBuffers()->target;
    }
};

// SDL reads the driver hint while the video subsystem starts, so the hints come first. A failed
// attempt leaves no window, context or running subsystem behind, which lets the constructor call
// this again for another display.
bool Renderer::Parts::Open(Display wanted) {
    if (wanted == Display::offscreen) {
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
        // Nobody reads the events that it would turn Ctrl+C into.
        SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
    }
    SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");  // a Japanese sentence in one piece
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");   // a click that comes back counts
    // Else a desktop gives up its shadows and transparency for as long as the game is open.
    SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO)) {
        return Fail(std::string("there is no display: ") + SDL_GetError());
    }
    // Without a screen SDL takes a driver that shows nothing.
    std::string_view driver = SDL_GetCurrentVideoDriver();
    if (wanted == Display::window && (driver == "offscreen" || driver == "dummy")) {
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        return Fail("there is no display");
    }
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
    bool shown = wanted == Display::window;
    Uint32 flags = SDL_WINDOW_OPENGL |
                   (shown ? SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI : SDL_WINDOW_HIDDEN);
    window = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                              options.width, options.height, flags);
    // A missing window leaves the context null too, so one test covers both. Fail comes before
    // Close, whose SDL calls could replace the error text.
    context = window ? SDL_GL_CreateContext(window) : nullptr;
    if (!context) {
        Fail(std::string("the graphics driver offers no OpenGL ES 3: ") + SDL_GetError());
        Close();
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        return false;
    }
    if (shown)
        FitDesktop();
    SDL_GL_SetSwapInterval(shown && options.verticalSync ? 1 : 0);
    // The driver stays loaded for later renderers of this run.
    [[maybe_unused]] static const int loaded = SDL_GL_LoadLibrary(nullptr);
    display = wanted;
    return true;
}

// Returns false so that Open can pass the failure straight on. If the window fails and offscreen
// fails after it, both are logged, but WhyNoWindow tells about the window.
bool Renderer::Parts::Fail(const std::string& what) {
    Log::Warning(what);
    if (problem.empty())
        problem = what;
    return false;
}

void Renderer::Parts::Close() {
    if (context)
        SDL_GL_DeleteContext(context);
    if (window)
        SDL_DestroyWindow(window);
    context = nullptr;
    window = nullptr;
}

// A window whose edges lie under the task bar, or outside, can hardly be used.
void Renderer::Parts::FitDesktop() {
    SDL_PumpEvents();  // brings the borders that the desktop has drawn
    SDL_Rect room;
    if (SDL_GetDisplayUsableBounds(std::max(SDL_GetWindowDisplayIndex(window), 0), &room))
        return;
    int top = 0, left = 0, bottom = 0, right = 0;
    SDL_GetWindowBordersSize(window, &top, &left, &bottom, &right);
    // The room has to hold the borders too. In 1280 x 690 with borders of 30 above and 1 on the
    // other sides, a wish for 1280 x 720 becomes 1278 x 659. The position is that of the inside,
    // hence left and top are added.
    int width = std::min(options.width, room.w - left - right);
    int height = std::min(options.height, room.h - top - bottom);
    if (width != options.width || height != options.height)
        SDL_SetWindowSize(window, width, height);
    SDL_SetWindowPosition(window, room.x + left + (room.w - left - right - width) / 2,
                          room.y + top + (room.h - top - bottom - height) / 2);
}

// The picture has the window's size, or the one that was chosen.
void Renderer::Parts::FollowWindow() {
    int newWidth = options.width, newHeight = options.height;
    if (display == Display::window)
        SDL_GL_GetDrawableSize(window, &newWidth, &newHeight);
    if (chosenWidth > 0 && chosenHeight > 0) {
        newWidth = chosenWidth;
        newHeight = chosenHeight;
    }
    // A window may report no size, for instance while minimised. A picture needs at least one
    // pixel, and ToWindow divides by its size.
    newWidth = std::max(newWidth, 1);
    newHeight = std::max(newHeight, 1);
    if (screen && newWidth == width && newHeight == height)
        return;
    width = newWidth;
    height = newHeight;
    // The kept picture has the old size, so it goes too; DrawKeptPicture does nothing until the
    // next KeepPicture.
    screen = RenderTexture::Create(width, height, options.samples);
    kept = nullptr;
}

Renderer::Renderer(const RendererOptions& options) : parts(std::make_unique<Parts>()) {
    parts->options = options;
    if (options.display == Display::window)
        parts->Open(Display::window);
    if (options.display != Display::none && parts->display == Display::none &&
        !parts->Open(Display::offscreen))
        Log::Warning("The game runs without pictures.");
    if (parts->context) {
        Device& device = Device::Get();
        device.Start();
        // A reference, so that FollowWindow creates the picture with the settled number. A wish of
        // 0 on a graphics card that offers at most 2 becomes 4 and then 2.
        int& samples = parts->options.samples;
        if (samples == 0)
            samples = device.IsSoftware() ? 1 : 4;
        samples = std::min(samples, device.MaxSamples());
    }
    std::string shaders = options.shaders;
    if (auto found = Resources::File("shaders/frame.glsl"); shaders.empty() && found)
        shaders = found->parent_path().string();
    parts->world = std::make_unique<WorldRenderer>(shaders);
    // The interface renderer takes the world's shape texture, so the world has to come first.
    parts->ui = std::make_unique<UiRenderer>(shaders, parts->world->ShapeTexture());
    parts->FollowWindow();
}

// The order matters: pictures and renderers go while the context still stands, then the device
// stops, and the context and window go last.
Renderer::~Renderer() {
    parts->screen = parts->kept = nullptr;
    parts->world = nullptr;
    parts->ui = nullptr;
    Device::Get().Stop();
    if (parts->context)
        parts->Close();
}

Display Renderer::GetDisplay() const { return parts->display; }
const std::string& Renderer::WhyNoWindow() const { return parts->problem; }
int Renderer::Width() const { return parts->width; }
int Renderer::Height() const { return parts->height; }
const FrameCounts& Renderer::Counts() const { return parts->counts; }

void Renderer::SetResolution(int width, int height) {
    parts->chosenWidth = width;
    parts->chosenHeight = height;
    parts->FollowWindow();
}

void Renderer::ResizeWindow(int width, int height) {
    // The options change as well because without a window the picture takes its size from them.
    parts->options.width = width;
    parts->options.height = height;
    if (parts->display == Display::window)
        SDL_SetWindowSize(parts->window, width, height);
    parts->FollowWindow();
}

std::vector<Vec2> Renderer::ScreenSizes() const {
    std::vector<Vec2> sizes;
    SDL_DisplayMode mode;
    const int screen = SDL_GetWindowDisplayIndex(parts->window);
    // SDL lists the modes from large to small, so equal sizes are neighbours and a look at the
    // last one is enough: 1920 x 1080 at 144 and at 60 Hz gives one entry.
    for (int i = 0; SDL_GetDisplayMode(screen, i, &mode) == 0; ++i) {
        Vec2 size{float(mode.w), float(mode.h)};
        // Others differ in their frame rate; without a screen there is one of no size.
        if (size != Vec2() && (sizes.empty() || sizes.back() != size))
            sizes.push_back(size);
    }
    return sizes;
}

void Renderer::SetFullScreen(bool fullScreen) {
    if (parts->display == Display::window)
        SDL_SetWindowFullscreen(parts->window, fullScreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
}

bool Renderer::IsFullScreen() const {
    return parts->display == Display::window &&
           (SDL_GetWindowFlags(parts->window) & SDL_WINDOW_FULLSCREEN);
}

void Renderer::SetVerticalSync(bool on) {
    if (parts->display == Display::window)
        SDL_GL_SetSwapInterval(on ? 1 : 0);
}

// Without a window it is the picture's size, so that FromWindow and ToWindow only turn y around.
Vec2 Renderer::Parts::WindowSize() const {
    int windowWidth = width, windowHeight = height;
    if (display == Display::window)
        SDL_GetWindowSize(window, &windowWidth, &windowHeight);
    return {float(std::max(windowWidth, 1)), float(std::max(windowHeight, 1))};
}

// A window counts y downwards, the picture upwards. With a window of 800 x 600 and a picture of
// 1600 x 1200, the point (200, 150) is the part (.25, .25), turned to (.25, .75), and so the pixel
// (400, 900).
Vec2 Renderer::FromWindow(Vec2 point) const {
    Vec2 part = point / parts->WindowSize();
    return Vec2{part.x, 1 - part.y} * Size();
}

Vec2 Renderer::ToWindow(Vec2 pixel) const {
    Vec2 part = pixel / Size();
    return Vec2{part.x, 1 - part.y} * parts->WindowSize();
}

void Renderer::BeginFrame() {
    parts->FollowWindow();
    parts->counts = {};
    parts->drawn = false;
    Device::Get().drawCalls = 0;
    Device::Get().triangles = 0;
}

void Renderer::EndFrame() {
    Device& device = Device::Get();
    // The counters are read before the picture is shown, so showing it is not counted.
    parts->counts.drawCalls = device.drawCalls;
    parts->counts.triangles = device.triangles;
    if (parts->display == Display::window) {
        int width = 0, height = 0;
        SDL_GL_GetDrawableSize(parts->window, &width, &height);
        device.ShowInWindow(parts->TargetOf(nullptr), width, height);
        SDL_GL_SwapWindow(parts->window);
    } else {
        device.Flush();
    }
}

void Renderer::Draw(const WorldView& view, RenderTexture* target) {
    const Target& to = parts->TargetOf(target);
    parts->world->Draw(view, to);
    // Resolved before the overlay, which is drawn on the resolved side. As drawn is set by then,
    // the overlay does not clear the world away.
    Device::Get().Resolve(to);
    parts->counts.figures += parts->world->figuresDrawn;
    parts->drawn |= !target;
    if (!view.overlay.Graphics().empty())
        Draw(view.overlay, target);
}

void Renderer::Draw(const UiDrawList& list, RenderTexture* target) {
    // An interface that comes first in a frame would stand on the last frame's picture, so the
    // screen is made black. A texture keeps what it holds.
    if (!target && !parts->drawn)
        Clear({0, 0, 0, 1});
    // Interfaces have smooth edges of their own and go over the finished picture.
    Target to = parts->TargetOf(target);
    // Changes a copy; the texture's own target keeps its frame.
    to.frame = to.resolved;
    parts->ui->Draw(list, to);
}

void Renderer::Clear(Color color, RenderTexture* target) {
    Target to = parts->TargetOf(target);
    to.frame = to.resolved;
    Device::Get().UseTarget(to);
    Device::Get().Clear(color, false);
    parts->drawn |= !target;
}

void Renderer::KeepPicture() {
    if (!parts->kept)
        parts->kept = RenderTexture::Create(parts->width, parts->height);
    Device::Get().CopyTo(parts->TargetOf(nullptr), parts->TargetOf(parts->kept.get()));
}

void Renderer::DrawKeptPicture() {
    // With nothing kept, drawn stays as it is, so an interface that comes first still gets its
    // black ground.
    if (!parts->kept)
        return;
    Device::Get().CopyTo(parts->TargetOf(parts->kept.get()), parts->TargetOf(nullptr));
    parts->drawn = true;
}

Picture Renderer::ReadPicture() {
    Target screen = parts->TargetOf(nullptr);
    screen.frame = screen.resolved;
    return Device::Get().Read(screen);
}

void Renderer::Forget(const Figure* figure) { parts->world->Forget(figure); }
