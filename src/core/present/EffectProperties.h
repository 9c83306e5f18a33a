#pragma once

#include "engine/gfx/Material.h"
#include "engine/loop/Tween.h"
#include "engine/ui/Graphic.h"
#include "engine/world/Drawable.h"

// The effects that surfaces of the game share: flash, grey, blur, multiply, alpha. Each can be
// read, set and tweened, on a graphic of the interface (which gets a material of its own for it)
// and on something drawn in the world. What a surface's shader doesn't know reads as nothing,
// changes nothing and gives an empty tween, so effects may be asked of everything. Killing the
// tweens of a renderer ends its effects as well; those of a graphic end by their handles alone.
//
//     TweenVnExtension::SetGrayAmount(icon, 1);
//     TweenVnExtension::DOFlashColor(renderer, 0, VnColor::White, 0.2f);
namespace TweenVnExtension {

inline constexpr const char *_flashColorKeyword = "_FlashColor",
                            *_flashAmountKeyword = "_FlashAmount",
                            *_grayAmountKeyword = "_GrayAmount", *_blurXKeyword = "_BlurX",
                            *_blurYKeyword = "_BlurY", *_effectAfterLitKeyword = "_EffectAfterLit",
                            *_alphaAmountKeyword = "_AlphaAmount",
                            *_multiplyColorKeyword = "_MultiplyColor",
                            *_multiplyColorAmountKeyword = "_MultiplyColorAmount";

// What a render mode writes into a material.
inline constexpr const char *TagRenderTypeKey = "RenderType", *TagRenderTypeValueOpaque = "Opaque",
                            *TagRenderTypeValueTransparentCutout = "TransparentCutout",
                            *TagRenderTypeValueTransparent = "Transparent",
                            *PropSrcBlend = "_SrcBlend", *PropDstBlend = "_DstBlend",
                            *PropZWrite = "_ZWrite", *PropAlphaToMask = "_AlphaToMask",
                            *KeyAlphaTestOn = "_ALPHATEST_ON", *KeyAlphaBlendOn = "_ALPHABLEND_ON",
                            *KeyAlphaPremultiplyOn = "_ALPHAPREMULTIPLY_ON";
inline constexpr int DisabledIntValue = 0, EnabledIntValue = 1;

// name of the operations, property, group that a shader must know whole, value without support
#define VN_EFFECT_AMOUNTS(x)                                                                 \
    x(FlashAmount, _flashAmountKeyword, Flash, 0) x(GrayAmount, _grayAmountKeyword, Gray, 0) \
        x(BlurX, _blurXKeyword, Blur, 0) x(BlurY, _blurYKeyword, Blur, 0)                    \
            x(AlphaAmount, _alphaAmountKeyword, AlphaAmount, 1)                              \
                x(MultiplyColorAmount, _multiplyColorAmountKeyword, Multiply, 0)

#define VN_EFFECT_COLORS(x) \
    x(FlashColor, _flashColorKeyword, Flash) x(MultiplyColor, _multiplyColorKeyword, Multiply)

enum class EffectGroup { Flash, Blur, Gray, EffectAfterLit, AlphaAmount, Multiply };
bool HasSupport(const Material* material, EffectGroup group);

const Material* GetCurMat(const Graphic* target);
inline bool HasSupport(const Graphic* target, EffectGroup group) {
    return HasSupport(GetCurMat(target), group);
}
// Renderers have one material: index -1 and 0 mean the same, others don't exist.
inline bool HasSupport(const Drawable* target, EffectGroup group, int matIdx = -1) {
    return matIdx <= 0 && HasSupport(target->SharedMaterial().get(), group);
}

#define VN_SUPPORT(Name, group)                                             \
    inline bool HasSupport##Name(const Graphic* target) {                   \
        return HasSupport(target, EffectGroup::group);                      \
    }                                                                       \
    inline bool HasSupport##Name(const Drawable* target, int matIdx = -1) { \
        return HasSupport(target, EffectGroup::group, matIdx);              \
    }
VN_SUPPORT(FlashEffect, Flash)
VN_SUPPORT(BlurEffect, Blur)
VN_SUPPORT(GrayEffect, Gray)
VN_SUPPORT(MultiplyEffect, Multiply)
VN_SUPPORT(EffectAfterLit, EffectAfterLit)
VN_SUPPORT(AlphaAmount, AlphaAmount)
#undef VN_SUPPORT

#define VN_DECLARE_AMOUNT(Name, property, group, neutral)                                     \
    float Get##Name(const Graphic* target);                                                   \
    float Get##Name(const Drawable* target, int matIdx = -1);                                 \
    void Set##Name(Graphic* target, float value, bool forceCloneMat = false);                 \
    void Set##Name(Drawable* target, float value, int matIdx = -1);                           \
    Tween DO##Name(Graphic* target, float value, float duration, bool forceCloneMat = false); \
    Tween DO##Name(Drawable* target, float value, float duration, int matIdx = -1,            \
                   bool ignoreTimeScale = false);
VN_EFFECT_AMOUNTS(VN_DECLARE_AMOUNT)
#undef VN_DECLARE_AMOUNT

#define VN_DECLARE_COLOR(Name, property, group)                               \
    Color Get##Name(const Graphic* target);                                   \
    Color Get##Name(const Drawable* target, int matIdx = -1);                 \
    void Set##Name(Graphic* target, Color value, bool forceCloneMat = false); \
    void Set##Name(Drawable* target, Color value, int matIdx = -1);
VN_EFFECT_COLORS(VN_DECLARE_COLOR)
#undef VN_DECLARE_COLOR

// The colour at once, its amount over time.
Tween DOFlashColor(Graphic* target, float flashAmount, Color flashColor, float duration,
                   bool forceCloneMat = false);
Tween DOFlashColor(Drawable* target, float flashAmount, Color flashColor, float duration,
                   int matIdx = -1);
Tween DOMultiplyColor(Drawable* target, float multiplyColorAmount, Color multiplyColor,
                      float duration, int matIdx = -1);

bool GetEffectAfterLit(const Drawable* target, int matIdx = -1);
void SetEffectAfterLit(Drawable* target, bool effectAfterLit, int matIdx = -1);

// The renderer's own values by property name, whatever its shader knows.
inline int MatBlock_GetInt(const Drawable* t, PropertyName name) { return t->block.GetInt(name); }
inline float MatBlock_GetFloat(const Drawable* t, PropertyName name) {
    return t->block.GetFloat(name);
}
inline Color MatBlock_GetColor(const Drawable* t, PropertyName name) {
    return t->block.GetColor(name);
}
inline Vec4 MatBlock_GetVector(const Drawable* t, PropertyName name) {
    return t->block.GetVector(name);
}
inline std::shared_ptr<Texture> MatBlock_GetTexture(const Drawable* t, PropertyName name) {
    return t->block.GetTexture(name);
}
inline void MatBlock_SetInt(Drawable* t, PropertyName name, int v) { t->block.SetInt(name, v); }
inline void MatBlock_SetFloat(Drawable* t, PropertyName name, float v) {
    t->block.SetFloat(name, v);
}
inline void MatBlock_SetColor(Drawable* t, PropertyName name, Color v) {
    t->block.SetColor(name, v);
}
inline void MatBlock_SetVector(Drawable* t, PropertyName name, Vec4 v) {
    t->block.SetVector(name, v);
}
inline void MatBlock_SetTexture(Drawable* t, PropertyName name, std::shared_ptr<Texture> v) {
    t->block.SetTexture(name, std::move(v));
}

void CloneGraphicMaterial(Graphic* target);  // always a fresh copy

void SetKeyword(Material& mat, const std::string& keyword, bool required);
enum RenderMode3D { Opaque, Cutout, Transparent, TransparentWithZWrite };
void SetRenderMode(Material& material, int renderMode);

}  // namespace TweenVnExtension
