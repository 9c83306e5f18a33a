#include "core/async/VnDispatcher.h"

#include <deque>
#include <mutex>

#include "engine/input/Input.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Task.h"

REGISTER_COMPONENT(VnDispatcher)

static std::mutex mutex;
// Never destroyed: work that is stuck may hand something on while the program ends.
[[clang::no_destroy]] static std::deque<std::function<void()>> runInFrame;
[[clang::no_destroy]] static std::vector<std::stop_source> cancelledAtQuit;

static const AtProgramLoad start(900, VnDispatcher::StaticInit);

void VnDispatcher::StaticInit() {
    std::deque<std::function<void()>> dropped;  // what it holds may hand on more as it ends
    {
        std::lock_guard lock(mutex);
        dropped.swap(runInFrame);
        cancelledAtQuit.clear();
    }
    AppEvents::eventQuit.Remove(OnQuit);
    AppEvents::eventQuit.Add(OnQuit);
    BootSingleton::StaticInit();
    Initialize();
}

bool VnDispatcher::isOnMainThread() { return Loop::OnMainThread(); }

void VnDispatcher::RunOnMainThread(std::function<void()> action, bool directRunIfMainThread) {
    if (directRunIfMainThread && isOnMainThread())
        return action();
    std::lock_guard lock(mutex);
    runInFrame.push_back(std::move(action));
}

std::stop_source VnDispatcher::RunAsync(std::function<void(std::stop_token)> action,
                                        bool quittingCancel) {
    std::stop_source source;
    if (quittingCancel) {
        std::lock_guard lock(mutex);
        cancelledAtQuit.push_back(source);
    }
    workers::Start([action = std::move(action), token = source.get_token()] {
        try {
            action(token);
        } catch (const std::exception& error) {
            vn::traceError("background work", error);
        }
    });
    return source;
}

void VnDispatcher::OnQuit() {
    std::unique_lock lock(mutex);
    std::vector<std::stop_source> cancelled = std::exchange(cancelledAtQuit, {});
    lock.unlock();  // whoever hears of it may still hand something to the main thread
    for (std::stop_source& source : cancelled)
        source.request_stop();
}

// An action that fails ends this frame's work; the others run in the next one.
void VnDispatcher::OnFrame() {
    while (true) {
        std::function<void()> action;
        {
            std::lock_guard lock(mutex);
            if (runInFrame.empty())
                return;
            action = std::move(runInFrame.front());
            runInFrame.pop_front();
        }
        action();
    }
}
