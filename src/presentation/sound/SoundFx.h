#pragma once

#include "engine/audio/AudioSource.h"

// The voice of a pooled sound object: plays one clip and goes back to its pool.
class SoundFx : public Component {
    COMPONENT(SoundFx, Component, forUI, audioSource)

    bool forUI = false;  // belongs to the interface's pool
    Ref<AudioSource> audioSource;

    void Play(const AudioClip* clip, bool loop, float instantVolumePercent, float pitch,
              bool randomPitch, float randomPitchMinOffset, float randomPitchMaxOffset);
    void DisableSoundFx();
    AudioSource* GetAudioSource() const { return audioSource; }

    // Between the two offsets in either order; a factor on the first when the second is the
    // largest float.
    static float DrawPitchOffset(float min, float max);

    void OnCreated() override;
    void OnEnabled() override { audioSource->volume = 1; }
    void OnDestroyed() override;
};
