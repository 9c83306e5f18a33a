#pragma once

#include <array>
#include <functional>
#include <utility>
#include <vector>

#include "core/collections/OrderedMap.h"
#include "core/objects/Follow.h"
#include "engine/scene/Component.h"

class CObject;

// The library's host: lives on "[VnUtil]" across scene changes, carries the waiting calls and does
// the library's work of each frame.
class VnUtilBehaviour : public Component {
    COMPONENT(VnUtilBehaviour, Component)

    void addFollower(SceneObject* obj, const std::string& prop, VnFollowerValue follower);
    void removeFollower(SceneObject* obj, const std::string& prop);
    void Dispose() { _followDict.clear(); }

    // Runs an action after everything else of this frame, before it is laid out and drawn.
    void AtLastTiming(std::function<void()> action) { lastActions.push_back(std::move(action)); }
    int LastTimings() const { return lastTimings; }

    void OnStep() override { fixedStepCount++; }
    void OnFrame() override;
    void OnLateFrame() override;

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

    // Real time for shaders that scroll, by the name of the value.
    static std::array<std::pair<const char*, float>, 5> ShaderValues();

private:
    void Follow();

    OrderedMap<VnFollowerKey, VnFollowerValue, VnFollowerKey::Hash> _followDict;
    std::vector<std::function<void()>> lastActions;
    int lastTimings = 0;
};
