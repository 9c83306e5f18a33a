#pragma once

#include <memory>
#include <vector>

#include "engine/gfx/Material.h"
#include "engine/scene/SceneObject.h"

class Camera;
struct WorldView;

// Something that cameras see in the world. Many share one material; what sets this one apart (a
// flash, a grey tone) goes into its own block or into a copy of the material.
//
// Subclasses that have OnEnabled or OnDisabled of their own call these.
class Drawable : public Component {
    COMPONENT(Drawable, Component)

    void OnEnabled() override;
    void OnDisabled() override;

    // Adds what it looks like now to the picture of this camera.
    virtual void Draw(WorldView& view, const Camera& camera) = 0;
    // Places in the world that its box goes around, as the main camera sees it now; none while
    // nothing is seen. Without more it is that of its light and smoke.
    virtual std::vector<Vec3> Outline();

    const std::shared_ptr<Material>& SharedMaterial() const { return shared; }
    void SetSharedMaterial(std::shared_ptr<Material> material);
    // A copy for this one alone, made when first asked for.
    Material& OwnMaterial();
    bool HasOwnMaterial() const { return own != nullptr; }
    // Back to the shared one; the copy is gone.
    void DropOwnMaterial() { own = nullptr; }

    PropertyBlock block;

    // From the block where it is set there, else from the material.
    float Property(PropertyName name) const;
    Color ColorProperty(PropertyName name) const;
    Vec4 VectorProperty(PropertyName name) const;

    static const std::vector<Drawable*>& Active();

private:
    const Material& Current() const { return own ? *own : *shared; }
    std::shared_ptr<Material> shared = DefaultMaterial();
    std::shared_ptr<Material> own;
    static const std::shared_ptr<Material>& DefaultMaterial();
};
