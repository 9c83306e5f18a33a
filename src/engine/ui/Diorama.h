#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/figure/Figure.h"
#include "engine/gfx/WorldView.h"
#include "engine/ui/Graphic.h"

class RenderTexture;

// Somebody or something in a diorama.
struct DioramaFigure {
    FIELDS(DioramaFigure, figure, position, heading, scale, clip, speed, offset, gesture, every)
    std::string figure;  // "heroes/archer"
    Vec3 position;
    float heading = 0;  // degrees from the viewer towards the right
    float scale = 1;
    std::string clip = "idle";
    float speed = 1;      // 0 holds the pose
    float offset = 0;     // seconds by which it is ahead, so that a group is not in step
    std::string gesture;  // a clip that it plays now and then
    float every = 8;      // seconds
};

// A change to the light of a diorama, as PlaceLight::Set takes it.
struct DioramaLight {
    FIELDS(DioramaLight, set, to)
    std::string set;
    Vec3 to;
};

// A soft light that breathes: a lamp, a window, an eye.
struct DioramaGlow {
    FIELDS(DioramaGlow, position, size, color)
    Vec3 position;
    float size = 3;
    Color color;
};

// Living figures on the canvas, alone before whatever lies behind the widget or in a place of
// assets/settings. It runs on real time and costs nothing while it isn't drawn.
//
//     <Diorama middle="0 1.5 0" halfHeight="2"><figures figure="heroes/archer"
//     heading="14"/></Diorama>
class Diorama : public Graphic {
    COMPONENT(Diorama, Graphic, setting, middle, tilt, halfHeight, halfWidth, travel, lights, glows,
              figures)

    std::string setting;
    Vec3 middle{0, 1.5f, 0};  // what the middle of the rectangle shows
    float tilt = 10;          // degrees from above
    float halfHeight = 2.1f;  // world units from the middle to the upper edge
    float halfWidth = 0;      // at least so much is seen to the side; a narrow rectangle shows more
    float travel = 0;         // units a second that view and figures move to the right
    std::vector<DioramaLight> lights;
    std::vector<DioramaGlow> glows;
    std::vector<DioramaFigure> figures;

    // Everybody who has this clip plays it from now on; an empty name ends that.
    void PlayTogether(std::string clip);

    // Bright and warm, with a pale edge that lifts a figure off a dark board.
    static PlaceLight StageLight();

    void OnEnabled() override;
    void OnDisabled() override;
    void Draw(UiPainter& painter) override;
    bool Hits(Vec2 local) const override { return false; }

private:
    void Compose(Vec2 pixels);
    void Pose(const DioramaFigure& one, const Figure& figure, double time, FigurePose& pose) const;

    double began = 0, togetherSince = 0;
    std::string together;
    WorldView view;
    std::vector<FigurePose> poses;
    std::shared_ptr<RenderTexture> picture;
};
