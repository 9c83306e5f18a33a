/*
 * Fills the clip fields at creation and forwards requests to play or stop sounds to the
 * SoundManager. Interface sounds and game sounds take separate paths there. The static methods
 * check for the manager first, so calls made without one do nothing.
 */
#include "presentation/sound/AudioClips.h"

REGISTER_COMPONENT(AudioClips)

void AudioClips::OnCreated() {
    Instance = this;
    // The field's name is also the name under which its clip is looked up. Clips already set by
    // the scene stay as they are.
    EachOwnField([this](const char* name, auto member) {
        if (!(this->*member))
            this->*member = AudioClip::Get(name);
    });
}

const AudioClip* AudioClips::PlayForUI(const AudioClip* audioClip, bool loop) {
    SoundManager* manager = SoundManager::Instance;
    // Without a manager the caller gets its own clip back, so a result that isn't null doesn't
    // prove that something is playing.
    return manager ? manager->PlaySoundUI(audioClip, {.loop = loop, .minDelay = 0.01f}) : audioClip;
}

const AudioClip* AudioClips::PlayForUIType(SimpleUISoundType uiSoundType) {
    // The clips are fields of the instance, so before its creation there is nothing to choose
    // from.
    if (!Instance)
        return nullptr;
    switch (uiSoundType) {
        case SimpleUISoundType::Button1:
        case SimpleUISoundType::SkillButton1:
            return PlayForUI(Instance->buttonDefaultSound);
        case SimpleUISoundType::Button2:
            return PlayForUI(Instance->tabButtonSound);
        case SimpleUISoundType::Popup1:
            return PlayForUI(Instance->popupUI);
        case SimpleUISoundType::Toggle:
            return PlayForUI(Instance->toggleSound);
        case SimpleUISoundType::Close:
            return PlayForUI(Instance->closeSound);
        default:
            return nullptr;  // these have no sound of their own
    }
}

void AudioClips::StopForUI(const AudioClip* audioClip) {
    if (SoundManager* manager = SoundManager::Instance)
        manager->StopSoundUI(audioClip);
}

SoundManager::Played AudioClips::PlayForGame(const AudioClip* audioClip, float volume, float pitch,
                                             Vec3 position, bool loop) {
    SoundManager* manager = SoundManager::Instance;
    // An empty Played tells the caller that nothing was started.
    if (!manager)
        return {};
    return manager->PlaySound(
        audioClip,
        {.loop = loop, .instantVolumePercent = volume, .pitch = pitch, .position = position});
}

void AudioClips::StopForGame(const AudioClip* audioClip) {
    if (SoundManager* manager = SoundManager::Instance)
        manager->StopSound(audioClip);
}
void AudioClips::StopForGame(const AudioSource* audioSrc) {
    if (SoundManager* manager = SoundManager::Instance)
        manager->StopSound(audioSrc);
}
