/*
 * Fits sprites and UI rectangles to the screen, rounds positions to whole pixels, finds out what
 * lies under a pointer, and holds a few services for the whole program. Both resize functions work
 * out the area to fill in their own units and leave the choice of size to Fitted.
 * UIBackgroundFitter does the same for its own object and repeats it when the screen or the resize
 * type changes.
 */
#include "core/present/VnEngineUtil.h"

#include <cmath>

#include "core/Error.h"
#include "core/log/Vn.h"
#include "engine/app/Screen.h"
#include "engine/gfx/SpriteLibrary.h"
#include "engine/input/Input.h"
#include "engine/scene/Scene.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Layout.h"
#include "engine/world/Camera.h"
#include "engine/world/SpriteRenderer.h"

REGISTER_COMPONENT(UIBackgroundFitter)

namespace VnEngineUtil {

// Size must not be 0 in either direction. For size (100, 50) and area (200, 200) the scales are 2
// and 4: FitInBox takes the larger and covers the area with (400, 200), MatchWidthOrHeight takes
// the smaller and stays inside with (200, 100).
Vec2 Fitted(Vec2 size, Vec2 area, ResizeType resizeType) {
    Vec2 scale{area.x / size.x, area.y / size.y};
    switch (resizeType) {
        case ResizeType::FitInBox:
            return size * std::max(scale.x, scale.y);
        case ResizeType::MatchWidthOrHeight:
            return size * std::min(scale.x, scale.y);
        case ResizeType::MatchWidth:
            return size * scale.x;
        case ResizeType::MatchHeight:
            return size * scale.y;
        case ResizeType::FitWidthHeight:
            return area;
    }
    return size;
}

void ResizeSpriteToScreen(SpriteRenderer* sprRenderer, ResizeType resizeType) {
    const Camera* camera = Camera::Main();
    Vec2 size = sprRenderer ? sprRenderer->LocalRect().Size() : Vec2{};
    if (!camera || size.x <= 0 || size.y <= 0 || resizeType > ResizeType::FitWidthHeight)
        return;
    // The camera's orthographicSize is half the height it sees: with 5 and a screen of 1920 x 1080
    // the view is about 17.8 x 10 world units.
    Vec2 view = Screen::size * (2 * camera->orthographicSize / Screen::size.y);
    Vec2 scale = Fitted(size, view, resizeType) / size;
    sprRenderer->object->SetLocalScale({scale.x, scale.y, 0});
}

void ResizeRectTransformToScreen(RectTransform* rt, const Canvas* canvas, ResizeType resizeType,
                                 bool useRefScreenAspect) {
    if (!rt)
        return;
    Vec2 area = canvas->object->rect->Size();
    if (useRefScreenAspect) {
        auto* scaler = canvas->GetComponent<CanvasScaler>();
        Vec2 reference = scaler ? scaler->referenceResolution : VnGameUtil::RefScreenSize.Size();
        // On a screen narrower in shape than the reference, the area is scaled until its width is
        // the reference width, otherwise until the heights agree. Its own proportions stay.
        bool tall = Screen::size.x / Screen::size.y <= reference.x / reference.y;
        area *= tall ? reference.x / area.x : reference.y / area.y;
    }
    rt->SetSize(Fitted(rt->Size(), area, resizeType));
}

Vec2 GetCanvasSizeAfterCanvasScaler(const Canvas*, const CanvasScaler* scaler) {
    return Screen::size / scaler->ScaleFor(Screen::size);
}

float RoundToNearestPixel(float length, const Camera* camera) {
    // Pixels to one world unit: 1080 / (2 * 5) is 108, so a length of 0.13 is 14.04 pixels and
    // becomes 14 / 108.
    float pixels = Screen::size.y / (2 * camera->orthographicSize);
    return std::nearbyint(length * pixels) / pixels;
}
Vec2 RoundToNearestPixel(Vec2 position) {
    const Camera* camera = Camera::Main();
    return {RoundToNearestPixel(position.x, camera), RoundToNearestPixel(position.y, camera)};
}
Vec3 RoundToNearestPixel(Vec3 position) {
    Vec2 rounded = RoundToNearestPixel(Vec2{position.x, position.y});
    return {rounded.x, rounded.y, position.z};
}

// Hits are added to results without clearing it; null is allowed when only the count matters.
int GraphicRaycastCustom(const Canvas* canvas, Vec2 pointerPosition,
                         std::vector<SceneObject*>* results) {
    int count = 0;
    for (SceneObject* hit : Canvas::HitAll(pointerPosition)) {
        if (!hit->IsChildOf(*canvas->object))
            continue;
        count++;
        if (results)
            results->push_back(hit);
    }
    return count;
}

bool IsPositionOverUIObjectForCanvas(const Canvas* canvas, Vec2 position,
                                     std::vector<SceneObject*>* resultUiObjects,
                                     bool useEventSystem) {
    if (!useEventSystem)
        return GraphicRaycastCustom(canvas, position, resultUiObjects) > 0;
    // The event system is asked about the current pointer, so position and resultUiObjects play no
    // part on this way.
    const Input::Pointer* pointer = Input::Primary();
    return EventSystem::IsPointerOver(pointer ? pointer->id : LeftMouse);
}

bool IsPositionOverUIObject(Vec2 position, std::vector<SceneObject*>* resultUiObjects,
                            bool useEventSystem) {
    // Only the search without the event system needs the main canvas, so only that one checks it.
    if (!useEventSystem && !vn::mainCanvas)
        throw Error("vn.mainCanvas is null.");
    if (!useEventSystem && !vn::mainCanvas->receivesPointers)
        throw Error("vn.mainCanvas has no receivesPointers.");
    return IsPositionOverUIObjectForCanvas(vn::mainCanvas, position, resultUiObjects,
                                           useEventSystem);
}

bool IsButtonRealClick(const Selectable* button) {
    const Graphic* target = button->targetGraphic;
    const SceneObject* object = target ? target->object : button->object;
    const Input::Pointer* pointer = Input::Primary();
    Vec2 pixel = pointer ? pointer->position : Input::MousePosition();
    // Tested in the graphic's own space, so its scale and rotation are taken into account.
    Vec3 local = object->InverseTransformPoint({pixel.x, pixel.y, 0});
    return object->rect->LocalRect().Contains({local.x, local.y});
}

void DeleteRedundantEventSystems() {
    Ref<EventSystem> kept = Scenes::FindComponent<EventSystem>();
    for (EventSystem* system : Scenes::FindComponents<EventSystem>(true)) {
        // If the first search found none, the first system in the list is kept, so one is left
        // over.
        if (!kept)
            kept = system;
        if (system != kept)
            system->object->Destroy();
    }
}

void Quit() { AppEvents::Quit(); }

void DisposeMemory() { SpriteLibrary::Shared().UnloadUnused(); }

}  // namespace VnEngineUtil

void UIBackgroundFitter::Resize() {
    // Layout comes first, because the canvas size read below depends on it.
    Layout::RebuildAll();
    Canvas* canvas = object->GetComponentInParent<Canvas>();
    if (!canvas || !object->rect)
        return;
    // Starts again from the sprite's own size, or the proportions of an earlier FitWidthHeight
    // would carry over.
    if (Image* image = GetComponent<Image>(); image && image->sprite)
        image->SetNativeSize();
    VnEngineUtil::ResizeRectTransformToScreen(object->rect, canvas, resizeType);
}

Routine UIBackgroundFitter::DelayResize() {
    Resize();
    co_await NextFrame();
}

void UIBackgroundFitter::OnFrame() {
    // The layout rebuild is costly to repeat, so it runs only after a change.
    if (resizeType == fittedType && Screen::size == fittedScreen)
        return;
    fittedType = resizeType;
    fittedScreen = Screen::size;
    Resize();
}
