/*
 * Reads, writes and tweens shader properties on interface graphics and on world renderers, and
 * sets up materials for a render mode. Each effect operation first asks HasSupport whether the
 * current material knows the whole group of properties, and otherwise falls back to a neutral
 * value, no change or an empty tween. Writes to a graphic go into its own material through
 * MaterialToChange, those to a renderer into its property block, which leaves the shared material
 * alone. The amount and colour functions are generated from the lists in the header, and the
 * tweens are built on the matching getters and setters.
 */
#include "core/present/EffectProperties.h"

namespace TweenVnExtension {

// A group counts as known only when all its properties are there: a shader with _FlashColor but no
// _FlashAmount has no flash, so neither of the two is written. No material means no support.
bool HasSupport(const Material* material, EffectGroup group) {
    if (!material)
        return false;
    auto has = [material](const PropertyName& name) { return material->HasProperty(name); };
    // Built on the first call that gets here and kept for later ones. The names don't depend on
    // the material, so sharing them is right.
    static const PropertyName flashColor(_flashColorKeyword), flashAmount(_flashAmountKeyword),
        blurX(_blurXKeyword), blurY(_blurYKeyword), gray(_grayAmountKeyword),
        afterLit(_effectAfterLitKeyword), alpha(_alphaAmountKeyword),
        multiplyColor(_multiplyColorKeyword), multiplyAmount(_multiplyColorAmountKeyword);
    switch (group) {
        case EffectGroup::Flash:
            return has(flashColor) && has(flashAmount);
        case EffectGroup::Blur:
            return has(blurX) && has(blurY);
        case EffectGroup::Gray:
            return has(gray);
        case EffectGroup::EffectAfterLit:
            return has(afterLit);
        case EffectGroup::AlphaAmount:
            return has(alpha);
        case EffectGroup::Multiply:
            return has(multiplyColor) && has(multiplyAmount);
    }
    // Reached only by a value outside the enum; a new group without a case above would end here as
    // unsupported.
    return false;
}

// For reading: a graphic without a material of its own gives the default one, which others use as
// well. The pointer is borrowed, so fetch it anew instead of keeping it.
const Material* GetCurMat(const Graphic* target) {
    return target->material ? target->material.get() : Material::DefaultUi().get();
}

// Copies whatever the graphic shows now, the default material included, so values set earlier
// carry over into the copy.
void CloneGraphicMaterial(Graphic* target) { target->material = GetCurMat(target)->Clone(); }

// With forceCloneMat each call makes another copy, even if the graphic already has its own
// material. Repeated writes should therefore leave it false.
static Material& MaterialToChange(Graphic* target, bool forceCloneMat) {
    if (forceCloneMat)
        CloneGraphicMaterial(target);
    return target->OwnMaterial();
}

// Reads anew in each step, so a material that is exchanged meanwhile is followed.
template <class T, class Get, class Set>
static Tween TweenAmount(T* target, float value, float duration, ClockKind clock, Get get,
                         Set set) {
    // Both functions hold a Ref and test it in each step, because the target may go before the
    // tween ends. Then the getter gives 0 and the setter does nothing.
    return Tween::To([get, held = Ref(target)] { return held ? get(held.Get()) : 0; },
                     [set, held = Ref(target)](float v) {
                         if (held)
                             set(held.Get(), v);
                     },
                     value, duration, clock);
}

// Makes the name accessor, getters, setters and tweens of one amount. A graphic's tween calls
// MaterialToChange once before it starts; its steps then set without forceCloneMat, or each step
// would copy the material. The steps of a renderer's tween leave out matIdx, which is fine because
// support was checked with it and only -1 and 0 pass. Example: DOGrayAmount(renderer, 1, 0.3f) on
// a renderer at 0.2 moves its block from 0.2 to 1, while with matIdx 1 it returns an empty tween
// and writes nothing.
#define VN_DEFINE_AMOUNT(Name, property, group, neutral)                                           \
    static const PropertyName& Name##Property() {                                                  \
        static const PropertyName name(property);                                                  \
        return name;                                                                               \
    }                                                                                              \
    float Get##Name(const Graphic* target) {                                                       \
        return HasSupport(target, EffectGroup::group)                                              \
                   ? GetCurMat(target)->GetFloat(Name##Property())                                 \
                   : neutral;                                                                      \
    }                                                                                              \
    float Get##Name(const Drawable* target, int matIdx) {                                          \
        return HasSupport(target, EffectGroup::group, matIdx) ? target->Property(Name##Property()) \
                                                              : neutral;                           \
    }                                                                                              \
    void Set##Name(Graphic* target, float value, bool forceCloneMat) {                             \
        if (HasSupport(target, EffectGroup::group))                                                \
            MaterialToChange(target, forceCloneMat).SetFloat(Name##Property(), value);             \
    }                                                                                              \
    void Set##Name(Drawable* target, float value, int matIdx) {                                    \
        if (HasSupport(target, EffectGroup::group, matIdx))                                        \
            target->block.SetFloat(Name##Property(), value);                                       \
    }                                                                                              \
    Tween DO##Name(Graphic* target, float value, float duration, bool forceCloneMat) {             \
        if (!HasSupport(target, EffectGroup::group))                                               \
            return {};                                                                             \
        MaterialToChange(target, forceCloneMat);                                                   \
        return TweenAmount(                                                                        \
            target, value, duration, ClockKind::game, [](Graphic* t) { return Get##Name(t); },     \
            [](Graphic* t, float v) { Set##Name(t, v); });                                         \
    }                                                                                              \
    Tween DO##Name(Drawable* target, float value, float duration, int matIdx,                      \
                   bool ignoreTimeScale) {                                                         \
        if (!HasSupport(target, EffectGroup::group, matIdx))                                       \
            return {};                                                                             \
        return TweenAmount(                                                                        \
                   target, value, duration, ignoreTimeScale ? ClockKind::real : ClockKind::game,   \
                   [](Drawable* t) { return Get##Name(t); },                                       \
                   [](Drawable* t, float v) { Set##Name(t, v); })                                  \
            .SetTarget(target);                                                                    \
    }
// The header runs the same list for the declarations, so a new amount needs just a row there, plus
// a case in HasSupport if its group is new. The neutral value is 1 for AlphaAmount and 0 for the
// others.
VN_EFFECT_AMOUNTS(VN_DEFINE_AMOUNT)

#define VN_DEFINE_COLOR(Name, property, group)                                         \
    static const PropertyName& Name##Property() {                                      \
        static const PropertyName name(property);                                      \
        return name;                                                                   \
    }                                                                                  \
    Color Get##Name(const Graphic* target) {                                           \
        return HasSupport(target, EffectGroup::group)                                  \
                   ? GetCurMat(target)->GetColor(Name##Property())                     \
                   : Color{0, 0, 0, 0};                                                \
    }                                                                                  \
    Color Get##Name(const Drawable* target, int matIdx) {                              \
        return HasSupport(target, EffectGroup::group, matIdx)                          \
                   ? target->ColorProperty(Name##Property())                           \
                   : Color{0, 0, 0, 0};                                                \
    }                                                                                  \
    void Set##Name(Graphic* target, Color value, bool forceCloneMat) {                 \
        if (HasSupport(target, EffectGroup::group))                                    \
            MaterialToChange(target, forceCloneMat).SetColor(Name##Property(), value); \
    }                                                                                  \
    void Set##Name(Drawable* target, Color value, int matIdx) {                        \
        if (HasSupport(target, EffectGroup::group, matIdx))                            \
            target->block.SetColor(Name##Property(), value);                           \
    }
VN_EFFECT_COLORS(VN_DEFINE_COLOR)

Tween DOFlashColor(Graphic* target, float flashAmount, Color flashColor, float duration,
                   bool forceCloneMat) {
    // The forced copy is made here, with the colour on it. Passing forceCloneMat on to the amount
    // as well would make a second copy for nothing.
    SetFlashColor(target, flashColor, forceCloneMat);
    return DOFlashAmount(target, flashAmount, duration);
}
Tween DOFlashColor(Drawable* target, float flashAmount, Color flashColor, float duration,
                   int matIdx) {
    // Colours have no tween of their own: this one is written at once, and the returned tween
    // moves the amount from its present value. Without support neither call changes anything and
    // the tween is empty.
    SetFlashColor(target, flashColor, matIdx);
    return DOFlashAmount(target, flashAmount, duration, matIdx);
}
Tween DOMultiplyColor(Drawable* target, float multiplyColorAmount, Color multiplyColor,
                      float duration, int matIdx) {
    // Colour before amount, so that the first step of the tween already blends towards the new
    // colour.
    SetMultiplyColor(target, multiplyColor, matIdx);
    return DOMultiplyColorAmount(target, multiplyColorAmount, duration, matIdx);
}

bool GetEffectAfterLit(const Drawable* target, int matIdx) {
    // The shader property is a number used as a switch: anything but 0 reads as on, and without
    // support the answer is false.
    return HasSupportEffectAfterLit(target, matIdx) &&
           target->Property(_effectAfterLitKeyword) != 0;
}
void SetEffectAfterLit(Drawable* target, bool effectAfterLit, int matIdx) {
    if (HasSupportEffectAfterLit(target, matIdx))
        target->block.SetFloat(_effectAfterLitKeyword, effectAfterLit ? 1 : 0);
}

// Disabling matters as much as enabling: a material that changes its mode still carries the
// keywords of the former one.
void SetKeyword(Material& mat, const std::string& keyword, bool required) {
    if (required)
        mat.EnableKeyword(keyword);
    else
        mat.DisableKeyword(keyword);
}

void SetRenderMode(Material& material, int renderMode) {
    struct Row {
        const char* type;
        int sourceBlend, destinationBlend;  // blend factors by their codes
        bool depthWrite, alphaTest, alphaBlend;
    };
    // Indexed by RenderMode3D, so the rows must stay in the order of that enum. The first two
    // differ in tag and alpha test, the last two only in depth writing.
    static constexpr Row rows[] = {
        {TagRenderTypeValueOpaque, 1, 0, true, false, false},
        {TagRenderTypeValueTransparentCutout, 1, 0, true, true, false},
        {TagRenderTypeValueTransparent, 5, 10, false, false, true},
        {TagRenderTypeValueTransparent, 5, 10, true, false, true},
    };
    // A mode outside the table, such as -1 or 4, leaves the material as it was. The upper bound
    // names the last mode and must move along when one is added.
    if (renderMode < 0 || renderMode > TransparentWithZWrite)
        return;
    // Mode 3, for example, takes the last row: tag Transparent, blend factors 5 and 10, depth
    // writing 1, alpha to mask 0, the blend keyword on and the test keyword off.
    const Row& row = rows[renderMode];
    material.SetOverrideTag(TagRenderTypeKey, row.type);
    material.SetInt(PropSrcBlend, row.sourceBlend);
    material.SetInt(PropDstBlend, row.destinationBlend);
    material.SetInt(PropZWrite, row.depthWrite ? EnabledIntValue : DisabledIntValue);
    material.SetInt(PropAlphaToMask, row.alphaTest ? EnabledIntValue : DisabledIntValue);
    SetKeyword(material, KeyAlphaTestOn, row.alphaTest);
    SetKeyword(material, KeyAlphaBlendOn, row.alphaBlend);
    // No row uses premultiplied alpha, so the keyword is cleared in case the material came with
    // it.
    SetKeyword(material, KeyAlphaPremultiplyOn, false);
}

}  // namespace TweenVnExtension
