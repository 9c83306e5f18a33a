/*
 * Turns a WorldView into a picture: solid figures, scenery, ground, fading figures, sprites and
 * effects, in that order, with one instanced call for each kind of figure. Gather comes first,
 * because it sorts the figures into kinds and fills the joint texture and the shadow vertices that
 * later steps read. SetFrame then fills the block of values the shaders share, and DrawShadows
 * paints a small blurred mask that the ground samples. Geometry is kept by the address of its
 * Figure from one frame to the next until Forget drops it, while members, instances and joint rows
 * are rebuilt for each view.
 */
#include "engine/gfx/WorldRenderer.h"

#include <algorithm>
#include <cmath>
#include <tuple>
#include <utility>

#include "engine/base/Log.h"
#include "engine/gfx/EffectShapes.h"
#include "engine/gfx/FigureGeometry.h"
#include "engine/gfx/Place.h"

namespace {

// A joint takes three texels and a figure's joints stay within one row. A figure of 40 joints
// needs 120 texels, so eight of them fit a row and 1024 fit the texture.
constexpr int jointTextureWidth = 1024, jointTextureHeight = 128;
constexpr float shadowScale = .4f;  // of the screen's size; the blur hides the rest

// Where the top of something one unit high throws its shadow.
constexpr Vec2 shadowLean{.62f, .20f};

// The shaders' block "Frame", value by value.
struct Frame {
    // SetFrame copies this struct to the shaders byte for byte, so order and number of the values
    // must match their block. With nothing but vectors of four numbers there are no gaps to
    // account for.
    Vec4 cameraRight, cameraUp, cameraForward;
    Vec4 towardsSun, sun, sky, bounce, rim, deep, towardsCamera, haze, halfway, hazeRange;
    Vec4 pool, poolEdge, poolCenter, shadow, backdropMiddle, backdropEdge, groundRect;
    Vec4 viewOrigin, viewRight, viewUp, viewForward, line, picture;
};

// Where a vector has only three parts, the fourth can carry a related number, as rimStrength does
// beside the rim colour.
Vec4 Wide(Vec3 v, float w = 0) { return {v.x, v.y, v.z, w}; }
Vec4 Wide(Color c) { return {c.r, c.g, c.b, c.a}; }

// The row that turns a world place into one coordinate of the screen.
Vec4 ScreenRow(Vec3 axis, Vec3 middle, float reach) {
    // The product of this row with (place, 1) equals Dot(axis, place - middle) / reach, which runs
    // from -1 to 1 across the view. With a reach of 12, a place 6 units along the axis from the
    // middle gives .5.
    return Wide(axis / reach, -Dot(axis, middle) / reach);
}

}  // namespace

// One source serves several programs through the defines put before it. The texture names stand in
// the order in which the draw calls list their textures: DrawGround passes the mask first and the
// place's own texture second, like "shadows" and "paint" here.
WorldRenderer::WorldRenderer(const std::string& folder)
    : figureProgram(folder, "figure.glsl", {"joints"}),
      fineProgram(folder, "figure.glsl", {"joints"}, "#define FINE\n"),
      sceneryProgram(folder, "figure.glsl", {}, "#define STILL\n"),
      lineProgram(folder, "line.glsl", {"joints"}),
      shadowProgram(folder, "shadow.glsl"),
      blurProgram(folder, "blur.glsl", {"mask"}),
      sheetProgram(folder, "ground.glsl", {"shadows", "paint"}, "#define SHEET\n"),
      landProgram(folder, "ground.glsl", {"shadows", "paint"}),
      waterProgram(folder, "ground.glsl", {"shadows", "paint"}, "#define WATER\n"),
      effectProgram(folder, "effect.glsl", {"shapes"}),
      splitProgram(folder, "split.glsl", {"shown"}),
      spriteProgram(folder, "sprite.glsl", {"shown"}) {
    Device& device = Device::Get();

    // The screen as one square and, for the ground's light, as a grid of them.
    constexpr VertexField corner[] = {{2, VertexValue::number, 0}};
    // Covers the screen from -1 to 1 with across * across squares of two triangles each. For 8 the
    // step is .25, and 64 squares give 384 corners; i % across is the column and i / across,
    // rounded down, the row.
    auto squares = [&](int across) {
        std::vector<Vec2> corners;
        float step = 2.f / across;
        for (int i = 0; i < across * across; i++) {
            Vec2 low{i % across * step - 1, i / across * step - 1};
            for (Vec2 at : {Vec2{0, 0}, {1, 0}, {1, 1}, {0, 0}, {1, 1}, {0, 1}})
                corners.push_back(low + at * step);
        }
        unsigned geometry = device.CreateGeometry(corner, sizeof(Vec2));
        device.SetVertices(geometry, corners.data(), corners.size() * sizeof(Vec2), false);
        // Each call overwrites this count, so the grid for the ground has to be the last one
        // built. The single square leaves 6 here, then the grid leaves 384, which DrawGround uses.
        groundCorners = int(corners.size());
        return geometry;
    };
    square = squares(1);
    groundGrid = squares(8);

    // Byte offsets into ShadowVertex: the place on the ground, the corner within the ellipse, then
    // the strengths of body and foot. AddEllipse fills them in the same order.
    constexpr VertexField shadow[] = {
        {2, VertexValue::number, 0}, {2, VertexValue::number, 8}, {2, VertexValue::number, 16}};
    shadowGeometry = device.CreateGeometry(shadow, sizeof(ShadowVertex));
    // These offsets must follow the layout of EffectBatch::Vertex: three floats, two floats, four
    // bytes, one float. A field added or moved there has to be moved here too.
    constexpr VertexField effect[] = {{3, VertexValue::number, 0},
                                      {2, VertexValue::number, 12},
                                      {4, VertexValue::unsignedByte, 20},
                                      {1, VertexValue::number, 24}};
    effectGeometry = device.CreateGeometry(effect, sizeof(EffectBatch::Vertex));

    jointTexture = device.CreateTexture(jointTextureWidth, jointTextureHeight, PixelFormat::numbers,
                                        false, false, false);
    shapeTexture = device.CreateTexture(EffectShapes::width, EffectShapes::height,
                                        PixelFormat::pair, true, false, true);
    // A single texel of zeros stands in for the mask when a view has no shadows. Zero is also what
    // DrawShadows clears its mask to, so the ground programs need no separate case.
    noShadows = device.CreateTexture(1, 1, PixelFormat::pair, false, false, false);
    if (device.Active()) {
        device.UpdateTexture(shapeTexture, PixelFormat::pair, 0, 0, EffectShapes::width,
                             EffectShapes::height, EffectShapes::Draw().data(), true);
        const uint8_t none[2] = {};
        device.UpdateTexture(noShadows, PixelFormat::pair, 0, 0, 1, 1, none);
    }
}

WorldRenderer::~WorldRenderer() = default;  // the device lets go of everything when it stops

// Has to be called before a figure's memory is given back. The address is the key, so a new figure
// at the same address would otherwise be drawn with the old geometry. A figure that was never
// drawn is simply not found.
void WorldRenderer::Forget(const Figure* figure) {
    auto found = kinds.find(figure);
    if (found == kinds.end())
        return;
    Device::Get().DeleteGeometry(found->second.geometry);
    kinds.erase(found);
}

WorldRenderer::Kind& WorldRenderer::KindOf(const Figure& figure) {
    // The lookup adds an empty entry for a figure seen for the first time, and a geometry of 0
    // marks it as still to be built. Later frames return the entry as it is, so changes to the
    // figure's vertices don't show until it is forgotten.
    Kind& kind = kinds[&figure];
    if (!kind.geometry) {
        Device& device = Device::Get();
        kind.geometry = CreateFigureGeometry();
        kind.triangles = int(figure.triangles.size());
        kind.lineTriangles = int(figure.lineTriangles.size());
        device.SetVertices(kind.geometry, figure.vertices.data(),
                           figure.vertices.size() * sizeof(FigureVertex), false);
        // Body and line share one index buffer, the line's part behind the body's. DrawKinds
        // therefore starts lines at kind.triangles; both counts are numbers of indices, three to a
        // triangle.
        std::vector<uint32_t> indices = figure.triangles;
        indices.insert(indices.end(), figure.lineTriangles.begin(), figure.lineTriangles.end());
        device.SetIndices(kind.geometry, indices, false);
    }
    return kind;
}

void WorldRenderer::Gather(const WorldView& view) {
    // Only the lists are emptied, not the kinds, so geometry and memory survive. Kinds that get no
    // member this time are passed over when drawing.
    for (auto& [figure, kind] : kinds) {
        kind.members.clear();
        kind.instances.clear();
    }
    jointRows.clear();
    jointColumn = jointRow = 0;
    shadowVertices.clear();
    figuresDrawn = 0;

    // A figure without a model or with an alpha of 0 or less is left out here, and so throws no
    // shadow either. The lists hold pointers into the view, so its figures must not move while
    // Gather works.
    for (const FigureInstance& member : view.figures)
        if (member.figure && member.alpha > 0)
            KindOf(*member.figure).members.push_back(&member);

    for (auto& [figure, kind] : kinds) {
        if (kind.members.empty())
            continue;
        auto fading = [](const FigureInstance* m) { return m->alpha < 1; };
        auto count = [&](auto&& test) {
            return int(std::count_if(kind.members.begin(), kind.members.end(), test));
        };
        // These counts become ranges of instances once the members are sorted. With three solid
        // members, two of them with lines, and two fading ones, one with a line, the solid lines
        // are instances 0 and 1, and the fading line is instance 3.
        kind.solid = count([&](auto* m) { return !fading(m); });
        kind.solidLines = count([&](auto* m) { return !fading(m) && m->line; });
        kind.fadingLines = count([&](auto* m) { return fading(m) && m->line; });
        // Solid ones first; in both groups those with a line lead, else the order stays.
        std::sort(kind.members.begin(), kind.members.end(), [&](auto* a, auto* b) {
            // False sorts before true, which is why line is negated. The address as the last key
            // settles ties, since std::sort by itself promises no order among equals.
            return std::tuple(fading(a), !a->line, a) < std::tuple(fading(b), !b->line, b);
        });
        figuresDrawn += int(kind.members.size());
        if (!Device::Get().Active())
            continue;
        // Instance i describes member i, so the instances can be filled only after the sort.
        // Without an active device the loop has already moved on, with the figures counted but no
        // joints or shadows made.
        kind.instances.resize(kind.members.size());
        for (size_t i = 0; i < kind.members.size(); i++)
            PlaceJoints(*kind.members[i], kind.instances[i]);
        Device::Get().SetInstances(kind.geometry, kind.instances.data(),
                                   kind.instances.size() * sizeof(Instance));
    }
    // Only the rows in use are sent. PlaceJoints has grown jointRows to whole rows, so jointRow +
    // 1 of them are there to read.
    if (!jointRows.empty())
        Device::Get().UpdateTexture(jointTexture, PixelFormat::numbers, 0, 0, jointTextureWidth,
                                    jointRow + 1, jointRows.data());
}

void WorldRenderer::PlaceJoints(const FigureInstance& member, Instance& instance) {
    const Figure& figure = *member.figure;
    const Color &flash = member.flashColor, &multiply = member.multiplyColor;
    instance = {{flash.r, flash.g, flash.b, member.flashAmount},
                {multiply.r, multiply.g, multiply.b, member.multiplyAmount},
                member.grayAmount,
                member.alpha,
                0,
                0,
                member.precedence};

    Affine joints[Figure::MaxJoints];
    // A pose counts only if it has one entry for each joint; a missing or mismatched one gives way
    // to the figure's stance. The array above also requires that a figure has no more than
    // MaxJoints joints.
    bool posed = member.pose && member.pose->size() == figure.joints.size();
    figure.Matrices(posed ? *member.pose : figure.stance, member.world, joints);
    int texels = int(figure.joints.size()) * 3;
    // A figure never straddles two rows, so one starting column and row are enough to find all its
    // joints. At column 960, a figure of 120 texels would end at 1080, beyond 1024, and moves to
    // the next row.
    if (jointColumn + texels > jointTextureWidth) {
        // In the last row there is nowhere further to go, so writing starts again at its first
        // column, over the joints already there. That keeps it within the texture, and the
        // exchange lets the warning out once instead of in every frame.
        if (jointRow + 1 == jointTextureHeight) {
            static bool reported = false;
            if (!std::exchange(reported, true))
                Log::Warning("Too many figures in one view; the last ones share a pose.");
        } else {
            jointRow++;
        }
        jointColumn = 0;
    }
    instance.jointColumn = float(jointColumn);
    instance.jointRow = float(jointRow);
    // Whole rows of four floats per texel. The pointer below is taken after this call, because
    // growing the vector may move its memory.
    jointRows.resize(size_t(jointTextureWidth) * (jointRow + 1) * 4);
    float* out = &jointRows[(size_t(jointRow) * jointTextureWidth + jointColumn) * 4];
    for (size_t i = 0; i < figure.joints.size(); i++) {
        const auto& [x, y, z, origin] = joints[i];
        // Writes the matrix by rows although joints hold it by axes: each texel has one coordinate
        // of the three axes and of the origin. Its product with (point, 1) is then that coordinate
        // of the moved point.
        for (float v : {x.x, y.x, z.x, origin.x, x.y, y.y, z.y, origin.y, x.z, y.z, z.z, origin.z})
            *out++ = v;
    }
    jointColumn += texels;

    // The joints already include member.world, so the shadows come out in world units with the
    // pose just written.
    if (member.shadow)
        AddShadows(member, joints);
}

// Every solid throws the shadow of the ellipsoid that fills it: the squares of its half axes, laid
// on the ground, add up to the ellipse that is seen there.
void WorldRenderer::AddShadows(const FigureInstance& member, const Affine* joints) {
    const Figure& figure = *member.figure;
    for (const ShadowBlob& blob : figure.blobs) {
        const Affine& joint = joints[blob.joint];
        Vec3 center = joint.Point(blob.center);
        // A solid whose center lies more than .2 below the ground throws no shadow; one only
        // slightly sunk still does.
        if (center.y < -.2f)
            continue;
        float xx = 0, xz = 0, zz = 0;
        for (Vec3 axis : {blob.a, blob.b, blob.c}) {
            axis = joint.Direction(axis);
            // Height slides a point along the ground by the lean. An upright half axis of length 1
            // becomes (.62, .20) and adds .3844 to xx, .124 to xz and .04 to zz.
            float x = axis.x + shadowLean.x * axis.y, z = axis.z + shadowLean.y * axis.y;
            xx += x * x;
            xz += x * z;
            zz += z * z;
        }
        // The center slides in the same way: at a height of 2 it lands 1.24 further along x and
        // .40 along z. The member's alpha is the strength, so the shadow fades with its figure.
        AddEllipse(center.x + shadowLean.x * center.y, center.z + shadowLean.y * center.y, xx, xz,
                   zz, member.alpha, 0);
    }
    // A round patch right under the figure, without any lean, grows with the figure's scale.
    // AddEllipse expects squared lengths, hence foot * foot, and no xz because a circle has no
    // slant.
    float foot = figure.radius * member.world.x.Length() * 1.15f;
    AddEllipse(member.world.origin.x, member.world.origin.z, foot * foot, 0, foot * foot, 0,
               member.alpha);
}

void WorldRenderer::AddEllipse(float x, float z, float xx, float xz, float zz, float body,
                               float foot) {
    constexpr float soft = .10f;
    // The sums form a symmetric 2 by 2 matrix, whose eigenvalues middle + spread and middle -
    // spread are the squared half axes. For xx 4, zz 1 and xz 0 they are 4 and 1, giving half axes
    // of 2.10 and 1.10 with the soft edge.
    float middle = (xx + zz) / 2, difference = (xx - zz) / 2;
    float spread = std::sqrt(difference * difference + xz * xz);
    // The lower bound keeps rounding from handing a negative number to the root, and leaves a flat
    // shadow a little width.
    float longest = std::sqrt(std::max(1e-4f, middle + spread)) + soft;
    float shortest = std::sqrt(std::max(1e-4f, middle - spread)) + soft;
    // Half of this angle is the direction of the longer axis: equal xx and zz with a positive xz
    // give 45 degrees. For a circle both arguments are 0, atan2 returns 0, and any direction would
    // do.
    float turn = std::atan2(2 * xz, xx - zz) / 2, c = std::cos(turn), s = std::sin(turn);
    for (Vec2 at : {Vec2{-1, -1}, {1, -1}, {1, 1}, {-1, -1}, {1, 1}, {-1, 1}}) {
        float a = at.x * longest, b = at.y * shortest;
        // The corner is turned and moved into place, but its own coordinates from -1 to 1 go along
        // unturned. In them the ellipse is the unit circle, whatever its size and slant.
        shadowVertices.push_back({x + a * c - b * s, z + a * s + b * c, at.x, at.y, body, foot});
    }
}

WorldRenderer::ShadowMask& WorldRenderer::MaskFor(const Target& target) {
    // A target of 1920 by 1080 gets a mask of 768 by 432. The minimum of 1 keeps a tiny target
    // from asking for an empty texture.
    int width = std::max(1, int(target.width * shadowScale));
    int height = std::max(1, int(target.height * shadowScale));
    for (ShadowMask& mask : masks)
        if (mask.width == width && mask.height == height)
            return mask;
    Device& device = Device::Get();
    // Windows that change size leave masks behind; keep the few that cameras need.
    if (masks.size() > 4) {
        // With five masks kept, a sixth size empties the whole list, and sizes still in use get
        // new masks when they are next drawn. References from earlier calls end here.
        for (ShadowMask& mask : masks) {
            device.DeleteTarget(mask.drawnTarget);
            device.DeleteTarget(mask.softTarget);
            device.DeleteTexture(mask.drawn);
            device.DeleteTexture(mask.soft);
        }
        masks.clear();
    }
    ShadowMask& mask = masks.emplace_back();
    mask.width = width;
    mask.height = height;
    // Two textures, because the blur can't read the one it is drawing into: the ellipses go to the
    // first, their softened copy to the second.
    mask.drawn = device.CreateTexture(width, height, PixelFormat::pair, true, false, false);
    mask.soft = device.CreateTexture(width, height, PixelFormat::pair, true, false, false);
    mask.drawnTarget = device.CreateTarget(mask.drawn, width, height, 1, false);
    mask.softTarget = device.CreateTarget(mask.soft, width, height, 1, false);
    return mask;
}

unsigned WorldRenderer::DrawShadows(const WorldView& view, const Target& target) {
    if (!view.shadows)
        return noShadows;
    Device& device = Device::Get();
    ShadowMask& mask = MaskFor(target);
    device.UseTarget(mask.drawnTarget);
    device.Clear({0, 0, 0, 0}, false);
    device.SetVertices(shadowGeometry, shadowVertices.data(),
                       shadowVertices.size() * sizeof(ShadowVertex), true);
    // Overlapping ellipses keep the stronger value instead of adding up, so crossed limbs don't
    // darken the ground twice. Without an active device Gather makes no shadow vertices, and 6
    // takes the place of that zero.
    device.Draw({.program = shadowProgram.Id(),
                 .geometry = shadowGeometry,
                 .blend = Blend::brightest,
                 .count = device.Active() ? int(shadowVertices.size()) : 6});
    device.UseTarget(mask.softTarget);
    device.Draw(
        {.program = blurProgram.Id(), .geometry = square, .count = 6, .textures = {mask.drawn}});
    return mask.soft;
}

void WorldRenderer::SetFrame(const WorldView& view, const Target& target) {
    if (!Device::Get().Active())
        return;
    const PlaceLight& light = view.light;
    const WorldCamera& camera = view.camera;
    Vec3 right = camera.Right(), up = camera.Up(), forward = camera.Forward();
    // Half the width in world units follows from the target's shape: a half height of 12 at 1920
    // by 1080 gives about 21.3.
    float high = camera.halfHeight, wide = high * float(target.width) / float(target.height);
    // Depth counts from where the line of sight meets the ground, wherever the camera stands.
    Vec3 focus = view.focus ? *view.focus : view.place ? camera.GroundCenter() : camera.position;
    // The focus is moved onto the camera's line of sight at its own depth. The picture keeps its
    // center, and only the zero of the depth changes.
    Vec3 middle = camera.position + forward * Dot(focus - camera.position, forward);
    bool outside = view.place != nullptr;  // only places have air

    Frame frame;
    frame.cameraRight = ScreenRow(right, middle, wide);
    frame.cameraUp = ScreenRow(up, middle, high);
    // Depth reaches from 90 units before the middle to 90 units behind it; what lies outside that
    // range is cut off.
    frame.cameraForward = ScreenRow(forward, middle, 90);
    frame.towardsSun = Wide(light.towardsSun.Normalized());
    frame.sun = Wide(light.sun);
    frame.sky = Wide(light.sky);
    frame.bounce = Wide(light.bounce);
    frame.rim = Wide(light.rim, light.rimStrength);
    frame.deep = Wide(light.deep);
    frame.towardsCamera = Wide(-forward);
    frame.haze = Wide(light.haze);
    // Without perspective the direction to the camera is the same everywhere, so the direction
    // halfway between it and the sun can be worked out once for the whole frame.
    frame.halfway = Wide((light.towardsSun.Normalized() - forward).Normalized());
    // A view without a place gets no haze, and its pool and edge are plain white below, whatever
    // the light says.
    frame.hazeRange = {light.hazeNear, light.hazeFar, outside ? light.hazeStrength : 0, 0};
    frame.pool = Wide(outside ? light.pool : Vec3{1, 1, 1}, light.poolRadius);
    frame.poolEdge = Wide(outside ? light.edge : Vec3{1, 1, 1});
    frame.poolCenter = Wide(focus);
    // White means no darkening, and the strength leads from there to the shadow's colour. A part
    // of .4 at a strength of .5 becomes .7.
    frame.shadow = Wide(Lerp(Vec3{1, 1, 1}, light.shadow, light.shadowStrength));
    frame.backdropMiddle = Wide(view.backdropMiddle);
    frame.backdropEdge = Wide(view.backdropEdge);
    if (outside) {
        const Rect& ground = view.place->GroundRect();
        frame.groundRect = {ground.x, ground.y, ground.Max().x, ground.Max().y};
    }
    frame.viewOrigin = Wide(middle);
    // Right and up are as long as half the picture, so a screen corner's coordinates from -1 to 1,
    // multiplied by them and added to viewOrigin, give its world place.
    frame.viewRight = Wide(right * wide);
    frame.viewUp = Wide(up * high);
    frame.viewForward = Wide(forward);
    // A dark line takes something of the colour that it surrounds; a pale one has to outshine it.
    frame.line = Wide(light.line, light.line.y > .5f ? .85f : .62f);
    // The last value of picture is a scale against this height: 1440 lines give 2, while smaller
    // pictures stay at 1.
    constexpr float plainHeight = 720;
    frame.picture = {1.f / float(target.width), 1.f / float(target.height), view.time,
                     std::max(1.f, float(target.height) / plainHeight)};
    Device::Get().SetBlock(0, &frame, sizeof frame);
}

void WorldRenderer::DrawKinds(ShaderProgram& program, bool lines, bool fading, DrawCall call) {
    call.program = program.Id();
    // Lines keep the faces turned away from the camera and bodies those turned towards it.
    call.cull = lines ? Cull::front : Cull::back;
    call.textures = {jointTexture};
    for (auto& [figure, kind] : kinds) {
        if (kind.members.empty())
            continue;
        int all = int(kind.members.size());
        call.geometry = kind.geometry;
        call.first = lines ? kind.triangles : 0;
        call.count = lines ? kind.lineTriangles : kind.triangles;
        // Relies on the order made in Gather: fading members begin right after the solid ones, and
        // those with lines lead each group, so every choice is one unbroken range.
        call.firstInstance = fading ? kind.solid : 0;
        call.instances = lines    ? fading ? kind.fadingLines : kind.solidLines
                         : fading ? all - kind.solid
                                  : kind.solid;
        if (call.instances > 0)
            Device::Get().Draw(call);
    }
}

void WorldRenderer::DrawScenery(const WorldView& view, const Target& target) {
    constexpr float widest = 9;  // half of the largest piece
    // The margin brings in pieces whose middle is outside the picture but whose edge reaches into
    // it. A half width of 21.3 becomes a reach of 30.3 to either side.
    float reach = view.camera.halfHeight * float(target.width) / float(target.height) + widest;
    float middle = view.camera.position.x;
    auto [first, count] = view.place->SceneryBetween(middle - reach, middle + reach);
    // Scenery uses the same source as figures and so needs an instance too: no flash, tint or
    // gray, an alpha of 1, and no joints to look up.
    const Instance still{{}, {}, 0, 1, 0, 0, 0};
    Device::Get().SetInstances(view.place->Scenery(), &still, sizeof still);
    Device::Get().Draw({.program = sceneryProgram.Id(),
                        .geometry = view.place->Scenery(),
                        .cull = Cull::back,
                        .depthTest = true,
                        .depthWrite = true,
                        .first = first,
                        .count = count,
                        .instances = 1});
}

void WorldRenderer::DrawGround(const WorldView& view, unsigned mask) {
    DrawCall call{.geometry = groundGrid, .depthTest = true, .count = groundCorners};
    // A place draws its own ground, with water where it has some. Otherwise a backdrop that is
    // visible in its middle or at its edge is drawn, and if both have an alpha of 0 the cleared
    // background remains.
    if (view.place) {
        call.program = (view.place->HasWater() ? waterProgram : landProgram).Id();
        call.textures = {mask, view.place->GroundTexture()};
    } else if (view.backdropMiddle.a > 0 || view.backdropEdge.a > 0) {
        call.program = sheetProgram.Id();
        call.textures = {mask};
    } else {
        return;
    }
    Device::Get().Draw(call);
}

void WorldRenderer::DrawSprites(const WorldView& view) {
    static const PropertyName unscaledTime = "_UNSCALED_TIME";
    constexpr float blurReach = .05f;  // of the picture at an amount of 1
    std::vector<const SpriteInstance*> sorted;
    for (const SpriteInstance& sprite : view.sprites)
        sorted.push_back(&sprite);
    // Within one order the farthest sprite comes first, since blending needs what lies behind to
    // be there already. Depths of 10 and 4 give keys of -10 and -4, so the one at 10 leads; equal
    // keys keep the view's order.
    std::ranges::stable_sort(sorted, {}, [&](const SpriteInstance* sprite) {
        return std::pair(sprite->order,
                         -Dot(sprite->place.Point({.5f, .5f, 0}), view.camera.Forward()));
    });
    for (const SpriteInstance* sprite : sorted) {
        const Rect& uv = sprite->uv;
        // The shader's block "Batch".
        const Vec4 values[] = {Wide(sprite->place.origin),
                               Wide(sprite->place.x),
                               Wide(sprite->place.y),
                               {uv.x, uv.y, uv.width, uv.height},
                               Wide(sprite->color),
                               Wide(sprite->flash),
                               Wide(sprite->multiply),
                               Wide(sprite->hologram),
                               {sprite->offset.x, sprite->offset.y, sprite->blur.x * blurReach,
                                sprite->blur.y * blurReach},
                               {sprite->gray, Material::Globals().GetFloat(unscaledTime), 0, 0}};
        // The block holds one sprite at a time, so it is filled again before each call. Its ten
        // vectors must keep the order of the shader's block.
        Device::Get().SetBlock(1, values, sizeof values);
        Device::Get().Draw({.program = spriteProgram.Id(),
                            .geometry = square,
                            .blend = Blend::premultiplied,
                            .depthTest = true,
                            .count = 6,
                            .textures = {sprite->texture->Id()}});
    }
}

void WorldRenderer::DrawEffects(const WorldView& view) {
    air.Clear();
    if (view.place)
        view.place->AddAir(air, view);
    effectVertices = air.Vertices();
    // The view's own effects follow those of the air, so they blend over it while both go out in a
    // single call.
    const auto& own = view.effects.Vertices();
    effectVertices.insert(effectVertices.end(), own.begin(), own.end());
    if (effectVertices.empty())
        return;
    Device::Get().SetVertices(effectGeometry, effectVertices.data(),
                              effectVertices.size() * sizeof(EffectBatch::Vertex), true);
    Device::Get().Draw({.program = effectProgram.Id(),
                        .geometry = effectGeometry,
                        .blend = Blend::premultiplied,
                        .depthTest = true,
                        .count = int(effectVertices.size()),
                        .textures = {shapeTexture}});
}

void WorldRenderer::SplitColors(const WorldView& view, const Target& target) {
    Device& device = Device::Get();
    // The copy must match the target pixel for pixel, so a change of size replaces it, the target
    // before the texture it draws into.
    if (splitCopy.width != target.width || splitCopy.height != target.height) {
        device.DeleteTarget(splitCopy.drawnTarget);
        device.DeleteTexture(splitCopy.drawn);
        splitCopy.width = target.width;
        splitCopy.height = target.height;
        splitCopy.drawn = device.CreateTexture(target.width, target.height, PixelFormat::color,
                                               true, false, false);
        splitCopy.drawnTarget =
            device.CreateTarget(splitCopy.drawn, target.width, target.height, 1, false);
    }
    // A pass can't read the picture it is drawing into, so the finished one is copied aside first.
    // The target is then chosen again to receive the shifted colours.
    device.Resolve(target);
    device.CopyTo(target, splitCopy.drawnTarget);
    device.UseTarget(target);
    // Turns a shift in pixels into a fraction of the picture: 3 pixels of 1920 are .0015625.
    Vec4 amount{view.colorShift / float(target.width), view.colorShift / float(target.height), 0,
                0};
    device.SetBlock(1, &amount, sizeof amount);
    device.Draw({.program = splitProgram.Id(),
                 .geometry = square,
                 .count = 6,
                 .textures = {splitCopy.drawn}});
}

void WorldRenderer::Draw(const WorldView& view, const Target& target) {
    Gather(view);
    SetFrame(view, target);
    // Has to run before the target is chosen, because it draws into targets of its own and leaves
    // the last of them in use.
    unsigned mask = DrawShadows(view, target);

    Device& device = Device::Get();
    device.UseTarget(target);
    device.Clear(view.background, true);

    ShaderProgram& program = view.fine ? fineProgram : figureProgram;
    const DrawCall solid{.depthTest = true, .depthWrite = true};
    DrawKinds(program, false, false, solid);
    if (view.place)
        DrawScenery(view, target);
    if (view.lines)
        DrawKinds(lineProgram, true, false, solid);
    // The ground follows the solid things, so the depth test can drop what they hide, and precedes
    // the fading figures, which need it beneath them to blend with.
    DrawGround(view, mask);

    // Who fades is first drawn into the depth alone, so that nobody sees their insides.
    DrawKinds(program, false, true, {.depthTest = true, .depthWrite = true, .colorWrite = false});
    const DrawCall faded{.blend = Blend::premultiplied, .depthTest = true, .depthWrite = true};
    DrawKinds(program, false, true, faded);
    if (view.lines)
        DrawKinds(lineProgram, true, true, faded);

    // Sprites and effects are tested against the depth of solid and fading figures alike, so both
    // must be drawn by now.
    DrawSprites(view);
    DrawEffects(view);
    if (view.colorShift > 0)
        SplitColors(view, target);
}
