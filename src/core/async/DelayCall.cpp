/*
 * Runs calls once after a delay or again and again, as routines on the library's host. _callDict
 * holds the ids that are still wanted. Cancelling just erases an id: the routine sleeps on, and
 * ends when it wakes and no longer finds it.
 */
#include "core/async/DelayCall.h"

#include <unordered_set>

#include "core/log/Vn.h"
#include "core/log/VnUtilBehaviour.h"
#include "engine/base/ProgramLoad.h"
#include "engine/loop/Routine.h"

namespace vn {

namespace {
int _callID = 0;
std::unordered_set<int> _callDict;

// How often the calls were restarted. A call runs only under the count it was made in: ids begin
// anew then, and a later call may carry the same number.
int restarts = 0;

const AtProgramLoad reset(20, restartCalls);

struct Call {
    int id;
    int restart = restarts;
    // If call 1 is still asleep when the calls restart, the next call is number 1 too. The old one
    // carries count 0 against the current 1, so it ends without running the new one's id.
    bool IsWanted() const { return restart == restarts && _callDict.contains(id); }
};

Call Register() {
    // Counted up before use, so the first id is 1 and never meets the -1 for nothing scheduled.
    _callDict.insert(++_callID);
    return {_callID};
}

Routine DelayRoutine(Call call, float time, std::function<void()> func, ClockKind clock) {
    co_await Seconds(time, clock);
    if (!call.IsWanted())
        co_return;
    // Gone before the action runs: the action itself may restart the calls.
    _callDict.erase(call.id);
    func();
}

Routine IntervalRoutine(Call call, float time, std::function<void()> func, bool firstCall,
                        ClockKind clock) {
    if (firstCall)
        func();
    while (true) {
        co_await Seconds(time, clock);
        // Checked after each wait, so an action that cancels its own interval finishes its current
        // run and isn't called again.
        if (!call.IsWanted())
            co_return;
        func();
    }
}

ClockKind ClockOf(bool ignoreTimeScale) {
    return ignoreTimeScale ? ClockKind::real : ClockKind::game;
}

int StartInterval(float time, std::function<void()> func, bool firstCall, ClockKind clock) {
    Call call = Register();
    if (VnUtilBehaviour* host = vnUtil())
        host->StartRoutine(IntervalRoutine(call, time, std::move(func), firstCall, clock));
    return call.id;
}
}  // namespace

int delayParts::Schedule(float time, std::function<void()> func, ClockKind clock) {
    Call call = Register();
    if (VnUtilBehaviour* host = vnUtil())
        host->StartRoutine(DelayRoutine(call, time, std::move(func), clock));
    return call.id;
}

int delayParts::ScheduleInterval(float time, std::function<void()> func) {
    return StartInterval(time, std::move(func), false, ClockKind::game);
}

int delayCall(float time, std::function<void()> func, bool ignoreTimeScale) {
    // The host is checked before Schedule, so without one no id is used up.
    return vnUtil() ? delayParts::Schedule(time, std::move(func), ClockOf(ignoreTimeScale)) : -1;
}

int delayCallIgnoreTimeScale(float time, std::function<void()> func) {
    return delayCall(time, std::move(func), true);
}

int intervalCall(float time, std::function<void()> func, bool firstCall, bool ignoreTimeScale) {
    return StartInterval(time, std::move(func), firstCall, ClockOf(ignoreTimeScale));
}

// An id that is unknown or already done, -1 included, changes nothing.
void cancelCall(int id) { _callDict.erase(id); }
// Ids go on counting from here, unlike after restartCalls.
void cancelAllCall() { _callDict.clear(); }
int registeredCallCount() { return int(_callDict.size()); }

void restartCalls() {
    _callDict.clear();
    _callID = 0;
    restarts++;
}

}  // namespace vn
