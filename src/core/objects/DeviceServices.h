#pragma once

#include <string>

#include "core/objects/VnKey.h"
#include "core/present/VnVectorExtension.h"
#include "engine/res/Preferences.h"

// Where the pointer is.
namespace VnInput {
Vec2 centerScreenPos();
Vec3 MouseXYWorld3D(const Camera* cam = nullptr,
                    float screenPlaneDistance = VnVectorExtension::NoDistance,
                    const SceneObject* targetObjForPlane = nullptr);
Vec2 MouseXYWorld2D(const Camera* cam = nullptr,
                    float screenPlaneDistance = VnVectorExtension::NoDistance,
                    const SceneObject* targetObjForPlane = nullptr);
Vec2 MouseXYCanvas(const Canvas* canvas = nullptr);
inline Vec3 mouseXYWorld3D() { return MouseXYWorld3D(); }
inline Vec2 mouseXYWorld2D() { return MouseXYWorld2D(); }
inline Vec2 mouseXYCanvas() { return MouseXYCanvas(); }
}  // namespace VnInput

// An event for the whole program: a number and a name.
class VnGlobalEvent {
public:
    // With all that was registered so far.
    static Event<int, const std::string&>& OnEvent();

    // These two from any thread, the others on the main one.
    using OnEventDelegate = void (*)(int id, const std::string& name);
    static void Register(OnEventDelegate callback);
    static void Unregister(OnEventDelegate callback);
    static void Trigger(int id, const std::string& name) { OnEvent()(id, name); }

    // An object's method, as with any event.
    template <class T, class Method>
    static void Register(T* subscriber, Method callback) {
        OnEvent().Add(subscriber, callback);
    }
    template <class T, class Method>
    static void Unregister(T* subscriber, Method callback) {
        OnEvent().Remove(subscriber, callback);
    }
};

enum class GroupBit { NONE = 0, A = 1, B = 2, C = 4, D = 8, E = 16, F = 32, G = 64, H = 128 };

// Which of eight groups an object belongs to.
class VnGroupBit : public Component {
    COMPONENT(VnGroupBit, Component, groupBit)

    void SetGroupBit(GroupBit g) { groupBit |= int(g); }
    void SetOnlyGroupBit(GroupBit g) { groupBit = int(g); }
    void UnsetGroupBit(GroupBit g) { groupBit &= ~int(g); }
    void ClearGroupBit() { groupBit = 0; }
    bool IsInGroupBit(GroupBit g) const { return (groupBit & int(g)) == int(g); }
    bool IsInGroupBit(int bits) const { return (groupBit & bits) == bits; }

    int groupBit = 0;
};

// The settings that stay on this device.
using VnPlayerPrefs = Preferences;

namespace VnPlatformUtil {
int GetMaxTextureSize();  // pixels of one side; 0 while nothing is drawn
}

class AudioSource;
namespace VnAudioUtil {
// From now on it is heard from its object's place: whole nearby, not at all from 15 units away.
void Set3DSound(AudioSource* audioSource);
}  // namespace VnAudioUtil

namespace VnDeviceUtil {
void CopyToClipboard(const std::string& str);
void Vibrate();  // a computer has nothing that shakes
inline int GetDPI() { return 288; }
float GetDPI_OldWay();  // what the screen itself says
float GetDiagonalScreenSizeInInches();
// How far a finger may slide and still press a button.
void ResetUiDragThreshold(float dragThresholdCM = 0.5f);
std::string
GetDeviceID();  // the same for this installation; a wipe of the preferences keeps it in this run
}  // namespace VnDeviceUtil
