/*
 * Both looping sources take one path: Play silences the source, waits out the delay, and Begin
 * starts the new clip at volume 0 and fades it in. Fades are tweens targeted at the source, while
 * a delayed start sits in a tween handle of its own, so Play and Stop cancel both before they set
 * up anything new. Power saving turns both volumes to 0 and leaves the stored preferences alone.
 */
#include "presentation/sound/AudioManager.h"

#include "engine/input/Input.h"
#include "engine/res/Preferences.h"
#include "presentation/ViewSettings.h"

REGISTER_COMPONENT(AudioManager)

namespace {
constexpr float fadeSeconds = 0.5f;

// Starts from whatever volume the source has now. The source is the tween's target, so
// Tweens::Kill on it ends the fade; callers hang their next step on its completion.
Tween FadeOut(AudioSource& source, float seconds) {
    Ref<AudioSource> faded = &source;
    return Tween::To([faded] { return faded ? faded->volume : 0.0f; },
                     [faded](float value) {
                         // Power may be saved before a fade is over.
                         if (faded)
                             faded->volume = ViewSettings::IsPowerSaving() ? 0 : value;
                     },
                     0.0f, seconds, ClockKind::real)
        .SetEase(Ease::Linear)
        .SetTarget(&source);
}
}  // namespace

float AudioManager::GetCurrentMusicVolume() {
    return ViewSettings::IsPowerSaving() ? 0 : Preferences::GetFloat("__music__", 1);
}
float AudioManager::GetCurrentSoundVolume() {
    return ViewSettings::IsPowerSaving() ? 0 : Preferences::GetFloat("__sound__", 1);
}

void AudioManager::OnCreated() {
    instance = this;
    // The type test picks the clip fields out of all the fields; an empty musicBoss, for example,
    // is looked up as "musicBoss".
    EachOwnField([this](const char* name, auto member) {
        if constexpr (std::is_same_v<decltype(member), const AudioClip * AudioManager::*>)
            if (!(this->*member))
                this->*member = AudioClip::Get(name);
    });
    // The sound volume is set on the whole device, so these two must ignore it, or both volumes
    // would scale the music.
    for (AudioSource* source : {musicAudioSource.Get(), soundAudioSourceForAmbient.Get()})
        source->ignoreListenerVolume = source->ignoreListenerPause = true;
    RefreshVolumes();
    AudioDevice::EventDeviceChanged().Add(this, [this] {
        if (OnAudioConfigurationChanged_Changing)
            return;
        // If setting the device volume raises this event again, the flag ends the nested call.
        OnAudioConfigurationChanged_Changing = true;
        RefreshVolumes();
        OnAudioConfigurationChanged_Changing = false;
    });
    AppEvents::eventPause.Add(this, &AudioManager::OnPause);
    ViewSettings::eventChanged.Add(this, &AudioManager::RefreshVolumes);
}

void AudioManager::OnPause(bool paused) {
    if (!paused && !ViewSettings::IsPowerSaving())
        RefreshVolumes();
}

void AudioManager::RefreshVolumes() {
    SetSoundVolume();
    SetMusicVolume();
}

// The ambient loop follows the music volume, not the sound volume.
void AudioManager::SetMusicVolume() {
    musicAudioSource->volume = soundAudioSourceForAmbient->volume = GetCurrentMusicVolume();
}

void AudioManager::SetSoundVolume() { AudioDevice::SetVolume(GetCurrentSoundVolume()); }

void AudioManager::PlayMusic(const AudioClip* musicClip, float delayTime) {
    Play(musicAudioSource, musicDelayTween, musicClip, delayTime);
}
void AudioManager::PlayAmbientSound(const AudioClip* soundClip, float delayTime) {
    Play(soundAudioSourceForAmbient, ambiSoundDelayTween, soundClip, delayTime);
}

void AudioManager::Play(Ref<AudioSource> source, Tween& delayed, const AudioClip* clip,
                        float delayTime) {
    if (source->clip == clip)
        return;
    delayed.Kill();
    Tweens::Kill(source.Get());
    // Stopped here, the source counts as silent below, so the clip begins within this call and
    // without a fade-out.
    if (delayTime <= 0)
        source->Stop();
    auto beginAfter = [this, source, clip, &delayed](float seconds) {
        if (seconds <= 0)
            Begin(*source, clip);
        else
            delayed = Tween::Call(seconds, ClockKind::real, [=, this] {
                          Begin(*source, clip);
                      }).SetTarget(this);
    };
    // The fade-out is part of the delay: 2 s are 0.5 s of fade and 1.5 s of waiting. A delay of
    // 0.3 s leaves -0.2 s, so the clip begins when the fade ends.
    if (source->IsPlaying())
        FadeOut(*source, fadeSeconds).OnComplete([=] { beginAfter(delayTime - fadeSeconds); });
    else
        beginAfter(delayTime);
}

// The tween moves a share from 0 to 1 and multiplies it by the music volume read at each step:
// halfway, a volume of 0.6 gives 0.3, and 0.4 if the player has just chosen 0.8.
void AudioManager::Begin(AudioSource& source, const AudioClip* clip) {
    source.clip = clip;
    source.loop = true;
    source.volume = 0;
    source.Play();
    // The player may set another volume, or save power, before it is over.
    Tween::To([] { return 0.0f; },
              [begun = Ref<AudioSource>(&source)](float share) {
                  if (begun)
                      begun->volume = share * GetCurrentMusicVolume();
              },
              1.0f, fadeSeconds, ClockKind::real)
        .SetEase(Ease::Linear)
        .SetTarget(&source);
}

void AudioManager::StopMusic(float fadeTime) { Stop(musicAudioSource, musicDelayTween, fadeTime); }
void AudioManager::StopAmbientSound(float fadeTime) {
    Stop(soundAudioSourceForAmbient, ambiSoundDelayTween, fadeTime);
}

void AudioManager::Stop(AudioSource* source, Tween& delayed, float fadeTime) {
    if (!source || !source->IsPlaying())
        return;
    delayed.Kill();
    // A fade-in still running would write the volume against the fade-out.
    Tweens::Kill(source);
    if (fadeTime == 0)
        source->Stop();
    else
        FadeOut(*source, fadeTime).OnComplete([source] { source->Stop(); });
}

void AudioManager::PauseMusic(bool pause) {
    if (musicAudioSource)
        musicAudioSource->SetPaused(pause);
}
