#include "engine/world/Camera.h"

#include <algorithm>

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
    auto& active = ActiveList();
    active.insert(std::upper_bound(active.begin(), active.end(), this,
                                   [](auto* a, auto* b) { return a->depth < b->depth; }),
                  this);
}
void Camera::OnDisabled() { std::erase(ActiveList(), this); }

Camera* Camera::Main() {
    for (Camera* camera : ActiveList())
        if (!camera->target)
            return camera;
    return nullptr;
}

WorldCamera Camera::View() const {
    return {object->Position(), object->Rotation(), orthographicSize};
}

Vec2 Camera::PictureSize() const {
    return target ? Vec2{float(target->Width()), float(target->Height())} : Screen::size;
}

bool Camera::Sees(const SceneObject& object) const {
    return onlyLayer >= 0 ? object.layer == onlyLayer
                          : std::find(hiddenLayers.begin(), hiddenLayers.end(), object.layer) ==
                                hiddenLayers.end();
}

void Camera::Render(Renderer& renderer) {
    eventBeforeRender();
    view.NextFrame();
    view.camera = View();
    view.time = float(Clock::GameTime());
    view.colorShift = colorShift;
    view.effects.Face(view.camera);
    for (Drawable* drawable : Drawable::Active())
        if (Sees(*drawable->object))
            drawable->Draw(view, *this);
    renderer.Draw(view, target.get());
    eventAfterRender();
}

void Camera::RenderAll(Renderer& renderer) {
    for (size_t i = 0; i < ActiveList().size(); ++i)
        ActiveList()[i]->Render(renderer);
}
