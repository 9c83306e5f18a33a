/*
 * Keeps the list of enabled drawables that the cameras walk through, and looks up material values
 * in the block first, then in the own copy, then in the shared material. The list holds bare
 * pointers in the order of enabling, so each must leave it when disabled.
 */
#include "engine/world/Drawable.h"

#include "engine/gfx/WorldView.h"
#include "engine/world/Camera.h"

REGISTER_COMPONENT(Drawable)

namespace {
std::vector<Drawable*>& ActiveList() {
    static std::vector<Drawable*> active;
    return active;
}
}  // namespace

const std::vector<Drawable*>& Drawable::Active() { return ActiveList(); }

void Drawable::OnEnabled() { ActiveList().push_back(this); }
void Drawable::OnDisabled() { std::erase(ActiveList(), this); }

const std::shared_ptr<Material>& Drawable::DefaultMaterial() {
    static const auto material = std::make_shared<Material>("Unit", "Unit");
    return material;
}

void Drawable::SetSharedMaterial(std::shared_ptr<Material> material) {
    // Null brings back the default, so `shared` can be dereferenced without a check. The own copy
    // goes too, as it was made from the previous material.
    shared = material ? std::move(material) : DefaultMaterial();
    own = nullptr;
}

Material& Drawable::OwnMaterial() {
    if (!own) {
        own = shared->Clone();
        own->name = shared->name + "(Instance)";
    }
    return *own;
}

float Drawable::Property(PropertyName name) const {
    return block.Has(name) ? block.GetFloat(name) : Current().GetFloat(name);
}

Color Drawable::ColorProperty(PropertyName name) const {
    return block.Has(name) ? block.GetColor(name) : Current().GetColor(name);
}

Vec4 Drawable::VectorProperty(PropertyName name) const {
    return block.Has(name) ? block.GetVector(name) : Current().GetVector(name);
}

std::vector<Vec3> Drawable::Outline() {
    const Camera* camera = Camera::Main();
    if (!camera)
        return {};
    // A view for this call alone: only the places of its effects are read, and whatever else is
    // drawn into it is dropped.
    WorldView view;
    view.effects.Face(camera->View());
    Draw(view, *camera);
    return view.effects.Places();
}
