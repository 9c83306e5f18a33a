/*
 * Sorts triangles into a tree of boxes and walks it to find the nearest hit of a ray. After the
 * last Add, Build has to run, since Nearest sees the triangles through the nodes alone. Split
 * reorders the triangles in place, so that each leaf is a run of neighbours in the array.
 */
#include "engine/figure/TriangleTree.h"

#include <algorithm>

namespace {
Vec3 Least(Vec3 a, Vec3 b) { return {std::min(a.x, b.x), std::min(a.y, b.y), std::min(a.z, b.z)}; }
Vec3 Most(Vec3 a, Vec3 b) { return {std::max(a.x, b.x), std::max(a.y, b.y), std::max(a.z, b.z)}; }
// Keeps a ray parallel to an axis finite: infinity times 0 would be no number and spoil the
// comparison of boxes.
float OneOver(float v) { return 1 / (std::abs(v) < 1e-8f ? 1e-8f : v); }
}  // namespace

void TriangleTree::Build() {
    nodes.clear();
    if (triangles.empty())
        return;
    nodes.resize(1);
    Split(0, 0, int(triangles.size()));
}

void TriangleTree::Split(size_t node, int first, int last) {
    Vec3 low{1e9f, 1e9f, 1e9f}, high = -low;
    for (int i = first; i < last; ++i) {
        const Triangle& t = triangles[i];
        Vec3 b = t.corner + t.toSecond, c = t.corner + t.toThird;
        low = Least(low, Least(t.corner, Least(b, c)));
        high = Most(high, Most(t.corner, Most(b, c)));
    }
    nodes[node] = {low, high, first, last - first, nullptr};
    if (last - first <= 4)
        return;
    Vec3 size = high - low;
    float Vec3::* axis = size.x > size.y ? (size.x > size.z ? &Vec3::x : &Vec3::z)
                                         : (size.y > size.z ? &Vec3::y : &Vec3::z);
    int half = (first + last) / 2;
    // Halving by count and not by place keeps the tree shallow, even when many middles coincide.
    // The middles are sums of three corners, which order just as averages do.
    std::nth_element(
        triangles.begin() + first, triangles.begin() + half, triangles.begin() + last,
        [&](const Triangle& a, const Triangle& b) { return a.middle.*axis < b.middle.*axis; });
    int halves = int(nodes.size());
    nodes[node].first = halves;
    nodes[node].count = 0;
    nodes[node].axis = axis;
    // This can move all nodes, so they are reached by index and no reference is held across it.
    nodes.resize(nodes.size() + 2);
    Split(size_t(halves), first, half);
    Split(size_t(halves) + 1, half, last);
}

TriangleTree::Hit TriangleTree::Nearest(Vec3 from, Vec3 direction, float reach) const {
    Hit hit{reach};
    if (nodes.empty())
        return hit;
    const Vec3 inverse{OneOver(direction.x), OneOver(direction.y), OneOver(direction.z)};
    // Each level leaves at most one more node waiting, and halving an int's worth of triangles
    // takes far fewer than 64 levels.
    int waiting[64], count = 0;
    waiting[count++] = 0;
    while (count > 0) {
        const Node& node = nodes[size_t(waiting[--count])];
        Vec3 a = (node.low - from) * inverse, b = (node.high - from) * inverse;
        Vec3 enter = Least(a, b), leave = Most(a, b);
        if (std::max({enter.x, enter.y, enter.z, 0.0f}) >
            std::min({leave.x, leave.y, leave.z, hit.distance}))
            continue;
        if (node.count == 0) {
            // The nearer half first: a hit there often spares the other.
            bool forwards = direction.*node.axis > 0;
            // The last one pushed is taken first, so the farther half goes in before the nearer.
            waiting[count++] = node.first + forwards;
            waiting[count++] = node.first + !forwards;
            continue;
        }
        for (int i = node.first; i < node.first + node.count; ++i) {
            const Triangle& t = triangles[size_t(i)];
            Vec3 p = Cross(direction, t.toThird);
            float determinant = Dot(t.toSecond, p);
            if (std::abs(determinant) < 1e-10f)
                continue;
            Vec3 s = from - t.corner;
            float u = Dot(s, p) / determinant;
            if (u < 0 || u > 1)
                continue;
            Vec3 q = Cross(s, t.toSecond);
            float v = Dot(direction, q) / determinant;
            if (v < 0 || u + v > 1)
                continue;
            float distance = Dot(t.toThird, q) / determinant;
            // The lower limit keeps a ray that starts on a surface from hitting it at once.
            // Distances count in lengths of the direction.
            if (distance > 1e-4f && distance < hit.distance)
                hit = {distance, determinant < 0};
        }
    }
    return hit;
}
