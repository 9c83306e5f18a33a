#pragma once

#include <memory>

#include "core/async/LifeTokens.h"
#include "core/objects/VnEventExtenstion.h"
#include "engine/base/Event.h"
#include "engine/loop/Routine.h"
#include "engine/loop/Task.h"
#include "engine/loop/Tween.h"

// Waits for what is no wait by itself: events, tasks and tweens, in routines and in tasks.
namespace VnAsync {

// In whole milliseconds; the rest is cut off.
inline TaskWait WaitForSeconds(float seconds, bool ignoreTimeScale = false,
                               CancelToken cancellationToken = {}) {
    return Delay(double(int64_t(seconds * 1000)) / 1000,
                 ignoreTimeScale ? ClockKind::real : ClockKind::game, cancellationToken);
}

// In a routine: until the event is raised once.
template <class... Args>
RoutineWait WaitEvent(Event<Args...>& event) {
    auto raised = std::make_shared<bool>(false);
    VnEventExtenstion::AddListenerOnce(event, [raised](Args...) { *raised = true; });
    return Until([raised] { return *raised; });
}

// In a task: answers the event's value; cancelled when the object is destroyed first.
template <class T>
Task<std::decay_t<T>> WaitEvent(SceneObject* sceneObject, Event<T>& event) {
    CancelToken token = GetCancellationTokenOnDestroy(sceneObject);
    auto value = std::make_shared<std::optional<std::decay_t<T>>>();
    VnEventExtenstion::AddListenerOnce(event, [value](T argument) { *value = argument; });
    co_await When([value] { return value->has_value(); }, token);
    co_return std::move(**value);
}
template <class T>
Task<std::decay_t<T>> WaitEvent(Component* component, Event<T>& event) {
    return WaitEvent(component->object, event);
}

// In a routine: until the task has its result. One that fails is waited for without end.
template <class T>
RoutineWait ToEnumerator(Task<T> task) {
    return Until([task] {
        if (!task.IsDone())
            return false;
        try {
            task.Result();
            return true;
        } catch (const std::exception&) {
            return false;
        }
    });
}

// In a task: until the tween completes. One that is killed before is waited for without end.
inline TaskWait WaitTween(Tween tween, CancelToken token = {}) {
    auto complete = std::make_shared<bool>(false);
    tween.OnComplete([complete] { *complete = true; });
    return When([complete] { return *complete; }, token);
}

}  // namespace VnAsync
