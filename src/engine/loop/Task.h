#pragma once

#include <atomic>
#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <stdexcept>
#include <utility>
#include <vector>

#include "engine/loop/Clock.h"

// Thrown out of a wait whose token was cancelled; a task that nobody awaits ends silently with it.
struct TaskCancelled : std::runtime_error {
    TaskCancelled() : std::runtime_error("cancelled") {}
};

class CancelToken {
public:
    CancelToken() = default;  // one that is never cancelled
    static CancelToken Make() {
        CancelToken token;
        token.state = std::make_shared<bool>(false);
        return token;
    }
    void Cancel() const {
        if (state)
            *state = true;
    }
    bool IsCancelled() const { return state && *state; }
    bool CanBeCancelled() const { return state != nullptr; }
    friend bool operator==(const CancelToken&, const CancelToken&) = default;

private:
    std::shared_ptr<bool> state;
};

// When in a frame a task goes on: with the frame's tasks, or after its late hooks.
enum class LoopTiming { update, last };

// Coroutines that wait, resumed by the main loop.
class Tasks {
public:
    // Resumes `task` once `ready` says so or the token is cancelled: in a later frame, or at the
    // last timing also in this one.
    static void Wait(std::coroutine_handle<> task, std::function<bool()> ready, CancelToken token,
                     LoopTiming timing);
    static void Run(LoopTiming timing);
    static void Clear();
    static void ReportUnobserved(std::exception_ptr error);
};

struct TaskWait {
    std::function<bool()> ready;
    CancelToken token;
    LoopTiming timing = LoopTiming::update;

    bool await_ready() const { return false; }
    void await_suspend(std::coroutine_handle<> task) { Tasks::Wait(task, ready, token, timing); }
    void await_resume() const {
        if (token.IsCancelled())
            throw TaskCancelled();
    }
};

TaskWait Delay(double seconds, ClockKind clock, CancelToken token = {});
TaskWait Frames(int count = 1, CancelToken token = {});
TaskWait When(std::function<bool()> condition, CancelToken token = {});

template <class T>
struct TaskState {
    std::conditional_t<std::is_void_v<T>, bool, std::optional<T>> value{};
    bool done = false;
    bool observed = false;
    std::exception_ptr error;
    std::vector<std::coroutine_handle<>> waiting;
    std::shared_ptr<void> kept;

    void Finish() {
        done = true;
        for (auto handle : std::exchange(waiting, {}))
            handle.resume();
    }
    ~TaskState() {
        if (error && !observed)
            Tasks::ReportUnobserved(error);
    }
};

template <class T>
struct TaskPromiseBase {
    std::shared_ptr<TaskState<T>> state = std::make_shared<TaskState<T>>();
    std::suspend_never initial_suspend() noexcept { return {}; }
    void unhandled_exception() { state->error = std::current_exception(); }
    auto final_suspend() noexcept {
        struct End {
            std::shared_ptr<TaskState<T>> state;
            bool await_ready() noexcept { return false; }
            void await_suspend(std::coroutine_handle<> self) noexcept {
                auto finished = std::move(state);
                self.destroy();
                finished->Finish();
            }
            void await_resume() noexcept {}
        };
        return End{state};
    }
};

// An operation that starts at once, may wait, and answers later. Await it, or let it go: then its
// errors are logged.
//
//     Task<bool> Load() { co_await Frames(1); co_return true; }
template <class T = void>
class Task {
public:
    struct promise_type : TaskPromiseBase<T> {
        Task get_return_object() { return Task(this->state); }
        template <class V>
        void return_value(V&& value) {
            this->state->value = std::forward<V>(value);
        }
    };

    bool IsDone() const { return state->done; }
    bool HasFailed() const { return state->done && state->error; }  // leaves the error unseen
    void KeepAlive(std::shared_ptr<void> thing) { state->kept = std::move(thing); }
    // The result of a finished task; throws the error it ended with.
    T Result() const {
        state->observed = true;
        if (state->error)
            std::rethrow_exception(state->error);
        return *state->value;
    }

    bool await_ready() const { return state->done; }
    void await_suspend(std::coroutine_handle<> handle) { state->waiting.push_back(handle); }
    T await_resume() const { return Result(); }

private:
    explicit Task(std::shared_ptr<TaskState<T>> state) : state(std::move(state)) {}
    std::shared_ptr<TaskState<T>> state;
};

template <>
class Task<void> {
public:
    struct promise_type : TaskPromiseBase<void> {
        Task get_return_object() { return Task(state); }
        void return_void() {}
    };

    bool IsDone() const { return state->done; }
    bool HasFailed() const { return state->done && state->error; }  // leaves the error unseen
    void KeepAlive(std::shared_ptr<void> thing) { state->kept = std::move(thing); }
    void Result() const {
        state->observed = true;
        if (state->error)
            std::rethrow_exception(state->error);
    }

    bool await_ready() const { return state->done; }
    void await_suspend(std::coroutine_handle<> handle) { state->waiting.push_back(handle); }
    void await_resume() const { Result(); }

private:
    explicit Task(std::shared_ptr<TaskState<void>> state) : state(std::move(state)) {}
    std::shared_ptr<TaskState<void>> state;
};

// Runs a function on another thread; the awaiting task goes on in the main loop.
template <class F>
auto OnWorker(F work) -> Task<std::invoke_result_t<F>>;

namespace workers {
void Start(std::function<void()> work);
}

template <class F>
auto OnWorker(F work) -> Task<std::invoke_result_t<F>> {
    using Result = std::invoke_result_t<F>;
    struct Shared {
        std::atomic<bool> done = false;
        std::exception_ptr error;
        std::conditional_t<std::is_void_v<Result>, bool, std::optional<Result>> value{};
    };
    auto shared = std::make_shared<Shared>();
    workers::Start([shared, work = std::move(work)] {
        try {
            if constexpr (std::is_void_v<Result>)
                work();
            else
                shared->value = work();
        } catch (...) {
            shared->error = std::current_exception();
        }
        shared->done = true;
    });
    co_await When([shared] { return shared->done.load(); });
    if (shared->error)
        std::rethrow_exception(shared->error);
    if constexpr (!std::is_void_v<Result>)
        co_return std::move(*shared->value);
}
