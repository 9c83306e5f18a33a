/*
 * Each run of the timer is one coroutine, and a cancel token stands for it. Firing makes a fresh
 * token and starts the loop, which waits, counts and raises the event. A token that can be
 * cancelled is what counts as running, so a run that ends has to leave the field empty or to a
 * newer run.
 */
#include "core/async/VnTimer.h"

#include <algorithm>

#include "core/Error.h"
#include "core/async/VnAsync.h"
#include "core/log/Trace.h"

REGISTER_COMPONENT(VnTimer)
CALLABLE(VnTimer, Fire)
CALLABLE(VnTimer, Cancel)

void VnTimer::OnEnabled() {
    if (autoFire)
        Fire();
}

void VnTimer::OnDisabled() {
    if (IsRunning())
        Cancel();
}

void VnTimer::Fire(bool forceCancelAlreadyFired) {
    if (IsRunning() && !forceCancelAlreadyFired) {
        vn::traceError("timer already fired. not finsinhed");
        return;
    }
    run.Cancel();
    run = CancelToken::Make();
    Run(run);
}

void VnTimer::Cancel() {
    if (!IsRunning())
        throw Error(ErrorKind::invalidOperation, "Cannot cancel a timer that has not fired");
    run.Cancel();
    run = {};
}

// A newer run keeps its own token when an older one ends.
void VnTimer::End(const CancelToken& token) {
    if (run == token)
        run = {};
}

void VnTimer::CountCall() {
    currentCount++;
    timeout(*this, currentCount);
}

Task<> VnTimer::Run(CancelToken token) {
    // With a count of 3 the calls are 1, 2 and 3; firstCall puts call 0 before them, so four
    // events come.
    Ref<VnTimer> self = this;
    try {
        // Number 0 is the one at the start.
        for (int call = firstCall ? 0 : 1;
             self && !token.IsCancelled() && (count == -1 || call <= std::max(count, 0)); call++) {
            co_await VnAsync::WaitForSeconds(call == 0 ? 0 : time, ignoreTimeScale,
                                             LoopTiming::update, token);
            // The object may have gone during the wait.
            if (self)
                CountCall();
        }
    } catch (const TaskCancelled&) {
        // Whoever cancelled it has cleared up.
        co_return;
    } catch (const std::exception& error) {
        vn::traceError("timer", error);
    }
    if (self)
        End(token);
}
