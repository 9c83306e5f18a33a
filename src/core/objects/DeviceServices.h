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
}  // namespace VnInput

// An event for the whole program: a number and a name.
class VnGlobalEvent {
public:
    inline static Event<int, const std::string&> OnEvent;
    static void Trigger(int id, const std::string& name) { OnEvent(id, name); }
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

namespace VnDeviceUtil {
void CopyToClipboard(const std::string& str);
void Vibrate();  // a computer has nothing that shakes
inline int GetDPI() { return 288; }
float GetDiagonalScreenSizeInInches();
// How far a finger may slide and still press a button.
void ResetUiDragThreshold(float dragThresholdCM = 0.5f);
std::string GetDeviceID();  // the same for this installation
}  // namespace VnDeviceUtil
