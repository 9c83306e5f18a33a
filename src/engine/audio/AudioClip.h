#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Fields.h"

// A sound or a piece of music, as the build has made it from its recipe. The samples are read when
// it is first heard.
struct AudioClip {
    std::string name, file;
    float length = 0;  // in seconds
    int rate = 44100, channels = 1;

    // Left and right in turn when there are two channels; empty when the file cannot be read.
    std::vector<int16_t> ReadSamples() const;

    // By name ("levelUpSound"). None when there is no such clip; that is reported once.
    static const AudioClip* Get(std::string_view name);
    // Reads what a WAV file says about itself; false when it is none of ours.
    static bool Open(const std::string& file, AudioClip& clip);
};

// Scene files name a clip.
template <>
struct CustomFieldType<const AudioClip*> {
    static FieldType Make();
};
