#pragma once

#include <vector>

#include "engine/world/SpriteRenderer.h"

// Fades several pictures of the world in and out together.
class FadeObject : public Component {
    COMPONENT(FadeObject, Component, spriteRenderers, useFirstFadeIn)

    std::vector<Ref<SpriteRenderer>> spriteRenderers;
    bool useFirstFadeIn = true;

    void DOFadeIn(float dur);

    void OnDisabled() override;

    // --- no caller in the game yet
    void SetFadeIn();
    void SetFadeOut();
    void DOFadeOut(float dur);

private:
    void SetAlpha(float alpha);
    void Fade(float from, float to, float dur);
};
