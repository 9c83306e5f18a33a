#pragma once

#include <functional>
#include <vector>

#include "core/math/Random.h"
#include "engine/scene/SceneObject.h"

// Upright boxes around objects. A box without a size is a single place.
namespace vn {

// Of a widget its four corners, of anything drawn in the world its own box, else its place.
Bounds GetWorldBounds(const SceneObject& object, bool exceptEmpty = false);
Bounds GetLocalBounds(const SceneObject& object);

// With everything below. Objects that the predicate leaves out count as the world's origin unless
// empty boxes are left out as well.
Bounds GetWorldBoundsChildrenAndSelf(
    const SceneObject& object,
    const std::function<bool(const SceneObject&)>& exceptPredicate = nullptr,
    bool exceptInactive = false, bool exceptEmpty = false);
Bounds CalcBounds(const std::vector<SceneObject*>& objects, bool exceptInactive = false,
                  bool exceptEmpty = false);

bool SupportsRectLayout(const SceneObject* object);

// The twelve edges as pairs of ends: around the near face, around the far one, then between them.
std::vector<Vec3> WorldBoundsToWorldPoints(const Bounds& bounds);
std::vector<Vec3> LocalBoundsToWorldPoints(const SceneObject& object, const Bounds& bounds);

}  // namespace vn
