/*
 * Poses the parts of a frame from the clip's name and time alone, skipping parts that aren't set.
 */
#include "ui/framework/FrameMotion.h"

#include "engine/loop/Ease.h"

REGISTER_COMPONENT(TapShield)

REGISTER_COMPONENT(FrameMotion)

void FrameMotion::OnCreated() {
    if (dim)
        dimAlpha = dim->color.a;
}

void FrameMotion::ShowClip(std::string_view clip, float time, float) {
    bool opens = clip == "open";
    float way = Clamp01(time / ClipSeconds(clip));
    float shown = opens ? way : 1 - ApplyEase(Ease::InCubic, way);
    if (dim)
        dim->color.a = dimAlpha * dimShare * (opens ? Clamp01(time / .12f) : shown);
    if (board) {
        // OutBack overshoots, so the opening board grows from .92 past 1 and settles there;
        // closing shrinks it only to .96.
        float scale = opens ? .92f + .08f * ApplyEase(Ease::OutBack, way) : .96f + .04f * shown;
        board->object->SetLocalScale({scale, scale, 1});
        board->alpha = shown;
    }
    // Only the opening moves header and content; closing leaves them in place.
    float away = opens ? 1 - ApplyEase(Ease::OutCubic, way) : 0;
    if (header)
        header->contentShift = {0, 72 * away};
    if (content) {
        content->object->rect->contentShift = {0, -24 * away};
        content->alpha = shown;
    }
}
