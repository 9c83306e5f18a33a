/*
 * Builds the mesh of a figure from the solids of its recipe. Each solid is meshed and set onto its
 * joints; then triangles hidden inside other solids go, then corners that none uses, and the
 * corners left get their share of open sky. Vertices are in the space of their joint, while
 * places, directions and throwsShade describe the same corners in the resting pose under the same
 * index, so a step that moves one must move the others. Build moves the figure out, so a Builder
 * serves once.
 */
#include "engine/figure/FigureBuilder.h"

#include <algorithm>
#include <map>
#include <utility>

#include "engine/figure/TriangleTree.h"

namespace {
// Bosses get the dark line that else only heroes have.
constexpr float BossHeight = 4;

Vec3 UnitLength(Vec3 v) {
    float length = v.Length();
    return length > 1e-9f ? v * (1 / length) : Vec3{0, 1, 0};
}

// Cuts off where RoundedByte rounds: 0.5 gives 127 here and 128 there.
uint8_t Byte(float part) { return uint8_t(Clamp01(part) * 255); }
uint8_t RoundedByte(float part) { return uint8_t(std::lround(Clamp01(part) * 255)); }

struct Box {
    // Starts inside out, so the first point sets both ends.
    Vec3 low{1e9f, 1e9f, 1e9f}, high{-1e9f, -1e9f, -1e9f};

    explicit Box(const std::vector<Vec3>& points) {
        for (Vec3 p : points) {
            low = {std::min(low.x, p.x), std::min(low.y, p.y), std::min(low.z, p.z)};
            high = {std::max(high.x, p.x), std::max(high.y, p.y), std::max(high.z, p.z)};
        }
    }
};

class Builder {
public:
    // The error comes in the world's units and is divided by the scale to suit the recipe's: 0.01
    // at a scale of 2 allows 0.005. Below 0.02 the figure counts as seen from near.
    Builder(FigureRecipe source, float error)
        : recipe(std::move(source)),
          figure(recipe.figure),
          roundness{error / figure.scale, error < 0.02f, figure.scale} {}

    Figure Build() {
        // The resting pose, in the recipe's own units.
        float scale = std::exchange(figure.scale, 1.0f);
        // Matrices multiplies by the figure's scale, so that is 1 during this call and put back
        // right after.
        figure.Matrices(figure.stance, {}, joints);
        figure.scale = scale;

        for (const Solid& solid : recipe.solids)
            AddSolid(solid);
        // Measured before anything is dropped, and in the world's units. A greater height from the
        // recipe stays.
        for (Vec3 place : places)
            figure.height = std::max(figure.height, place.y * scale);
        DropBuried();
        DropUnused();
        ShadeCorners();
        // A hero gets the line at any size, others with a body only above BossHeight, and figures
        // without a body never.
        bool outlined =
            recipe.body == "hero" || (!recipe.body.empty() && figure.height > BossHeight);
        if (!outlined)
            figure.lineTriangles.clear();
        // figure is a reference, so without the move the whole mesh would be copied.
        return std::move(figure);
    }

private:
    void AddSolid(const Solid& solid) {
        SolidMesh mesh = BuildSolid(solid, roundness);
        const Box box(mesh.points);
        // The diagonal in the world's units, before turn and stretch; the limits below compare
        // with it.
        const float size = (box.high - box.low).Length() * figure.scale;
        // Crumbs are a pixel wide in battle; only those that glow are missed.
        if (!roundness.near && size < 0.13f && solid.glow < 0.5f)
            return;
        Affine turned = TurnedBy(solid.turn);
        turned.origin = solid.place;
        for (Solid::Copy copy : solid.copies) {
            // Applied after the solid's own turn and place, so stretch and mirroring shift where
            // it stands, too. As it adds nothing, it serves for the axes of the blob as well as
            // for points.
            auto stand = [&](Vec3 p) {
                p = p * solid.stretch;
                return Vec3{copy.mirrored ? -p.x : p.x, p.y, p.z};
            };
            if (size > 0.5f && !solid.thin) {
                // A little more than half the box: a side of 1 gives a half axis of 0.54.
                Vec3 half = (box.high - box.low) * 0.54f;
                figure.blobs.push_back(
                    {copy.joint, stand(turned.Point((box.low + box.high) * 0.5f)),
                     stand(turned.x * half.x), stand(turned.y * half.y), stand(turned.z * half.z)});
            }
            std::vector<Vec3> points;
            for (Vec3 p : mesh.points)
                points.push_back(stand(turned.Point(p)));
            AddMesh(solid, copy, mesh, points, size > 0.3f && !solid.thin);
        }
    }

    void AddMesh(const Solid& solid, Solid::Copy copy, const SolidMesh& mesh,
                 const std::vector<Vec3>& points, bool outlined) {
        // The mesh counts its corners from 0, the figure goes on from those it has.
        const uint32_t first = uint32_t(figure.vertices.size());
        std::vector<Vec3> normals(points.size());
        for (auto [a, b, c] : mesh.triangles) {
            // Mirroring turns a triangle inside out; exchanging two corners makes it face outwards
            // again.
            if (copy.mirrored)
                std::swap(b, c);
            Vec3 normal = Cross(points[b] - points[a], points[c] - points[a]);
            // The doubled rings of crisp corners leave triangles without area.
            if (normal.SquaredLength() < 1e-18f)
                continue;
            for (int corner : {a, b, c}) {
                // The cross product is as long as twice the area, so large triangles weigh more in
                // the corner's normal.
                normals[corner] += normal;
                figure.triangles.push_back(first + uint32_t(corner));
                if (outlined)
                    figure.lineTriangles.push_back(first + uint32_t(corner));
            }
        }
        for (size_t i = 0; i < points.size(); ++i) {
            // A corner whose triangles were all skipped has no normal and gets straight up; no
            // triangle names it, so DropUnused removes it.
            Vec3 p = points[i], normal = UnitLength(normals[i]);
            Vec3 color = Lerp(solid.lowColor, solid.highColor, SmoothStep(0, 1, mesh.rise[i]));
            FigureVertex vertex{
                {p.x, p.y, p.z},
                {int8_t(std::lround(normal.x * 127)), int8_t(std::lround(normal.y * 127)),
                 int8_t(std::lround(normal.z * 127))},
                uint8_t(copy.joint),
                {RoundedByte(color.x), RoundedByte(color.y), RoundedByte(color.z)},
                255,
                Byte(solid.shine),
                Byte(solid.glow),
                Byte(solid.sway),
                solid.thin};
            figure.vertices.push_back(vertex);
            places.push_back(joints[copy.joint].Point(p));
            directions.push_back(UnitLength(joints[copy.joint].Direction(normal)));
            throwsShade.push_back(!solid.thin && !solid.soft);
        }
    }

    // Triangles inside other solids of the same joint are never seen.
    void DropBuried() {
        // A corner is buried when at least 12 of 14 rays, spread over the whole sphere, meet a
        // surface from its inner side. The two spare ones allow for small gaps.
        constexpr int rays = 14, enough = 12;
        std::vector<Vec3> around;
        for (int i = 0; i < rays; ++i) {
            // Equal steps in height, each turned on by the golden angle, spread the rays evenly: y
            // goes from 0.93 down to -0.93.
            float y = 1 - (float(i) + 0.5f) / (rays / 2.0f), angle = float(i) * 2.39996f,
                  radius = std::sqrt(std::max(0.0f, 1 - y * y));
            around.push_back({radius * std::cos(angle), y, radius * std::sin(angle)});
        }
        // One tree a joint, because solids on different joints move against each other and could
        // uncover what is hidden at rest.
        std::map<int, TriangleTree> trees;
        const std::vector<uint32_t>& t = figure.triangles;
        for (size_t i = 0; i < t.size(); i += 3)
            trees[figure.vertices[t[i]].joint].Add(places[t[i]], places[t[i + 1]],
                                                   places[t[i + 2]]);
        for (auto& [joint, tree] : trees)
            tree.Build();

        std::vector<bool> buried(figure.vertices.size());
        for (size_t i = 0; i < buried.size(); ++i) {
            const TriangleTree& tree = trees[figure.vertices[i].joint];
            int inside = 0;
            // Stops at the third ray that misses, since 12 can't be reached any more.
            for (int ray = 0; ray < rays && inside + rays - ray >= enough; ++ray)
                inside +=
                    tree.Nearest(places[i] + directions[i] * 0.012f, around[ray], 5).fromInside;
            buried[i] = inside >= enough;
        }
        // A triangle goes only if all three corners are buried. Both lists follow the same rule,
        // so the outlined triangles remain some of the others in the same order, which SaveFigure
        // relies on.
        for (std::vector<uint32_t>* list : {&figure.triangles, &figure.lineTriangles}) {
            std::vector<uint32_t> seen;
            for (size_t i = 0; i < list->size(); i += 3) {
                const uint32_t* corner = &(*list)[i];
                if (!buried[corner[0]] || !buried[corner[1]] || !buried[corner[2]])
                    seen.insert(seen.end(), corner, corner + 3);
            }
            *list = std::move(seen);
        }
    }

    void DropUnused() {
        constexpr uint32_t none = UINT32_MAX;
        std::vector<uint32_t> moved(figure.vertices.size(), none);
        uint32_t count = 0;
        // Any value but none marks a corner as used; the loop below puts its new index there.
        for (uint32_t corner : figure.triangles)
            moved[corner] = 0;
        for (size_t i = 0; i < moved.size(); ++i) {
            if (moved[i] == none)
                continue;
            // Closes the gaps in place. count never passes i, so nothing is overwritten before it
            // was moved: if 0, 2 and 3 of four corners are used, they become 0, 1 and 2.
            figure.vertices[count] = figure.vertices[i];
            places[count] = places[i];
            directions[count] = directions[i];
            throwsShade[count] = throwsShade[i];
            moved[i] = count++;
        }
        figure.vertices.resize(count);
        // ShadeCorners goes by the size of places, so the leftovers at the end of directions and
        // throwsShade are not read.
        places.resize(count);
        for (std::vector<uint32_t>* list : {&figure.triangles, &figure.lineTriangles})
            for (uint32_t& corner : *list)
                corner = moved[corner];
    }

    // How much open sky each corner sees in the resting pose; the ground counts as a wall.
    void ShadeCorners() {
        TriangleTree tree;
        const std::vector<uint32_t>& t = figure.triangles;
        // One corner answers for the triangle, as all three come from the same solid.
        for (size_t i = 0; i < t.size(); i += 3)
            if (throwsShade[t[i]])
                tree.Add(places[t[i]], places[t[i + 1]], places[t[i + 2]]);
        tree.Build();

        constexpr int rays = 40;
        std::vector<Vec3> dome;
        for (int i = 0; i < rays; ++i) {
            // Points spread evenly over a disc and lifted onto the dome crowd towards the normal
            // just as light from there counts more, so each ray can weigh the same.
            float part = (float(i) + 0.5f) / rays, angle = float(i) * 2.39996f;
            dome.push_back({std::sqrt(part) * std::cos(angle), std::sqrt(part) * std::sin(angle),
                            std::sqrt(1 - part)});
        }
        // How far away a wall still darkens, in the recipe's units: a height of 3.6 at a scale of
        // 1.5 gives 0.32 * 2.4 = 0.768.
        const float reach = std::max(0.35f, 0.32f * figure.height / figure.scale);
        for (size_t i = 0; i < places.size(); ++i) {
            Vec3 normal = directions[i];
            // Another helper axis for normals close to vertical, since the cross product of
            // parallel vectors has no direction.
            Vec3 side = UnitLength(
                Cross(std::abs(normal.y) < 0.9f ? Vec3{0, 1, 0} : Vec3{1, 0, 0}, normal));
            Vec3 other = Cross(normal, side);
            float open = 0;
            int inside = 0;
            for (Vec3 ray : dome) {
                Vec3 way = side * ray.x + other * ray.y + normal * ray.z;
                auto hit = tree.Nearest(places[i] + normal * 0.015f, way, reach);
                // Where the ray meets the ground at y = 0, if that is nearer: from a height of 0.2
                // with a slope of -0.5 it is 0.4 away.
                if (way.y < 0 && places[i].y > 0 && -places[i].y / way.y < hit.distance)
                    hit = {-places[i].y / way.y};
                inside += hit.fromInside;
                // Squared below, so far walls hardly count: one at half the reach still leaves the
                // ray 0.75 of its light.
                float closed = 1 - hit.distance / reach;
                open += (1 - closed * closed) / rays;
            }
            // Half buried corners would shine out of the seam between two solids.
            if (inside > rays / 2)
                open = std::min(open, 0.45f);
            // Brightened a little, so corners that see 87% of the sky or more are fully open. A
            // half buried one stays at 131 or less.
            figure.vertices[i].occlusion = Byte(open * 1.15f);
        }
    }

    // The next two members are set up from this one, so the order of declaration matters.
    FigureRecipe recipe;
    Figure& figure;
    Roundness roundness;
    // Matrices writes one for each joint without a check, so a recipe may have MaxJoints at most.
    Affine joints[Figure::MaxJoints];
    // Of each corner, in the resting figure.
    std::vector<Vec3> places, directions;
    std::vector<bool> throwsShade;
};
}  // namespace

// The roundness is the error that Builder takes: a smaller number asks for a finer mesh.
Figure BuildFigure(FigureRecipe recipe, float roundness) {
    return Builder(std::move(recipe), roundness).Build();
}

Figure LoadFigure(const std::string& path, float roundness) {
    return BuildFigure(ReadFigureRecipe(path), roundness);
}
