#pragma once

#include <string>

#include "engine/loop/Clock.h"
#include "engine/world/Drawable.h"

class EffectRecipe;

// Bursts of light and smoke at its object's place. It begins anew whenever the object is switched
// on.
class EffectPlayer : public Drawable {
    COMPONENT(EffectPlayer, Drawable, effect, size, speed, tint, clock, delay)
    REQUIRED(effect)

    std::string effect;  // "slash", see assets/effects
    float size = 1;
    float speed = 1;
    float delay = 0;
    Color tint;
    ClockKind clock = ClockKind::game;
    float alpha = 1;
    float playbackSpeed = 1;  // a factor on `speed`, for whoever hurries it in play
    bool flipX = false;

    void OnEnabled() override;
    void OnDisabled() override;
    void Draw(WorldView& view, const Camera& camera) override;

    // Seconds until nothing of it is seen any more; 0 when it lasts as long as its owner.
    float Seconds() const;
    bool Ended() const;
    void Restart();

    static const EffectRecipe& Recipe(std::string_view name);

private:
    double began = 0;
    int seed = 0;
    std::string counted;  // under which name it counts among its like
};
