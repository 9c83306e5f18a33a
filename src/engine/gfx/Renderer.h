#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/gfx/Picture.h"
#include "engine/gfx/Texture.h"
#include "engine/gfx/UiDrawList.h"
#include "engine/gfx/WorldView.h"

enum class Display {
    window,     // on the player's screen
    offscreen,  // no window; pictures can be read back
    none,       // draws nothing, counts everything: fast simulation
};

struct RendererOptions {
    Display display = Display::window;
    int width = 1280, height = 720;
    std::string title = "Brannic";
    int samples = 1;  // edge smoothing of the world; 0: 4 with a graphics card, 1 without
    bool verticalSync = true;
    std::string shaders;  // their folder; found with the game's resources when not given
};

// What the last frame took.
struct FrameCounts {
    int drawCalls = 0;
    long triangles = 0;
    int figures = 0;
};

// Draws worlds and interfaces into the window or into render textures. One exists at a time.
//
//   renderer.BeginFrame();
//   renderer.Draw(view);
//   renderer.Draw(list);
//   renderer.EndFrame();
class Renderer {
public:
    // Falls back from a window to offscreen, and from there to none, and logs why.
    explicit Renderer(const RendererOptions& options);
    ~Renderer();
    Renderer(const Renderer&) = delete;
    Renderer& operator=(const Renderer&) = delete;

    Display GetDisplay() const;
    const std::string& WhyNoWindow() const;  // when there should be one

    // The picture's size: all "screen pixels" are pixels of it. It follows the window unless a
    // resolution is set apart from it; then the window shows it enlarged.
    int Width() const;
    int Height() const;
    Vec2 Size() const { return {float(Width()), float(Height())}; }
    void SetResolution(int width, int height);  // 0, 0 follows the window again
    void ResizeWindow(int width, int height);
    std::vector<Vec2> ScreenSizes() const;  // those of the screen that the window is on
    void SetFullScreen(bool fullScreen);
    bool IsFullScreen() const;
    void SetVerticalSync(bool on);

    // From a place in the window, as the mouse reports it (from the upper left), to a screen pixel.
    Vec2 FromWindow(Vec2 point) const;
    Vec2 ToWindow(Vec2 pixel) const;  // and back

    void BeginFrame();
    void EndFrame();  // shows the picture in the window

    // Into the screen's picture or into a texture. A world clears what was there, an interface
    // goes over it.
    void Draw(const WorldView& view, RenderTexture* target = nullptr);
    void Draw(const UiDrawList& list, RenderTexture* target = nullptr);
    void Clear(Color color, RenderTexture* target = nullptr);

    // Keeps the picture as it is now and brings it back in later frames: for cameras that are
    // switched off while the interface over them goes on.
    void KeepPicture();
    void DrawKeptPicture();

    // The frame as it is so far; waits for the graphics card. Empty with the null renderer.
    Picture ReadPicture();

    const FrameCounts& Counts() const;

    // Figures are sent to the graphics card when first drawn and stay there. Call this before one
    // is destroyed or rebuilt.
    void Forget(const Figure* figure);

private:
    struct Parts;
    std::unique_ptr<Parts> parts;
};
