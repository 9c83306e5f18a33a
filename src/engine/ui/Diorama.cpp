/*
 * Renders posed figures into an off-screen picture and paints that picture as a quad on the
 * canvas. Each Draw that has a renderer and at least a pixel of room makes sure the picture fits,
 * has Compose rebuild the view, renders it and adds the result to the draw list. Poses, glows and
 * travel are worked out afresh from the real clock each time. The place and the picture are
 * created on demand while drawing and dropped by OnDisabled.
 */
#include "engine/ui/Diorama.h"

#include <cmath>

#include "engine/app/Program.h"
#include "engine/gfx/Place.h"
#include "engine/gfx/Renderer.h"
#include "engine/loop/Clock.h"
#include "engine/ui/Canvas.h"
#include "engine/world/FigureRenderer.h"
#include "engine/world/PlaceView.h"

REGISTER_COMPONENT(Diorama)

namespace {
constexpr float blendSeconds = .15f;
constexpr float longestWay = 18;  // that a place has room for

void BlendIn(const Figure& figure, const FigureClip& clip, double time, float weight,
             FigurePose& pose) {
    // The copy keeps what was posed so far, since the blend writes over `pose`.
    FigurePose before = pose, other;
    figure.Sample(clip, time, other);
    BlendPoses(before, other, SmoothStep(0, 1, weight), pose);
}
}  // namespace

PlaceLight Diorama::StageLight() {
    PlaceLight light;
    light.sun = {.86f, .78f, .64f};
    light.sky = {.46f, .48f, .54f};
    light.bounce = {.30f, .25f, .27f};
    light.rim = {1, .95f, .8f};
    light.rimStrength = .8f;
    return light;
}

void Diorama::OnEnabled() { began = Clock::RealTime(); }

void Diorama::PlayTogether(std::string clip) {
    together = std::move(clip);
    togetherSince = Clock::RealTime();
}

void Diorama::Pose(const DioramaFigure& one, const Figure& figure, double time,
                   FigurePose& pose) const {
    // Each step is laid over the one before: stance, clip, gesture, then the shared clip.
    pose = figure.stance;
    if (const FigureClip* clip = figure.Clip(one.clip))
        figure.Sample(*clip, time * one.speed + one.offset, pose);
    if (const FigureClip* gesture = figure.Clip(one.gesture)) {
        float length = gesture->seconds * (gesture->loop ? 2 : 1);
        // The gesture fills the end of each period: with `every` at 8 and a length of 2 it starts
        // 6 seconds in, and `at` is negative until then. Its weight rises over .15 seconds and
        // falls again before the end.
        float at = float(std::fmod(time + one.offset, one.every)) - (one.every - length);
        if (at > 0)
            BlendIn(figure, *gesture, at, std::min(at, length - at) / blendSeconds, pose);
    }
    if (const FigureClip* clip = figure.Clip(together)) {
        double at = Clock::RealTime() - togetherSince;
        // The offset shifts the clip but not the weight, so everybody blends in at the same
        // moment.
        BlendIn(figure, *clip, at + one.offset, float(at) / blendSeconds, pose);
    }
}

void Diorama::Compose(Vec2 pixels) {
    const double time = Clock::RealTime() - began;
    const Vec3 way{float(std::fmod(time * travel, longestWay)), 0, 0};
    // A halfWidth of 3 in 200 x 400 pixels needs a half height of 3 * 400 / 200 = 6, which wins
    // over 2.1.
    const float half = std::max(halfHeight, halfWidth * pixels.y / pixels.x);
    view.NextFrame();
    view.time = float(std::fmod(time, WorldView::timeRound));
    view.camera = WorldCamera::Over(middle + way, tilt, half);
    // Most of the added room is sky, at which a flat view would meet the ground far behind.
    view.focus = middle + way;
    view.camera.position += view.camera.Up() * ((half - halfHeight) * .6f);
    view.effects.Face(view.camera);
    view.background = {0, 0, 0, 0};
    if (!setting.empty() && !view.place)
        view.place = PlaceView::Load(setting);
    view.light = view.place ? view.place->Light() : StageLight();
    // Comes after the base light is chosen, so that these changes override it.
    for (const DioramaLight& light : lights)
        view.light.Set(light.set, light.to);
    view.shadows = view.lines = view.place != nullptr;
    view.fine = !view.place;

    for (const auto& [position, size, color] : glows) {
        float alpha = color.a * (.8f + .2f * float(std::sin(time * 1.7 + position.y)));
        view.effects.Sprite(position + way, size, size, 0,
                            {EffectShape::dot, {color.r, color.g, color.b}, alpha, .25f});
    }

    // Sized before the loop, because the view keeps pointers into this vector until the renderer
    // has drawn.
    poses.resize(figures.size());
    for (size_t i = 0; i < figures.size(); ++i) {
        const DioramaFigure& one = figures[i];
        FigureInstance& shown = view.figures.emplace_back();
        shown.figure = &GetFigure(one.figure, true);
        Pose(one, *shown.figure, time, poses[i]);
        shown.pose = &poses[i];
        shown.world = Affine::From(one.position + way, Quat::Yaw(one.heading),
                                   {one.scale, one.scale, one.scale});
        shown.line = !one.figure.starts_with("props/");
    }
}

// A place alone is some ten megabytes.
void Diorama::OnDisabled() {
    picture = nullptr;
    view.place = nullptr;
}

void Diorama::Draw(UiPainter& painter) {
    Renderer* renderer = Program::GetRenderer();
    const Rect rect = object->rect->LocalRect();
    // By the canvas's scale, not its own: a popup that grows into its place keeps one picture.
    const Vec2 pixels = rect.Size() * object->GetComponentInParent<Canvas>()->ScaleFactor();
    const int width = int(pixels.x), height = int(pixels.y);
    if (!renderer || renderer->GetDisplay() == Display::none || width < 1 || height < 1)
        return;
    // The picture is kept from frame to frame until the size in pixels or the renderer changes.
    if (!picture || !picture->IsOfThisRenderer() || picture->Width() != width ||
        picture->Height() != height)
        picture = RenderTexture::Create(width, height, 4);
    Compose(pixels);
    renderer->Draw(view, picture.get());
    painter.list.Begin(picture, material);
    painter.Quad(rect, {0, 0, 1, 1}, color);
}
