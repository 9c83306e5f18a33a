#pragma once

#include <string>

#include "engine/anim/Animator.h"
#include "engine/figure/Figure.h"
#include "engine/world/Drawable.h"

class FigureLibrary;

// Shows a figure where its object stands, turned so that its face is seen. Clips blend into each
// other. Its material knows flash, grey, multiply and alpha.
class FigureRenderer : public Drawable, public ClipTarget {
    COMPONENT(FigureRenderer, Drawable, figure, line, shadow, leaning, idleOffset, turnSeconds)
    REQUIRED(figure)

    std::string figure;    // "heroes/archer"
    float precedence = 0;  // covers others as if it stood so many units nearer
    bool line = false;     // the dark line of heroes and bosses
    bool shadow = true;
    bool leaning = true;     // off: keeps its true heading, as things that fly do
    float idleOffset = -1;   // where looping clips begin; below 0 drawn, so a crowd is not in step
    float turnSeconds = 0;   // in which it follows most of a turn; 0: at once
    bool showsFace = false;  // never turns its back on us, wherever it looks
    float tilt = 0;          // degrees thrown on the back
    float sink = 0;          // units into the ground
    float flatness = 0;      // how far it has become a stain on the ground, beneath all others

    void SetFigure(std::string name);
    const Figure& GetFigure() const;

    void OnEnabled() override;
    void Draw(WorldView& view, const Camera& camera) override;

    bool HasClip(std::string_view clip) const override;
    float ClipSeconds(std::string_view clip) const override;
    bool ClipLoops(std::string_view clip) const override;
    void ShowClip(std::string_view clip, float time, float blendSeconds) override;

    // The place of a joint ("handR") in the world, as it is shown now; the object's own place when
    // the figure has no such joint.
    Vec3 JointPosition(std::string_view joint) const;

private:
    const FigureClip* Clip(std::string_view name) const;
    // What is drawn: the same figure, rounder where its corners would show.
    const Figure& Mesh();
    Affine Placement() const;
    void Turn();
    void UpdatePose();

    mutable const Figure* loaded = nullptr;
    const Figure* large = nullptr;
    const FigureClip* clip = nullptr;
    std::string clipName;  // an animator asks for it several times a frame
    float time = 0, blendSeconds = 0, offset = 0;
    float behind = 0;  // degrees that it still has to turn
    float heading = 0;
    float shown = 0;  // the heading of who shows its face
    double turnedAt = -1;
    FigurePose pose, before, sampled;
    bool poseIsOld = true;
};

// All figures of the game, found through the resource folders.
FigureLibrary& Figures();
const Figure& GetFigure(std::string_view name, bool portrait = false);
// Rounder ones cost frames: without a graphics card only a large picture shows what they are for.
bool RoundFiguresPay();
