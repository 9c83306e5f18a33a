/*
 * Finds clips by name, reads the heads of their files and delivers the samples in one of two ways.
 * Get keeps every clip it was asked for, and Open fills in length, rate and channels without
 * touching the samples. Short sounds are then read whole by ReadSamples, long ones piece by piece
 * by an AudioStream, which relies on the same fixed head size.
 */
#include "engine/audio/AudioClip.h"

#include <algorithm>
#include <cstring>
#include <fstream>
#include <map>
#include <memory>

#include "engine/base/Log.h"
#include "engine/res/Resources.h"

// Our own files have the plain head of 44 bytes and nothing behind the samples.
constexpr int HeadSize = 44;

bool AudioClip::Open(const std::string& file, AudioClip& clip) {
    char head[HeadSize] = {};
    std::ifstream in(file, std::ios::binary);
    if (!in.read(head, HeadSize) || std::memcmp(head, "RIFF", 4) != 0 ||
        std::memcmp(head + 36, "data", 4) != 0)
        return false;
    uint16_t channels;
    uint32_t rate, bytes;
    std::memcpy(&channels, head + 22, 2);
    std::memcpy(&rate, head + 24, 4);
    std::memcpy(&bytes, head + 40, 4);
    if (channels < 1 || channels > 2 || rate == 0)
        return false;
    clip.file = file;
    clip.channels = channels;
    clip.rate = int(rate);
    // A sample has 2 bytes: 176400 bytes in stereo at 44100 are 1 second.
    clip.length = float(bytes) / float(2 * channels) / float(rate);
    return true;
}

// Adding a half rounds away what the float length has lost. The start is counted in whole frames
// before it is multiplied by the channels, so left and right can't change places; a start behind
// the end becomes the end.
AudioStream::AudioStream(const AudioClip& clip, float fromSecond)
    : clip(clip),
      in(clip.file, std::ios::binary),
      size(size_t(clip.length * float(clip.rate) + .5f) * size_t(clip.channels)),
      at(std::min(size, size_t(fromSecond * float(clip.rate)) * size_t(clip.channels))) {}

bool AudioStream::Read(std::vector<int16_t>& samples, bool loop) {
    size_t read = 0;
    while (!isBroken && read < samples.size()) {
        if (at == size) {
            if (!loop)
                break;
            at = 0;
        }
        size_t count = std::min(samples.size() - read, size - at);
        in.clear();
        in.seekg(std::streamoff(HeadSize + at * 2));
        isBroken = !in.read(reinterpret_cast<char*>(&samples[read]), std::streamsize(count * 2));
        if (isBroken) {
            Log::Error("music " + clip.file + " cannot be read; it stays silent");
            break;
        }
        at += count;
        read += count;
    }
    // The vector shrinks to what was read, so the caller must size it again before each call.
    // After a failed read, pieces already read are still delivered.
    samples.resize(read);
    return read > 0;
}

std::vector<int16_t> AudioClip::ReadSamples() const {
    std::ifstream in(file, std::ios::binary);
    in.seekg(HeadSize);
    std::vector<int16_t> samples(size_t(length * float(rate) + .5f) * channels);
    in.read(reinterpret_cast<char*>(samples.data()), std::streamsize(samples.size() * 2));
    // A file shorter than its head promises counts as unreadable as a whole.
    if (!in) {
        Log::Error("sound " + file + " cannot be read; it stays silent");
        samples.clear();
    }
    return samples;
}

const AudioClip* AudioClip::Get(std::string_view name) {
    static std::map<std::string, std::unique_ptr<AudioClip>, std::less<>> clips;
    auto found = clips.find(name);
    if (found != clips.end())
        return found->second.get();
    auto clip = std::make_unique<AudioClip>();
    clip->name = name;
    auto file = Resources::File("sounds/" + std::string(name) + ".wav");
    if (!file || !Open(file->string(), *clip)) {
        Log::Warning("no sound \"" + std::string(name) + "\"");
        clip.reset();
    }
    // A missing clip is stored as null, so it is neither searched nor reported again. Entries are
    // never removed, which keeps the pointers valid.
    return clips.emplace(name, std::move(clip)).first->second.get();
}

FieldType CustomFieldType<const AudioClip*>::Make() {
    FieldType type;
    type.name = "sound";
    type.parse = [](void* value, std::string_view text) {
        *static_cast<const AudioClip**>(value) = text.empty() ? nullptr : AudioClip::Get(text);
    };
    type.write = [](const void* value) {
        const AudioClip* clip = *static_cast<const AudioClip* const*>(value);
        return clip ? clip->name : "";
    };
    return type;
}
