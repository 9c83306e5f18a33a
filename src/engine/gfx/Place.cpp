/*
 * Turns a setting into what the renderer draws: a ground texture, one mesh of still scenery, and
 * air that follows the view's time. Load picks a baked or freshly painted ground, the constructor
 * uploads it, and BuildScenery runs the props from left to right through StillMesh, which poses
 * them and cuts rooted ones at the ground. The same order fills pieces, so SceneryBetween can name
 * a stretch of scenery as one run of indices.
 */
#include "engine/gfx/Place.h"

#include <algorithm>
#include <cmath>
#include <tuple>

#include "engine/gfx/Device.h"
#include "engine/gfx/FigureGeometry.h"
#include "engine/gfx/GroundLayers.h"
#include "engine/gfx/WorldView.h"

namespace {
// Figures in their resting pose, put where they stand.
class StillMesh {
public:
    std::vector<FigureVertex> vertices;
    std::vector<uint32_t> triangles;

    void Add(const Figure& figure, const Affine& world) {
        Affine joints[Figure::MaxJoints];
        figure.Matrices(figure.stance, world, joints);
        const auto first = uint32_t(vertices.size());
        float lowest = 0;
        for (const FigureVertex& vertex : figure.vertices) {
            vertices.push_back(Standing(vertex, joints[vertex.joint]));
            lowest = std::min(lowest, vertices.back().position[1]);
        }
        // The ground is painted behind everything and hides nothing, so roots are cut off. What
        // reaches this deep, like a quay, hangs over an edge.
        const bool rooted = lowest > -1.5f;
        const std::vector<uint32_t>& corners = figure.triangles;
        for (size_t i = 0; i < corners.size(); i += 3) {
            const uint32_t triangle[] = {first + corners[i], first + corners[i + 1],
                                         first + corners[i + 2]};
            if (rooted)
                AddAboveGround(triangle);
            else
                triangles.insert(triangles.end(), triangle, triangle + 3);
        }
    }

private:
    static FigureVertex Standing(FigureVertex vertex, const Affine& joint) {
        const float* p = vertex.position;
        const int8_t* n = vertex.normal;
        Vec3 place = joint.Point({p[0], p[1], p[2]});
        // Normalized after the transform, so that a prop's scale doesn't change its length, then
        // stretched to the range of a signed byte.
        Vec3 normal = joint.Direction({float(n[0]), float(n[1]), float(n[2])}).Normalized() * 127;
        const float places[] = {place.x, place.y, place.z},
                    normals[] = {normal.x, normal.y, normal.z};
        std::copy_n(places, 3, vertex.position);
        std::copy_n(normals, 3, vertex.normal);
        vertex.joint = 0;
        return vertex;
    }

    // The part of a triangle that is above the ground has up to four corners.
    void AddAboveGround(const uint32_t (&triangle)[3]) {
        // Walks the three edges, keeping corners at or above zero and adding one wherever an edge
        // crosses the ground. One corner above gives three, two give four, none gives nothing.
        uint32_t seen[4];
        int count = 0;
        for (int i = 0; i < 3; ++i) {
            const uint32_t here = triangle[i], next = triangle[(i + 1) % 3];
            const bool above = vertices[here].position[1] >= 0;
            if (above)
                seen[count++] = here;
            // The upper end goes first whichever way the edge runs, so two triangles that share it
            // get the same cut point and no gap.
            if (above != (vertices[next].position[1] >= 0))
                seen[count++] = above ? AddAtGround(here, next) : AddAtGround(next, here);
        }
        // A fan in the order of the walk, which keeps the winding: four corners become (0, 1, 2)
        // and (0, 2, 3).
        for (int i = 2; i < count; ++i)
            triangles.insert(triangles.end(), {seen[0], seen[i - 1], seen[i]});
    }

    uint32_t AddAtGround(uint32_t above, uint32_t below) {
        FigureVertex vertex = vertices[above];
        const FigureVertex& other = vertices[below];
        // The divisor is above zero, as one end is at or above the ground and the other below it.
        // Heights 3 and -1 give 3 / 4, and three quarters of the way down is height 0.
        const float part = vertex.position[1] / (vertex.position[1] - other.position[1]);
        for (int i = 0; i < 3; ++i) {
            vertex.position[i] = Lerp(vertex.position[i], other.position[i], part);
            vertex.normal[i] = int8_t(Lerp(vertex.normal[i], other.normal[i], part));
            vertex.color[i] = uint8_t(Lerp(vertex.color[i], other.color[i], part));
        }
        vertex.occlusion = uint8_t(Lerp(vertex.occlusion, other.occlusion, part));
        vertices.push_back(vertex);
        return uint32_t(vertices.size() - 1);
    }
};
}  // namespace

std::shared_ptr<const Place> Place::Load(const std::string& recipes, const std::string& baked,
                                         const std::string& name, FigureLibrary& figures,
                                         FigureQuality quality) {
    Setting setting = ReadSetting(recipes + "/" + name + ".txt");
    GroundPicture ground;
    // Without an active device the picture stays empty, which the constructor accepts.
    if (Device::Get().Active()) {
        ground = GroundPicture::Load(baked + "/" + name + ".ground");
        if (ground.image.Empty())
            ground = GroundPicture::Paint(setting, figures);
    }
    return std::make_shared<Place>(std::move(setting), ground, figures, quality);
}

Place::Place(Setting recipe, const GroundPicture& picture, FigureLibrary& figures,
             FigureQuality quality)
    : setting(std::move(recipe)), session(Device::Get().Session()) {
    // Land and water are no transparency, so the picture goes over as it is.
    const Picture& image = picture.image;
    ground = Texture::Create(image.width, image.height, TextureFormat::color);
    if (!image.Empty())
        ground->Update(0, 0, image.width, image.height, image.pixels.data());
    // Reads the alpha of every 97th pixel and stops at the first hit; the step is a multiple of 4,
    // so i stays on alpha bytes. Values from 250 up still count as land.
    for (size_t i = 3; i < image.pixels.size() && !water; i += 4 * 97)
        water = image.pixels[i] < 250;
    BuildScenery(figures, quality);
}

Place::~Place() {
    if (session == Device::Get().Session())
        Device::Get().DeleteGeometry(scenery);
}

// All scenery as one mesh that stands still, so that it is one draw.
void Place::BuildScenery(FigureLibrary& figures, FigureQuality quality) {
    Device& device = Device::Get();
    scenery = CreateFigureGeometry();
    StillMesh mesh;
    std::vector<PlacedProp> props = setting.props;
    // SceneryBetween searches by x and needs this order; z settles ties.
    std::sort(props.begin(), props.end(), [](const PlacedProp& a, const PlacedProp& b) {
        return std::tie(a.position.x, a.position.z) < std::tie(b.position.x, b.position.z);
    });
    for (const PlacedProp& prop : props) {
        const Figure& figure = figures.Get("props/" + prop.name, quality);
        height = std::max(height, prop.World().Point({0, figure.height, 0}).y);
        // Noted before the mesh grows, so it is where this piece's triangles begin. Without an
        // active device the mesh stays empty and each range has a count of 0.
        pieces.push_back({prop.position.x, int(mesh.triangles.size())});
        if (device.Active())
            mesh.Add(figure, prop.World());
    }
    sceneryIndices = int(mesh.triangles.size());
    device.SetVertices(scenery, mesh.vertices.data(), mesh.vertices.size() * sizeof(FigureVertex),
                       false);
    device.SetIndices(scenery, mesh.triangles, false);
}

std::pair<int, int> Place::SceneryBetween(float left, float right) const {
    // The first index of the first piece at or right of x, or the end of the mesh. With pieces at
    // -3, 0 and 4 that begin at 0, 30 and 90, asking from -1 to 4 gives {30, 60}: left is
    // included, right is not. A piece counts by where it stands, not by its width, and left must
    // not exceed right.
    auto at = [&](float x) {
        auto piece = std::lower_bound(pieces.begin(), pieces.end(), x,
                                      [](const Piece& piece, float x) { return piece.x < x; });
        return piece == pieces.end() ? sceneryIndices : piece->firstIndex;
    };
    int first = at(left);
    return {first, at(right) - first};
}

void Place::AddAir(EffectBatch& batch, const WorldView& view) const {
    batch.Face(view.camera);
    // They hang in front of everything, over the middle of the place.
    const Vec3 right = batch.Right(), up = batch.Up();
    const Vec3 middle = Vec3{0, 0, -1} - batch.Forward() * 20;
    auto at = [&](float x, float y) { return middle + right * x + up * y; };

    EffectPaint shaft{EffectShape::beam, setting.shaftColor, setting.shaftStrength, 1, true};
    for (int i = 0; i < setting.shafts; i++) {
        // The remainders make spacing and width uneven: x runs -17, -5.5, 2, 13.5 and width 2.2,
        // 3.3, 4.4, 2.2.
        float x = -17 + float(i) * 9.5f + float(i % 2) * 2, width = 2.2f + float(i % 3) * 1.1f;
        batch.Quad(at(x - 4.6f - width, -7.5f), at(x - 4.6f + width, -7.5f),
                   at(x + 4.5f + width * .7f, 12.5f), at(x + 4.5f - width * .7f, 12.5f), shaft);
    }

    // A fixed seed gives each mote the same place, size and alpha on every call, so only time
    // moves them. Another draw in the loop would rearrange them.
    RecipeRandom random(99);
    for (int i = 0; i < setting.motes; i++) {
        float x = random.Between(-21, 21), y = random.Between(-10, 11);
        float size = random.Between(.10f, .30f), alpha = random.Between(.35f, .9f);
        // turn is a full circle per unit of time, so the factors below are circles per unit: .033
        // sways once in about 30. The phase keeps neighbours out of step.
        float phase = float(i) * 2.4f, turn = view.time * 2 * Pi;
        x += .8f * std::sin(turn * .033f + phase);
        y += .6f * std::sin(turn * .053f + phase * 1.7f);
        batch.Sprite(at(x, y), size, size, 0,
                     {EffectShape::dot, setting.moteColor,
                      alpha * (.8f + .2f * std::sin(turn * .207f + phase)), .8f});
    }
}
