#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/scene/SceneObject.h"

// Which property of which object follows something.
struct VnFollowerKey {
    Ref<SceneObject> obj;
    std::string prop;

    bool operator==(const VnFollowerKey&) const;
    struct Hash {
        size_t operator()(const VnFollowerKey& key) const;
    };
    std::string ToString() const;
};

// What it follows, and how far it has come. It rests when it has arrived and wakes when its target
// moves on.
struct VnFollowerValue {
    float sensi = 0;  // share of the way covered in 1/60 s of game time
    bool isValueTarget = false;
    Ref<SceneObject> targetObject;
    float targetValue = 0;
    std::function<void()> onUpdateFunc;  // each frame, moving or resting
    std::function<void()> onEndFunc;     // on arrival
    float currentValue = 0;
    bool isEnd = false;

    // One frame; true when it has just arrived.
    bool Step(SceneObject& obj, std::string_view prop);
    std::string ToString() const;
};

namespace vn {

// One number of an object's place by name: x, localY, rotZ, localRotX, scaleY (not written),
// localScaleZ and so on. Unknown names read 0 and write nothing.
float getPropValue(const SceneObject& obj, std::string_view prop);
void setPropValue(SceneObject& obj, std::string_view prop, float value);

// Properties ("x", or several as "x.y") that ease towards the same ones of another object or
// towards a fixed value, until they are stopped.
void follow(SceneObject* obj, std::string_view props, SceneObject* target, float sensi,
            std::function<void()> onUpdateFunc = nullptr,
            std::function<void()> onEndFunc = nullptr);
void follow(SceneObject* obj, std::string_view props, float value, float sensi,
            std::function<void()> onUpdateFunc = nullptr,
            std::function<void()> onEndFunc = nullptr);
void stopFollow(SceneObject* obj, std::string_view props = "x.y.z");

}  // namespace vn
