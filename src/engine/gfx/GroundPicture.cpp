/*
 * Paints the ground of a place into one image and keeps it in a file. Paint first gathers the
 * shadows of the props in a byte mask, then runs the setting's layers for each texel and darkens
 * the result by the mask, with the rows shared out between threads. Save writes a Head and then
 * the raw pixels; Load and SourceOf both go through ReadHead, so a file with another mark counts
 * as unreadable.
 */
#include "engine/gfx/GroundPicture.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <fstream>
#include <thread>

#include "engine/base/Log.h"

namespace {

// The tilted camera squeezes the depth, so it needs fewer texels.
constexpr float texelsAcross = 30, texelsDeep = texelsAcross * .62f;
constexpr const char mark[8] = "ground1";

// Splits rows between all cores.
template <class Work>
void ForRows(int rows, Work&& work) {
    // hardware_concurrency may answer 0, and without the lower bound no row would be done.
    int workers = int(std::clamp(std::thread::hardware_concurrency(), 1u, 16u));
    std::vector<std::thread> threads;
    // Of four workers the one with first = 1 takes rows 1, 5, 9 and so on. No two threads share a
    // row, so work needs no lock as long as it writes only to its own.
    for (int first = 0; first < workers; first++)
        threads.emplace_back([&, first] {
            for (int row = first; row < rows; row += workers)
                work(row);
        });
    for (std::thread& thread : threads)
        thread.join();
}

uint8_t Byte(float v) { return uint8_t(Clamp01(v) * 255); }

struct Ellipse {
    float x, z, xx, xz, zz;  // its middle and the squares of its reach
    float strength, hardness;
};

// The shadows that scenery throws, and the faint round ones where it touches the ground.
std::vector<Ellipse> ShadowsOf(const Setting& setting, FigureLibrary& figures) {
    constexpr Vec2 lean{.62f, .20f};
    std::vector<Ellipse> ellipses;
    Affine joints[Figure::MaxJoints];
    for (const PlacedProp& prop : setting.props) {
        const Figure& figure = figures.Get("props/" + prop.name);
        figure.Matrices(figure.stance, prop.World(), joints);
        for (const ShadowBlob& blob : figure.blobs) {
            const Affine& joint = joints[blob.joint];
            Vec3 center = joint.Point(blob.center);
            if (center.y < -.2f)
                continue;
            // The .01 keeps a flat blob from shrinking to a line, which DrawShadow would skip.
            Ellipse e{
                center.x + lean.x * center.y, center.z + lean.y * center.y, .01f, 0, .01f, 1, 2.4f};
            // Each axis slides along the lean onto the ground, and the summed products describe
            // the outline of the shadow. An upright axis of length 2 lands at x = 1.24, z = .4.
            for (Vec3 axis : {blob.a, blob.b, blob.c}) {
                axis = joint.Direction(axis);
                float x = axis.x + lean.x * axis.y, z = axis.z + lean.y * axis.y;
                e.xx += x * x;
                e.xz += x * z;
                e.zz += z * z;
            }
            ellipses.push_back(e);
        }
        float foot = figure.radius * prop.scale * 1.1f;
        ellipses.push_back({prop.position.x, prop.position.z, foot * foot, 0, foot * foot, .5f, 1});
    }
    return ellipses;
}

void DrawShadow(const Ellipse& e, std::vector<uint8_t>& mask, int width, int height) {
    float area = e.xx * e.zz - e.xz * e.xz;
    if (area < 1e-6f)
        return;
    const Rect& ground = Setting::groundRect;
    auto column = [&](float x) { return int((x - ground.x) * texelsAcross); };
    auto row = [&](float z) { return int((z - ground.y) * texelsDeep); };
    float reachX = std::sqrt(e.xx), reachZ = std::sqrt(e.zz);
    int right = std::min(width - 1, column(e.x + reachX) + 1);
    int last = std::min(height - 1, row(e.z + reachZ) + 1);
    for (int y = std::max(0, row(e.z - reachZ)); y <= last; y++) {
        for (int x = std::max(0, column(e.x - reachX)); x <= right; x++) {
            float dx = ground.x + (float(x) + .5f) / texelsAcross - e.x;
            float dz = ground.y + (float(y) + .5f) / texelsDeep - e.z;
            // This is 0 in the middle and 1 on the outline. One unit from the middle of a round
            // shadow of radius 2 it is 1 * 4 / 16 = .25; hardness 1 and strength .5 then give .75
            // * .5 = .375.
            float out = (dx * dx * e.zz - 2 * dx * dz * e.xz + dz * dz * e.xx) / area;
            uint8_t& texel = mask[size_t(y) * width + x];
            // The darker one wins, so overlapping shadows don't add up.
            texel = std::max(texel, Byte(Clamp01((1 - out) * e.hardness) * e.strength));
        }
    }
}

}  // namespace

GroundPicture GroundPicture::Paint(const Setting& setting, FigureLibrary& figures) {
    const Rect& ground = Setting::groundRect;
    GroundPicture picture;
    picture.image = Picture(int(ground.width * texelsAcross), int(ground.height * texelsDeep));
    Picture& image = picture.image;

    std::vector<uint8_t> shade(size_t(image.width) * image.height);
    for (const Ellipse& ellipse : ShadowsOf(setting, figures))
        DrawShadow(ellipse, shade, image.width, image.height);

    const PlaceLight& light = setting.light;
    // A factor for the colour: a shadow channel of .4 at strength .5 gives .7.
    Vec3 shadow = Lerp(Vec3{1, 1, 1}, light.shadow, light.shadowStrength);
    ForRows(image.height, [&](int y) {
        for (int x = 0; x < image.width; x++) {
            GroundPaint paint;
            for (const GroundLayer& layer : setting.ground)
                layer(ground.x + (float(x) + .5f) / texelsAcross,
                      ground.y + (float(y) + .5f) / texelsDeep, paint);
            // Water takes less of a shadow.
            float dark = float(shade[size_t(y) * image.width + x]) / 255;
            dark *= paint.land < .98f ? .6f : 1;
            // Clamped before the shadow falls on it; otherwise a glow above 1 would swallow part
            // of the darkening.
            Vec3 color{Clamp01(paint.color.x), Clamp01(paint.color.y), Clamp01(paint.color.z)};
            color = color * Lerp(Vec3{1, 1, 1}, shadow, dark);
            uint8_t* texel = image.At(x, y);
            texel[0] = Byte(color.x);
            texel[1] = Byte(color.y);
            texel[2] = Byte(color.z);
            texel[3] = Byte(paint.land);
        }
    });
    return picture;
}

namespace {
// What stands before the pixels.
struct Head {
    // The struct goes to the file as it lies in memory, so a change to its fields needs another
    // mark to turn away files written before.
    char mark[sizeof ::mark];
    uint64_t source;
    int width, height;
};

// The bounds on the size keep a damaged head from asking for a huge picture.
bool ReadHead(std::istream& in, Head& head) {
    return in.read(reinterpret_cast<char*>(&head), sizeof head) &&
           !std::memcmp(head.mark, mark, sizeof mark) && head.width > 0 && head.height > 0 &&
           head.width < 8192 && head.height < 8192;
}
}  // namespace

bool GroundPicture::Save(const std::string& file) const {
    std::ofstream out(file, std::ios::binary);
    Head head{{}, source, image.width, image.height};
    std::memcpy(head.mark, mark, sizeof mark);
    out.write(reinterpret_cast<const char*>(&head), sizeof head);
    out.write(reinterpret_cast<const char*>(image.pixels.data()),
              std::streamsize(image.pixels.size()));
    // Closing flushes what is still buffered, so the check below also notices a disk that fills up
    // at the end.
    out.close();
    if (!out)
        Log::Error("Ground " + file + " can't be written.");
    return bool(out);
}

GroundPicture GroundPicture::Load(const std::string& file) {
    std::ifstream in(file, std::ios::binary);
    Head head;
    if (!ReadHead(in, head))
        return {};
    GroundPicture picture;
    picture.source = head.source;
    picture.image = Picture(head.width, head.height);
    // A file cut short gives an empty picture, not a half filled one.
    bool whole(in.read(reinterpret_cast<char*>(picture.image.pixels.data()),
                       std::streamsize(picture.image.pixels.size())));
    return whole ? std::move(picture) : GroundPicture{};
}

// Reads only the head, so comparing sources doesn't cost loading the pixels.
uint64_t GroundPicture::SourceOf(const std::string& file) {
    std::ifstream in(file, std::ios::binary);
    Head head;
    return ReadHead(in, head) ? head.source : 0;
}
