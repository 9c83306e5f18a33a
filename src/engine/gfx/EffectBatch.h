#pragma once

#include <cstdint>
#include <span>
#include <string_view>
#include <vector>

#include "engine/gfx/WorldCamera.h"
#include "engine/math/Affine.h"
#include "engine/math/Color.h"
#include "engine/math/Vec.h"

class UiDrawList;

// The shapes that effects are made of; all lie in one texture, so all effects are one draw.
enum class EffectShape {
    dot,
    spark,
    ring,
    slash,
    flame,
    smoke,
    star,
    streak,
    rune,
    leaf,
    beam,
    crack,
    solid,
    shard,
    plus,
    bolt,
    digit0,
    digitPlus = 26,
    digitBang,
    digitMinus,
    digitK,
    orb,
    rays
};

struct EffectPaint {
    EffectShape shape = EffectShape::dot;
    Vec3 color{1, 1, 1};
    float alpha = 1;
    float glow = 1;  // 1 only adds light, 0 covers what lies behind
    bool upsideDown = false;
};

// Sprites, ribbons, bars and numbers that float in the world, drawn in one go.
class EffectBatch {
public:
    // Sprites face this camera; call it before the first one of a frame.
    void Face(const WorldCamera& camera);
    Vec3 Right() const { return right; }
    Vec3 Up() const { return up; }
    Vec3 Forward() const { return forward; }

    // Corners go round: lower left, lower right, upper right, upper left.
    void Quad(Vec3 a, Vec3 b, Vec3 c, Vec3 d, const EffectPaint& paint);
    void Sprite(Vec3 center, float width, float height, float turn, const EffectPaint& paint);
    void OnGround(Vec3 center, float radius, float turn, const EffectPaint& paint,
                  float squash = 1);

    // A band through the points, from tail to head; trails, beams and lightning.
    struct RibbonEnd {
        Vec3 color{1, 1, 1};
        float alpha = 1;
    };
    void Ribbon(std::span<const Vec3> points, std::span<const float> widths, RibbonEnd tail,
                RibbonEnd head, EffectShape shape = EffectShape::streak, float glow = 1);

    // A life bar, filled from 0 to 1.
    void Bar(Vec3 center, float width, float height, float filled, Vec3 color);

    // Digits and + - ! K in letters of this height; other signs are left out.
    void Number(Vec3 center, std::string_view text, float height, Vec3 color, float alpha = 1);

    // Adds everything to an interface, seen as the batch's camera sees it: `toPixels` leads
    // from the plane of its picture, in world units, to the screen.
    void AddTo(UiDrawList& list, const Affine& toPixels) const;

    void Clear() { vertices.clear(); }
    bool Empty() const { return vertices.empty(); }

    struct Vertex {
        float position[3];
        float uv[2];
        uint8_t color[4];
        float glow;  // below 0: a digit with its dark edge
    };
    const std::vector<Vertex>& Vertices() const { return vertices; }
    std::vector<Vec3> Places() const;  // of all corners

    // Any four corners with colours of their own; uv from 0 to 1 inside the shape.
    struct Corner {
        Vec3 position;
        Vec2 uv;
        Vec3 color;
        float alpha;
    };
    void Quad(const Corner (&corners)[4], EffectShape shape, float glow);

private:
    std::vector<Vertex> vertices;
    Vec3 right{1, 0, 0}, up{0, 1, 0}, forward{0, 0, -1};
};
