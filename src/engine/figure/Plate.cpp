#include <algorithm>

#include "engine/figure/Solid.h"

namespace {
float Turning(Vec2 a, Vec2 b, Vec2 c) {
    return (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
}

// Cuts a counter-clockwise outline into triangles, ear by ear, those with a short cut first.
std::vector<std::array<int, 3>> CutIntoEars(const std::vector<Vec2>& outline) {
    std::vector<std::array<int, 3>> ears;
    std::vector<int> left(outline.size());
    for (size_t i = 0; i < left.size(); ++i)
        left[i] = int(i);
    auto turning = [&](int a, int b, int c) { return Turning(outline[a], outline[b], outline[c]); };
    while (left.size() > 3) {
        const size_t count = left.size();
        size_t best = count;
        float shortest = 0;
        for (size_t i = 0; i < count; ++i) {
            int a = left[(i + count - 1) % count], b = left[i], c = left[(i + 1) % count];
            if (turning(a, b, c) <= 1e-9f)
                continue;
            bool covers = std::any_of(left.begin(), left.end(), [&](int p) {
                return p != a && p != b && p != c && turning(a, b, p) >= 0 &&
                       turning(b, c, p) >= 0 && turning(c, a, p) >= 0;
            });
            float cut = Distance(outline[a], outline[c]);
            if (!covers && (best == count || cut < shortest)) {
                best = i;
                shortest = cut;
            }
        }
        // An outline that crosses itself has no more ears; what is found so far must do.
        if (best == count)
            return ears;
        ears.push_back({left[(best + count - 1) % count], left[best], left[(best + 1) % count]});
        left.erase(left.begin() + long(best));
    }
    ears.push_back({left[0], left[1], left[2]});
    return ears;
}

// The outline moved inwards by the width of the bevel.
std::vector<Vec2> Inset(const std::vector<Vec2>& outline, float width) {
    const size_t count = outline.size();
    std::vector<Vec2> inset;
    for (size_t i = 0; i < count; ++i) {
        Vec2 corner = outline[i], before = corner - outline[(i + count - 1) % count],
             after = outline[(i + 1) % count] - corner;
        before = before / std::max(1e-5f, before.Length());
        after = after / std::max(1e-5f, after.Length());
        Vec2 inwards{-(before.y + after.y), before.x + after.x};
        inwards = inwards / std::max(1e-4f, inwards.Length());
        float slant = std::max(0.45f, Dot(inwards, {-before.y, before.x}));
        inset.push_back(corner + inwards * (width / slant));
    }
    return inset;
}
}  // namespace

SolidMesh PlateFromOutline(std::vector<Vec2> outline, float thickness, float bevel, float dome,
                           bool near) {
    const int count = int(outline.size());
    float area = 0;
    Vec2 middle;
    for (int i = 0; i < count; ++i) {
        Vec2 a = outline[i], b = outline[(i + 1) % count];
        area += a.x * b.y - b.x * a.y;
    }
    if (area < 0)
        std::reverse(outline.begin(), outline.end());

    SolidMesh mesh;
    auto addOutline = [&](const std::vector<Vec2>& points, float z) {
        int first = int(mesh.points.size());
        for (Vec2 p : points)
            mesh.Add({p.x, p.y, z});
        return first;
    };
    auto join = [&](int behind, int ahead) {
        for (int i = 0; i < count; ++i) {
            int next = (i + 1) % count;
            mesh.Quad(behind + i, behind + next, ahead + next, ahead + i);
        }
    };

    const float half = thickness / 2;
    int front, back;
    std::vector<Vec2> face = near ? Inset(outline, bevel) : outline;
    if (near) {
        float rim = half - std::min(bevel, thickness * 0.45f);
        front = addOutline(face, half);
        int frontRim = addOutline(outline, rim), backRim = addOutline(outline, -rim);
        back = addOutline(face, -half);
        join(frontRim, front);
        join(backRim, frontRim);
        join(back, backRim);
    } else {
        front = addOutline(outline, half);
        back = addOutline(outline, -half);
        join(back, front);
    }

    if (dome > 0) {
        for (Vec2 p : face)
            middle += p;
        middle = middle / float(count);
        int top = mesh.Add({middle.x, middle.y, half + dome}),
            bottom = mesh.Add({middle.x, middle.y, -half - dome});
        for (int i = 0; i < count; ++i) {
            int next = (i + 1) % count;
            mesh.Triangle(front + i, front + next, top);
            mesh.Triangle(back + next, back + i, bottom);
        }
        return mesh;
    }
    for (auto [a, b, c] : CutIntoEars(outline)) {
        mesh.Triangle(front + a, front + b, front + c);
        mesh.Triangle(back + a, back + c, back + b);
    }
    return mesh;
}
