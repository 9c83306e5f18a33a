/*
 * Composes still pictures of a figure in the colours of an element. Icon and Illustration follow
 * one path: pick colours, pose the figure, set up a view, fill its effect batch with rays, glows
 * and lights, and let Draw render it. ViewOf has to come before the effects, as it turns the batch
 * to the camera and the helpers place things along the batch's directions. Random numbers are
 * seeded from the figure's name, so a figure gets the same lights each time.
 */
#include "engine/gfx/Portrait.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <string>

#include "engine/gfx/GroundLayers.h"
#include "engine/gfx/Renderer.h"

namespace {

struct ElementColors {
    Vec3 light, dark, rim;
};

Vec3 Hex(uint32_t rgb) {
    Color color = Color::Rgb(rgb);
    return {color.r, color.g, color.b};
}
Color Opaque(Vec3 v) { return {v.x, v.y, v.z, 1}; }

// An unknown element gets the colours of "none". The transparent std::less<> lets find take a
// string_view without making a string.
ElementColors ColorsOf(std::string_view element) {
    static const std::map<std::string, ElementColors, std::less<>> all{
        {"fire", {Hex(0xffb04a), Hex(0xb8342a), Hex(0xffe07a)}},
        {"water", {Hex(0x6fd8f0), Hex(0x2560b0), Hex(0xbff4ff)}},
        {"nature", {Hex(0xb8e06a), Hex(0x2f8a5a), Hex(0xf0ffa0)}},
        {"dark", {Hex(0x9a6ae0), Hex(0x35205f), Hex(0xe0a0ff)}},
        {"light", {Hex(0xfff0b0), Hex(0xe0983a), Hex(0xffffff)}},
        {"none", {Hex(0xcfd8e8), Hex(0x66719a), Hex(0xf4f8ff)}}};
    auto found = all.find(element);
    return found == all.end() ? all.at("none") : found->second;
}

// amount scales only sky and bounce; sun and rim are taken as given. A larger skyPart moves the
// sky from the element's colour towards a neutral one. What isn't set here keeps the defaults of
// PlaceLight.
PlaceLight LightOf(const ElementColors& colors, Vec3 sun, float rim, float skyPart, float amount) {
    PlaceLight light;
    light.sun = sun;
    light.sky = Lerp(colors.light, {.6f, .66f, .8f}, skyPart) * amount;
    light.bounce = Lerp(colors.dark, {.5f, .4f, .45f}, .4f) * amount;
    light.rim = colors.rim;
    light.rimStrength = rim;
    return light;
}

WorldView ViewOf(const ElementColors& colors, Vec3 middle, float tilt, float halfHeight) {
    WorldView view;
    view.camera = WorldCamera::Over(middle, tilt, halfHeight);
    view.effects.Face(view.camera);
    view.backdropMiddle = Opaque(colors.light);
    view.backdropEdge = Opaque(colors.dark);
    view.fine = true;
    view.shadows = view.lines = false;
    return view;
}

// Rays that widen from around a place behind the figure.
void AddRays(EffectBatch& batch, Vec3 center, Vec3 color, int count, float first, float width,
             float from, float to, float alpha) {
    EffectPaint paint{EffectShape::solid, color, alpha, .6f};
    for (int i = 0; i < count; i++) {
        // The half step centres each ray in its share of the circle: 12 rays are 30 degrees apart,
        // starting at 15 plus first, which is in radians. width is half the angle at the outer
        // end; the inner end has .3 of it.
        float angle = (float(i) + .5f) * 2 * Pi / float(count) + first;
        auto at = [&](float turn, float away) {
            return center + batch.Right() * (std::cos(turn) * away) +
                   batch.Up() * (std::sin(turn) * away);
        };
        batch.Quad(at(angle - width * .3f, from), at(angle + width * .3f, from),
                   at(angle + width, to), at(angle - width, to), paint);
    }
}

void AddLights(EffectBatch& batch, Vec3 center, Vec3 color, int count, Vec2 low, Vec2 high,
               Vec2 sizes, float alpha, RecipeRandom& random, bool sparks = false) {
    // Each light draws across, up and size in this order from the caller's generator, so a second
    // call goes on where the first stopped. With sparks set, lights 0, 3, 6 and so on are sparks.
    for (int i = 0; i < count; i++) {
        Vec3 place = center + batch.Right() * random.Between(low.x, high.x);
        place += batch.Up() * random.Between(low.y, high.y);
        float size = random.Between(sizes.x, sizes.y);
        batch.Sprite(
            place, size, size, 0,
            {sparks && i % 3 == 0 ? EffectShape::spark : EffectShape::dot, color, alpha, 1});
    }
}

// Drawn twice as large and halved: edges as smooth as they get.
Picture Draw(Renderer& renderer, const WorldView& view, int width, int height) {
    auto texture = RenderTexture::Create(width * 2, height * 2, 4);
    renderer.Draw(view, texture.get());
    return texture->Read().Halved();
}

struct Framing {
    Vec3 middle;
    float halfHeight;
};

// Climbs from a joint through its parents until it meets head or runs out. With head at -1,
// running out could count as a match, so FrameHead tests head first.
bool BelongsTo(const Figure& figure, int joint, int head) {
    while (joint >= 0 && joint != head)
        joint = figure.joints[joint].parent;
    return joint == head;
}

// Heroes are all of one size and show their head. Others show theirs with what sits on it, or all
// of themselves when they are little more than a head.
Framing FrameHead(const Figure& figure, const FigurePose& pose, const Affine& world, bool hero) {
    Affine joints[Figure::MaxJoints];
    figure.Matrices(pose, world, joints);
    int head = figure.Joint("head");
    // A fixed size around the head joint, whatever the hero's mesh looks like. A hero without a
    // joint "head" is measured below like the others.
    if (hero && head >= 0)
        return {joints[head].Point({0, .66f, .1f}), 1.06f};
    size_t corners = 0;
    for (const FigureVertex& vertex : figure.vertices)
        corners += head >= 0 && BelongsTo(figure, vertex.joint, head);
    // Of 1200 vertices at least 200 must hang on the head for it to be shown alone. A figure
    // without a head has counted none and keeps -1.
    if (figure.height < 1.7f || corners < figure.vertices.size() / 6)
        head = -1;
    Vec2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
    for (const FigureVertex& vertex : figure.vertices) {
        if (head >= 0 && !BelongsTo(figure, vertex.joint, head))
            continue;
        Vec3 at = joints[vertex.joint].Point(
            {vertex.position[0], vertex.position[1], vertex.position[2]});
        low = {std::min(low.x, at.x), std::min(low.y, at.y)};
        high = {std::max(high.x, at.x), std::max(high.y, at.y)};
    }
    Vec2 size = high - low, middle = (low + high) / 2;
    // Half the larger side would be .5, so .56 leaves a margin. For a head it grows by a fifth and
    // is held to a share of the height: a head .8 across on a figure 2 high gives about .538,
    // which is raised to .54.
    float reach = std::max(size.x, size.y) * .56f;
    if (head >= 0)
        reach = Clamp(reach * 1.2f, .27f * figure.height, .42f * figure.height);
    return {{middle.x, middle.y + .05f, 0}, reach};
}

}  // namespace

Picture Portrait::Icon(Renderer& renderer, const Figure& figure, std::string_view element,
                       bool hero) {
    const ElementColors colors = ColorsOf(element);
    FigurePose pose = figure.stance;
    if (const FigureClip* idle = figure.Clip("idle"))
        figure.Sample(*idle, 0, pose);
    FigureInstance one;
    one.figure = &figure;
    // The instance only points to the pose, so pose has to live until Draw returns. FrameHead gets
    // the same pose and turn and so measures what will be seen.
    one.pose = &pose;
    one.world = Affine::From({}, Quat::Yaw(28), {1, 1, 1});

    auto [middle, reach] = FrameHead(figure, pose, one.world, hero);
    WorldView view = ViewOf(colors, middle, 9, reach);
    view.light = LightOf(colors, {.80f, .74f, .62f}, 1, .5f, .62f);
    view.figures.push_back(one);

    EffectBatch& behind = view.effects;
    // Forward leads away from the viewer, so this is behind the figure. The sizes below are
    // multiples of reach, which keeps the glow in proportion to the picture.
    Vec3 center = middle + behind.Forward() * 6;
    AddRays(behind, center, colors.light, 12, .13f, .11f, reach * .2f, reach * 2.6f, .16f);
    behind.Sprite(center, reach * 3, reach * 3, 0, {EffectShape::dot, colors.rim, .75f, .8f});
    behind.Sprite(center, reach * 2.35f, reach * 2.35f, 12,
                  {EffectShape::rune, colors.rim, .38f, 1});
    // Only the length of the name counts here, so names of equal length get the same scatter.
    RecipeRandom random(uint32_t(figure.name.size()) * 77 + 5);
    AddLights(behind, center, colors.rim, 16, Vec2{-1.4f, -1.4f} * reach, Vec2{1.4f, 1.6f} * reach,
              Vec2{.04f, .13f} * reach, .8f, random);
    return Draw(renderer, view, iconSize, iconSize);
}

Picture Portrait::Illustration(Renderer& renderer, const Figure& hero, const Figure& isle,
                               std::string_view element) {
    // Fixed, not measured as in Icon, so heroes keep their sizes relative to each other.
    constexpr float reach = 2.36f;
    const ElementColors colors = ColorsOf(element);
    FigurePose pose = hero.stance;
    float turn = 20;
    if (const FigureClip* clip = hero.Clip("portrait")) {
        hero.Sample(*clip, 0, pose);
        // A chest that is turned away wants the body turned towards us the other way.
        if (int chest = hero.Joint("chest"); chest >= 0 && pose[chest].turn.y < -40)
            turn = 50;
    }
    WorldView view = ViewOf(colors, {0, 1.12f, 0}, 12, reach);
    view.light = LightOf(colors, {.86f, .78f, .62f}, 1.05f, .55f, .60f);
    FigureInstance one;
    one.figure = &hero;
    one.pose = &pose;
    one.world = Affine::From({}, Quat::Yaw(turn), {1, 1, 1});
    view.figures.push_back(one);
    one.figure = &isle;
    one.pose = nullptr;
    one.world = Affine::From({}, Quat::Yaw(20), {1, 1, 1});
    view.figures.push_back(one);

    EffectBatch& batch = view.effects;
    Vec3 middle = view.camera.position + batch.Up() * .55f;
    Vec3 center = middle + batch.Forward() * 8;
    float glow = reach * .52f;
    AddRays(batch, center, colors.light, 14, .1f, .10f, glow * .3f, glow * 4, .15f);
    batch.Sprite(center, glow * 3.4f, glow * 3.4f, 0, {EffectShape::dot, colors.rim, .85f, .7f});
    batch.Sprite(center, glow * 2.9f, glow * 2.9f, 14, {EffectShape::rune, colors.rim, .22f, 1});
    batch.Sprite(center - batch.Up() * (reach * 1.25f), reach * 3.2f, reach * 1.5f, 0,
                 {EffectShape::dot, colors.dark * .55f, .9f, 0});
    // Seeded by the first letter: "A" gives 65 * 99 + 3 = 6438.
    RecipeRandom random(uint32_t(hero.name[0]) * 99 + 3);
    AddLights(batch, center, colors.rim, 34, Vec2{-.6f, -1.2f} * reach, Vec2{.6f, 1.1f} * reach,
              {.03f, .14f}, .85f, random);
    // On the viewer's side of middle, from the same generator, so these go on with its sequence
    // instead of repeating the lights behind.
    AddLights(batch, middle - batch.Forward() * 8, colors.rim, 12, Vec2{-.55f, -1.1f} * reach,
              Vec2{.55f, .7f} * reach, {.05f, .16f}, .9f, random, true);
    // A dark dot a little above the ground darkens it under the hero, as ViewOf turns shadows off.
    batch.OnGround({0, .03f, .05f}, 1.15f, 0, {EffectShape::dot, {.10f, .10f, .22f}, .75f, 0}, .8f);
    return Draw(renderer, view, illustrationWidth, illustrationHeight);
}
