#pragma once

#include "presentation/sound/SoundManager.h"

// Makes one sound when its object first appears.
class PlayJustAudio : public Component {
    COMPONENT(PlayJustAudio, Component, audioClip)

    const AudioClip* audioClip = nullptr;

    void OnFirstRun() override {
        if (audioClip && SoundManager::Instance)
            SoundManager::Instance->PlaySound(audioClip);
    }
};

// The sound that an object brings along counts among all others: many at once make one.
class AudiorSourceToSoundManager : public Component {
    COMPONENT(AudiorSourceToSoundManager, Component)

    Ref<AudioSource> audioSource;

    void OnCreated() override { audioSource = GetComponent<AudioSource>(); }
    void OnFirstRun() override {
        if (!audioSource || !audioSource->playOnEnabled || !SoundManager::Instance)
            return;
        audioSource->Stop();
        SoundManager::Instance->PlaySoundAudiorSource(audioSource);
    }
};
