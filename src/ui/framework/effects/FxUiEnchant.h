#pragma once

#include <optional>

#include "ui/framework/effects/EffectPlays.h"

ENUM(FxUiEnchantType, Original, ItemIconEffect, EquipmentBreakthrough, EquipmentReforging,
     EquipmentEnchant, Summon_C, Summon_B, Summon_A, Summon_S, Summon_SS, Summon_SSS,
     Summon_SSSPlus, Summon_A_Character)

// Plays pooled effects over the interface, on real time: sparkles on an icon, the bursts of growing
// equipment, the light behind and in front of a summoned card. At scale 1 they suit a cell of 100.
class FxUiEnchant : public Component {
    COMPONENT(FxUiEnchant, Component, effectUIBack, effectUIFront, fxUi_EquipmentBreakthrough_Pool,
              fxUi_EquipmentReforging_Pool, fxUi_EquipmentEnchant_Pool, fxUiEnchantPool,
              itemIconEffectPool, fxUiSummon_C_BackPool, fxUiSummon_B_BackPool,
              fxUiSummon_A_BackPool, fxUiSummon_S_BackPool, fxUiSummon_SS_BackPool,
              fxUiSummon_SSS_BackPool, fxUiSummon_SSSPlus_BackPool, fxUiSummon_C_FrontPool,
              fxUiSummon_B_FrontPool, fxUiSummon_A_FrontPool, fxUiSummon_A_Character_FrontPool,
              fxUiSummon_S_FrontPool, fxUiSummon_SS_FrontPool, fxUiSummon_SSS_FrontPool,
              fxUiSummon_SSSPlus_FrontPool)
    REQUIRED(fxUi_EquipmentBreakthrough_Pool, fxUi_EquipmentReforging_Pool,
             fxUi_EquipmentEnchant_Pool, fxUiEnchantPool, itemIconEffectPool)

    static inline Ref<FxUiEnchant> Instance;

    // The parents of a summon's two layers; none: they stay with their pools.
    Ref<SceneObject> effectUIBack, effectUIFront;
    Ref<VnObjectPool> fxUi_EquipmentBreakthrough_Pool, fxUi_EquipmentReforging_Pool,
        fxUi_EquipmentEnchant_Pool, fxUiEnchantPool, itemIconEffectPool;
    Ref<VnObjectPool> fxUiSummon_C_BackPool, fxUiSummon_B_BackPool, fxUiSummon_A_BackPool,
        fxUiSummon_S_BackPool, fxUiSummon_SS_BackPool, fxUiSummon_SSS_BackPool,
        fxUiSummon_SSSPlus_BackPool;
    Ref<VnObjectPool> fxUiSummon_C_FrontPool, fxUiSummon_B_FrontPool, fxUiSummon_A_FrontPool,
        fxUiSummon_A_Character_FrontPool, fxUiSummon_S_FrontPool, fxUiSummon_SS_FrontPool,
        fxUiSummon_SSS_FrontPool, fxUiSummon_SSSPlus_FrontPool;

    // The effect has faded after `dur` seconds. With -1 it stays until StopAllEffects, a little
    // paler, and with -2 as it is; so does a summon's back layer under a front one. Those of
    // equipment last 1.5 seconds, in their own colours. Answers the object that fades.
    SceneObject* UIEnchantEffect(float dur, float startAlpha, float scale,
                                 std::optional<Color> color, Vec3 pos, float _delay = 0,
                                 FxUiEnchantType fxType = FxUiEnchantType::Original);
    // An effect of equipment on the middle of a widget; nothing where the scene has no effects.
    static void PlayAt(const SceneObject& widget, FxUiEnchantType fxType, float scale);
    void StopAllEffects();

    void OnCreated() override { Instance = this; }

private:
    struct Layers {
        VnObjectPool *back = nullptr, *front = nullptr;
    };
    Layers PoolsOf(FxUiEnchantType fxType) const;

    EffectPlays plays;
};

// Like FxUiEnchant, but with one kind of effect and no tint. An endless effect doesn't fade at all.
class FxUiEnchant2 : public Component {
    COMPONENT(FxUiEnchant2, Component, fxUiEnchantPool)
    REQUIRED(fxUiEnchantPool)

    static inline Ref<FxUiEnchant2> Instance;
    Ref<VnObjectPool> fxUiEnchantPool;

    void UIEnchantEffect(float dur, float startAlpha, float scale, Vec3 pos, float _delay = 0);
    void StopAllEffects();

    void OnCreated() override { Instance = this; }

private:
    EffectPlays plays;
};

// One effect for a fixed time: the puff in which an item melts.
class FxUi3 : public Component {
    COMPONENT(FxUi3, Component, fxUiEnchantPool)
    REQUIRED(fxUiEnchantPool)

    static inline Ref<FxUi3> Instance;
    Ref<VnObjectPool> fxUiEnchantPool;

    SceneObject* GenEffect(float dur, float scale, Vec3 pos, float delay = 0);
    void StopAllEffects() { fxUiEnchantPool->ReturnObjectAll(); }

    void OnCreated() override { Instance = this; }
};
