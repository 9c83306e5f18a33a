#pragma once

#include "engine/world/Drawable.h"

// All objects that carry it share one copy of their renderer's material, made when the first one
// needs it. Each goes back to the original for good when it is first deactivated.
class VnSharedMaterialReinstantiater : public Component {
    COMPONENT(VnSharedMaterialReinstantiater, Component)

    void OnCreated() override { Reinstantiate(); }
    void OnEnabled() override { Reinstantiate(); }
    void OnDisabled() override;

private:
    void Reinstantiate();

    Ref<Drawable> _target;
    std::shared_ptr<Material> original;
    bool reinstantiated = false;
};
