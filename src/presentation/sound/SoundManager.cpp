/*
 * A request by name is first turned into a clip, then has to pass the disabled switch and MayPlay
 * before Play takes an object from one of the two pools. Both pools, and sources that play on
 * their own, share one table of last start times, so a clip heard through one of them can hold it
 * back in another. The first manager stays for the whole game and takes over the clips of later
 * ones.
 */
#include "presentation/sound/SoundManager.h"

#include "engine/loop/Clock.h"
#include "engine/loop/Tween.h"
#include "engine/scene/Scene.h"
#include "presentation/sound/SoundFx.h"

REGISTER_COMPONENT(SoundManager)

void SoundManager::OnCreated() {
    // A later scene's manager only hands over its clips. Instance still names the first one, so
    // OnDestroyed of the second returns before it clears anything.
    if (Instance) {
        Instance->AddSounds(sounds);
        object->Destroy();
        return;
    }
    Instance = this;
    Scenes::Keep(*object);
    for (SoundObjectPool* pool : object->GetComponents<SoundObjectPool>()) {
        // The interface's pool is derived from the other, so the list holds both and the narrower
        // type has to be tested first.
        if (auto* poolUI = SceneObject::As<SoundObjectPoolUI>(pool))
            soundPoolUI = poolUI;
        else
            soundPool = pool;
        pool->Initialize();
    }
}

void SoundManager::OnDestroyed() {
    if (Instance.Get() != this || !soundPool)
        return;
    for (SoundObjectPool* pool : {soundPool.Get(), static_cast<SoundObjectPool*>(soundPoolUI)})
        if (pool)
            for (const auto& free : pool->GetObjects())
                if (free)
                    free->GetComponent<AudioSource>()->Stop();
    onSoundEnabled.Clear();
    onMusicEnabled.Clear();
    sounds.clear();
    lastPlayedTime.clear();
    soundPool = nullptr;
    soundPoolUI = nullptr;
}

bool SoundManager::MayPlay(const AudioClip* clip, float minDelay) {
    if (!clip)
        return false;
    double now = Clock::RealTime();
    // For a known clip emplace changes nothing and yields the old entry; a new clip passes without
    // a comparison.
    auto [last, isNew] = lastPlayedTime.emplace(clip, now);
    if (!isNew && now - last->second < minDelay)
        return false;
    last->second = now;
    return true;
}

AudioSource* SoundManager::Play(SoundObjectPool& pool, const AudioClip* clip,
                                const SoundPlay& play) {
    SceneObject& sound = pool.GetObject();
    SoundFx& fx = *sound.GetComponent<SoundFx>();
    fx.Play(clip, play.loop, play.instantVolumePercent, play.pitch, play.randomPitch,
            play.randomPitchMinOffset, play.randomPitchMaxOffset);
    sound.SetPosition(play.position);
    // Fades the other active sounds of this pool to 0.2 within 0.3 s. Nothing here raises them
    // again; SoundFx::Play sets the volume anew at an object's next use.
    if (play.important && play.importantDucking)
        for (SceneObject* other : pool.object->Children())
            if (other != &sound && other->ActiveSelf())
                if (Ref<AudioSource> quiet = other->GetComponent<AudioSource>())
                    Tween::To([quiet] { return quiet->volume; },
                              [quiet](float volume) { quiet->volume = volume; }, 0.2f, 0.3f,
                              ClockKind::real)
                        .Link(other);
    // SoundFx::Play may already have returned the object to its pool, and then its source must not
    // be handed out.
    return sound.ActiveSelf() ? fx.GetAudioSource() : nullptr;
}

// The result tells two refusals apart: accepted is false when the manager is disabled, but true
// without a source when the clip is null or came too soon.
SoundManager::Played SoundManager::PlaySound(const AudioClip* clip, const SoundPlay& play) {
    if (disableSoundManager && !play.important)
        return {clip, nullptr, false};
    if (!MayPlay(clip, play.minDelay))
        return {clip, nullptr, true};
    return {clip, Play(*soundPool, clip, play), true};
}

SoundManager::Played SoundManager::PlaySound(std::string_view soundName, const SoundPlay& play) {
    const AudioClip* clip = GetAudioClip(soundName);
    return clip ? PlaySound(clip, play) : Played{};
}

SoundManager::Played SoundManager::PlaySoundImportant(std::string_view soundName, SoundPlay play) {
    play.important = true;
    play.importantDucking = false;
    return PlaySound(soundName, play);
}

// Returns the clip even if it was refused, so the result doesn't tell whether anything plays.
const AudioClip* SoundManager::PlaySoundUI(const AudioClip* clip, const SoundPlay& play) {
    if ((!disableSoundManager || play.important) && MayPlay(clip, play.minDelay)) {
        SoundPlay here = play;
        here.position = {};
        Play(*soundPoolUI, clip, here);
    }
    return clip;
}

const AudioClip* SoundManager::PlaySoundUI(std::string_view soundName, const SoundPlay& play) {
    const AudioClip* clip = GetAudioClip(soundName);
    return clip ? PlaySoundUI(clip, play) : nullptr;
}

const AudioClip* SoundManager::PlaySoundImportantUI(std::string_view soundName, SoundPlay play) {
    play.important = true;
    play.importantDucking = false;
    return PlaySoundUI(soundName, play);
}

// Takes no pooled object, and the result has no source even when the sound plays.
SoundManager::Played SoundManager::PlaySoundAudiorSource(AudioSource* audioSource, float minDelay) {
    if (!audioSource)
        return {};
    if (disableSoundManager)
        return {audioSource->clip, nullptr, false};
    if (MayPlay(audioSource->clip, minDelay))
        audioSource->Play();
    return {audioSource->clip, nullptr, true};
}

const AudioClip* SoundManager::GetAudioClip(std::string_view soundName) const {
    auto found = nameToSound.find(soundName);
    return found == nameToSound.end() ? nullptr : found->second;
}

template <class Matches>
void SoundManager::StopWhere(SoundObjectPool* pool, Matches&& matches) {
    if (!pool)
        return;
    // Walks a copy, so that returning an object can't disturb the loop. Inactive children are
    // passed over because they keep the clip they played last.
    for (SceneObject* child : std::vector(pool->object->Children()))
        if (auto* source = child->ActiveSelf() ? child->GetComponent<AudioSource>() : nullptr)
            if (matches(*source))
                pool->ReturnObject(child);
}

// A null clip would match each active source that has no clip.
void SoundManager::StopSound(const AudioClip* clip) {
    if (clip)
        StopWhere(soundPool, [&](const AudioSource& source) { return source.clip == clip; });
}
void SoundManager::StopSound(const AudioSource* audioSrc) {
    StopWhere(soundPool, [&](const AudioSource& source) { return &source == audioSrc; });
}
void SoundManager::StopSoundUI(const AudioClip* clip) {
    if (clip)
        StopWhere(soundPoolUI, [&](const AudioSource& source) { return source.clip == clip; });
}

// The first clip of a name stays; a later one of the same name is ignored.
void SoundManager::AddSounds(const std::vector<const AudioClip*>& soundsToAdd) {
    for (const AudioClip* clip : soundsToAdd)
        if (clip)
            nameToSound.emplace(clip->name, clip);
}
// Goes by name alone, so it also removes a different clip that is stored under the same name.
void SoundManager::RemoveSounds(const std::vector<const AudioClip*>& soundsToAdd) {
    for (const AudioClip* clip : soundsToAdd)
        if (clip)
            nameToSound.erase(clip->name);
}

// An active object whose clip is over, but which still waits for its return, adds 0.
int SoundManager::PlayingCount() const {
    int count = 0;
    for (SceneObject* child : soundPool->object->Children())
        if (auto* source = child->ActiveSelf() ? child->GetComponent<AudioSource>() : nullptr)
            count += source->IsPlaying();
    return count;
}
