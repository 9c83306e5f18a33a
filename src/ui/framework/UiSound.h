#pragma once

#include "presentation/sound/AudioClips.h"

// The sounds of the interface; silent where the scene has none.
//
//     UiSound::Play(&AudioClips::closeSound);
struct UiSound {
    using Moment = const AudioClip* AudioClips::*;

    static void Play(Moment moment) {
        if (AudioClips::Instance && !muted)
            AudioClips::PlayForUI(AudioClips::Instance.Get()->*moment);
    }
    // While frames are only woken, nobody hears them open.
    static inline bool muted = false;
};
