#pragma once

#include "engine/ui/RectTransform.h"
#include "engine/world/Drawable.h"

class Camera;
class Canvas;

namespace RendererExtensions {

// A renderer's shared material is remembered while effects work on a copy, and put back.
void SaveSharedMaterials(Drawable* renderer);
void RevertToSharedMaterials(Drawable* renderer);
void DisposeSharedMaterials(Drawable* renderer);

int CountCornersVisibleFrom(const RectTransform* rectTransform, const Camera* camera);
inline bool IsFullyVisibleFrom(const RectTransform* rectTransform, const Camera* camera) {
    return CountCornersVisibleFrom(rectTransform, camera) == 4;
}
inline bool IsPartialVisibleFrom(const RectTransform* rectTransform, const Camera* camera) {
    return CountCornersVisibleFrom(rectTransform, camera) > 0;
}

}  // namespace RendererExtensions

namespace VnSceneObjectExtension {

// Whether a place in the world lies on the object as the screen shows it; whether two objects
// overlap. Widgets are compared on the canvas, things of the world by their boxes.
bool hitTest2D(const SceneObject* object, Vec2 worldPos, const Canvas* canvas = nullptr);
bool hitTest2D(const SceneObject* object, const SceneObject* other, const Canvas* canvas = nullptr);

}  // namespace VnSceneObjectExtension
