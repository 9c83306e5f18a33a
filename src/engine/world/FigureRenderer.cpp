/*
 * Turns a figure, a clip and the placement of its object into one instance for the view on each
 * draw. ShowClip only notes the clip and its time; the pose is sampled later, when drawing or when
 * another clip has to blend out of it. Draw brings the pose and the turn up to date before it uses
 * the placement. Figures come from one shared library, and the pointers to them and to the clip
 * are kept until SetFigure drops them.
 */
#include "engine/world/FigureRenderer.h"

#include <cmath>

#include "engine/app/Screen.h"
#include "engine/base/Random.h"
#include "engine/figure/FigureLibrary.h"
#include "engine/gfx/Device.h"
#include "engine/gfx/WorldView.h"
#include "engine/loop/Clock.h"
#include "engine/res/Resources.h"

REGISTER_COMPONENT(FigureRenderer)

FigureLibrary& Figures() {
    // Built at first use, so the resource roots have to be set up before anyone asks for a figure.
    static FigureLibrary library = [] {
        const auto& roots = Resources::Roots();
        std::string recipes = roots.empty() ? "" : (roots.back() / "figures").string();
        std::string baked = roots.empty() ? "" : (roots.front() / "figures").string();
        return FigureLibrary(recipes, baked);
    }();
    return library;
}

const Figure& GetFigure(std::string_view name, bool portrait) {
    return Figures().Get(name, portrait ? FigureQuality::portrait : FigureQuality::battle);
}

const Figure& FigureRenderer::GetFigure() const {
    if (!loaded)
        loaded = &::GetFigure(figure);
    return *loaded;
}

bool RoundFiguresPay() {
    // At a height of 1080 pixels the rounder figures pay with a graphics card, but not when
    // drawing in software.
    const float largeEnough = Device::Get().IsSoftware() ? 1440 : 700;
    return Screen::size.y >= largeEnough;
}

const Figure& FigureRenderer::Mesh() {
    // Clips are sampled on the figure of GetFigure() while this mesh wears the pose, so both need
    // the same joints.
    if (!line || !RoundFiguresPay() || !FigureLibrary::Has(figure, FigureQuality::large))
        return GetFigure();
    if (!large)
        large = &Figures().Get(figure, FigureQuality::large);
    return *large;
}

void FigureRenderer::SetFigure(std::string name) {
    figure = std::move(name);
    // All of this points into the old figure or was posed for its joints. The clip's name may
    // stay, as Clip() heeds it only while `clip` is set.
    loaded = large = nullptr;
    clip = nullptr;
    pose.clear();
    before.clear();
}

void FigureRenderer::OnEnabled() {
    Drawable::OnEnabled();
    behind = shown = 0;
    // Below 0 tells Turn() that there is no earlier moment, so the first turn happens at once
    // instead of easing in from an old heading.
    turnedAt = -1;
    offset = idleOffset >= 0 ? idleOffset : Random::sights.Range(0.0f, 3.0f);
}

const FigureClip* FigureRenderer::Clip(std::string_view name) const {
    return clip && name == clipName ? clip : GetFigure().Clip(name);
}

bool FigureRenderer::HasClip(std::string_view name) const { return Clip(name) != nullptr; }
float FigureRenderer::ClipSeconds(std::string_view name) const {
    const FigureClip* found = Clip(name);
    return found ? found->seconds : 0;
}
bool FigureRenderer::ClipLoops(std::string_view name) const {
    const FigureClip* found = Clip(name);
    return found && found->loop;
}

void FigureRenderer::ShowClip(std::string_view name, float newTime, float blend) {
    const FigureClip* next = Clip(name);
    if (!next)
        return;
    // A clip that begins again blends out of where it was, too.
    if (next != clip || newTime < time) {
        // Brings the pose up to the last time of the outgoing clip before it is saved as the start
        // of the blend. Without a pose there is nothing to blend out of, and the new clip shows at
        // once.
        UpdatePose();
        before = pose;
        blendSeconds = before.empty() ? 0 : blend;
        clip = next;
        clipName = name;
    }
    time = newTime;
    poseIsOld = true;
}

void FigureRenderer::UpdatePose() {
    if (!poseIsOld || !clip)
        return;
    poseIsOld = false;
    // Only loops are shifted by the offset, as a clip that plays once has to begin at its start.
    // The blend goes by the unshifted time.
    float at = clip->loop ? time + offset : time;
    if (time < blendSeconds) {
        GetFigure().Sample(*clip, at, sampled);
        BlendPoses(before, sampled, SmoothStep(0, 1, time / blendSeconds), pose);
    } else {
        GetFigure().Sample(*clip, at, pose);
    }
}

// The rules turn a unit in an instant; its body comes after it, the shorter way round.
void FigureRenderer::Turn() {
    double now = Clock::GameTime();
    float next = object->Rotation().Euler().y;
    // The share of the turn that is still left. With `turnSeconds` at .2 and .2 seconds gone it is
    // exp(-1), about .37; since it follows the elapsed time, the frame rate does not change the
    // pace.
    float left =
        turnSeconds > 0 && turnedAt >= 0 ? std::exp(-float(now - turnedAt) / turnSeconds) : 0;
    if (showsFace) {
        float wanted = HeadingWithFace(next, shown);
        shown = wanted + (shown - wanted) * left;
    } else {
        // From heading 350 to 10 the sum is 340, which the remainder makes -20: the body starts 20
        // degrees behind instead of going 340 the long way.
        behind = std::remainder(behind + heading - next, 360.0f) * left;
    }
    heading = next;
    turnedAt = now;
}

Affine FigureRenderer::Placement() const {
    float scale = object->WorldScale().y;
    Vec3 place = object->DrawnPosition() - Vec3{0, sink, 0};
    // Neither the tilt nor the lag of a turn applies here.
    if (!leaning)
        return Affine::From(place, object->Rotation(), {scale, scale, scale});
    if (showsFace)
        return LeaningFigure(place, shown, scale, tilt);
    return StandingFigure(place, object->Rotation().Euler().y + behind, scale, tilt);
}

void FigureRenderer::Draw(WorldView& view, const Camera&) {
    static const PropertyName flashColor = "_FlashColor", flashAmount = "_FlashAmount",
                              multiplyColor = "_MultiplyColor",
                              multiplyAmount = "_MultiplyColorAmount", gray = "_GrayAmount",
                              alpha = "_AlphaAmount";
    constexpr float stainDepth = 18;  // units; a boss covers much ground
    UpdatePose();
    Turn();
    FigureInstance instance;
    instance.figure = &Mesh();
    // The view only borrows the pose, so the instance is good until this component changes it or
    // goes away.
    instance.pose = pose.empty() ? nullptr : &pose;
    instance.world = Placement();
    // Presses the height out of all three axes while the ground plan stays: at a flatness of .25 a
    // height of 2 becomes 1.5.
    for (Vec3* axis : {&instance.world.x, &instance.world.y, &instance.world.z})
        axis->y *= 1 - flatness;
    instance.flashColor = ColorProperty(flashColor);
    instance.flashAmount = Property(flashAmount);
    instance.multiplyColor = ColorProperty(multiplyColor);
    instance.multiplyAmount = Property(multiplyAmount);
    instance.grayAmount = Property(gray);
    instance.alpha = Property(alpha);
    instance.line = line;
    // Half flattened, it sorts .5 * 18 = 9 units further back. The shadow goes as soon as
    // flattening begins.
    instance.precedence = precedence - flatness * stainDepth;
    instance.shadow = shadow && flatness == 0;
    if (instance.alpha > 0)
        view.figures.push_back(instance);
}

Vec3 FigureRenderer::JointPosition(std::string_view joint) const {
    const Figure& shown = GetFigure();
    int index = shown.Joint(joint);
    // The pose is the one last sampled, so a clip shown since then does not count yet; before the
    // first pose the object's own place has to do.
    if (index < 0 || pose.empty())
        return object->Position();
    std::vector<Affine> matrices(shown.joints.size());
    shown.Matrices(pose, Placement(), matrices.data());
    return matrices[index].origin;
}
