#pragma once

#include "engine/world/SpriteRenderer.h"

// Swaps the material of a figure or picture of the world between two.
class MaterialChanger : public Component {
    COMPONENT(MaterialChanger, Component, materials0, materials1, targetRenderer)

    std::shared_ptr<Material> materials0, materials1;
    Ref<Drawable> targetRenderer;

    // --- no caller in the game yet
    void OnChangeMaterials(int value) {
        targetRenderer->SetSharedMaterial(value != 0 ? materials1 : materials0);
    }
};

// Shifts the texture of its picture and colours it, in a material of its own.
class MaterialTilingOffset : public Component {
    COMPONENT(MaterialTilingOffset, Component, xOffset, yOffset, color, r)

    float xOffset = 0, yOffset = 0;
    Color color;
    Ref<SpriteRenderer> r;

    void OnCreated() override;
};
