/*
 * Sets the height of each letter anew in every frame from its resting place, the time and its
 * index, so errors don't add up. The places are taken once at creation, and OnFrame relies on the
 * children keeping their number and order.
 */
#include "app/TitleLogo.h"

#include <cmath>

#include "engine/loop/Clock.h"
#include "engine/loop/Ease.h"
#include "engine/ui/RectTransform.h"

REGISTER_COMPONENT(TitleLogo)

namespace {
constexpr float fallBegins = .2f, fallSeconds = .7f, fallHeight = 340;
constexpr float waveEvery = 5, hopSeconds = .45f, hopHeight = 16;
constexpr float letterDelay = .08f;
}  // namespace

void TitleLogo::OnCreated() {
    for (SceneObject* letter : object->Children())
        places.push_back(letter->rect->AnchoredPosition());
}

void TitleLogo::OnFrame() {
    time += std::min(Clock::RealDelta(), .05f);  // a slow first frame doesn't swallow the fall
    for (size_t i = 0; i < places.size(); ++i) {
        // Each letter's clock lags .08 seconds behind the one before: letter 0 falls from .2 to .9
        // seconds, letter 5 from .6 to 1.3.
        float own = time - letterDelay * float(i);
        float fallen = fallsIn ? Clamp((own - fallBegins) / fallSeconds, 0.f, 1.f) : 1;
        // The hop runs from 2.5 to 2.95 seconds of each 5. Outside that the clamp gives 0 or 1,
        // where the sine below is zero, so the letter doesn't jump.
        float hop = Clamp((std::fmod(own, waveEvery) - waveEvery / 2) / hopSeconds, 0.f, 1.f);
        float height = fallHeight * (1 - ApplyEase(Ease::OutBounce, fallen)) +
                       hopHeight * std::sin(hop * Pi) + 2 * std::sin(time * 1.4f + float(i));
        object->Child(int(i))->rect->SetAnchoredPosition(places[i] + Vec2{0, height});
    }
}
