/*
 * Keeps the enabled cameras in a list sorted by depth and turns each into a picture: the enabled
 * drawables that it sees fill its view, and the renderer draws that view to the target or the
 * screen. A viewport that is not the whole goes through a texture of its own first. The kept
 * picture is shared by all cameras, so one can take it and another that sees nothing can show it.
 * Conversions between world and pixels use the same rectangle as the drawing.
 */
#include "engine/world/Camera.h"

#include <algorithm>

#include <cmath>
#include <utility>
#include "engine/app/Screen.h"
#include "engine/gfx/Renderer.h"
#include "engine/loop/Clock.h"
#include "engine/world/Drawable.h"

REGISTER_COMPONENT(Camera)

namespace {
std::vector<Camera*>& ActiveList() {
    static std::vector<Camera*> active;
    return active;
}
}  // namespace

const std::vector<Camera*>& Camera::Active() { return ActiveList(); }

void Camera::OnEnabled() {
    // Goes behind those of equal depth: a new 0 among 0, 0, 1 becomes the third. Depth is read
    // only at this moment, so a later change does not move an enabled camera in the list.
    auto& active = ActiveList();
    active.insert(std::upper_bound(active.begin(), active.end(), this,
                                   [](auto* a, auto* b) { return a->depth < b->depth; }),
                  this);
}
void Camera::OnDisabled() { std::erase(ActiveList(), this); }

Camera* Camera::Main() {
    Camera* standIn = nullptr;
    for (Camera* camera : ActiveList()) {
        if (camera->target)
            continue;
        if (!camera->seesNothing)
            return camera;
        standIn = camera;
    }
    return standIn;
}

WorldCamera Camera::View() const {
    return {object->Position(), object->Rotation(), orthographicSize};
}

Rect Camera::PixelRect() const {
    Vec2 whole = target ? Vec2{float(target->Width()), float(target->Height())} : Screen::size;
    // At least one pixel each way, so that a texture of this size can be made even for a tiny
    // viewport.
    return {std::round(viewport.x * whole.x), std::round(viewport.y * whole.y),
            std::max(1.f, std::round(viewport.width * whole.x)),
            std::max(1.f, std::round(viewport.height * whole.y))};
}

Vec2 Camera::WorldToScreen(Vec3 world) const {
    Rect picture = PixelRect();
    return picture.Min() + View().ToScreen(world, picture.Size());
}

Vec3 Camera::ScreenToGround(Vec2 pixel) const {
    Rect picture = PixelRect();
    return View().ToGround(pixel - picture.Min(), picture.Size());
}

bool Camera::Sees(const SceneObject& object) const {
    if (seesNothing)
        return false;
    // A set `onlyLayer` overrules the hidden ones: with 3 here, objects on layer 3 are seen even
    // if 3 is hidden too.
    return onlyLayer >= 0 ? object.layer == onlyLayer
                          : std::find(hiddenLayers.begin(), hiddenLayers.end(), object.layer) ==
                                hiddenLayers.end();
}

void Camera::Render(Renderer& renderer) {
    eventBeforeRender();
    view.NextFrame();
    view.camera = View();
    // The remainder is taken in double, since a float would lose the fine steps of a long game
    // time.
    view.time = float(std::fmod(Clock::GameTime(), WorldView::timeRound));
    view.colorShift = colorShift;
    view.background = backgroundColor;
    // Comes before the drawables, which add their light and smoke to this batch.
    view.effects.Face(view.camera);
    for (Drawable* drawable : Drawable::Active())
        if (Sees(*drawable->object))
            drawable->Draw(view, *this);
    if (viewport != Rect{0, 0, 1, 1})
        RenderIntoViewport(renderer);
    else if (seesNothing)
        renderer.Clear(backgroundColor, target.get());
    else
        renderer.Draw(view, target.get());
    if (seesNothing && kept && kept->IsOfThisRenderer())
        Place(renderer, kept);
    // The exchange takes the wish back, so one picture is kept, not one per frame. The same view
    // is drawn a second time at half size: 1280 by 720 gives 640 by 360.
    if (std::exchange(keepsPicture, false)) {
        Vec2 half = PictureSize() * .5f;
        kept = RenderTexture::Create(std::max(1, int(half.x)), std::max(1, int(half.y)));
        renderer.Draw(view, kept.get());
    }
    eventAfterRender();
    eventAfterAnyRender(*this);
}

void Camera::RenderIntoViewport(Renderer& renderer) {
    Rect picture = PixelRect();
    int width = int(picture.width), height = int(picture.height);
    // The texture is reused from frame to frame and made anew only when the size or the renderer
    // has changed.
    if (!cropped || !cropped->IsOfThisRenderer() || cropped->Width() != width ||
        cropped->Height() != height)
        cropped = RenderTexture::Create(width, height);
    // The overlay counts pixels of the whole screen, so it goes on after the picture is placed.
    UiDrawList overlay = std::exchange(view.overlay, {});
    renderer.Draw(view, cropped.get());
    Place(renderer, cropped);
    renderer.Draw(overlay, target.get());
}

void Camera::Place(Renderer& renderer, std::shared_ptr<RenderTexture> picture) const {
    UiDrawList placed;
    placed.Begin(std::move(picture));
    placed.Quad(PixelRect(), {0, 0, 1, 1}, {});
    renderer.Draw(placed, target.get());
}

void Camera::ForgetPicture() {
    keepsPicture = false;
    kept = nullptr;
}

void Camera::RenderAll(Renderer& renderer) {
    // Counts by index and asks for the size each time, because handlers of the render events may
    // switch cameras on or off, which would break iterators into the list.
    for (size_t i = 0; i < ActiveList().size(); ++i)
        ActiveList()[i]->Render(renderer);
}
