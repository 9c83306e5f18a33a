#include "core/log/VnUtilBehaviour.h"

#include <cmath>

#include "core/async/CObject.h"
#include "core/log/Trace.h"
#include "core/present/TabNavigation.h"
#include "engine/input/Input.h"
#include "engine/loop/Clock.h"
#include "engine/ui/EventSystem.h"

REGISTER_COMPONENT(VnUtilBehaviour)

void VnUtilBehaviour::addFollower(SceneObject* obj, const std::string& prop,
                                  VnFollowerValue follower) {
    removeFollower(obj, prop);
    follower.currentValue = vn::getPropValue(*obj, prop);
    _followDict.Add({obj, prop}, std::move(follower));
}

void VnUtilBehaviour::removeFollower(SceneObject* obj, const std::string& prop) {
    _followDict.erase(VnFollowerKey{obj, prop});
}

void VnUtilBehaviour::OnFrame() {
    if (!_followDict.empty())
        Follow();
    frameCount++;
    updateStepCheck = Clock::GameTime() > updateStepTime + updateStepTerm;
    if (updateStepCheck) {
        updateStepCount++;
        updateStepTime += updateStepTerm;
    }
    for (CObject* ticked : cobjectManager.Keys())
        if (int* wanted = cobjectManager.Find(ticked); wanted && *wanted == 1)
            ticked->UpdateTick();
    if (useTabNavigation && Input::KeyPressed(Key::Tab) && EventSystem::current)
        TabNavigation::Move(Input::KeyHeld(Key::LeftShift) || Input::KeyHeld(Key::RightShift),
                            findFirstSelectable);
}

void VnUtilBehaviour::OnLateFrame() {
    lastTimings++;
    for (const auto& action : std::exchange(lastActions, {}))
        try {
            action();
        } catch (const std::exception& error) {
            vn::traceError("last of the frame", error);
        }
}

// The callbacks may start and stop followers, so the walk keeps to the keys it began with.
void VnUtilBehaviour::Follow() {
    for (const VnFollowerKey& key : _followDict.Keys()) {
        VnFollowerValue* found = _followDict.Find(key);
        if (!found)
            continue;
        if (!key.obj || (!found->isValueTarget && !found->targetObject)) {
            _followDict.erase(key);
            continue;
        }
        std::function<void()> onUpdateFunc = found->onUpdateFunc, onEndFunc = found->onEndFunc;
        if (found->Step(*key.obj, key.prop) && onEndFunc)
            onEndFunc();
        if (onUpdateFunc)
            onUpdateFunc();
    }
}

std::array<std::pair<const char*, float>, 5> VnUtilBehaviour::ShaderValues() {
    double t = Clock::RealTime();
    auto cycle = [](double value) { return float(std::fmod(value, 100.0)); };
    return {{{"_UNSCALED_TIME", cycle(t)},
             {"_UNSCALED_TIME_X", cycle(t / 20)},
             {"_UNSCALED_TIME_Y", cycle(t)},
             {"_UNSCALED_TIME_Z", cycle(t * 2)},
             {"_UNSCALED_TIME_W", cycle(t * 3)}}};
}
