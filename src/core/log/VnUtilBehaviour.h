#pragma once

#include <functional>

#include "core/collections/OrderedMap.h"
#include "core/objects/Follow.h"
#include "engine/scene/Component.h"

class CObject;

// The library's host: lives on "[VnUtil]" across scene changes, carries the waiting calls and does
// the library's work of each frame.
class VnUtilBehaviour : public Component {
    COMPONENT(VnUtilBehaviour, Component)

    void addFollower(SceneObject* obj, const std::string& prop, VnFollowerValue follower);
    // After the same property of another object, or towards a fixed value.
    void addFollower(SceneObject* obj, const std::string& prop, float sensi,
                     SceneObject* targetObject, std::function<void()> onUpdateFunc,
                     std::function<void()> onEndFunc);
    void addFollower(SceneObject* obj, const std::string& prop, float sensi, float targetValue,
                     std::function<void()> onUpdateFunc, std::function<void()> onEndFunc);
    void removeFollower(SceneObject* obj, const std::string& prop);
    void Dispose() { _followDict.clear(); }

    void OnStep() override { fixedStepCount++; }
    void OnFrame() override;

    int frameCount = 0, fixedStepCount = 0;

    // Steps of even length on the game clock, at most one a frame.
    int updateStepCount = 0;
    float updateStepTime = 0;
    bool updateStepCheck = false;
    float updateStepTerm = 1.0f / 60;

    // The Tab key goes from one control to the next; with nothing selected it may begin at the
    // first.
    bool useTabNavigation = false, findFirstSelectable = false;

    OrderedMap<CObject*, int> cobjectManager;  // those with 1 are ticked each frame

private:
    void Follow();

    OrderedMap<VnFollowerKey, VnFollowerValue, VnFollowerKey::Hash> _followDict;
};
