#include "engine/gfx/Place.h"

#include <algorithm>
#include <cmath>
#include <tuple>

#include "engine/gfx/Device.h"
#include "engine/gfx/FigureGeometry.h"
#include "engine/gfx/GroundLayers.h"
#include "engine/gfx/WorldView.h"

std::shared_ptr<const Place> Place::Load(const std::string& recipes, const std::string& baked,
                                         const std::string& name, FigureLibrary& figures) {
    Setting setting = ReadSetting(recipes + "/" + name + ".txt");
    GroundPicture ground;
    if (Device::Get().Active()) {
        ground = GroundPicture::Load(baked + "/" + name + ".ground");
        if (ground.image.Empty())
            ground = GroundPicture::Paint(setting, figures);
    }
    return std::make_shared<Place>(std::move(setting), ground, figures);
}

Place::Place(Setting recipe, const GroundPicture& picture, FigureLibrary& figures)
    : setting(std::move(recipe)), session(Device::Get().Session()) {
    // Land and water are no transparency, so the picture goes over as it is.
    const Picture& image = picture.image;
    ground = Texture::Create(image.width, image.height, TextureFormat::color);
    if (!image.Empty())
        ground->Update(0, 0, image.width, image.height, image.pixels.data());
    for (size_t i = 3; i < image.pixels.size() && !water; i += 4 * 97)
        water = image.pixels[i] < 250;
    BuildScenery(figures);
}

Place::~Place() {
    if (session == Device::Get().Session())
        Device::Get().DeleteGeometry(scenery);
}

// All scenery as one mesh that stands still, so that it is one draw.
void Place::BuildScenery(FigureLibrary& figures) {
    Device& device = Device::Get();
    scenery = CreateFigureGeometry();
    std::vector<FigureVertex> vertices;
    std::vector<uint32_t> triangles;
    Affine joints[Figure::MaxJoints];
    std::vector<PlacedProp> props = setting.props;
    std::sort(props.begin(), props.end(), [](const PlacedProp& a, const PlacedProp& b) {
        return std::tie(a.position.x, a.position.z) < std::tie(b.position.x, b.position.z);
    });
    for (const PlacedProp& prop : props) {
        const Figure& figure = figures.Get("props/" + prop.name);
        pieces.push_back({prop.position.x, sceneryIndices});
        sceneryIndices += int(figure.triangles.size());
        height = std::max(height, prop.World().Point({0, figure.height, 0}).y);
        if (!device.Active())
            continue;
        figure.Matrices(figure.stance, prop.World(), joints);
        auto first = uint32_t(vertices.size());
        for (FigureVertex vertex : figure.vertices) {
            const Affine& joint = joints[vertex.joint];
            Vec3 place = joint.Point({vertex.position[0], vertex.position[1], vertex.position[2]});
            Vec3 normal = joint
                              .Direction({float(vertex.normal[0]), float(vertex.normal[1]),
                                          float(vertex.normal[2])})
                              .Normalized() *
                          127;
            vertex.position[0] = place.x;
            vertex.position[1] = place.y;
            vertex.position[2] = place.z;
            vertex.normal[0] = int8_t(normal.x);
            vertex.normal[1] = int8_t(normal.y);
            vertex.normal[2] = int8_t(normal.z);
            vertex.joint = 0;
            vertices.push_back(vertex);
        }
        for (uint32_t corner : figure.triangles)
            triangles.push_back(first + corner);
    }
    device.SetVertices(scenery, vertices.data(), vertices.size() * sizeof(FigureVertex), false);
    device.SetIndices(scenery, triangles, false);
}

std::pair<int, int> Place::SceneryBetween(float left, float right) const {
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
        float x = -17 + float(i) * 9.5f + float(i % 2) * 2, width = 2.2f + float(i % 3) * 1.1f;
        batch.Quad(at(x - 4.6f - width, -7.5f), at(x - 4.6f + width, -7.5f),
                   at(x + 4.5f + width * .7f, 12.5f), at(x + 4.5f - width * .7f, 12.5f), shaft);
    }

    RecipeRandom random(99);
    for (int i = 0; i < setting.motes; i++) {
        float x = random.Between(-21, 21), y = random.Between(-10, 11);
        float size = random.Between(.10f, .30f), alpha = random.Between(.35f, .9f);
        float phase = float(i) * 2.4f, turn = view.time * 2 * Pi;
        x += .8f * std::sin(turn * .033f + phase);
        y += .6f * std::sin(turn * .053f + phase * 1.7f);
        batch.Sprite(at(x, y), size, size, 0,
                     {EffectShape::dot, setting.moteColor,
                      alpha * (.8f + .2f * std::sin(turn * .207f + phase)), .8f});
    }
}
