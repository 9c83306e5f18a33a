/*
 * Animates the gear over the cauldron from a single time stamp. Swallow, called when the panel
 * reports a finished melting, sets the stamp and schedules the splash. OnFrame derives place and
 * opacity from the time since then.
 */
#include "ui/items/CauldronShow.h"

#include <cmath>

#include "core/async/VnBehaviourExtension.h"
#include "core/present/Sparkle.h"
#include "ui/items/AlchemistInfoPanel.h"

REGISTER_COMPONENT(CauldronShow)

namespace {
constexpr float fallSeconds = .3f, backAfter = 1.1f;
}

void CauldronShow::OnCreated() {
    for (Graphic* piece : gear)
        homes.push_back(piece->object->rect->AnchoredPosition());
    panel->eventCompleteAlchemize.Add(this, &CauldronShow::Swallow);
}

void CauldronShow::Swallow() {
    // The initial -10 lies further back than backAfter, so nothing falls at the start.
    soldAt = Clock::RealTime();
    VnDelayCallIgnoreTimescale(this, fallSeconds, [this] {
        splash->Play();
        TweenVnExtension::DOSparkle(cauldron, {.duration = .35f,
                                               .scale = 1.1f,
                                               .squashOption = SquashOption::H,
                                               .ease = Ease::OutBack,
                                               .ignoreTimeScale = true});
    });
}

void CauldronShow::OnFrame() {
    auto since = float(Clock::RealTime() - soldAt);
    bool away = since < backAfter;
    float fallen = away ? ApplyEase(Ease::InBack, Clamp01(since / fallSeconds)) : 0;
    for (size_t i = 0; i < gear.size(); ++i) {
        Vec2 floating = homes[i] + Vec2{0, 6 * float(std::sin(Clock::RealTime() * 2 + i * 1.7))};
        gear[i]->object->rect->SetAnchoredPosition(
            floating + (mouth->rect->AnchoredPosition() - floating) * fallen);
        // Opaque while falling, gone from 0.3 s to 1.1 s, then faded in over a third of a second:
        // at 1.25 s the alpha is 0.45.
        gear[i]->color.a = away ? float(since < fallSeconds) : Clamp01((since - backAfter) * 3);
    }
}
