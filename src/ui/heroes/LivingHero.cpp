#include "ui/heroes/LivingHero.h"

#include <algorithm>
#include <cmath>

#include "data/GameConst.h"
#include "data/tables/CharacterCsvData.h"
#include "engine/gfx/Texture.h"
#include "engine/loop/Clock.h"
#include "engine/text/Utf.h"
#include "engine/ui/Diorama.h"
#include "engine/world/Camera.h"
#include "engine/world/FigureRenderer.h"
#include "player/AttributeContainer.h"
#include "presentation/BattleSights.h"

REGISTER_COMPONENT(LivingHero)

namespace {
constexpr int ownLayer = 29;  // that its camera sees, and nothing else stands on
constexpr float cheerSeconds = .9f, blendSeconds = .14f, arriveSeconds = .35f;
// World units that the picture shows at least: room for antlers, spears and a jump.
constexpr Vec2 leastRoom{3.2f, 4.1f};
}  // namespace

void LivingHero::OnCreated() {
    object->layer = ownLayer;
    SceneObject& holder = SceneObject::Create("Camera", object);
    holder.SetActive(false);
    camera = &holder.AddComponent<Camera>();
    camera->onlyLayer = ownLayer;
    ShowPicture(nullptr);
}

void LivingHero::Show(const AttributeContainer& hero) {
    std::string name = BattleSights::FigureOf(*hero.csvData);
    if (name != figureName) {
        figureName = name;
        shownAt = Clock::RealTime();
        cheersFrom = cheersUntil = shownAt - 10;
    }
    if (plinth) {
        size_t grade = size_t(std::clamp(hero.Grade(), 1, GameConst::CharacterMaxGrade));
        plinth->SetSprite("plinth_" + ToLower(GameConst::SimpleRankStrs[grade]));
    }
    if (backdrop)
        backdrop->SetSprite("hero_stage_" + EnumName(hero.csvData->element));
}

// Whoever buys on and on sees one long cheer.
void LivingHero::Cheer() {
    double now = Clock::RealTime();
    if (now > cheersUntil)
        cheersFrom = now;
    cheersUntil = now + cheerSeconds;
}

// The picture has as many pixels as the image covers.
void LivingHero::OnLateFrame() {
    Rect box = object->rect->WorldBox();
    int width = int(std::lround(box.width)), height = int(std::lround(box.height));
    bool seen = !figureName.empty() && width > 1 && height > 1;
    const auto& picture = camera->target;
    if (seen && (!picture || picture->Width() != width || picture->Height() != height)) {
        camera->target = RenderTexture::Create(width, height, 4);
        ShowPicture(camera->target);
    }
    camera->object->SetActive(seen);
}

// Its picture takes some ten megabytes, and is made anew with the next frame that shows it.
void LivingHero::OnDisabled() {
    Drawable::OnDisabled();
    if (camera)
        camera->target = nullptr;
    ShowPicture(nullptr);
}

// An image without a texture would be a white box until the first picture is there.
void LivingHero::ShowPicture(std::shared_ptr<RenderTexture> picture) {
    if (auto* image = GetComponent<Image>()) {
        image->enabled = picture != nullptr;
        image->texture = std::move(picture);
    }
}

void LivingHero::Pose(const Figure& figure) {
    double now = Clock::RealTime();
    figure.Sample(*figure.Clip("idle"), now - shownAt, idle);
    float cheering = std::min(SmoothStep(0, blendSeconds, float(now - cheersFrom)),
                              SmoothStep(0, blendSeconds, float(cheersUntil - now)));
    const FigureClip* clip = figure.Clip("cheer");
    if (!clip || cheering <= 0) {
        pose = idle;
        return;
    }
    figure.Sample(*clip, now - cheersFrom, cheer);
    BlendPoses(idle, cheer, cheering, pose);
}

void LivingHero::Draw(WorldView& view, const Camera& from) {
    if (&from != camera.Get())
        return;
    const Figure& figure = GetFigure(figureName, true);
    Pose(figure);

    Vec2 size = from.PictureSize();
    float halfHeight = std::max(leastRoom.y, leastRoom.x * size.y / size.x) / 2;
    view.camera = WorldCamera::Over({0, halfHeight * (1 - 2 * feet), 0}, 10, halfHeight);
    view.light = Diorama::StageLight();
    view.fine = true;
    view.shadows = view.lines = false;

    // It swings round as it arrives, and then looks slowly from side to side.
    double seconds = Clock::RealTime() - shownAt;
    float away = 1 - SmoothStep(0, arriveSeconds, float(seconds));
    float turn = 18 + 12 * float(std::sin(seconds * .55)) - 70 * away;
    FigureInstance instance;
    instance.figure = &figure;
    instance.pose = &pose;
    instance.world = Affine::From({0, .35f * away * away, 0}, Quat::Yaw(turn), {1, 1, 1});
    view.figures.push_back(instance);
}
