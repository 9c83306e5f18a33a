/*
 * Sets up the source afresh for each clip, since the pooled object still carries the settings of
 * its last use. A single sound gives its object back by a delayed call; a loop stays out until
 * someone returns it.
 */
#include "presentation/sound/SoundFx.h"

#include <algorithm>
#include <limits>

#include "core/async/VnBehaviourExtension.h"
#include "engine/base/Random.h"
#include "presentation/ViewSettings.h"
#include "presentation/sound/SoundManager.h"

REGISTER_COMPONENT(SoundFx)

float SoundFx::DrawPitchOffset(float min, float max) {
    // The largest float marks a single offset: 0.2 with a draw of 0.5 gives 0.1.
    if (max == std::numeric_limits<float>::max())
        return min * Random::sights.Value();
    return Random::sights.Range(std::min(min, max), std::max(min, max));
}

void SoundFx::OnCreated() {
    if (!audioSource)
        audioSource = GetComponent<AudioSource>();
}

void SoundFx::Play(const AudioClip* clip, bool loop, float instantVolumePercent, float pitch,
                   bool randomPitch, float randomPitchMinOffset, float randomPitchMaxOffset) {
    // The object goes back at once and is inactive when this returns, which is how
    // SoundManager::Play knows that nothing plays.
    if (!clip || ViewSettings::IsPowerSaving()) {
        DisableSoundFx();
        return;
    }
    audioSource->clip = clip;
    audioSource->loop = loop;
    // 0 is a real volume, so only a negative value means full.
    audioSource->volume = instantVolumePercent >= 0 ? instantVolumePercent : 1;
    audioSource->pan = 0;
    audioSource->pitch = pitch;
    if (randomPitch)
        audioSource->pitch += DrawPitchOffset(randomPitchMinOffset, randomPitchMaxOffset);
    audioSource->Play();
    // A clip of 1.2 s holds its object for 1.3 s, whatever the time scale.
    if (!loop)
        DelayCallIgnoreTimeScale(this, clip->length + 0.1f, [this] { DisableSoundFx(); });
}

void SoundFx::DisableSoundFx() {
    SoundManager* manager = SoundManager::Instance;
    if (!manager)
        return;
    if (forUI)
        manager->soundPoolUI->ReturnObject(object);
    else
        manager->soundPool->ReturnObject(object);
}

void SoundFx::OnDestroyed() {
    if (!audioSource)
        return;
    audioSource->Stop();
    audioSource->volume = 0;
}
