#include "ui/summon/SummonGauge.h"

#include <algorithm>

#include "ui/framework/LocalizeString.h"

void ShowSummonGauge(SlicedProgressBar& bar, Label& text, int value, int full, float seconds) {
    text.text = Format("{0}/{1}", value, full);
    float amount = std::min(1.f, float(value) / float(full));
    Tweens::Kill(&bar);
    if (seconds > 0)
        bar.DOFillAmount(amount, seconds).SetEase(Ease::InOutCubic).SetTarget(&bar);
    else
        bar.fillAmount = amount;
}
