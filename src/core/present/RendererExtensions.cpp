/*
 * Keeps the shared materials of renderers for a later return, counts the corners of a rect that
 * lie on the screen, and tests objects for hits. Materials are filed by instance number: save
 * before an effect changes the renderer, revert as often as needed, then dispose. The hit tests
 * choose by component: a Graphic is compared as a rect on the canvas, a Drawable by its box in the
 * world, and an object with neither is never hit.
 */
#include "core/present/RendererExtensions.h"

#include <unordered_map>

#include "core/objects/Bounds.h"
#include "core/present/VnVectorExtension.h"
#include "engine/app/Screen.h"
#include "engine/base/ProgramLoad.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/world/Camera.h"

namespace RendererExtensions {

// Each entry holds a share of its material, so the material stays alive until it is disposed of or
// the map is cleared.
static std::unordered_map<int, std::shared_ptr<Material>> _savedSharedMaterials;
static const AtProgramLoad reset(30, [] { _savedSharedMaterials.clear(); });

void SaveSharedMaterials(Drawable* renderer) {
    // A second save overwrites the first, so it must not come while an effect's material is set as
    // the shared one.
    _savedSharedMaterials[renderer->InstanceId()] = renderer->SharedMaterial();
}

void RevertToSharedMaterials(Drawable* renderer) {
    auto saved = _savedSharedMaterials.find(renderer->InstanceId());
    // Without a saved entry the renderer keeps its own material too. A revert leaves the entry in
    // place.
    if (saved == _savedSharedMaterials.end())
        return;
    renderer->DropOwnMaterial();
    renderer->SetSharedMaterial(saved->second);
}

void DisposeSharedMaterials(Drawable* renderer) {
    _savedSharedMaterials.erase(renderer->InstanceId());
}

int CountCornersVisibleFrom(const RectTransform* rectTransform, const Camera* camera) {
    int count = 0;
    for (int i = 0; i < 4; i++) {
        Vec2 pixel = camera->WorldToScreen(rectTransform->WorldCorner(i));
        // A hit adds 1, so the answer runs from 0 to 4.
        count += Rect{0, 0, Screen::size.x, Screen::size.y}.Contains(pixel);
    }
    return count;
}

}  // namespace RendererExtensions

namespace VnSceneObjectExtension {

static Rect OnCanvas(const SceneObject* widget, const Canvas* canvas) {
    auto corner = [&](int index) {
        Vec3 pixel = widget->rect->WorldCorner(index);
        return VnVectorExtension::sToCanvasPos({pixel.x, pixel.y}, canvas);
    };
    // Corners 0 and 2 lie opposite each other: (10, 20) and (110, 60) give a rect at (10, 20) of
    // size 100 by 40.
    Vec2 low = corner(0), size = corner(2) - low;
    return {low.x, low.y, size.x, size.y};
}

static bool Touch(const Bounds& a, const Bounds& b) {
    Vec3 aMin = a.Min(), aMax = a.Max(), bMin = b.Min(), bMax = b.Max();
    // Equal edges count as touching; a box without size, as hitTest2D makes from a point, depends
    // on that at the border.
    return aMin.x <= bMax.x && bMin.x <= aMax.x && aMin.y <= bMax.y && bMin.y <= aMax.y &&
           aMin.z <= bMax.z && bMin.z <= aMax.z;
}

bool hitTest2D(const SceneObject* object, Vec2 worldPos, const Canvas* canvas) {
    // The point lies at z 0, so the box of a world object must reach z 0 to be hit.
    Vec3 place{worldPos.x, worldPos.y, 0};
    if (object->GetComponent<Graphic>())
        return OnCanvas(object, canvas).Contains(VnVectorExtension::wToCanvasPos(place, canvas));
    return object->GetComponent<Drawable>() && Touch(vn::GetWorldBounds(*object), {place, {}});
}

bool hitTest2D(const SceneObject* object, const SceneObject* other, const Canvas* canvas) {
    // A Graphic never hits an object without one, as canvas and world places are not comparable.
    if (object->GetComponent<Graphic>())
        return other->GetComponent<Graphic>() &&
               OnCanvas(object, canvas).Overlaps(OnCanvas(other, canvas));
    return object->GetComponent<Drawable>() && other->GetComponent<Drawable>() &&
           Touch(vn::GetWorldBounds(*object), vn::GetWorldBounds(*other));
}

}  // namespace VnSceneObjectExtension
