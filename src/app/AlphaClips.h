#pragma once

#include "engine/anim/Animator.h"

// What an animator can do with the graphic of its object: "blink", "fadeIn" and "fadeOut".
class AlphaClips : public Component, public ClipTarget {
    COMPONENT(AlphaClips, Component)

    bool HasClip(std::string_view clip) const override;
    float ClipSeconds(std::string_view clip) const override { return ClipLoops(clip) ? 1.8f : .6f; }
    bool ClipLoops(std::string_view clip) const override { return clip == "blink"; }
    void ShowClip(std::string_view clip, float time, float blendSeconds) override;
};
