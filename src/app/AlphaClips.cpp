/*
 * Sets the alpha of a Graphic from the time of a clip, so an animator can blink or fade it.
 */
#include "app/AlphaClips.h"

#include <cmath>

#include "engine/ui/Graphic.h"

REGISTER_COMPONENT(AlphaClips)

bool AlphaClips::HasClip(std::string_view clip) const {
    return clip == "blink" || clip == "fadeIn" || clip == "fadeOut";
}

void AlphaClips::ShowClip(std::string_view clip, float time, float) {
    float share = time / ClipSeconds(clip);
    float& alpha = GetComponent<Graphic>()->color.a;
    // Swings between 1 and .36, beginning and ending at 1.
    if (clip == "blink")
        alpha = .68f + .32f * std::cos(share * 2 * Pi);
    else
        alpha = clip == "fadeIn" ? SmoothStep(0, 1, share) : 1 - SmoothStep(0, 1, share);
}
