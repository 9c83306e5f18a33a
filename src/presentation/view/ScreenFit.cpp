/*
 * Derives the size of the picture and the height of the camera's view from the screen's ratio.
 * ChangeResolution sets the first where there is a renderer and the platform isn't a desktop, and
 * the second on request on any platform.
 */
#include "presentation/view/ScreenFit.h"

#include "core/log/Trace.h"
#include "core/log/Vn.h"
#include "engine/app/Program.h"
#include "engine/base/ProgramLoad.h"
#include "engine/gfx/Renderer.h"
#include "engine/world/Camera.h"
#include "services/Platform.h"

static const AtProgramLoad reset(100, [] { ScreenFit::overallScaleRatio = 1; });

Vec2 ScreenFit::Resolution(float screenWidth, float curRatio, float baseRatio) {
    Vec2 size{1280, 720};
    if (std::abs(curRatio - baseRatio) >= .01f) {
        // A screen of 2400 x 1080 is wider than 16:9 and becomes 1600 x 720; one of 2048 x 1536 is
        // narrower and becomes 1280 x 960. A width up to 1280 is kept.
        float width = screenWidth <= size.x  ? screenWidth
                      : curRatio > baseRatio ? curRatio * size.y
                                             : size.x;
        size = {width, width / curRatio};
    }
    return {float(RoundToEven(size.x)), float(RoundToEven(size.y))};
}

void ScreenFit::ChangeResolution(float screenWidth, float curRatio, float baseRatio,
                                 bool changeCameraSize) {
    Renderer* renderer = Program::GetRenderer();
    if (renderer && Platform::kind != Platform::Kind::desktop) {
        Vec2 size = Resolution(screenWidth, curRatio, baseRatio);
        vn::traceInfoFormat("Resolution {0} x {1} becomes {2} x {3}", renderer->Width(),
                            renderer->Height(), size.x, size.y);
        renderer->SetResolution(int(size.x), int(size.y));
        renderer->SetFullScreen(true);
    }
    if (changeCameraSize)
        ChangeCameraSize(curRatio, baseRatio);
}

float ScreenFit::CameraSize(float curRatio, float baseRatio) {
    // 16:9 gives 12 and 4:3 gives 16, the upper limit. The lower limit is reached at 2:1, so 20:9
    // gets 10.6666 instead of 9.6.
    return Clamp(12 / curRatio * baseRatio, 10.6666f, 16.0f) * overallScaleRatio;
}

void ScreenFit::ChangeCameraSize(float curRatio, float baseRatio) {
    if (Camera* camera = vn::MainCameraOrFirst())
        camera->orthographicSize = CameraSize(curRatio, baseRatio);
}
