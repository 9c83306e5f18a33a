#pragma once

#include "engine/audio/AudioSource.h"
#include "engine/loop/Tween.h"

// Plays the music and an ambient loop, fades from one piece to the next, and owns the two volumes
// of the game: that of the music, and that of all sounds. Everything runs on the real clock.
class AudioManager : public Component {
    COMPONENT(AudioManager, Component, musicTitle, musicChapter1, musicChapter2, musicChapter3,
              musicChapter4, musicArcade, musicVr, musicDungeon, musicDefense, musicBoss,
              musicAudioSource, soundAudioSourceForAmbient)
    REQUIRED(musicAudioSource, soundAudioSourceForAmbient)

    // A clip that the scene leaves empty is the one of that name.
    const AudioClip *musicTitle = nullptr, *musicChapter1 = nullptr, *musicChapter2 = nullptr,
                    *musicChapter3 = nullptr, *musicChapter4 = nullptr, *musicArcade = nullptr,
                    *musicVr = nullptr, *musicDungeon = nullptr, *musicDefense = nullptr,
                    *musicBoss = nullptr;
    Ref<AudioSource> musicAudioSource, soundAudioSourceForAmbient;

    static inline Ref<AudioManager> instance;

    static float GetCurrentMusicVolume();  // 0 while the game saves power
    static float GetCurrentSoundVolume();
    void SetMusicVolume();
    void SetSoundVolume();

    // The old piece fades out, the new one begins `delayTime` after the call; at once with 0.
    void PlayMusic(const AudioClip* musicClip, float delayTime);

    void OnCreated() override;

    // --- no caller in the game yet
    void PlayAmbientSound(const AudioClip* soundClip, float delayTime);
    void StopMusic(float fadeTime = 0.5f);
    void StopAmbientSound(float fadeTime = 0.5f);
    void PauseMusic(bool pause);

private:
    void Play(Ref<AudioSource> source, Tween& delayed, const AudioClip* clip, float delayTime);
    void Begin(AudioSource& source, const AudioClip* clip);
    void Stop(AudioSource* source, Tween& delayed, float fadeTime);
    void RefreshVolumes();
    void OnPause(bool paused);

    bool OnAudioConfigurationChanged_Changing = false;
    Tween musicDelayTween, ambiSoundDelayTween;
};
