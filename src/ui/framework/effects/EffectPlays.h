#pragma once

#include <array>
#include <vector>

#include "core/objects/VnObjectPool.h"
#include "engine/loop/Tween.h"

// The fades of the last ten effects that were played over the interface. An eleventh ends the
// oldest at once.
class EffectPlays {
public:
    static constexpr size_t maxUiCount = 10;

    // An effect object at a place of the screen, below its pool or another parent. Null without a
    // pool or when that has nothing to give.
    static SceneObject* Take(VnObjectPool* pool, Vec3 pos, float scale,
                             SceneObject* parent = nullptr);

    void Next();  // before each play
    // Gives the particles of an effect from that pool their own colour times the tint.
    static void Paint(SceneObject& effect, const VnObjectPool& pool, Color tint, float alpha);
    // Fades them out so that they are gone after `dur` seconds; the effect goes back to its pool.
    void FadeOut(SceneObject& effect, float dur, float delay);
    // Fades them to that alpha and leaves them there.
    void Settle(SceneObject& effect, float alpha, float delay);
    void KillAll();

private:
    Tween Fade(SceneObject& effect, float alpha, float start, float length);

    std::array<std::vector<Tween>, maxUiCount> _uiEnchantTweens;
    size_t _uiEnchantTweensIdx = 0;
};
