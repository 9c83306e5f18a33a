#include "presentation/units/HeroFaces.h"

#include <algorithm>

#include "battle/units/BattleContext.h"
#include "battle/units/Life.h"
#include "engine/world/Camera.h"
#include "player/AttributeContainer.h"

namespace {
std::vector<Rect> faces;
}

void HeroFaces::Find() {
    constexpr float height = 2.3f, radius = 0.7f;
    faces.clear();
    Camera* camera = Camera::Main();
    if (!camera)
        return;
    float pixels = radius * camera->View().PixelsPerUnit(camera->PictureSize());
    for (const auto& hero : BattleContext::Get().battleCharacters[0])
        if (hero && !hero->life->IsDead()) {
            Vec2 face = camera->WorldToScreen(hero->object->DrawnPosition() + Vec3{0, height, 0});
            faces.push_back({face.x - pixels, face.y - pixels, 2 * pixels, 2 * pixels});
        }
}

const std::vector<Rect>& HeroFaces::Now() { return faces; }

bool HeroFaces::Meet(const Rect& box) {
    return std::ranges::any_of(faces, [&](const Rect& face) { return face.Overlaps(box); });
}
