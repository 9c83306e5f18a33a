/*
 * Scales the object along a cosine until the time set by Call has passed, then puts it back to
 * size 1 once and leaves it alone.
 */
#include "ui/framework/widgets/Beckon.h"

#include <cmath>
#include <numbers>

#include "engine/loop/Clock.h"

REGISTER_COMPONENT(Beckon)

void Beckon::Call(float seconds) {
    // A call during a call keeps the old start, as a new one would make the size jump.
    if (!IsCalling())
        began = Clock::RealTime();
    until = Clock::RealTime() + seconds;
}

bool Beckon::IsCalling() const { return Clock::RealTime() < until; }

void Beckon::OnFrame() {
    if (until == 0)
        return;
    constexpr double beat = 0.9;
    // Goes from 0 to 1 and back in .9 seconds: with by at .14 the size is 1.14 after .45 seconds.
    double swing = 0.5 - 0.5 * std::cos((Clock::RealTime() - began) / beat * 2 * std::numbers::pi);
    if (IsCalling())
        return Show(1 + by * float(swing), true);
    until = 0;
    Show(1, false);
}

void Beckon::OnDisabled() {
    if (std::exchange(until, 0) != 0)
        Show(1, false);
}

void Beckon::Show(float size, bool isLit) {
    object->SetLocalScale({size, size, 1});
    if (light)
        light->SetActive(isLit);
}
