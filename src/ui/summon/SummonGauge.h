#pragma once

#include "engine/ui/Label.h"
#include "ui/framework/widgets/SlicedProgressBar.h"

// Writes "12/100" and lets the bar run there in so many real seconds.
void ShowSummonGauge(SlicedProgressBar& bar, Label& text, int value, int full, float seconds);
