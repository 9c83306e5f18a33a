#pragma once

#include <functional>
#include <stop_token>

#include "core/objects/Singletons.h"

// Brings work from other threads onto the main one, where all of the game lives, and starts work
// beside it. Exists from the program's start.
class VnDispatcher : public BootSingleton<VnDispatcher> {
    COMPONENT(VnDispatcher, BootSingleton<VnDispatcher>)

    static void StaticInit();
    static bool isOnMainThread();

    // From any thread. The actions of a frame run in their order, those that they add included.
    static void RunOnMainThread(std::function<void()> action, bool directRunIfMainThread = false);

    // On a worker thread. The action sees in its token when it should give up: when the returned
    // source says so, or when the game quits.
    static std::stop_source RunAsync(std::function<void(std::stop_token)> action,
                                     bool quittingCancel = true);
    template <class State, std::invocable<State&> Action>
        requires(!std::invocable<Action, std::stop_token>)
    static void RunAsync(Action action, State state) {
        RunAsync([action, state](std::stop_token) mutable { action(state); }, false);
    }
    static void OnQuit();

    void OnFrame() override;
};
