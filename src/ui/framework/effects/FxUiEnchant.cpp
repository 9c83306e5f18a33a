/*
 * Turns a kind of effect into one or two pooled objects, colours their particles and starts the
 * fade. The first two components each own an EffectPlays, which moves on by one slot before an
 * object is taken; their StopAllEffects kills the fades before the objects go back. FxUi3 has no
 * fades and returns its object by a delayed call.
 */
#include "ui/framework/effects/FxUiEnchant.h"

#include "core/async/DelayCall.h"
#include "core/objects/Bounds.h"

REGISTER_COMPONENT(FxUiEnchant)
REGISTER_COMPONENT(FxUiEnchant2)
REGISTER_COMPONENT(FxUi3)

using enum FxUiEnchantType;

FxUiEnchant::Layers FxUiEnchant::PoolsOf(FxUiEnchantType fxType) const {
    // In the order of the types.
    const Layers layers[] = {{nullptr, fxUiEnchantPool},
                             {nullptr, itemIconEffectPool},
                             {nullptr, fxUi_EquipmentBreakthrough_Pool},
                             {nullptr, fxUi_EquipmentReforging_Pool},
                             {nullptr, fxUi_EquipmentEnchant_Pool},
                             {fxUiSummon_C_BackPool, fxUiSummon_C_FrontPool},
                             {fxUiSummon_B_BackPool, fxUiSummon_B_FrontPool},
                             {fxUiSummon_A_BackPool, fxUiSummon_A_FrontPool},
                             {fxUiSummon_S_BackPool, fxUiSummon_S_FrontPool},
                             {fxUiSummon_SS_BackPool, fxUiSummon_SS_FrontPool},
                             {fxUiSummon_SSS_BackPool, fxUiSummon_SSS_FrontPool},
                             {fxUiSummon_SSSPlus_BackPool, fxUiSummon_SSSPlus_FrontPool},
                             {fxUiSummon_A_BackPool, fxUiSummon_A_Character_FrontPool}};
    // The type is the index, so a new type needs its row at the same place: Summon_A_Character is
    // 12 and reads the thirteenth row, which borrows the back pool of Summon_A.
    return layers[size_t(fxType)];
}

SceneObject* FxUiEnchant::UIEnchantEffect(float dur, float startAlpha, float scale,
                                          std::optional<Color> color, Vec3 pos, float _delay,
                                          FxUiEnchantType fxType) {
    plays.Next();
    auto [backPool, frontPool] = PoolsOf(fxType);
    bool isSummon = fxType >= Summon_C;
    SceneObject* back = EffectPlays::Take(backPool, pos, scale, effectUIBack);
    SceneObject* front =
        EffectPlays::Take(frontPool, pos, scale, isSummon ? effectUIFront : nullptr);
    // The front layer is the one that gets the tint and the fade; the back layer takes its part
    // only when there is no front.
    SceneObject* effect = front ? front : back;
    if (!effect)
        return nullptr;
    // Equipment bursts leave here unpainted, so dur, startAlpha, color and _delay don't count for
    // them.
    if (!isSummon && fxType >= EquipmentBreakthrough) {
        Tween::Call(1.5f, ClockKind::real, [effect] { effect->SetActive(false); }).Link(effect);
        return effect;
    }
    if (back)
        EffectPlays::Paint(*back, *backPool, Color(), 1);
    // A back layer without a front is painted a second time here. Paint starts from the template's
    // colours, so this replaces the first coat instead of multiplying it.
    EffectPlays::Paint(*effect, front ? *frontPool : *backPool, color.value_or(Color()),
                       startAlpha);
    // With startAlpha 1, a dur of -1 settles at .85 and -2 stays at 1.
    if (dur < 0)
        plays.Settle(*effect, dur == -2 ? startAlpha : startAlpha * .85f, _delay);
    else
        plays.FadeOut(*effect, dur, _delay);
    return effect;
}

void FxUiEnchant::PlayAt(const SceneObject& widget, FxUiEnchantType fxType, float scale) {
    if (Instance)
        Instance->UIEnchantEffect(-2, 1, scale, Color(), vn::GetWorldBounds(widget).center, 0,
                                  fxType);
}

void FxUiEnchant::StopAllEffects() {
    plays.KillAll();
    // Summon_A_Character has to stay the last type, or the pools of those after it are not
    // emptied.
    for (int type = 0; type <= int(Summon_A_Character); ++type) {
        auto [back, front] = PoolsOf(FxUiEnchantType(type));
        for (VnObjectPool* pool : {back, front})
            if (pool)
                pool->ReturnObjectAll();
    }
}

void FxUiEnchant2::UIEnchantEffect(float dur, float startAlpha, float scale, Vec3 pos,
                                   float _delay) {
    plays.Next();
    SceneObject* effect = EffectPlays::Take(fxUiEnchantPool, pos, scale);
    if (!effect)
        return;
    EffectPlays::Paint(*effect, *fxUiEnchantPool, Color(), startAlpha);
    if (dur >= 0)
        plays.FadeOut(*effect, dur, _delay);
}

void FxUiEnchant2::StopAllEffects() {
    plays.KillAll();
    fxUiEnchantPool->ReturnObjectAll();
}

SceneObject* FxUi3::GenEffect(float dur, float scale, Vec3 pos, float delay) {
    Ref<SceneObject> effect = EffectPlays::Take(fxUiEnchantPool, pos, scale);
    // The effect is taken at once and the delay only lengthens its stay: dur 1 with delay .5
    // returns it after 1.5 seconds. If the pool gave nothing, the call finds null and does
    // nothing.
    vn::delayCallIgnoreTimeScale(dur + delay, [effect, pool = fxUiEnchantPool] {
        // Whoever asked for it may have given it another parent.
        if (effect && pool)
            pool->ReturnObject(effect);
    });
    return effect;
}
