#pragma once

#include "engine/audio/AudioDevice.h"
#include "engine/math/Curve.h"
#include "engine/scene/Component.h"

// Plays one clip at a time. Volume, pitch and loop may change while it plays. It keeps its own time
// on the real clock, so that it ends when it should without any sound device too; it falls silent
// when its object is switched off.
class AudioSource : public Component {
    COMPONENT(AudioSource, Component, clip, loop, playOnEnabled, volume, pitch, pan,
              ignoreListenerVolume, ignoreListenerPause, spatialBlend, maxDistance)

    const AudioClip* clip = nullptr;
    bool loop = false;
    bool playOnEnabled = false;
    float volume = 1;
    float pitch = 1;
    float pan = 0;  // -1 is left, 1 is right
    bool ignoreListenerVolume = false;
    bool ignoreListenerPause = false;

    // How much its place counts: at 1 it comes from its side of the screen and fades with its
    // distance from the middle of the main camera's ground.
    float spatialBlend = 0;
    float maxDistance = 500;
    // By distance as a share of `maxDistance`. Empty: the blend is even, the volume falls evenly.
    Curve spatialBlendCurve, rolloffCurve;

    void Play();  // from the beginning
    void Stop();
    void SetPaused(bool paused);

    AudioDevice::Sound Heard() const;
    bool IsPlaying() const { return playing && !paused; }
    float Time() const { return time; }  // seconds into the clip

    void OnEnabled() override;
    void OnLateFrame() override;
    void OnDisabled() override;

private:
    const AudioClip* running = nullptr;
    bool playing = false, paused = false, held = false;
    float time = 0;
    int voice = 0, generation = 0;
};
