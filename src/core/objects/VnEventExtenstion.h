#pragma once

#include <functional>
#include <memory>

#include "core/Error.h"
#include "engine/base/Event.h"

namespace VnEventExtenstion {

// Takes a listener back that has not run yet. It is safe after the event's end.
struct OnceListener {
    void Remove() const {
        if (auto alive = owner.lock())
            alive->reset();
    }
    bool IsWaiting() const {
        auto alive = owner.lock();
        return alive && *alive;
    }
    std::weak_ptr<std::unique_ptr<SceneItem>> owner;
};

// Listens to the next raise only. It is gone before the callback runs, so a callback that raises
// the event again isn't called twice.
template <class... Args>
OnceListener AddListenerOnce(Event<Args...>& event,
                             std::type_identity_t<std::function<void(Args...)>> callback) {
    auto owner = std::make_shared<std::unique_ptr<SceneItem>>(std::make_unique<SceneItem>());
    event.Add(owner->get(), [&event, owner, callback](Args... args) {
        event.RemoveAll(owner->get());
        owner->reset();
        if (callback)
            callback(args...);
    });
    return {owner};
}

}  // namespace VnEventExtenstion

namespace VnObjectExtension {

template <class T>
bool IsNullReference(const Ref<T>& reference) {
    return reference.IsNullReference();
}
template <class T>
bool IsNull(const Ref<T>& reference) {
    return !reference.Get();
}

// The object as a T, or none when it is gone; another kind of object fails.
template <class T, class U>
T* wrapper(const Ref<U>& obj) {
    if (!obj.Get())
        return nullptr;
    if (T* typed = dynamic_cast<T*>(obj.Get()))
        return typed;
    throw Error(ErrorKind::invalidCast, "The object is of another class.");
}

}  // namespace VnObjectExtension
