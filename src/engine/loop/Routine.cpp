/*
 * Keeps each started routine as an entry with a stack of coroutines, of which only the innermost
 * is resumed. Start runs it up to its first wait, and Run then goes over the entries twice a
 * frame, in the ordinary pass and at the end of the frame. Stopping only marks an entry;
 * DropStopped erases it once no pass is going on and it isn't running itself, because a coroutine
 * must not be destroyed while it executes.
 */
#include "engine/loop/Routine.h"

#include <algorithm>
#include <memory>

#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"

namespace {
struct Entry {
    int64_t id;
    Ref<SceneObject> object;
    Ref<Component> component;
    // Tells a component that has since been destroyed from one that was never given; `component`
    // is empty in both cases.
    bool hasComponent;
    std::vector<Routine::Handle> stack;  // the innermost awaited routine is last
    int64_t lastFrame;
    bool running = false;
    bool stopped = false;

    ~Entry() {
        // Innermost first, the reverse of how they were awaited. The entry owns all these handles,
        // as awaiting took them out of their Routine objects.
        while (!stack.empty()) {
            stack.back().destroy();
            stack.pop_back();
        }
    }
    bool Orphaned() const {
        return !object || !object->ActiveInHierarchy() || (hasComponent && !component);
    }
};
// Held by pointer, so an entry stays in place when a routine starts another one and the vector
// grows.
std::vector<std::unique_ptr<Entry>> entries;
int64_t lastId = 0;
bool running = false;

// Rethrown only to get at the message. The stack is left as it is and goes with the entry.
void End(Entry& entry, const std::exception_ptr& failure) {
    entry.stopped = true;
    try {
        std::rethrow_exception(failure);
    } catch (const std::exception& error) {
        Log::Write(LogLevel::exception,
                   "routine of " + (entry.object ? entry.object->Path() : "a destroyed object") +
                       ": " + error.what());
    }
}

// What it waits for may be gone.
bool IsReady(Entry& entry) {
    auto& ready = entry.stack.back().promise().ready;
    try {
        return !ready || ready();
    } catch (...) {
        End(entry, std::current_exception());
        return false;
    }
}

// Runs one routine up to its next wait.
void Advance(Entry& entry) {
    entry.running = true;
    entry.lastFrame = Clock::Frame();
    Routine::Handle routine = entry.stack.back();
    // Cleared before resuming, because the next co_await writes its own wait here during the
    // resume. Afterwards it would wipe that out.
    routine.promise().ready = nullptr;
    routine.promise().atEndOfFrame = false;
    routine.resume();
    entry.running = false;
    if (routine.done()) {
        // A failure in an awaited routine ends the whole entry; the outer ones never get to catch
        // it.
        if (routine.promise().error)
            return End(entry, routine.promise().error);
        // The outer routine isn't resumed here. Its own wait is empty, so it goes on in the next
        // frame's ordinary pass.
        entry.stack.pop_back();
        routine.destroy();
        entry.stopped |= entry.stack.empty();
    } else if (auto inner = std::exchange(routine.promise().inner, {})) {
        // An awaited routine begins at once: when A awaits B the stack becomes A, B, and B runs up
        // to its first wait in the same frame. If A was stopped meanwhile, B doesn't begin.
        entry.stack.push_back(inner);
        if (!entry.stopped)
            Advance(entry);
    }
}

void DropStopped() {
    if (!running)
        std::erase_if(entries, [](const auto& e) { return e->stopped && !e->running; });
}
}  // namespace

RoutineWait Seconds(double seconds, ClockKind clock) {
    // The end is fixed when Seconds is called. The tolerance below keeps rounding in the summed
    // clock from costing another frame.
    double end = Clock::Now(clock) + seconds;
    return {[=] { return Clock::Now(clock) >= end - 1e-7; }};
}

RoutineHandle Routines::Start(SceneObject& object, Component* component, Routine routine) {
    RoutineHandle handle;
    if (!object.ActiveInHierarchy()) {
        Log::Error("a routine can't start on the inactive object " + object.Path());
        return handle;
    }
    auto entry = std::make_unique<Entry>();
    // Ids begin at 1, so the handle returned for an inactive object, with id 0, matches no entry.
    entry->id = handle.id = ++lastId;
    entry->object = &object;
    entry->component = component;
    entry->hasComponent = component != nullptr;
    // The entry takes over the coroutine; the emptied `routine` then destroys nothing.
    entry->stack.push_back(std::exchange(routine.handle, {}));
    Entry& started = *entry;
    entries.push_back(std::move(entry));
    Advance(started);
    return handle;
}

void Routines::Run(bool endOfFrame) {
    running = true;
    // The count is taken first, so routines started during this pass are left out; they have
    // already run up to their first wait. Nothing is erased meanwhile, which keeps the indexes
    // valid.
    for (size_t i = 0, count = entries.size(); i < count; ++i) {
        Entry& entry = *entries[i];
        if (entry.stopped || entry.running)
            continue;
        if (entry.Orphaned()) {
            entry.stopped = true;
            continue;
        }
        auto& promise = entry.stack.back().promise();
        if (promise.atEndOfFrame != endOfFrame)
            continue;
        // Skips what has already run in this frame. The end-of-frame pass has no such check, so a
        // routine that ran earlier in the frame can still wake there.
        if (!endOfFrame && entry.lastFrame == Clock::Frame())
            continue;
        if (IsReady(entry))
            Advance(entry);
    }
    running = false;
    DropStopped();
}

void Routines::StopInactive() {
    for (size_t i = 0; i < entries.size(); ++i)
        if (!entries[i]->stopped && entries[i]->Orphaned())
            entries[i]->stopped = true;
    DropStopped();
}

void Routines::Clear() {
    for (auto& entry : entries)
        entry->stopped = true;
    DropStopped();
}

// Stopped entries may linger until a pass is over, so they are left out of the count.
int Routines::Count() {
    return int(std::count_if(entries.begin(), entries.end(),
                             [](const auto& entry) { return !entry->stopped; }));
}

bool RoutineHandle::IsRunning() const {
    return std::any_of(entries.begin(), entries.end(),
                       [&](const auto& entry) { return entry->id == id && !entry->stopped; });
}

// A routine may stop itself this way: it is only marked, runs on to its next wait and is erased
// later.
void RoutineHandle::Stop() {
    for (auto& entry : entries)
        if (entry->id == id)
            entry->stopped = true;
    DropStopped();
}

RoutineHandle Component::StartRoutine(Routine routine) {
    return Routines::Start(*object, this, std::move(routine));
}
