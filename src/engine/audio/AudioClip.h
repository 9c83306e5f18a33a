#pragma once

#include <cstdint>
#include <fstream>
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
    // Music is too long to be read at once: it is read piece by piece while it plays.
    bool IsLong() const { return length > 20; }

    // By name ("levelUpSound"). None when there is no such clip; that is reported once.
    static const AudioClip* Get(std::string_view name);
    // Reads what a WAV file says about itself; false when it is none of ours.
    static bool Open(const std::string& file, AudioClip& clip);
};

// Reads the samples of a long clip as they are needed.
class AudioStream {
public:
    AudioStream(const AudioClip& clip, float fromSecond);
    // Fills `samples`, or what is left of them; false at the end, which a loop never reaches.
    bool Read(std::vector<int16_t>& samples, bool loop);

private:
    const AudioClip& clip;
    std::ifstream in;
    size_t size, at;  // in samples of all channels
    bool isBroken = false;
};

// Scene files name a clip.
template <>
struct CustomFieldType<const AudioClip*> {
    static FieldType Make();
};
