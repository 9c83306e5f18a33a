/*
 * Keeps the running fades in a ring of ten slots, so that quick plays can't pile up. Next steps to
 * the following slot and ends what is left in it; fades started afterwards go into that slot, so
 * Next has to run before them. Take and Paint don't touch the ring.
 */
#include "ui/framework/effects/EffectPlays.h"

#include <utility>

#include "core/present/TweenShortcuts.h"
#include "engine/ui/UiParticles.h"

SceneObject* EffectPlays::Take(VnObjectPool* pool, Vec3 pos, float scale, SceneObject* parent) {
    SceneObject* effect = nullptr;
    if (!pool || !pool->TryGetNextObject(effect, parent ? parent : pool->object, false))
        return nullptr;
    effect->SetPosition(pos);
    effect->SetLocalScale({scale, scale, scale});
    return effect;
}

void EffectPlays::Next() {
    _uiEnchantTweensIdx = (_uiEnchantTweensIdx + 1) % maxUiCount;
    // The list is moved out first, so the slot is already empty while the old fades end.
    for (Tween& fade : std::exchange(_uiEnchantTweens[_uiEnchantTweensIdx], {}))
        fade.Kill(true);
}

void EffectPlays::Paint(SceneObject& effect, const VnObjectPool& pool, Color tint, float alpha) {
    // The colours come from the template, because a reused effect still carries its last tint and
    // would be tinted twice. Both must hold their particles in the same order.
    std::vector own = pool.Template->GetComponentsInChildren<UiParticles>(true);
    std::vector particles = effect.GetComponentsInChildren<UiParticles>(true);
    for (size_t i = 0; i < particles.size(); ++i)
        particles[i]->color = (own[i]->color * tint).WithAlpha(alpha);
}

// Answers the fade of the last particles.
Tween EffectPlays::Fade(SceneObject& effect, float alpha, float start, float length) {
    Tween fade;
    for (UiParticles* particles : effect.GetComponentsInChildren<UiParticles>(true)) {
        fade = TweenVnExtension::DOFade(particles, alpha, length, ClockKind::real);
        // Disabling the effect kills its fades, so none goes on working on an object that is out
        // of use.
        fade.SetEase(Ease::InCubic).SetDelay(start).Link(&effect, TweenLink::killOnDisable);
        _uiEnchantTweens[_uiEnchantTweensIdx].push_back(fade);
    }
    return fade;
}

void EffectPlays::FadeOut(SceneObject& effect, float dur, float delay) {
    // With dur 2 and no delay the fade starts at 1.5 and takes .5; with dur .6 it starts at .3 and
    // takes .3. A delay comes on top of dur.
    float length = dur > 1 ? .5f : dur * .5f;
    Fade(effect, 0, dur - length + delay, length).OnComplete([&effect] {
        effect.SetActive(false);
    });
}

void EffectPlays::Settle(SceneObject& effect, float alpha, float delay) {
    Fade(effect, alpha, .5f + delay, .5f);
}

void EffectPlays::KillAll() {
    for (std::vector<Tween>& play : _uiEnchantTweens)
        for (Tween& fade : std::exchange(play, {}))
            fade.Kill();
}
