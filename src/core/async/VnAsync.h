#pragma once

#include <memory>

#include "core/async/LifeTokens.h"
#include "core/objects/ReflectionUtil.h"
#include "core/objects/VnEventExtenstion.h"
#include "engine/base/Event.h"
#include "engine/loop/Routine.h"
#include "engine/loop/Task.h"
#include "engine/loop/Tween.h"

// Waits for what is no wait by itself: events, tasks and tweens, in routines and in tasks.
namespace VnAsync {

// In whole milliseconds; the rest is cut off.
inline TaskWait WaitForSeconds(float seconds, bool ignoreTimeScale = false,
                               LoopTiming delayTiming = LoopTiming::update,
                               CancelToken cancellationToken = {}) {
    TaskWait wait = Delay(double(int64_t(seconds * 1000)) / 1000,
                          ignoreTimeScale ? ClockKind::real : ClockKind::game, cancellationToken);
    wait.timing = delayTiming;
    return wait;
}

// Listens to the next raise, unless the object, if there is one, is destroyed first.
template <class... Args>
void ListenOnceWhileAlive(SceneObject* sceneObject, Event<Args...>& event,
                          std::type_identity_t<std::function<void(Args...)>> callback) {
    auto listener = VnEventExtenstion::AddListenerOnce(event, std::move(callback));
    if (sceneObject)
        RemoveOnDestroy(sceneObject, listener);
}

// In a routine: until the event is raised once. After the object's destruction it waits without
// end.
template <class... Args>
RoutineWait WaitSerializableEvent(Event<Args...>& event, SceneObject* forDestroy = nullptr) {
    auto raised = std::make_shared<bool>(false);
    ListenOnceWhileAlive(forDestroy, event, [raised](Args...) { *raised = true; });
    return Until([raised] { return *raised; });
}

// The same for an event that the source's class declares by name; any other name fails.
template <class Source>
RoutineWait WaitEvent(SceneObject* sceneObject, Source& eventSrcObj, std::string_view eventName) {
    return WaitSerializableEvent(ReflectionUtil::GetEvent(eventSrcObj, eventName), sceneObject);
}
template <class Source>
RoutineWait WaitEvent(Component* componentForDestroy, Source& eventSrcObj,
                      std::string_view eventName) {
    return WaitEvent(componentForDestroy->object, eventSrcObj, eventName);
}
template <class Source>
RoutineWait WaitEvent(Source& _eventSrcObj, std::string_view eventName) {
    return WaitSerializableEvent(ReflectionUtil::GetEvent(_eventSrcObj, eventName));
}

// In a task: answers the event's value; cancelled when the object is destroyed first.
template <class T>
Task<std::decay_t<T>> WaitSerializableEvent(SceneObject* sceneObject, Event<T>& event) {
    CancelToken token = GetCancellationTokenOnDestroy(sceneObject);
    auto value = std::make_shared<std::optional<std::decay_t<T>>>();
    ListenOnceWhileAlive(sceneObject, event, [value](T argument) { *value = argument; });
    co_await When([value] { return value->has_value(); }, token);
    co_return std::move(**value);
}
inline Task<> WaitSerializableEvent(SceneObject* sceneObject, Event<>& event) {
    CancelToken token = GetCancellationTokenOnDestroy(sceneObject);
    co_await When(WaitSerializableEvent(event, sceneObject).ready, token);
}
template <class... Args>
auto WaitSerializableEvent(Component* component, Event<Args...>& event) {
    return WaitSerializableEvent(component->object, event);
}

// In a routine: until the task has its result. One that fails is waited for without end; it is let
// go, so its error is reported like that of any task which nobody awaits.
template <class T>
RoutineWait ToEnumerator(Task<T> task) {
    return Until([held = std::make_shared<std::optional<Task<T>>>(std::move(task))] {
        if (*held && (*held)->HasFailed())
            held->reset();
        return *held && (*held)->IsDone();
    });
}

}  // namespace VnAsync

namespace TweenAsyncExtension {

// In a task: until the tween completes. One that is killed before is waited for without end.
inline TaskWait GetAwaiter(Tween tween, CancelToken token = {}) {
    auto complete = std::make_shared<bool>(false);
    tween.OnComplete([complete] { *complete = true; });
    return When([complete] { return *complete; }, token);
}

}  // namespace TweenAsyncExtension
