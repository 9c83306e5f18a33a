#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/audio/AudioSource.h"
#include "engine/base/Event.h"
#include "presentation/sound/SoundObjectPool.h"

// How a sound is played; what nobody says stays as it is.
struct SoundPlay {
    bool loop = false;
    float minDelay = 0.1f;            // repeats of one clip within it are dropped
    float instantVolumePercent = -1;  // below 0: full
    bool important = false;           // also while the manager is disabled
    bool importantDucking = true;     // an important one makes the others quieter
    float pitch = 1;
    bool randomPitch = false;
    float randomPitchMinOffset = -0.05f, randomPitchMaxOffset = 0.05f;
    Vec3 position = {};  // of sounds of the game
};

// Plays all short sounds through two pools, one for the battlefield and one for the interface, and
// lives through scene changes.
class SoundManager : public Component {
    COMPONENT(SoundManager, Component, disableSoundManager, sounds)

    static constexpr float MIN_DELAY = 0.1f;

    bool disableSoundManager = false;  // only important sounds play
    Event<> onSoundEnabled, onMusicEnabled;
    std::vector<const AudioClip*> sounds;  // can be asked for by name
    static inline Ref<SoundManager> Instance;
    Ref<SoundObjectPool> soundPool;
    Ref<SoundObjectPoolUI> soundPoolUI;
    std::map<std::string, const AudioClip*, std::less<>> nameToSound;
    std::map<const AudioClip*, double> lastPlayedTime;  // on the real clock

    struct Played {
        const AudioClip* clip = nullptr;
        AudioSource* source = nullptr;  // none when nothing plays
        bool accepted = false;
    };
    Played PlaySound(const AudioClip* clip, const SoundPlay& play = {});
    Played PlaySound(std::string_view soundName, const SoundPlay& play = {});
    Played PlaySoundImportant(std::string_view soundName, SoundPlay play = {});
    const AudioClip* PlaySoundUI(const AudioClip* clip,
                                 const SoundPlay& play = {.minDelay = 0.01f});
    const AudioClip* PlaySoundUI(std::string_view soundName, const SoundPlay& play = {});
    const AudioClip* PlaySoundImportantUI(std::string_view soundName, SoundPlay play = {});
    // The source itself plays its clip, if the clip hasn't just been heard.
    Played PlaySoundAudiorSource(AudioSource* audioSource, float minDelay = MIN_DELAY);

    const AudioClip* GetAudioClip(std::string_view soundName) const;
    void StopSound(const AudioClip* clip);
    void StopSound(const AudioSource* audioSrc);
    void StopSound(std::string_view soundName) { StopSound(GetAudioClip(soundName)); }
    void StopSoundUI(const AudioClip* clip);
    void StopSoundUI(std::string_view soundName) { StopSoundUI(GetAudioClip(soundName)); }
    void AddSounds(const std::vector<const AudioClip*>& soundsToAdd);
    void RemoveSounds(const std::vector<const AudioClip*>& soundsToAdd);
    void ClearLastPlayedTime() { lastPlayedTime.clear(); }

    // Sounds of the battlefield that are heard now.
    int PlayingCount() const;

    void OnCreated() override;
    void OnFirstRun() override { AddSounds(sounds); }
    void OnDestroyed() override;

private:
    bool MayPlay(const AudioClip* clip, float minDelay);
    AudioSource* Play(SoundObjectPool& pool, const AudioClip* clip, const SoundPlay& play);
    template <class Matches>
    static void StopWhere(SoundObjectPool* pool, Matches&& matches);
};
