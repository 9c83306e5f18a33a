#pragma once

#include <coroutine>
#include <cstdint>
#include <exception>
#include <functional>
#include <utility>
#include <vector>

#include "engine/base/Ref.h"
#include "engine/loop/Clock.h"

class Component;
class SceneObject;

// A function of a component that goes on over many frames:
//
//     Routine Blink() {
//         while (true) {
//             image->enabled = !image->enabled;
//             co_await Seconds(0.5f, ClockKind::real);
//         }
//     }
//     ...
//     StartRoutine(Blink());
//
// It is resumed at most once a frame; no wait ends in the frame in which it began. It ends for good
// when its object goes inactive or is destroyed, or its component is destroyed. Another routine can
// be awaited too. Pass arguments by value: references would not live as long as the routine.
class Routine {
public:
    struct promise_type {
        Routine get_return_object() {
            return Routine(std::coroutine_handle<promise_type>::from_promise(*this));
        }
        std::suspend_always initial_suspend() noexcept { return {}; }
        std::suspend_always final_suspend() noexcept { return {}; }
        void return_void() {}
        void unhandled_exception() { error = std::current_exception(); }

        std::function<bool()> ready;  // asked once a frame; empty: go on with the next frame
        bool atEndOfFrame = false;
        std::coroutine_handle<promise_type> inner;
        std::exception_ptr error;
    };
    using Handle = std::coroutine_handle<promise_type>;

    Routine(Routine&& other) noexcept : handle(std::exchange(other.handle, {})) {}
    ~Routine() {
        if (handle)
            handle.destroy();
    }

    // Awaiting a routine inside another one.
    bool await_ready() const { return false; }
    void await_suspend(Handle outer) { outer.promise().inner = std::exchange(handle, {}); }
    void await_resume() const {}

private:
    friend class Routines;
    explicit Routine(Handle handle) : handle(handle) {}
    Handle handle;
};

// Something a routine can wait for.
struct RoutineWait {
    std::function<bool()> ready;
    bool atEndOfFrame = false;

    bool await_ready() const { return false; }
    void await_suspend(Routine::Handle routine) {
        routine.promise().ready = std::move(ready);
        routine.promise().atEndOfFrame = atEndOfFrame;
    }
    void await_resume() const {}
};

RoutineWait Seconds(double seconds, ClockKind clock);
inline RoutineWait NextFrame() { return {}; }
inline RoutineWait EndOfFrame() { return {{}, true}; }
inline RoutineWait Until(std::function<bool()> condition) { return {std::move(condition)}; }

// Holds on to a started routine; safe after its end.
class RoutineHandle {
public:
    bool IsRunning() const;
    explicit operator bool() const { return IsRunning(); }
    void Stop();

private:
    friend class Routines;
    int64_t id = 0;
};

class Routines {
public:
    static RoutineHandle Start(SceneObject& object, Component* component, Routine routine);
    static void Run(bool endOfFrame);
    static void StopInactive();  // those whose object is no longer active
    static void Clear();
    static int Count();

private:
    friend class RoutineHandle;
};
