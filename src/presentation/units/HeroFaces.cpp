#include "presentation/units/HeroFaces.h"

#include <algorithm>

#include "battle/units/BattleContext.h"
#include "battle/units/Life.h"
#include "engine/ui/RectTransform.h"
#include "engine/world/Camera.h"
#include "player/AttributeContainer.h"

namespace {
std::vector<Rect> faces, gauges;
}

void HeroFaces::Find() {
    constexpr float height = 2.3f, radius = 0.7f;
    faces.clear();
    gauges.clear();
    Camera* camera = Camera::Main();
    if (!camera)
        return;
    float pixels = radius * camera->View().PixelsPerUnit(camera->PictureSize());
    for (const auto& hero : BattleContext::Get().battleCharacters[0])
        if (hero && !hero->life->IsDead()) {
            Vec2 face = camera->WorldToScreen(hero->object->DrawnPosition() + Vec3{0, height, 0});
            faces.push_back({face.x - pixels, face.y - pixels, 2 * pixels, 2 * pixels});
            if (const SceneObject* gauge = hero->life->GetLifeBarObject(); gauge && gauge->rect)
                gauges.push_back(gauge->rect->WorldBox());
        }
}

const std::vector<Rect>& HeroFaces::Now() { return faces; }

bool HeroFaces::Meet(const Rect& box) {
    auto meets = [&](const Rect& other) { return other.Overlaps(box); };
    return std::ranges::any_of(faces, meets) || std::ranges::any_of(gauges, meets);
}
