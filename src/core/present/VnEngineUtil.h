#pragma once

#include <vector>

#include "engine/base/Enums.h"
#include "engine/loop/Routine.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasScaler.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"

class Camera;
class SpriteRenderer;

// How a picture fills an area: covering it, wholly inside it, by one side, or stretched.
ENUM(ResizeType, FitInBox, MatchWidthOrHeight, MatchWidth, MatchHeight, FitWidthHeight)

namespace VnGameUtil {
constexpr Rect RefScreenSize{0, 0, 1280, 720};
}

namespace VnEngineUtil {

// The size that a picture of one size gets in an area of another.
Vec2 Fitted(Vec2 size, Vec2 area, ResizeType resizeType);
// Scales its object so that it fills the view of the main camera.
void ResizeSpriteToScreen(SpriteRenderer* sprRenderer, ResizeType resizeType);
void ResizeRectTransformToScreen(RectTransform* rt, const Canvas* canvas, ResizeType resizeType,
                                 bool useRefScreenAspect = false);

// In canvas units, as the scaler would make it for the screen as it is now.
Vec2 GetCanvasSizeAfterCanvasScaler(const Canvas* canvas, const CanvasScaler* scaler);

// World lengths and places on whole screen pixels; halves go to the even one.
float RoundToNearestPixel(float length, const Camera* camera);
Vec2 RoundToNearestPixel(Vec2 position);
Vec3 RoundToNearestPixel(Vec3 position);

// Whether something of a canvas that takes pointers lies under a screen point, and what. With
// `useEventSystem` the pointer's own place counts instead, on all canvases. The first form asks the
// main canvas and fails without one.
bool IsPositionOverUIObject(Vec2 position, std::vector<SceneObject*>* resultUiObjects = nullptr,
                            bool useEventSystem = false);
bool IsPositionOverUIObjectForCanvas(const Canvas* canvas, Vec2 position,
                                     std::vector<SceneObject*>* resultUiObjects = nullptr,
                                     bool useEventSystem = false);
int GraphicRaycastCustom(const Canvas* canvas, Vec2 pointerPosition,
                         std::vector<SceneObject*>* results = nullptr);

// Whether the pointer is still on the button it pressed.
bool IsButtonRealClick(const Selectable* button);

// One event system stays, an active one if there is any.
void DeleteRedundantEventSystems();
void Quit();
// Lets go of the pictures that nothing shows; they are read again when something does.
void DisposeMemory();

}  // namespace VnEngineUtil

// Keeps an image as large as its canvas.
class UIBackgroundFitter : public Component {
    COMPONENT(UIBackgroundFitter, Component, resizeType)

    ResizeType resizeType = ResizeType::FitInBox;
    void Resize();
    Routine DelayResize();  // at once; it ends a frame later
    void OnFrame() override;

private:
    ResizeType fittedType = ResizeType::FitInBox;
    Vec2 fittedScreen;
};
