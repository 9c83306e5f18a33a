/*
 * Works out where living heroes' faces and heads lie on the screen. Find refills both lists from
 * the main camera, and Now and Heads hand out references to them, so their contents change with
 * the next Find.
 */
#include "presentation/units/HeroFaces.h"

#include <algorithm>

#include "battle/units/BattleContext.h"
#include "battle/units/Life.h"
#include "engine/ui/RectTransform.h"
#include "engine/world/Camera.h"
#include "player/AttributeContainer.h"

namespace {
std::vector<Rect> faces, heads;

Rect Around(const Rect& a, const Rect& b) {
    float x = std::min(a.x, b.x), y = std::min(a.y, b.y);
    return {x, y, std::max(a.Max().x, b.Max().x) - x, std::max(a.Max().y, b.Max().y) - y};
}
}  // namespace

void HeroFaces::Find() {
    constexpr float height = 2.3f, radius = 0.7f;
    faces.clear();
    // Both lists are emptied before the camera is checked, so without one they stay empty instead
    // of old.
    heads.clear();
    Camera* camera = Camera::Main();
    if (!camera)
        return;
    // At 100 pixels per unit the radius is 70 pixels and a face becomes a square of 140.
    float pixels = radius * camera->View().PixelsPerUnit(camera->PictureSize());
    for (const auto& hero : BattleContext::Get().battleCharacters[0])
        if (hero && !hero->life->IsDead()) {
            Vec2 face = camera->WorldToScreen(hero->object->DrawnPosition() + Vec3{0, height, 0});
            faces.push_back({face.x - pixels, face.y - pixels, 2 * pixels, 2 * pixels});
            // A hero without a gauge gets a face but no head, so the two lists need not match by
            // index.
            if (const SceneObject* gauge = hero->life->GetLifeBarObject(); gauge && gauge->rect)
                heads.push_back(Around(faces.back(), gauge->rect->WorldBox()));
        }
}

const std::vector<Rect>& HeroFaces::Now() { return faces; }

const std::vector<Rect>& HeroFaces::Heads() { return heads; }
