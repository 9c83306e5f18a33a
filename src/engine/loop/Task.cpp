/*
 * Keeps suspended coroutines in one list that the main loop resumes, and runs blocking work on a
 * small thread pool. Waits such as Delay reach Tasks::Wait through TaskWait, and Tasks::Run
 * resumes those that are ready or cancelled; a cancelled one then throws from await_resume. The
 * waiting list has no lock, so it belongs to the main loop's thread, while a mutex guards the
 * pool's queue. OnWorker joins the two: it starts a job and polls for its end.
 */
#include "engine/loop/Task.h"

#include <chrono>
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
    // What is still busy then, such as a transfer that is stuck, ends with the program.
    ~Pool() {
        std::unique_lock lock(desk->mutex);
        desk->ending = true;
        desk->wake.notify_all();
        bool done =
            desk->left.wait_for(lock, std::chrono::seconds(1), [&] { return desk->serving == 0; });
        lock.unlock();
        for (std::thread& thread : threads)
            done ? thread.join() : thread.detach();
    }
    void Start(std::function<void()> work) {
        std::lock_guard lock(desk->mutex);
        // Each of the first four jobs brings its own thread, even when another is idle; from the
        // fifth on, jobs share those four.
        if (threads.size() < 4) {
            threads.emplace_back(Serve, desk);
            ++desk->serving;
        }
        desk->jobs.push_back(std::move(work));
        desk->wake.notify_one();
    }

private:
    struct Desk {
        std::mutex mutex;
        std::condition_variable wake, left;
        std::deque<std::function<void()>> jobs;
        int serving = 0;
        bool ending = false;
    };

    static void Serve(std::shared_ptr<Desk> desk) {
        std::unique_lock lock(desk->mutex);
        while (true) {
            desk->wake.wait(lock, [&] { return desk->ending || !desk->jobs.empty(); });
            // Jobs still queued at the end are dropped, so only running ones can hold up the
            // destructor.
            if (desk->ending)
                break;
            auto job = std::move(desk->jobs.front());
            desk->jobs.pop_front();
            lock.unlock();
            job();
            job = nullptr;  // what it held may start more work as it ends
            lock.lock();
        }
        --desk->serving;
        desk->left.notify_all();
    }
    std::shared_ptr<Desk> desk = std::make_shared<Desk>();  // outlives a pool that didn't wait
    std::vector<std::thread> threads;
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
    // Due entries leave the list before the first is resumed, since a resumed task may wait again
    // and grow the list.
    std::vector<Waiting> due;
    for (size_t i = 0, count = waiting.size(); i < count; ++i) {
        Waiting& entry = waiting[i];
        // An update wait skips the frame it was made in, so even one that is ready at once gives
        // up a frame.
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

// Frames(1) made in frame 10 goes on in 11, and so does Frames(0), because Run skips the frame of
// the wait.
TaskWait Frames(int count, CancelToken token) {
    int64_t end = Clock::Frame() + count;
    return {[=] { return Clock::Frame() >= end; }, std::move(token)};
}

TaskWait When(std::function<bool()> condition, CancelToken token) {
    return {std::move(condition), std::move(token)};
}
