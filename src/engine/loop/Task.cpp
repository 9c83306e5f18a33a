#include "engine/loop/Task.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <string>
#include <thread>

#include "engine/base/Log.h"

namespace {
struct Waiting {
    std::coroutine_handle<> task;
    std::function<bool()> ready;
    CancelToken token;
    int64_t since;
    LoopTiming timing;
};
std::vector<Waiting> waiting;

// A few threads that take work as it comes.
class Pool {
public:
    ~Pool() {
        {
            std::lock_guard lock(mutex);
            ending = true;
        }
        wake.notify_all();
        for (std::thread& thread : threads)
            thread.join();
    }
    void Start(std::function<void()> work) {
        std::lock_guard lock(mutex);
        if (threads.size() < 4)
            threads.emplace_back([this] { Serve(); });
        jobs.push_back(std::move(work));
        wake.notify_one();
    }

private:
    void Serve() {
        std::unique_lock lock(mutex);
        while (true) {
            wake.wait(lock, [&] { return ending || !jobs.empty(); });
            if (ending)
                return;
            auto job = std::move(jobs.front());
            jobs.pop_front();
            lock.unlock();
            job();
            lock.lock();
        }
    }
    std::mutex mutex;
    std::condition_variable wake;
    std::deque<std::function<void()>> jobs;
    std::vector<std::thread> threads;
    bool ending = false;
};
}  // namespace

void workers::Start(std::function<void()> work) {
    static Pool pool;
    pool.Start(std::move(work));
}

void Tasks::Wait(std::coroutine_handle<> task, std::function<bool()> ready, CancelToken token,
                 LoopTiming timing) {
    waiting.push_back({task, std::move(ready), std::move(token), Clock::Frame(), timing});
}

void Tasks::Run(LoopTiming timing) {
    std::vector<Waiting> due;
    for (size_t i = 0, count = waiting.size(); i < count; ++i) {
        Waiting& entry = waiting[i];
        if (entry.timing != timing ||
            (timing == LoopTiming::update && entry.since == Clock::Frame()))
            continue;
        if (entry.token.IsCancelled() || !entry.ready || entry.ready())
            due.push_back(std::exchange(entry, {}));
    }
    std::erase_if(waiting, [](const Waiting& entry) { return !entry.task; });
    for (Waiting& entry : due)
        entry.task.resume();
}

void Tasks::Clear() {
    for (Waiting& entry : std::exchange(waiting, {}))
        entry.task.destroy();
}

void Tasks::ReportUnobserved(std::exception_ptr error) {
    try {
        std::rethrow_exception(error);
    } catch (const TaskCancelled&) {
    } catch (const std::exception& e) {
        Log::Write(LogLevel::exception, std::string("task: ") + e.what());
    }
}

TaskWait Delay(double seconds, ClockKind clock, CancelToken token) {
    double end = Clock::Now(clock) + seconds;
    return {[=] { return Clock::Now(clock) >= end - 1e-7; }, std::move(token)};
}

TaskWait Frames(int count, CancelToken token) {
    int64_t end = Clock::Frame() + count;
    return {[=] { return Clock::Frame() >= end; }, std::move(token)};
}

TaskWait When(std::function<bool()> condition, CancelToken token) {
    return {std::move(condition), std::move(token)};
}
