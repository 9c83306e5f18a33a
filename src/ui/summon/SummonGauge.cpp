/*
 * Puts one progress value on a label and a bar, the bar capped at full: 30 of 120 fills 0.25, 130
 * of 100 fills 1.
 */
#include "ui/summon/SummonGauge.h"

#include <algorithm>

#include "ui/framework/ProgressText.h"

void ShowSummonGauge(SlicedProgressBar& bar, Label& text, int value, int full, float seconds) {
    text.text = ProgressText(value, full);
    float amount = std::min(1.f, float(value) / float(full));
    // A tween still running from an earlier call would overwrite the new amount.
    Tweens::Kill(&bar);
    if (seconds > 0)
        bar.DOFillAmount(amount, seconds).SetEase(Ease::InOutCubic).SetTarget(&bar);
    else
        bar.fillAmount = amount;
}
