#pragma once

#include <vector>

#include "engine/world/SpriteRenderer.h"

// Fades several pictures of the world in and out together.
class FadeObject : public Component {
    COMPONENT(FadeObject, Component, spriteRenderers, useFirstFadeIn)

    std::vector<Ref<SpriteRenderer>> spriteRenderers;
    bool useFirstFadeIn = true;

    void SetFadeIn();
    void SetFadeOut();
    void DOFadeIn(float dur);
    void DOFadeOut(float dur);

    void OnDisabled() override;

private:
    void SetAlpha(float alpha);
    void Fade(float from, float to, float dur);
};
