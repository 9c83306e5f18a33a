/*
 * Averages over at least one second of real time, then starts again from zero: 61 frames in 1.02
 * seconds show as 60 FPS.
 */
#include "app/developer/FrameCounter.h"

#include "engine/loop/Clock.h"
#include "engine/text/Format.h"
#include "engine/ui/Label.h"

REGISTER_COMPONENT(FrameCounter)

void FrameCounter::OnFrame() {
    ++frames;
    seconds += Clock::RealDelta();
    if (seconds < 1)
        return;
    GetComponent<Label>()->text = Format("{0:F0} FPS", float(frames) / seconds);
    seconds = 0;
    frames = 0;
}
