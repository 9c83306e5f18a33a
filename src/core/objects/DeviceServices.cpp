#include "core/objects/DeviceServices.h"

#include <cmath>

#include "core/log/Trace.h"
#include "core/text/StringUtil.h"
#include "engine/app/Screen.h"
#include "engine/ui/EventSystem.h"

REGISTER_COMPONENT(VnGroupBit)

static const AtProgramLoad reset(30, [] { VnGlobalEvent::OnEvent.Clear(); });

namespace VnInput {

Vec2 centerScreenPos() { return {float(int(Screen::size.x) / 2), float(int(Screen::size.y) / 2)}; }

Vec3 MouseXYWorld3D(const Camera* cam, float screenPlaneDistance,
                    const SceneObject* targetObjForPlane) {
    Vec2 pointer = Input::MousePosition();
    if (targetObjForPlane)
        return VnVectorExtension::sToWorld3DPos(pointer, cam, targetObjForPlane);
    return VnVectorExtension::sToWorld3DPos(pointer, cam, screenPlaneDistance);
}

Vec2 MouseXYWorld2D(const Camera* cam, float screenPlaneDistance,
                    const SceneObject* targetObjForPlane) {
    return VnVectorExtension::toVec2(MouseXYWorld3D(cam, screenPlaneDistance, targetObjForPlane));
}

Vec2 MouseXYCanvas(const Canvas* canvas) {
    return VnVectorExtension::sToCanvasPos(Input::MousePosition(), canvas);
}

}  // namespace VnInput

namespace VnDeviceUtil {

void CopyToClipboard(const std::string& str) {
    if (EventSystem::writeClipboard)
        EventSystem::writeClipboard(str);
}

void Vibrate() { vn::trace("vibrate"); }

float GetDiagonalScreenSizeInInches() { return Screen::size.Length() / float(GetDPI()); }

void ResetUiDragThreshold(float dragThresholdCM) {
    if (EventSystem::current)
        EventSystem::current->dragThreshold = int(dragThresholdCM * float(GetDPI()) / 2.54f);
}

std::string GetDeviceID() {
    std::string id = Preferences::GetString("deviceId");
    if (id.empty()) {
        id = StringUtil::GetMD5Hash(StringUtil::GetUuidString());
        Preferences::SetString("deviceId", id);
    }
    return id;
}

}  // namespace VnDeviceUtil
