#pragma once

#include "engine/loop/Task.h"
#include "engine/scene/SceneEvent.h"

class VnTimer;
using VnTimerEvent = SceneEvent<VnTimer&, int>;

// Raises its event some times, or without end, at an even interval. Starts by itself or by Fire;
// ends with its object's deactivation.
class VnTimer : public Component {
    COMPONENT(VnTimer, Component, autoFire, time, count, ignoreTimeScale, firstCall, timeout)

    bool autoFire = false;
    float time = 1;
    int count = 1;  // -1: without end
    bool ignoreTimeScale = false;
    bool firstCall = false;  // one more at the start

    VnTimerEvent timeout;  // with the number of the call, counted over all runs
    int currentCount = 0;

    void Fire(bool forceCancelAlreadyFired = false);
    void Cancel();  // fails when it isn't running
    bool IsRunning() const { return run.CanBeCancelled(); }

    void OnEnabled() override;
    void OnDisabled() override;

private:
    Task<> Run(CancelToken token);
    void CountCall();
    void End(const CancelToken& token);

    CancelToken run;  // of the run under way
};
