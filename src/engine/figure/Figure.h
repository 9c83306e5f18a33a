#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/Affine.h"

// What a figure's recipe is baked into: one mesh on a few joints, and clips that move them.
// Heroes, monsters, scenery and weapons are all figures.

// One corner of the mesh, as the graphics card reads it.
struct FigureVertex {
    float position[3];  // in the space of its joint
    int8_t normal[3];
    uint8_t joint;
    uint8_t color[3];
    uint8_t occlusion;  // 255 is open sky
    uint8_t shine, glow, sway;
    uint8_t thin;  // 1: no line around it and no shadow
};
static_assert(sizeof(FigureVertex) == 24);

struct FigureJoint {
    std::string name;
    int parent = -1;
    Vec3 place{};               // from the parent joint
    float lag = 0;              // seconds it follows late: tails, scarves, ears
    bool reach = false;         // poses name the place of the hand, the elbow follows
    bool aim = false;           // poses name a direction in the figure's own space
    int hand = -1, elbow = -1;  // of an upper arm: the joints that its bend depends on
};

struct JointPose {
    Vec3 turn;  // degrees
    Vec3 offset;
    Vec3 scale{1, 1, 1};

    friend bool operator==(const JointPose&, const JointPose&) = default;
};
using FigurePose = std::vector<JointPose>;

// How a pose is reached from the one before it.
enum class KeyEase : uint8_t { both, in, out, line, snap, back, bounce };

struct FigureKey {
    float time = 0;
    KeyEase ease = KeyEase::both;
    FigurePose pose{};
};

struct FigureClip {
    float seconds = 1;
    bool loop = false;
    float hit = -1;  // the moment of the blow; -1 without one
    std::vector<FigureKey> keys{};
};

// An ellipsoid that throws a shadow: its middle and three half axes in the space of a joint.
struct ShadowBlob {
    int joint = 0;
    Vec3 center, a, b, c;
};

struct Figure {
    static constexpr int MaxJoints = 64;

    std::string name;
    std::string about;
    float scale = 1;
    float height = 0;
    float radius = 0.6f;  // of the round shadow under the feet
    std::vector<FigureJoint> joints;
    std::map<std::string, Vec3, std::less<>> palette;
    FigurePose stance;
    std::map<std::string, FigureClip, std::less<>> clips;
    std::vector<FigureVertex> vertices;
    std::vector<uint32_t> triangles;
    std::vector<uint32_t> lineTriangles;  // those that get the dark line; heroes and bosses only
    std::vector<ShadowBlob> blobs;

    int Joint(std::string_view name) const;  // -1 when it has none of that name
    const FigureClip* Clip(std::string_view name) const;

    // The pose of a clip at a time, late joints included; looping clips go round, others stay at
    // their last key.
    void Sample(const FigureClip& clip, double time, FigurePose& pose) const;

    // One matrix a joint, from joint space to the world.
    void Matrices(const FigurePose& pose, const Affine& world, Affine* matrices) const;
};

// Between two poses of one figure, for clips that blend.
void BlendPoses(const FigurePose& from, const FigurePose& to, float t, FigurePose& result);

// Turns about z, then x, then y, in degrees: the angles of poses and recipes.
Affine TurnedBy(Vec3 degrees);
