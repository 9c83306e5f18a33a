#pragma once

#include <functional>
#include <memory>
#include <string>

#include "core/io/Json.h"
#include "engine/base/Ref.h"
#include "engine/loop/Routine.h"
#include "engine/loop/Task.h"

// A reply that will come. Handlers run in the order in which they were added, at once when it is
// there already. One that has an owner is skipped when the owner is gone. An exception skips what
// follows up to the next Catch, and is logged when there is none.
class Promise {
public:
    using OnReply = std::function<void(const Json&)>;
    using OnError = std::function<void(const std::string&)>;

    Promise() = default;  // one that never comes: it takes handlers and runs none
    static Promise Pending();
    explicit operator bool() const { return state != nullptr; }

    // What the reply does to a screen.
    const Promise& Then(SceneItem* owner, OnReply handler) const;
    const Promise& Catch(SceneItem* owner, OnError handler) const;
    const Promise& Finally(SceneItem* owner, std::function<void()> handler) const;

    // What must happen with or without the screen: payments and grants. Captures no component.
    const Promise& ThenAlways(OnReply handler) const;
    const Promise& CatchAlways(OnError handler) const;
    const Promise& FinallyAlways(std::function<void()> handler) const;

    void Resolve(Json reply) const;
    void Reject(std::string error) const;

private:
    struct Step;
    struct State;
    const Promise& Add(Step step) const;

    std::shared_ptr<State> state;
};

namespace PromiseExtension {
// In a routine: until the reply is there. After an error it waits without end.
RoutineWait ToEnumerator(const Promise& promise);
}  // namespace PromiseExtension

namespace AsyncExtensionsTask {
// In a task: answers the reply, or throws the error. The token ends the wait for whoever may go
// before.
Task<Json> GetAwaiter(Promise promise, CancelToken token = {});
}  // namespace AsyncExtensionsTask
