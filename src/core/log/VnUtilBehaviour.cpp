/*
 * Does the library's work of each frame on the host component: followers move first, then the
 * counters advance, registered objects are ticked, shader times are set and Tab presses are passed
 * on. The other forms of addFollower end in the first one, which fills the map that Follow walks.
 * As Follow runs before the counting, its callbacks still see the previous frame's numbers.
 */
#include "core/log/VnUtilBehaviour.h"

#include <cmath>

#include "core/async/CObject.h"
#include "core/present/TabNavigation.h"
#include "engine/gfx/Material.h"
#include "engine/input/Input.h"
#include "engine/loop/Clock.h"
#include "engine/ui/EventSystem.h"

REGISTER_COMPONENT(VnUtilBehaviour)

// Real time at five speeds, for shaders that move on while the game stands.
static void SetShaderTimes() {
    // The remainder by 100 is taken in double, before the cast, so that the float keeps its fine
    // fractions in a long run: 250 seconds at speed 3 make 750, then 50.
    static const std::pair<PropertyName, double> speeds[] = {{"_UNSCALED_TIME", 1},
                                                             {"_UNSCALED_TIME_X", 0.05},
                                                             {"_UNSCALED_TIME_Y", 1},
                                                             {"_UNSCALED_TIME_Z", 2},
                                                             {"_UNSCALED_TIME_W", 3}};
    for (auto [name, speed] : speeds)
        Material::Globals().SetFloat(name, float(std::fmod(Clock::RealTime() * speed, 100.0)));
}

void VnUtilBehaviour::addFollower(SceneObject* obj, const std::string& prop,
                                  VnFollowerValue follower) {
    // One follower for each object and property: a new one replaces the old and starts from the
    // value the property holds now.
    removeFollower(obj, prop);
    follower.currentValue = vn::getPropValue(*obj, prop);
    _followDict.Add({obj, prop}, std::move(follower));
}

void VnUtilBehaviour::addFollower(SceneObject* obj, const std::string& prop, float sensi,
                                  SceneObject* targetObject, std::function<void()> onUpdateFunc,
                                  std::function<void()> onEndFunc) {
    addFollower(obj, prop,
                {sensi, false, targetObject, 0, std::move(onUpdateFunc), std::move(onEndFunc)});
}

void VnUtilBehaviour::addFollower(SceneObject* obj, const std::string& prop, float sensi,
                                  float targetValue, std::function<void()> onUpdateFunc,
                                  std::function<void()> onEndFunc) {
    addFollower(obj, prop,
                {sensi, true, nullptr, targetValue, std::move(onUpdateFunc), std::move(onEndFunc)});
}

void VnUtilBehaviour::removeFollower(SceneObject* obj, const std::string& prop) {
    _followDict.erase(VnFollowerKey{obj, prop});
}

void VnUtilBehaviour::OnFrame() {
    if (!_followDict.empty())
        Follow();
    frameCount++;
    // The step time grows by the term instead of jumping to the clock, so a late frame is made up
    // one step a frame: from 0, with a term of 0.02 and the clock at 0.05, this frame steps to
    // 0.02 and the next to 0.04.
    updateStepCheck = Clock::GameTime() > updateStepTime + updateStepTerm;
    if (updateStepCheck) {
        updateStepCount++;
        updateStepTime += updateStepTerm;
    }
    // Each object is looked up again before its tick, as an earlier UpdateTick may have taken it
    // out.
    for (CObject* ticked : cobjectManager.Keys())
        if (int* wanted = cobjectManager.Find(ticked); wanted && *wanted == 1)
            ticked->UpdateTick();
    SetShaderTimes();
    if (useTabNavigation && EventSystem::current)
        for (const InputEvent& event : Input::Events())
            if (event.kind == InputEvent::Kind::keyDown && event.key == Key::Tab && !event.repeated)
                TabNavigation::Move(event.shift, findFirstSelectable);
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
        // Copied first, since a callback may remove this follower and leave found dangling.
        std::function<void()> onUpdateFunc = found->onUpdateFunc, onEndFunc = found->onEndFunc;
        if (found->Step(*key.obj, key.prop) && onEndFunc)
            onEndFunc();
        if (onUpdateFunc)
            onUpdateFunc();
    }
}
