#pragma once

#include "engine/audio/AudioDevice.h"
#include "engine/scene/Component.h"

// Plays one clip at a time. Volume, pitch and loop may change while it plays. It keeps its own time
// on the real clock, so that it ends when it should without any sound device too; it falls silent
// when its object is switched off.
class AudioSource : public Component {
    COMPONENT(AudioSource, Component, clip, loop, playOnEnabled, volume, pitch, pan,
              ignoreListenerVolume, ignoreListenerPause)

    const AudioClip* clip = nullptr;
    bool loop = false;
    bool playOnEnabled = false;
    float volume = 1;
    float pitch = 1;
    float pan = 0;  // -1 is left, 1 is right
    bool ignoreListenerVolume = false;
    bool ignoreListenerPause = false;

    void Play();  // from the beginning
    void Stop();
    void SetPaused(bool paused);

    bool IsPlaying() const { return playing && !paused; }
    float Time() const { return time; }  // seconds into the clip

    void OnEnabled() override;
    void OnLateFrame() override;
    void OnDisabled() override;

private:
    AudioDevice::Sound Heard() const;

    const AudioClip* running = nullptr;
    bool playing = false, paused = false, held = false;
    float time = 0;
    int voice = 0, generation = 0;
};
