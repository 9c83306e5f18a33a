#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "engine/figure/Figure.h"
#include "engine/gfx/EffectBatch.h"
#include "engine/gfx/PlaceLight.h"
#include "engine/gfx/UiDrawList.h"
#include "engine/gfx/WorldCamera.h"
#include "engine/math/Affine.h"
#include "engine/math/Color.h"

class Material;
class Place;
class PropertyBlock;

// One figure in one frame. Figures and poses must outlive the call that draws them.
struct FigureInstance {
    const Figure* figure = nullptr;
    const FigurePose* pose = nullptr;  // none: the stance
    Affine world;                      // see StandingFigure

    // The unit properties that effects drive; amounts from 0 to 1.
    Color flashColor{1, .1f, 0, 1};
    float flashAmount = 0;
    Color multiplyColor{0, 0, 0, 1};
    float multiplyAmount = 0;
    float grayAmount = 0;
    float alpha = 1;

    float precedence = 0;  // covers others as if it stood so many units nearer
    bool line = false;     // the dark line of heroes and bosses
    bool shadow = true;    // fades with alpha

    // Takes the unit properties from a renderer: its own values, else its material's.
    void Apply(const Material& material, const PropertyBlock& own);
};

// Where and how a figure stands so that its face is seen: it leans back, and a heading to the side
// shows it in three quarters. Headings are degrees from +z, which faces the camera, towards +x.
// Tilt throws it on its back (negative) or face.
Affine StandingFigure(Vec3 position, float heading, float scale = 1, float tilt = 0);
float ShownHeading(float heading);
// The same for who never turns its back on us. Looking away it keeps the side on which it is shown
// until it has clearly turned to the other.
float HeadingWithFace(float heading, float shown);
// Stands and leans like the others, at a heading that is already the shown one.
Affine LeaningFigure(Vec3 position, float shownHeading, float scale = 1, float tilt = 0);

// One flat picture in one frame.
struct SpriteInstance {
    std::shared_ptr<Texture> texture;
    Rect uv{0, 0, 1, 1};
    Affine place;  // from the unit square to the world
    int order = 0;

    Color color;
    Color flash{0, 0, 0, 0}, multiply{0, 0, 0, 0}, hologram{0, 0, 0, 0};  // the alpha is the amount
    float gray = 0;
    Vec2 blur, offset;
};

// All that one camera draws in one frame, as plain data.
struct WorldView {
    WorldCamera camera;
    PlaceLight light;
    // Moves water, leaves and motes. All of them go round a whole number of times in a `timeRound`,
    // so the time may begin anew then; a float that counted for days would move them in steps.
    float time = 0;
    static constexpr double timeRound = 1000;

    std::shared_ptr<const Place> place;  // ground and scenery
    // What light, haze and depth count from; otherwise where the line of sight meets the ground.
    std::optional<Vec3> focus;

    Color background{0, 0, 0, 0};  // where nothing is drawn

    // Without a place: a sheet of these colours, from the middle out; alpha 0 leaves it clear.
    Color backdropMiddle{0, 0, 0, 0}, backdropEdge{0, 0, 0, 0};

    std::vector<FigureInstance> figures;
    std::vector<SpriteInstance> sprites;
    EffectBatch effects;

    // Flat pictures and texts that belong to places of the world, in pixels of this picture (see
    // WorldCamera::ToScreen); over everything else.
    UiDrawList overlay;

    bool shadows = true, lines = true;
    bool fine = false;  // light for each pixel: portraits

    // Pulls the colours apart towards the edges of the picture, in pixels.
    float colorShift = 0;

    // Empties the lists, keeps everything else.
    void NextFrame() {
        figures.clear();
        sprites.clear();
        effects.Clear();
        overlay.Clear();
    }
};
