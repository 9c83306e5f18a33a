#include "presentation/view/ScreenFit.h"

#include "core/log/Vn.h"
#include "engine/base/ProgramLoad.h"
#include "engine/world/Camera.h"

static const AtProgramLoad reset(100, [] { ScreenFit::overallScaleRatio = 1; });

float ScreenFit::CameraSize(float curRatio, float baseRatio) {
    return Clamp(12 / curRatio * baseRatio, 10.6666f, 16.0f) * overallScaleRatio;
}

void ScreenFit::ChangeCameraSize(float curRatio, float baseRatio) {
    if (Camera* camera = vn::MainCameraOrFirst())
        camera->orthographicSize = CameraSize(curRatio, baseRatio);
}
