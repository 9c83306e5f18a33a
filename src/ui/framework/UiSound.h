#pragma once

#include <string_view>

struct AudioClip;

// The sounds of the interface, by the moment they belong to ("popupUI", "closeSound").
struct UiSound {
    static void Play(std::string_view moment);
    // The clip if there is one, else that of the moment.
    static void Play(const AudioClip* clip, std::string_view moment);
    // While frames are only woken, nobody hears them open.
    static inline bool muted = false;
};
