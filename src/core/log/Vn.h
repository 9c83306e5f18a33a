#pragma once

#include "engine/base/Ref.h"
#include "engine/math/Rect.h"

class Camera;
class Canvas;
class VnUtilBehaviour;

// Start-up of the library. The game calls init once, with the canvas and camera when it holds them;
// with every scene change the library starts over by itself: calls that still wait are dropped,
// canvas and camera are looked for anew, the host lives on.
namespace vn {

// None until there are any.
inline Ref<Canvas> mainCanvas;
inline Ref<Camera> mainCamera;

void init(Canvas* _mainCanvas = nullptr, Camera* _mainCamera = nullptr);
bool isInited();
void dispose();

// The host on which the library's routines run; none before init.
VnUtilBehaviour* vnUtil();

Canvas* FindMainCanvas(Canvas* _mainCanvas, bool delayed = false);
Canvas* MainCanvasOrFirst();  // the first active canvas while there is no main one
Camera* MainCameraOrFirst();
Rect mainCanvasRect(Canvas* canvas = nullptr);

int frameCount();
int fixedStepCount();
int updateStepCount();
float updateStepTime();
bool updateStepCheck();
float updateStepTerm();
void setUpdateStepTerm(float seconds);

// For measuring by hand; times in seconds of the machine's clock.
void stopwatchStart();
double stopwatchDeltaElapsed();
double stopwatchPrintDeltaElapsed();  // milliseconds
double stopwatchStop();               // milliseconds
double stopwatchPrintTotalElapsed();  // milliseconds

bool supportAnsi();  // whether the console shows colours

}  // namespace vn
