/*
 * Bundles small services over the engine: a program-wide event, pointer positions, sound
 * placement, clipboard, screen measures and a device id. Plain functions that join or leave the
 * event are queued under a lock, and OnEvent() applies the queue before it hands out the event, so
 * other threads never touch the event itself. The device id lives in memory and in the
 * preferences. The reset at program load empties the event and the id in memory, but not the
 * preferences.
 */
#include "core/objects/DeviceServices.h"

#include <cmath>
#include <mutex>

#include "core/log/Trace.h"
#include "core/text/StringUtil.h"
#include "engine/app/Screen.h"
#include "engine/audio/AudioSource.h"
#include "engine/gfx/Texture.h"
#include "engine/ui/EventSystem.h"
#include "engine/world/Camera.h"

REGISTER_COMPONENT(VnGroupBit)

static std::string _cachedDeviceId;

static std::mutex mutex;
// Functions that came to the global event (true) or left it since it was last used. Like the event,
// they are never destroyed: work may go on while the program ends.
[[clang::no_destroy]] static std::vector<std::pair<VnGlobalEvent::OnEventDelegate, bool>> changes;

// OnEvent() applies what is still queued before Clear() runs, so waiting registrations are dropped
// as well.
static const AtProgramLoad reset(30, [] {
    VnGlobalEvent::OnEvent().Clear();
    _cachedDeviceId.clear();
});

Event<int, const std::string&>& VnGlobalEvent::OnEvent() {
    [[clang::no_destroy]] static Event<int, const std::string&> event;
    std::unique_lock lock(mutex);
    // The queue is left empty, so each change is applied once. The lock is released before the
    // event is touched; it guards the queue alone.
    auto due = std::exchange(changes, {});
    lock.unlock();
    // In the order they were queued, so that a function that came and then left ends up outside.
    for (auto [callback, came] : due)
        came ? event.Add(callback) : event.Remove(callback);
    return event;
}
void VnGlobalEvent::Register(OnEventDelegate callback) {
    std::lock_guard lock(mutex);
    changes.emplace_back(callback, true);
}
void VnGlobalEvent::Unregister(OnEventDelegate callback) {
    std::lock_guard lock(mutex);
    changes.emplace_back(callback, false);
}

int VnPlatformUtil::GetMaxTextureSize() { return Texture::MaxSize(); }

void VnAudioUtil::Set3DSound(AudioSource* audioSource) {
    audioSource->spatialBlend = 1;
    audioSource->maxDistance = 75;
    // Positions on both curves are shares of maxDistance: 0.2 * 75 = 15 units, where the volume
    // reaches 0.
    audioSource->spatialBlendCurve = {
        {{0, 0}, {0.076f, 0.11f, 5}, {0.108f, 0.75f, 10}, {0.2f, 1}, {1, 1}}, true};
    audioSource->rolloffCurve = {{{0, 1}, {0.2f, 0}, {1, 0}}, true};
}

namespace VnInput {

// Whole pixels: a width of 1281 gives 640, not 640.5.
Vec2 centerScreenPos() { return {float(int(Screen::size.x) / 2), float(int(Screen::size.y) / 2)}; }

Vec3 MouseXYWorld3D(const Camera* cam, float screenPlaneDistance,
                    const SceneObject* targetObjForPlane) {
    Vec2 pointer = Input::MousePosition();
    // With a target object its plane sets the depth and screenPlaneDistance is ignored.
    if (targetObjForPlane)
        return VnVectorExtension::sToWorld3DPos(pointer, cam ? cam : Camera::Main(),
                                                targetObjForPlane);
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

float GetDPI_OldWay() { return Screen::dotsPerInch; }

float GetDiagonalScreenSizeInInches() { return Screen::size.Length() / float(GetDPI()); }

void ResetUiDragThreshold(float dragThresholdCM) {
    // At 288 dots per inch, the default 0.5 cm gives 0.5 * 288 / 2.54 = 56.7, cut to 56 pixels.
    if (EventSystem::current)
        EventSystem::current->dragThreshold = int(dragThresholdCM * float(GetDPI()) / 2.54f);
}

std::string GetDeviceID() {
    if (_cachedDeviceId.empty())
        _cachedDeviceId = Preferences::GetString("deviceId");
    if (_cachedDeviceId.empty())
        _cachedDeviceId = StringUtil::GetMD5Hash(StringUtil::GetUuidString());
    // Also true after the preferences were wiped during a run: the id in memory is written back,
    // so the next start reads the same one.
    if (!Preferences::HasKey("deviceId"))
        Preferences::SetString("deviceId", _cachedDeviceId);
    return _cachedDeviceId;
}

}  // namespace VnDeviceUtil
