#pragma once

#include "core/async/CObject.h"
#include "core/objects/VnSceneObjectExtension.h"
#include "core/present/VnTransformExtension.h"
#include "engine/anim/Animator.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Polyline.h"
#include "engine/world/SpriteRenderer.h"

// The usual components of an object, or of a component's object; null when it has none.
namespace VnSceneObjectExtension {

SceneObject* tr(auto* obj) { return ObjectOf(obj); }
RectTransform* rectTr(auto* obj) { return ObjectOf(obj)->rect; }
SpriteRenderer* spr(auto* obj) { return comp<SpriteRenderer>(obj); }
Image* image(auto* obj) { return comp<Image>(obj); }
Label* text(auto* obj) { return comp<Label>(obj); }
Animator* animator(auto* obj) { return comp<Animator>(obj); }
CObject* cobj(auto* obj) { return comp<CObject>(obj); }

inline RectTransform* parentRectTr(const RectTransform* rect) {
    SceneObject* parent = rect->object->Parent();
    return parent ? parent->rect : nullptr;
}

// Components are looked up anew each time, so the saved places are all there is to forget.
inline void disposeAllCache() { VnTransformExtension::DisposeAll(); }

}  // namespace VnSceneObjectExtension

namespace VnLineRendererExtension {
inline void ExtSetPositionCount(Polyline* line, int count) {
    line->points.resize(size_t(std::max(count, 0)));
}
}  // namespace VnLineRendererExtension
