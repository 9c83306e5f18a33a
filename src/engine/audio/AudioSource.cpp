/*
 * Runs one device voice for a component and keeps a playback clock beside it. Play starts the
 * voice; OnLateFrame then moves the clock on, ends or wraps it, and passes fresh settings from
 * Heard to the device. Stop resets both, also when the component is disabled.
 */
#include "engine/audio/AudioSource.h"

#include <cmath>

#include "engine/loop/Clock.h"
#include "engine/scene/SceneEvent.h"
#include "engine/world/Camera.h"

REGISTER_COMPONENT(AudioSource)
CALLABLE(AudioSource, Play)

AudioDevice::Sound AudioSource::Heard() const {
    AudioDevice::Sound sound{volume * (ignoreListenerVolume ? 1 : AudioDevice::Volume()), pitch,
                             pan, loop};
    const Camera* camera = spatialBlend > 0 && maxDistance > 0 ? Camera::Main() : nullptr;
    if (!camera)
        return sound;
    WorldCamera view = camera->View();
    Vec3 way = Position() - view.GroundCenter();
    float distance = way.Length(), share = distance / maxDistance;
    float blend = Clamp01(spatialBlendCurve.Empty() ? spatialBlend : spatialBlendCurve.At(share));
    // With distance 125 of 500 and no curves, share is .25 and the rolloff .75; a blend of .5 then
    // scales the volume by .875.
    sound.volume *=
        Lerp(1.f, Clamp01(rolloffCurve.Empty() ? 1 - share : rolloffCurve.At(share)), blend);
    sound.pan = Lerp(pan, distance > 0 ? Dot(way, view.Right()) / distance : 0, blend);
    return sound;
}

void AudioSource::Play() {
    Stop();
    if (!clip || !IsActiveAndEnabled())
        return;
    // The clock measures against this clip, so a new `clip` counts only from the next Play.
    running = clip;
    playing = true;
    generation = AudioDevice::Generation();
    voice = AudioDevice::Start(*clip, Heard(), 0);
}

void AudioSource::Stop() {
    AudioDevice::Stop(voice);
    voice = 0;
    time = 0;
    playing = paused = held = false;
}

void AudioSource::SetPaused(bool value) { paused = value; }

void AudioSource::OnEnabled() {
    if (playOnEnabled)
        Play();
}

void AudioSource::OnDisabled() { Stop(); }

void AudioSource::OnLateFrame() {
    if (!playing)
        return;
    bool hold = paused || (AudioDevice::Paused() && !ignoreListenerPause);
    // The device hears of a pause only when the state changes.
    if (hold != held) {
        held = hold;
        AudioDevice::SetVoicePaused(voice, held);
    }
    if (held)
        return;
    time += Clock::RealDelta() * pitch;
    if (time >= running->length) {
        if (!loop) {
            // The voice ends on its own; the frame may be a little ahead of it.
            voice = 0;
            playing = false;
            time = 0;
            return;
        }
        // Keeps the overshoot: 2.03 in a clip of 2 seconds becomes .03. The lower limit avoids
        // fmod by zero, which gives NaN.
        time = std::fmod(time, std::max(running->length, .001f));
    }
    // After a change of generation the clip gets a new voice that starts at `time`, not at the
    // beginning.
    if (generation != AudioDevice::Generation()) {
        generation = AudioDevice::Generation();
        voice = AudioDevice::Start(*running, Heard(), time);
    } else {
        AudioDevice::Change(voice, Heard());
    }
}
