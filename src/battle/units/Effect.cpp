/*
 * Readies an effect each time it is enabled and restores its scale when it is disabled, so it can
 * be shown again.
 */
#include "battle/units/Effect.h"

#include <algorithm>
#include <limits>

#include "engine/audio/AudioSource.h"
#include "engine/base/Random.h"

REGISTER_COMPONENT(Effect)

void Effect::OnEnabled() {
    despawnTime = remainDespawnTime = lifeTime;
    // Shows exactly one of several variants; a single one is left as it is.
    if (randomEffects.size() >= 2) {
        int shown = Random::sights.Range(0, int(randomEffects.size()));
        for (int i = 0; i < int(randomEffects.size()); ++i)
            randomEffects[size_t(i)]->SetActive(i == shown);
    }
    // Once a source is found its pitch stays; later enabling draws no new one.
    if (useRandomPitch && !audioSrc) {
        audioSrc = object->GetComponentInChildren<AudioSource>(true);
        // The largest float means no upper offset: minimum 0.2 and a draw of 0.5 give pitch 1.1.
        if (audioSrc && maxPitchOffset == std::numeric_limits<float>::max())
            audioSrc->pitch = 1 + minPitchOffset * Random::sights.Value();
        else if (audioSrc)
            audioSrc->pitch = 1 + Random::sights.Range(std::min(minPitchOffset, maxPitchOffset),
                                                       std::max(minPitchOffset, maxPitchOffset));
    }
    // Remembered for OnDisabled, which undoes any scaling done meanwhile.
    oriScale = object->LocalScale();
}

void Effect::OnDisabled() {
    object->SetLocalScale(oriScale);
    if (!enabled)
        enabled = true;
}
