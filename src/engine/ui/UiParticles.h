#pragma once

#include <string>

#include "engine/ui/Graphic.h"

// An effect of assets/effects on the canvas, drawn in sibling order like any graphic. It runs on
// real time and begins anew whenever its object is switched on. `color` tints it, and its alpha
// fades it. Pointers pass through.
//
// The effect fills its rectangle: the recipe's 0 is the middle, and 1 reaches the edge.
class UiParticles : public Graphic {
    COMPONENT(UiParticles, Graphic, effect, size, stretch, speed, delay, loop, hideAtEnd, tilt)
    REQUIRED(effect)

    std::string effect;   // "ui/sparkle"
    float size = 1;       // .25 fits most effects of the battlefield into the rectangle
    bool stretch = true;  // an oblong rectangle spreads the sprites out; they keep their shape
    float speed = 1;
    float delay = 0;
    bool loop = false;       // begins again after its end and another delay
    bool hideAtEnd = false;  // switches its object off after its end, or when cut short
    float tilt = 0;          // degrees from above; 35 shows effects of the battlefield as it does

    // Switches the object on and shows the effect from its start, also while it is still running.
    void Play();
    // Seconds until nothing of it is seen any more; 0 when it lasts as long as it is shown.
    float Seconds() const;
    bool Ended() const;

    void OnEnabled() override { Restart(); }
    void OnDisabled() override;
    void OnFrame() override;
    void Draw(UiPainter& painter) override;
    bool Hits(Vec2 local) const override { return false; }

private:
    void Restart();

    double began = 0;
    int seed = 0;
};
