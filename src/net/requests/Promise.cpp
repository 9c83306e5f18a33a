/*
 * Keeps handlers in a queue beside the outcome they wait for, and runs them once Resolve or Reject
 * has settled it. Copies of a promise share one State, so any copy may settle it or add handlers.
 * An error travels down the queue, past the reply handlers, until an error handler takes it. Two
 * bridges at the end let a routine or a task wait for the outcome.
 */
#include "net/requests/Promise.h"

#include <deque>
#include <optional>
#include <utility>

#include "core/Error.h"
#include "engine/base/Log.h"

// One handler is set and the other two are empty. Having no owner means that it runs whatever
// becomes of the screen, which differs from an owner that is gone.
struct Promise::Step {
    std::optional<Ref<SceneItem>> owner;
    OnReply onReply;
    OnError onError;
    std::function<void()> onEnd;
};

struct Promise::State {
    std::deque<Step> steps;
    bool settled = false, running = false;
    Json reply;
    std::optional<std::string> error;  // until a handler has taken it

    // Comes when the last promise and any RunDue have let go, so an error is logged only when no
    // Catch can be added any more.
    ~State() {
        if (error)
            Log::Write(LogLevel::exception, "handling a reply: " + *error);
    }

    void Run(const Step& step) {
        if (step.owner && !step.owner->Get())
            return;
        try {
            // onEnd runs with or without an error and leaves the error for later steps. A null
            // reply runs no Then, which also skips those that follow a Catch after Reject.
            if (step.onEnd)
                step.onEnd();
            else if (error && step.onError)
                step.onError(*std::exchange(error, std::nullopt));
            else if (!error && step.onReply && !reply.IsNull())
                step.onReply(reply);
        } catch (const std::exception& failure) {
            // Replaces any error still pending; the next Catch gets this one.
            error = failure.what();
        }
    }

    // By value: a handler may drop the last promise that points here.
    static void RunDue(std::shared_ptr<State> state) {
        // A handler that adds to its own promise only queues the step, and the loop already
        // running gets to it in its turn.
        if (!state->settled || std::exchange(state->running, true))
            return;
        while (!state->steps.empty()) {
            Step step = std::move(state->steps.front());
            state->steps.pop_front();
            state->Run(step);
        }
        state->running = false;
    }
};

Promise Promise::Pending() {
    Promise promise;
    promise.state = std::make_shared<State>();
    return promise;
}

const Promise& Promise::Add(Step step) const {
    if (state) {
        state->steps.push_back(std::move(step));
        State::RunDue(state);
    }
    return *this;
}

const Promise& Promise::Then(SceneItem* owner, OnReply handler) const {
    return Add({Ref<SceneItem>(owner), std::move(handler), {}, {}});
}
const Promise& Promise::Catch(SceneItem* owner, OnError handler) const {
    return Add({Ref<SceneItem>(owner), {}, std::move(handler), {}});
}
const Promise& Promise::Finally(SceneItem* owner, std::function<void()> handler) const {
    return Add({Ref<SceneItem>(owner), {}, {}, std::move(handler)});
}
const Promise& Promise::ThenAlways(OnReply handler) const {
    return Add({std::nullopt, std::move(handler), {}, {}});
}
const Promise& Promise::CatchAlways(OnError handler) const {
    return Add({std::nullopt, {}, std::move(handler), {}});
}
const Promise& Promise::FinallyAlways(std::function<void()> handler) const {
    return Add({std::nullopt, {}, {}, std::move(handler)});
}

void Promise::Resolve(Json reply) const {
    // The first outcome stands: a later Resolve or Reject does nothing.
    if (!state || std::exchange(state->settled, true))
        return;
    state->reply = std::move(reply);
    State::RunDue(state);
}

void Promise::Reject(std::string error) const {
    if (!state || std::exchange(state->settled, true))
        return;
    state->error = std::move(error);
    State::RunDue(state);
}

RoutineWait PromiseExtension::ToEnumerator(const Promise& promise) {
    // Shared, because the handlers may outlive the wait. `ended` is set in a Finally, as a null
    // reply would run no Then.
    auto failed = std::make_shared<bool>(false), ended = std::make_shared<bool>(false);
    promise
        .CatchAlways([failed](const std::string& error) {
            *failed = true;
            throw Error(error);  // for whoever listens after it, or for the log
        })
        .FinallyAlways([ended] { *ended = true; });
    return Until([failed, ended] { return *ended && !*failed; });
}

Task<Json> AsyncExtensionsTask::GetAwaiter(Promise promise, CancelToken token) {
    struct Outcome {
        Json reply;
        std::optional<std::string> error;
        bool isThere = false;
    };
    auto outcome = std::make_shared<Outcome>();
    promise.ThenAlways([outcome](const Json& reply) { outcome->reply = reply; })
        .CatchAlways([outcome, token](const std::string& error) {
            if (token.IsCancelled())
                throw Error(error);  // nobody waits any more, so it goes to the log
            // Taking the error here keeps it out of the log, and the task throws it instead.
            outcome->error = error;
        })
        .FinallyAlways([outcome] { outcome->isThere = true; });
    co_await When([outcome] { return outcome->isThere; }, token);
    if (outcome->error)
        throw Error(*outcome->error);
    co_return std::move(outcome->reply);
}
