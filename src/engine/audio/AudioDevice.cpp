/*
 * Plays clips on a fixed pool of OpenAL sources and keeps going when the device comes or goes.
 * Open registers two tasks with the loop: Watch notices a lost device and connects to a new one,
 * and ReadAhead feeds music to its voices. Start picks a voice, gives it a shared buffer or a
 * stream and answers a number, by which Change, SetVoicePaused and Stop find it again. All state
 * lives in one State; Connect and Disconnect fill and empty its voices and buffers.
 */
#include "engine/audio/AudioDevice.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <dlfcn.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <memory>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/base/Log.h"
#include "engine/loop/Clock.h"
#include "engine/loop/Loop.h"
#include "engine/res/Resources.h"

namespace {

constexpr int MaxVoices = 40;
constexpr double CheckEvery = 1;       // seconds between looks at the device
constexpr double RetryEvery = 5;       // seconds between tries to find a new one
constexpr int ConnectedQuery = 0x313;  // ALC_CONNECTED, where the driver knows it

// Music is read in pieces of half a second, some of them ahead.
constexpr float PieceSeconds = .5f;
constexpr int PiecesAhead = 10;

struct Voice {
    ALuint source = 0;
    int number = 0;  // grows with every start, so old numbers mean nothing
    bool loop = false;
    bool paused = false;
    const AudioClip* clip = nullptr;
    std::unique_ptr<AudioStream> stream;  // of music
    std::vector<ALuint> pieces, spare;    // the buffers that it plays in turn, and the free ones
};

struct State {
    ALCdevice* device = nullptr;
    ALCcontext* context = nullptr;
    std::vector<Voice> voices;
    std::unordered_map<const AudioClip*, ALuint> buffers;
    int lastNumber = 0, generation = 0;
    // Watch connects only while the device is wanted; watching remembers that the loop's tasks
    // have been added.
    bool wanted = false, watching = false, paused = false;
    float volume = 1;
    double nextCheck = 0;
    Event<> deviceChanged;
};

State& Get() {
    static State state;
    return state;
}

// Frees a voice of either kind. The source has to stop and let go first, because OpenAL refuses to
// delete a buffer that is in use. The buffer of a short sound is only detached, as other voices
// may share it. Spare buffers are listed among the pieces too, so deleting the pieces covers both.
void DropStream(Voice& voice) {
    alSourceStop(voice.source);
    alSourcei(voice.source, AL_BUFFER, 0);
    if (!voice.pieces.empty())
        alDeleteBuffers(ALsizei(voice.pieces.size()), voice.pieces.data());
    voice.pieces.clear();
    voice.spare.clear();
    voice.stream = nullptr;
}

// Alsa's way to report an error.
void ReportNothing(const char* file, int line, const char* function, int error, const char* format,
                   ...) {}

// Older versions stay with the loudspeakers after the player has put on a headset.
void FollowPlayer() {
    // The 0 leaves a value alone that is already set in the environment.
    if (auto settings = Resources::File("openal.conf"))
        setenv("ALSOFT_CONF", settings->c_str(), 0);
}

// Without a device, the sound libraries fill the terminal at every try; one line of the log is
// enough.
void SilenceLibraries() {
    setenv("ALSOFT_LOGLEVEL", "0", 0);
    // Looked up at run time, so the game also starts where Alsa is missing. The library is never
    // closed, since it keeps a pointer to the handler.
    void* alsa = dlopen("libasound.so.2", RTLD_LAZY);
    void* set = alsa ? dlsym(alsa, "snd_lib_error_set_handler") : nullptr;
    if (set)
        reinterpret_cast<int (*)(decltype(&ReportNothing))>(set)(&ReportNothing);
}

bool Connect() {
    State& s = Get();
    s.device = alcOpenDevice(nullptr);
    if (!s.device)
        return false;
    s.context = alcCreateContext(s.device, nullptr);
    if (!s.context || !alcMakeContextCurrent(s.context)) {
        if (s.context)
            alcDestroyContext(s.context);
        alcCloseDevice(s.device);
        s.device = nullptr;
        s.context = nullptr;
        return false;
    }
    // Distance doesn't make anything quieter; a position only decides between left and right.
    alDistanceModel(AL_NONE);
    for (int i = 0; i < MaxVoices; i++) {
        Voice voice;
        alGenSources(1, &voice.source);
        // A driver may grant fewer sources than asked for; the game makes do with those it got.
        if (alGetError() != AL_NO_ERROR)
            break;
        alSourcei(voice.source, AL_SOURCE_RELATIVE, AL_TRUE);
        s.voices.push_back(std::move(voice));
    }
    s.generation++;
    return true;
}

void Disconnect() {
    State& s = Get();
    if (!s.device)
        return;
    // The order counts: sources let go of the buffers before these are deleted, and all of it
    // needs the context that is still current. Entries of 0, from sounds that couldn't be read,
    // are harmless to delete.
    for (Voice& voice : s.voices) {
        DropStream(voice);
        alDeleteSources(1, &voice.source);
    }
    for (auto& [clip, buffer] : s.buffers)
        alDeleteBuffers(1, &buffer);
    s.voices.clear();
    s.buffers.clear();
    alcMakeContextCurrent(nullptr);
    alcDestroyContext(s.context);
    alcCloseDevice(s.device);
    s.device = nullptr;
    s.context = nullptr;
    s.generation++;
}

// Looks now and then whether the device is still there, and for a new one when it isn't.
void Watch() {
    State& s = Get();
    double now = Clock::RealTime();
    if (!s.wanted || now < s.nextCheck)
        return;
    s.nextCheck = now + CheckEvery;
    if (s.device) {
        // A driver that can't tell is taken to be connected.
        ALCint connected = 1;
        if (alcIsExtensionPresent(s.device, "ALC_EXT_disconnect"))
            alcGetIntegerv(s.device, ConnectedQuery, 1, &connected);
        if (connected)
            return;
        Log::Warning("the sound device is gone; the game goes on in silence");
        Disconnect();
    }
    // After a loss a new device is tried at once, then every 5 seconds. The event comes only from
    // here, not from the first connection in Open.
    if (Connect())
        s.deviceChanged();
    else
        s.nextCheck = now + RetryEvery;
}

Voice* Find(int number) {
    // Voices that were stopped or never started have number 0, so 0 must not match.
    if (number != 0)
        for (Voice& voice : Get().voices)
            if (voice.number == number)
                return &voice;
    return nullptr;
}

// Whether the voice is taken. Music counts until ReadAhead drops its stream, even if the source
// has run dry meanwhile. Paused voices count as well, so they aren't handed out as free.
bool Sounds(const Voice& voice) {
    if (voice.stream)
        return true;
    ALint state = 0;
    alGetSourcei(voice.source, AL_SOURCE_STATE, &state);
    return state == AL_PLAYING || state == AL_PAUSED;
}

ALenum FormatOf(const AudioClip& clip) {
    return clip.channels == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16;
}

// The next piece of its music; false at the end.
bool Queue(Voice& voice, ALuint buffer) {
    // Shared by all voices, which works because alBufferData copies the samples. Stereo at 44100
    // makes 44100 samples for a piece of half a second.
    static std::vector<int16_t> samples;
    const AudioClip& clip = *voice.clip;
    samples.resize(size_t(float(clip.rate) * PieceSeconds) * size_t(clip.channels));
    if (!voice.stream->Read(samples, voice.loop))
        return false;
    alBufferData(buffer, FormatOf(clip), samples.data(), ALsizei(samples.size() * 2), clip.rate);
    alSourceQueueBuffers(voice.source, 1, &buffer);
    return true;
}

// Moves played buffers to the spare ones. If there are none, it makes one more, up to 10 pieces or
// 5 seconds of music, so a new stream builds up its reserve over several frames.
void TakeBackPlayed(Voice& voice) {
    ALint played = 0;
    alGetSourcei(voice.source, AL_BUFFERS_PROCESSED, &played);
    for (; played > 0; played--)
        alSourceUnqueueBuffers(voice.source, 1, &voice.spare.emplace_back());
    if (voice.spare.empty() && voice.pieces.size() < PiecesAhead) {
        alGenBuffers(1, &voice.pieces.emplace_back());
        voice.spare.push_back(voice.pieces.back());
    }
}

// One piece a frame is enough, and no frame waits for more.
void ReadAhead() {
    for (Voice& voice : Get().voices) {
        if (!voice.stream)
            continue;
        TakeBackPlayed(voice);
        // At the end of the music the buffer stays spare, and the queue runs empty.
        if (!voice.spare.empty() && Queue(voice, voice.spare.back()))
            voice.spare.pop_back();
        ALint queued = 0, state = 0;
        alGetSourcei(voice.source, AL_BUFFERS_QUEUED, &queued);
        alGetSourcei(voice.source, AL_SOURCE_STATE, &state);
        // Stopped with nothing queued means that the music is over, and the voice becomes free.
        // Stopped with pieces still queued means that it only fell behind.
        if (state == AL_STOPPED && queued == 0)
            DropStream(voice);
        else if (state == AL_STOPPED && !voice.paused)
            alSourcePlay(voice.source);  // a frame of many seconds had let it run dry
    }
}

ALuint BufferOf(const AudioClip& clip) {
    State& s = Get();
    // The entry is made before reading, so a sound that fails keeps its 0 and isn't read again
    // until the device changes.
    auto [found, added] = s.buffers.emplace(&clip, 0);
    if (!added)
        return found->second;
    std::vector<int16_t> samples = clip.ReadSamples();
    if (samples.empty())
        return 0;
    alGenBuffers(1, &found->second);
    alBufferData(found->second, FormatOf(clip), samples.data(), ALsizei(samples.size() * 2),
                 clip.rate);
    return found->second;
}

void Apply(Voice& voice, const AudioDevice::Sound& sound) {
    voice.loop = sound.loop;
    alSourcef(voice.source, AL_GAIN, std::max(0.f, sound.volume));
    alSourcef(voice.source, AL_PITCH, std::clamp(sound.pitch, .05f, 4.f));
    // Music must not loop in OpenAL, which would repeat the queued pieces and never give them
    // back. AudioStream starts over by itself instead.
    alSourcei(voice.source, AL_LOOPING, sound.loop && !voice.stream);
    // On a half circle before the listener, so that both ears together stay as loud.
    float pan = std::clamp(sound.pan, -1.f, 1.f);
    // The distance is always 1: a pan of 0.6 gives a depth of -0.8.
    alSource3f(voice.source, AL_POSITION, pan, 0, -std::sqrt(1 - pan * pan));
}

}  // namespace

bool AudioDevice::Open() {
    State& s = Get();
    if (s.device)
        return true;
    s.wanted = true;
    // Opening again after Close must not add the tasks twice. The settings go into the environment
    // before the first Connect, while the library can still heed them.
    if (!std::exchange(s.watching, true)) {
        FollowPlayer();
        SilenceLibraries();
        Loop::Add(Loop::Phase::tasks, Watch);
        Loop::Add(Loop::Phase::tasks, ReadAhead);
    }
    if (Connect())
        return true;
    Log::Info("no sound device; the game is silent until there is one");
    return false;
}

void AudioDevice::Close() {
    // Otherwise Watch would open the device again at its next look.
    Get().wanted = false;
    Disconnect();
}

bool AudioDevice::IsOpen() { return Get().device != nullptr; }
// Volume and pause are merely stored here; neither setter touches a voice.
void AudioDevice::SetVolume(float volume) { Get().volume = volume; }
float AudioDevice::Volume() { return Get().volume; }
void AudioDevice::SetPaused(bool paused) { Get().paused = paused; }
bool AudioDevice::Paused() { return Get().paused; }
Event<>& AudioDevice::EventDeviceChanged() { return Get().deviceChanged; }
int AudioDevice::Generation() { return Get().generation; }

// Both the voice and its stream keep referring to the clip, so it has to outlive them. Without a
// device, or with a sound that can't be read, the answer is 0 and no voice is disturbed.
int AudioDevice::Start(const AudioClip& clip, const Sound& sound, float fromSecond) {
    State& s = Get();
    if (!s.device)
        return 0;
    ALuint buffer = clip.IsLong() ? 0 : BufferOf(clip);
    if (!buffer && !clip.IsLong())
        return 0;
    Voice* free = nullptr;
    for (Voice& voice : s.voices)
        if (!Sounds(voice)) {
            free = &voice;
            break;
        }
    // Numbers grow with every start, so the smallest is the oldest: of 5, which loops, 6 and 7,
    // voice 6 gives way. If all of them loop, nothing starts.
    if (!free)
        for (Voice& voice : s.voices)
            if (!voice.loop && (!free || voice.number < free->number))
                free = &voice;
    if (!free)
        return 0;
    DropStream(*free);
    free->clip = &clip;
    free->paused = false;
    if (clip.IsLong())
        free->stream = std::make_unique<AudioStream>(clip, fromSecond);
    else
        alSourcei(free->source, AL_BUFFER, ALint(buffer));
    // Has to follow the choice of stream or buffer, because Apply looks at the stream to decide
    // who does the looping.
    Apply(*free, sound);
    if (free->stream) {
        // The first piece is queued right away, so the music starts now and not when ReadAhead
        // next runs.
        free->pieces.resize(1);
        alGenBuffers(1, free->pieces.data());
        if (!Queue(*free, free->pieces[0])) {
            DropStream(*free);
            return 0;
        }
    } else if (fromSecond > 0) {
        // OpenAL rejects an offset behind the end. A 2 second clip asked to start at 5 starts at
        // 1.998 and is over almost at once.
        alSourcef(free->source, AL_SEC_OFFSET, std::min(fromSecond, clip.length * .999f));
    }
    alSourcePlay(free->source);
    // Counts from 1, which leaves 0 to mean no voice. A voice that was taken over loses its old
    // number here, so its former owner can't change it any more.
    return free->number = ++s.lastNumber;
}

void AudioDevice::Change(int number, const Sound& sound) {
    if (Voice* voice = Find(number))
        Apply(*voice, sound);
}

void AudioDevice::SetVoicePaused(int number, bool paused) {
    // Without the check for sound, ending the pause would play a finished short sound once more.
    if (Voice* voice = Find(number); voice && Sounds(*voice)) {
        // Also tells ReadAhead not to restart a source that was paused on purpose.
        voice->paused = paused;
        paused ? alSourcePause(voice->source) : alSourcePlay(voice->source);
    }
}

void AudioDevice::Stop(int number) {
    if (Voice* voice = Find(number)) {
        DropStream(*voice);
        // Later calls with the old number then find nothing.
        voice->number = 0;
    }
}

// Paused voices are counted too.
int AudioDevice::VoicesInUse() {
    int count = 0;
    for (const Voice& voice : Get().voices)
        count += Sounds(voice);
    return count;
}
