#pragma once

#include "engine/base/Enums.h"

// How a value travels from its start to its end. OutQuad where nothing is said.
ENUM(Ease, Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic, OutCubic,
     InOutCubic, InQuart, OutQuart, InOutQuart, InQuint, OutQuint, InOutQuint, InExpo, OutExpo,
     InOutExpo, InCirc, OutCirc, InOutCirc, InBack, OutBack, InOutBack, InElastic, OutElastic,
     InOutElastic, InBounce, OutBounce, InOutBounce, Flash, InFlash, OutFlash, InOutFlash)

// 0 to 1 in, about 0 to 1 out; `strength` is the overshoot of the back kinds and the number of
// passes of the flash kinds.
float ApplyEase(Ease ease, float t, float strength = 1.70158f);
