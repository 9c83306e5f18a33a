#include "engine/figure/Solid.h"

#include <algorithm>
#include <map>

namespace {
constexpr float FullTurn = 2 * Pi;

Vec3 UnitLength(Vec3 v) {
    float length = v.Length();
    return length > 1e-9f ? v * (1 / length) : Vec3{0, 1, 0};
}

// As many sides as keep a circle round enough; a recipe's own number is an upper limit.
int SidesFor(const Solid& solid, const Roundness& roundness, float radius, int least, int most) {
    radius = std::max(0.01f, radius);
    int needed = int(std::ceil(Pi / std::acos(std::max(0.2f, 1 - roundness.error / radius))));
    int asked = int(solid.sides);
    if (asked == 0)
        return std::clamp(needed, least, most);
    // Below seven the edges are meant to be seen.
    int limit = asked < 7 ? asked : 99;
    int wanted = roundness.near ? asked * 2 : std::min(asked, std::max(needed, least));
    return std::max(3, std::min(limit, wanted));
}

void CloseWithFan(SolidMesh& mesh, int row, int sides, Vec3 middle, bool upwards) {
    int center = mesh.Add(middle);
    for (int j = 0; j < sides; ++j) {
        int next = row + (j + 1) % sides;
        if (upwards)
            mesh.Triangle(row + j, next, center);
        else
            mesh.Triangle(next, row + j, center);
    }
}

Vec3 SizeOf(const Solid& solid) {
    const std::vector<float>& n = solid.numbers;
    return {n[0], n.size() > 1 ? n[1] : n[0], n.size() > 2 ? n[2] : n[0]};
}

SolidMesh BuildBall(const Solid& solid, const Roundness& roundness) {
    const Vec3 size = SizeOf(solid);
    const float widest = std::max({size.x, size.y, size.z}), low = solid.cutLow,
                high = solid.cutHigh;
    const int sides = SidesFor(solid, roundness, widest / 2, 4, 32);
    int rings = std::max(high - low < 1.5f ? 2 : 3,
                         int(std::lround(float(sides) * 0.55f * (high - low) / 2)));
    if (!roundness.near && widest < 0.34f && high - low > 1.9f)
        rings = 3;

    const float power = 2 + solid.square * 6;
    auto point = [&](float around, float height) {
        float up = height * Pi / 2;
        Vec3 d{std::cos(up) * std::sin(around), std::sin(up), std::cos(up) * std::cos(around)};
        if (solid.square != 0)
            d *= std::pow(std::pow(std::abs(d.x), power) + std::pow(std::abs(d.y), power) +
                              std::pow(std::abs(d.z), power),
                          -1 / power);
        return d * size * 0.5f;
    };

    SolidMesh mesh;
    const bool cutBelow = low > -0.999f, cutAbove = high < 0.999f;
    std::vector<int> rows;
    for (int i = 0; i <= rings; ++i) {
        float height = low + (high - low) * float(i) / float(rings);
        rows.push_back(int(mesh.points.size()));
        if ((i == 0 && !cutBelow) || (i == rings && !cutAbove)) {
            mesh.Add(point(0, height));
            continue;
        }
        // Every other ring is turned by half a side: rounder with the same triangles.
        for (int j = 0; j < sides; ++j)
            mesh.Add(point((float(j) + (i & 1 ? 0.5f : 0)) * FullTurn / float(sides), height));
    }
    for (int i = 0; i < rings; ++i) {
        int a = rows[i], b = rows[i + 1];
        for (int j = 0; j < sides; ++j) {
            int k = (j + 1) % sides;
            if (i == 0 && !cutBelow) {
                mesh.Triangle(a, b + k, b + j);
            } else if (i == rings - 1 && !cutAbove) {
                mesh.Triangle(a + j, a + k, b);
            } else if (i & 1) {
                mesh.Triangle(a + j, a + k, b + k);
                mesh.Triangle(a + j, b + k, b + j);
            } else {
                mesh.Triangle(a + j, a + k, b + j);
                mesh.Triangle(a + k, b + k, b + j);
            }
        }
    }
    auto close = [&](int row, bool upwards) {
        Vec3 middle;
        for (int j = 0; j < sides; ++j)
            middle += mesh.points[row + j];
        CloseWithFan(mesh, row, sides, middle / float(sides), upwards);
    };
    if (cutBelow && !solid.open)
        close(rows[0], false);
    if (cutAbove && !solid.open)
        close(rows[rings], true);
    return mesh;
}

// Six faces, twelve edges and eight corners, each flat.
SolidMesh BuildChamferedBox(Vec3 half, float round) {
    SolidMesh mesh;
    int corner[2][2][2][3];  // by side of x, y and z: its points on the x, y and z face
    for (int a = 0; a < 2; ++a)
        for (int b = 0; b < 2; ++b)
            for (int c = 0; c < 2; ++c) {
                Vec3 sign{a ? 1.0f : -1.0f, b ? 1.0f : -1.0f, c ? 1.0f : -1.0f};
                Vec3 out = sign * half, in = sign * (half - Vec3{round, round, round});
                corner[a][b][c][0] = mesh.Add({out.x, in.y, in.z});
                corner[a][b][c][1] = mesh.Add({in.x, out.y, in.z});
                corner[a][b][c][2] = mesh.Add({in.x, in.y, out.z});
            }
    auto outwards = [&](int a, int b, int c) {
        const std::vector<Vec3>& p = mesh.points;
        return Dot(Cross(p[b] - p[a], p[c] - p[a]), p[a] + p[b] + p[c]) >= 0;
    };
    auto quad = [&](int a, int b, int c, int d) {
        if (outwards(a, b, c))
            mesh.Quad(a, b, c, d);
        else
            mesh.Quad(a, d, c, b);
    };
    for (int s = 0; s < 2; ++s) {
        quad(corner[s][0][0][0], corner[s][1][0][0], corner[s][1][1][0], corner[s][0][1][0]);
        quad(corner[0][s][0][1], corner[1][s][0][1], corner[1][s][1][1], corner[0][s][1][1]);
        quad(corner[0][0][s][2], corner[1][0][s][2], corner[1][1][s][2], corner[0][1][s][2]);
    }
    for (int a = 0; a < 2; ++a)
        for (int b = 0; b < 2; ++b) {
            quad(corner[a][b][0][0], corner[a][b][0][1], corner[a][b][1][1], corner[a][b][1][0]);
            quad(corner[a][0][b][0], corner[a][0][b][2], corner[a][1][b][2], corner[a][1][b][0]);
            quad(corner[0][a][b][1], corner[0][a][b][2], corner[1][a][b][2], corner[1][a][b][1]);
        }
    for (int a = 0; a < 2; ++a)
        for (int b = 0; b < 2; ++b)
            for (int c = 0; c < 2; ++c) {
                const int* p = corner[a][b][c];
                if (outwards(p[0], p[1], p[2]))
                    mesh.Triangle(p[0], p[1], p[2]);
                else
                    mesh.Triangle(p[0], p[2], p[1]);
            }
    return mesh;
}

// Each face in five by five fields, the outer ones bent round.
SolidMesh BuildRoundedBox(Vec3 half, float round) {
    SolidMesh mesh;
    const float halves[3] = {half.x, half.y, half.z};
    std::map<std::array<long, 3>, int> known;
    auto point = [&](const float* on) {
        Vec3 p{on[0], on[1], on[2]};
        Vec3 in{Clamp(p.x, round - half.x, half.x - round),
                Clamp(p.y, round - half.y, half.y - round),
                Clamp(p.z, round - half.z, half.z - round)};
        p = in + UnitLength(p - in) * round;
        std::array<long, 3> key{std::lround(p.x * 20000), std::lround(p.y * 20000),
                                std::lround(p.z * 20000)};
        auto [found, isNew] = known.try_emplace(key, 0);
        if (isNew)
            found->second = mesh.Add(p);
        return found->second;
    };
    auto line = [&](int axis, int step) {
        float h = halves[axis];
        const float steps[6] = {-h,        -h + round * 0.45f, -h + round,
                                h - round, h - round * 0.45f,  h};
        return steps[step];
    };
    auto triangle = [&](int a, int b, int c) {
        if (a != b && b != c && a != c)
            mesh.Triangle(a, b, c);
    };
    for (int face = 0; face < 3; ++face)
        for (int side = -1; side <= 1; side += 2) {
            int u = (face + 1) % 3, v = (face + 2) % 3;
            for (int i = 0; i < 5; ++i)
                for (int j = 0; j < 5; ++j) {
                    int corners[4];
                    for (int k = 0; k < 4; ++k) {
                        float on[3];
                        on[face] = float(side) * halves[face];
                        on[u] = line(u, i + (k == 1 || k == 2));
                        on[v] = line(v, j + (k >= 2));
                        corners[k] = point(on);
                    }
                    if (side < 0)
                        std::swap(corners[1], corners[3]);
                    triangle(corners[0], corners[1], corners[2]);
                    triangle(corners[0], corners[2], corners[3]);
                }
        }
    return mesh;
}

SolidMesh BuildBox(const Solid& solid, const Roundness& roundness) {
    Vec3 size = SizeOf(solid), half = size * 0.5f;
    float least = std::min({size.x, size.y, size.z});
    float round = std::min(solid.round >= 0 ? solid.round : least * 0.22f, least * 0.49f);
    return roundness.near && round > 0.02f ? BuildRoundedBox(half, round)
                                           : BuildChamferedBox(half, round);
}

// A profile turned about the y axis; x is the radius. A closed one is a ring without ends.
SolidMesh Turn(const std::vector<Vec2>& profile, int sides, bool closed) {
    SolidMesh mesh;
    const int count = int(profile.size());
    auto onAxis = [&](int i) { return !closed && profile[i].x <= 0.001f; };
    std::vector<int> rows;
    for (int i = 0; i < count; ++i) {
        rows.push_back(int(mesh.points.size()));
        if (onAxis(i)) {
            mesh.Add({0, profile[i].y, 0});
            continue;
        }
        for (int j = 0; j < sides; ++j) {
            float angle = (float(j) + 0.5f) * FullTurn / float(sides);
            mesh.Add(
                {profile[i].x * std::sin(angle), profile[i].y, profile[i].x * std::cos(angle)});
        }
    }
    for (int i = 0; i < (closed ? count : count - 1); ++i) {
        int next = (i + 1) % count, a = rows[i], b = rows[next];
        if (onAxis(i) && onAxis(next))
            continue;
        for (int j = 0; j < sides; ++j) {
            int k = (j + 1) % sides;
            if (onAxis(i))
                mesh.Triangle(a, b + k, b + j);
            else if (onAxis(next))
                mesh.Triangle(a + j, a + k, b);
            else
                mesh.Quad(a + j, a + k, b + k, b + j);
        }
    }
    if (!closed && !onAxis(0))
        CloseWithFan(mesh, rows[0], sides, {0, profile[0].y, 0}, false);
    if (!closed && !onAxis(count - 1))
        CloseWithFan(mesh, rows[count - 1], sides, {0, profile[count - 1].y, 0}, true);
    return mesh;
}

std::vector<Vec2> SmoothProfile(const std::vector<Vec2>& profile, int steps) {
    std::vector<Vec2> smooth;
    const int last = int(profile.size()) - 1;
    for (int i = 0; i < last; ++i)
        for (int step = 0; step < steps; ++step) {
            Vec2 p = OnCurve(profile[std::max(0, i - 1)], profile[i], profile[i + 1],
                             profile[std::min(last, i + 2)], float(step) / float(steps));
            smooth.push_back({std::max(0.0f, p.x), p.y});
        }
    smooth.push_back(profile[last]);
    return smooth;
}

// Sharp corners of a profile get a small worn edge. Without a width the two rings of a corner still
// keep its light apart.
std::vector<Vec2> WornProfile(const std::vector<Vec2>& profile, float edge) {
    std::vector<Vec2> worn;
    for (size_t i = 0; i < profile.size(); ++i) {
        if (i > 0 && i + 1 < profile.size() && profile[i].x > 0.001f) {
            Vec2 before = profile[i] - profile[i - 1], after = profile[i + 1] - profile[i];
            float from = before.Length(), to = after.Length();
            if (from > 1e-5f && to > 1e-5f && Dot(before, after) / (from * to) < 0.72f) {
                float width = std::min({edge, from * 0.4f, to * 0.4f});
                worn.push_back(profile[i] - before / from * width);
                worn.push_back(profile[i] + after / to * width);
                continue;
            }
        }
        worn.push_back(profile[i]);
    }
    return worn;
}

SolidMesh BuildTurned(const Solid& solid, const Roundness& roundness) {
    std::vector<Vec2> profile;
    float widest = 0;
    for (size_t i = 0; i + 1 < solid.numbers.size(); i += 2) {
        profile.push_back({solid.numbers[i], solid.numbers[i + 1]});
        widest = std::max(widest, solid.numbers[i]);
    }
    if (solid.hoop > 0) {
        Vec2 middle = profile[0];
        const int count = roundness.near ? 10 : 4;
        profile.clear();
        for (int i = 0; i < count; ++i) {
            float angle = (float(i) + 0.5f) * FullTurn / float(count);
            profile.push_back(middle + Vec2{std::cos(angle), std::sin(angle)} * solid.hoop);
        }
        widest = middle.x + solid.hoop;
    }
    if (solid.smooth > 0 && profile.size() > 2)
        profile = SmoothProfile(profile, roundness.near ? int(solid.smooth) * 2 : 1);
    if (solid.hoop <= 0)
        profile = WornProfile(profile, !roundness.near    ? 0
                                       : solid.round >= 0 ? solid.round
                                                          : 0.03f);
    return Turn(profile, SidesFor(solid, roundness, widest, widest > 0.25f ? 6 : 4, 32),
                solid.hoop > 0);
}

struct RopePoint {
    Vec3 place;
    float radius = 0;
};

std::vector<RopePoint> SmoothRope(const std::vector<RopePoint>& rope, int steps) {
    std::vector<RopePoint> smooth;
    const size_t last = rope.size() - 1;
    for (size_t i = 0; i < last; ++i) {
        Vec3 before = i > 0 ? rope[i - 1].place : rope[0].place * 2 - rope[1].place;
        Vec3 after =
            i + 2 <= last ? rope[i + 2].place : rope[last].place * 2 - rope[last - 1].place;
        for (int step = 0; step < steps; ++step) {
            float t = float(step) / float(steps);
            smooth.push_back({OnCurve(before, rope[i].place, rope[i + 1].place, after, t),
                              Lerp(rope[i].radius, rope[i + 1].radius, t)});
        }
    }
    smooth.push_back(rope[last]);
    return smooth;
}

SolidMesh BuildRope(const Solid& solid, const Roundness& roundness) {
    std::vector<RopePoint> rope;
    float thickest = 0, length = 0;
    for (size_t i = 0; i + 3 < solid.numbers.size(); i += 4) {
        const float* n = &solid.numbers[i];
        rope.push_back({{n[0], n[1], n[2]}, n[3]});
        thickest = std::max(thickest, n[3]);
        if (i > 0)
            length += Distance(rope[rope.size() - 2].place, rope.back().place);
    }
    if (rope.size() > 2) {
        bool longAndSimple = length > 1 / roundness.scale && rope.size() < 5;
        rope = SmoothRope(rope, roundness.near ? 5 : longAndSimple ? 2 : 1);
    }

    const int sides = SidesFor(solid, roundness, thickest, 4, 20), last = int(rope.size()) - 1;
    auto direction = [&](int i) {
        return UnitLength(rope[std::min(i + 1, last)].place - rope[std::max(i - 1, 0)].place);
    };
    Vec3 up{0, 0, 1};
    if (std::abs(direction(0).z) > 0.9f)
        up = {0, 1, 0};
    if (solid.sideways)
        up = {1, 0, 0};

    SolidMesh mesh;
    std::vector<int> rows;
    std::vector<bool> points;
    auto addRing = [&](Vec3 place, Vec3 along, float radius) {
        // Each ring takes over the last one's upward side, so that the rope does not twist.
        up = UnitLength(up - along * Dot(up, along));
        Vec3 side = Cross(up, along);
        rows.push_back(int(mesh.points.size()));
        points.push_back(radius <= 0.002f);
        if (points.back()) {
            mesh.Add(place);
            return;
        }
        for (int j = 0; j < sides; ++j) {
            float angle = float(j) * FullTurn / float(sides);
            mesh.Add(place + side * (std::sin(angle) * radius) +
                     up * (std::cos(angle) * radius * solid.flat));
        }
    };
    const float cap = roundness.near ? 0.85f : 0.55f;
    if (float radius = rope[0].radius; radius > 0.002f) {
        Vec3 along = direction(0);
        addRing(rope[0].place - along * radius * cap, along, 0);
        if (roundness.near)
            addRing(rope[0].place - along * radius * 0.5f, along, radius * 0.78f);
    }
    for (int i = 0; i <= last; ++i)
        addRing(rope[i].place, direction(i), rope[i].radius);
    if (float radius = rope[last].radius; radius > 0.002f) {
        Vec3 along = direction(last);
        if (roundness.near)
            addRing(rope[last].place + along * radius * 0.5f, along, radius * 0.78f);
        addRing(rope[last].place + along * radius * cap, along, 0);
    }

    for (size_t i = 0; i + 1 < rows.size(); ++i) {
        int a = rows[i], b = rows[i + 1];
        if (points[i] && points[i + 1])
            continue;
        for (int j = 0; j < sides; ++j) {
            int k = (j + 1) % sides;
            if (points[i])
                mesh.Triangle(a, b + j, b + k);
            else if (points[i + 1])
                mesh.Triangle(a + k, a + j, b);
            else
                mesh.Quad(a + k, a + j, b + j, b + k);
        }
    }
    mesh.rise.resize(mesh.points.size());
    for (size_t i = 0; i < rows.size(); ++i) {
        size_t end = i + 1 < rows.size() ? size_t(rows[i + 1]) : mesh.points.size();
        for (size_t j = size_t(rows[i]); j < end; ++j)
            mesh.rise[j] = float(i) / float(rows.size() - 1);
    }
    return mesh;
}

SolidMesh BuildPlate(const Solid& solid, const Roundness& roundness) {
    std::vector<Vec2> outline;
    for (size_t i = 1; i + 1 < solid.numbers.size(); i += 2)
        outline.push_back({solid.numbers[i], solid.numbers[i + 1]});
    if (solid.smooth > 0 && roundness.near) {
        std::vector<Vec2> smooth;
        const size_t count = outline.size();
        const int steps = int(solid.smooth) * 2;
        for (size_t i = 0; i < count; ++i)
            for (int step = 0; step < steps; ++step)
                smooth.push_back(OnCurve(outline[(i + count - 1) % count], outline[i],
                                         outline[(i + 1) % count], outline[(i + 2) % count],
                                         float(step) / float(steps)));
        outline = std::move(smooth);
    }
    float thickness = solid.numbers[0];
    return PlateFromOutline(std::move(outline), thickness,
                            solid.bevel >= 0 ? solid.bevel : thickness * 0.35f, solid.dome,
                            roundness.near);
}

SolidMesh BuildShape(const Solid& solid, const Roundness& roundness) {
    switch (solid.shape) {
        case Solid::Shape::ball:
            return BuildBall(solid, roundness);
        case Solid::Shape::box:
            return BuildBox(solid, roundness);
        case Solid::Shape::turned:
            return BuildTurned(solid, roundness);
        case Solid::Shape::rope:
            return BuildRope(solid, roundness);
        case Solid::Shape::plate:
            break;
    }
    return BuildPlate(solid, roundness);
}

// Colours run upwards unless the shape has said otherwise; upwards is also the way of a taper.
void FinishShape(const Solid& solid, SolidMesh& mesh) {
    auto [low, high] = std::minmax_element(mesh.points.begin(), mesh.points.end(),
                                           [](Vec3 a, Vec3 b) { return a.y < b.y; });
    const float bottom = low->y, height = high->y - low->y;
    const bool ropeHasRise = !mesh.rise.empty();
    for (Vec3& point : mesh.points) {
        float rise = height > 0 ? (point.y - bottom) / height : 0;
        if (!ropeHasRise)
            mesh.rise.push_back(rise);
        point.x *= Lerp(1, solid.taper, rise);
        point.z *= Lerp(1, solid.taper, rise);
        if (solid.shape != Solid::Shape::rope)
            point.z *= solid.flat;
    }
}

SolidMesh RingOf(const Solid& solid, const SolidMesh& one) {
    SolidMesh ring;
    const int count = int(solid.ring);
    for (int i = 0; i < count; ++i) {
        float degrees = solid.ringArc >= 360 ? float(i) * 360 / float(count)
                        : count > 1
                            ? -solid.ringArc / 2 + float(i) * solid.ringArc / float(count - 1)
                            : 0;
        float sine = std::sin(degrees * DegreesToRadians),
              cosine = std::cos(degrees * DegreesToRadians);
        const int first = int(ring.points.size());
        for (Vec3 p : one.points) {
            p.z += solid.ringRadius;
            ring.Add({cosine * p.x + sine * p.z, p.y, cosine * p.z - sine * p.x});
        }
        ring.rise.insert(ring.rise.end(), one.rise.begin(), one.rise.end());
        for (auto [a, b, c] : one.triangles)
            ring.Triangle(first + a, first + b, first + c);
    }
    return ring;
}
}  // namespace

SolidMesh BuildSolid(const Solid& solid, const Roundness& roundness) {
    SolidMesh mesh = BuildShape(solid, roundness);
    FinishShape(solid, mesh);
    return solid.ring > 0 ? RingOf(solid, mesh) : mesh;
}
