/*
 * Builds tweens that write a label letter by letter or move a colour or alpha. For a text, an
 * integer runs from 0 to the number of letters, and each step either raises the label's limit of
 * visible letters or rebuilds its text with chance signs. The colour and alpha tweens share one
 * template that reads and writes a field of the target.
 */
#include "core/present/TweenShortcuts.h"

#include "core/present/EffectProperties.h"
#include "core/text/StringUtil.h"
#include "engine/base/Random.h"
#include "engine/text/Utf.h"
#include "engine/world/EffectPlayer.h"
#include "engine/world/SpriteRenderer.h"

namespace TweenVnExtension {

// Counts code points, not bytes, as NextCodePoint moves place on: "é" with its two bytes counts
// once.
static int CharactersOf(std::string_view text) {
    int count = 0;
    for (size_t place = 0; place < text.size(); count++)
        NextCodePoint(text, place);
    return count;
}

// All gives 62 signs, 26 + 26 + 10. None gives an empty set, which DOTMPText takes to mean that
// nothing is scrambled.
static std::u32string ScrambleSigns(ScrambleMode mode, std::string_view custom) {
    std::u32string signs;
    for (auto [group, first, last] : {std::tuple(ScrambleMode::Uppercase, U'A', U'Z'),
                                      {ScrambleMode::Lowercase, U'a', U'z'},
                                      {ScrambleMode::Numerals, U'0', U'9'}})
        for (char32_t sign = first; sign <= last && (mode == group || mode == ScrambleMode::All);
             sign++)
            signs += sign;
    for (size_t place = 0; mode == ScrambleMode::Custom && place < custom.size();)
        signs += NextCodePoint(custom, place);
    return signs;
}

// The first letters as they are and chance signs for the others; tags and line breaks stay.
static std::string Scrambled(std::string_view text, int written, bool hasTags,
                             const std::u32string& signs) {
    std::string shown;
    for (size_t place = 0; place < text.size();) {
        // A tag is copied whole and uses up none of written, since DOTMPText counts the letters
        // without tags. A '<' with no '>' after it is a letter.
        if (size_t end = text.find('>', place); hasTags && text[place] == '<' && end != text.npos) {
            shown += text.substr(place, end + 1 - place);
            place = end + 1;
            continue;
        }
        char32_t sign = NextCodePoint(text, place);
        // A line break uses up one of written too, as CharactersOf counts it: "a\nbc" with 2 shows
        // "a", the break and two chance signs.
        AppendUtf8(shown, written-- > 0 || sign == '\n'
                              ? sign
                              : signs[size_t(Random::sights.Range(0, int(signs.size())))]);
    }
    return shown;
}

Tween DOTMPText(Label* target, const std::string& endValue, float duration, bool richTextEnabled,
                ClockKind clock, ScrambleMode scrambleMode, std::string_view scrambleChars) {
    target->richText = richTextEnabled;
    target->text = endValue;
    int count = CharactersOf(richTextEnabled ? StringUtil::StripTags(endValue) : endValue);
    // Shared by both closures: show keeps its latest text here, and showAll compares it with the
    // label's.
    auto scrambled = std::make_shared<std::string>(endValue);
    auto show = [=, signs = ScrambleSigns(scrambleMode, scrambleChars)](int written) {
        if (signs.empty())
            target->visibleCharacters = uint32_t(written);
        else
            target->text = *scrambled = Scrambled(endValue, written, richTextEnabled, signs);
    };
    // Holds a Ref, as the label may be gone when the tween ends.
    auto showAll = [label = Ref(target), endValue, scrambled] {
        if (!label)
            return;
        label->visibleCharacters = UINT32_MAX;
        if (label->text == *scrambled)  // else somebody has given it another one
            label->text = endValue;
    };
    // Without this the whole text could be seen until the tween's first step.
    show(0);
    return Tween::To([] { return 0; }, show, count, duration, clock)
        .SetEase(Ease::Linear)
        .SetTarget(target)
        .OnComplete(showAll)
        .OnKill(showAll);
}

// Of a value that belongs to the target.
template <class V>
static Tween TweenOf(Component* target, V* value, V endValue, float duration, ClockKind clock) {
    // Both closures hold the bare pointer, so the field has to outlive the tween.
    return Tween::To([value] { return *value; }, [value](V now) { *value = now; }, endValue,
                     duration, clock)
        .SetTarget(target);
}

Tween DOColor(Graphic* target, Color endValue, float duration, ClockKind clock) {
    return TweenOf(target, &target->color, endValue, duration, clock);
}
Tween DOColor(SpriteRenderer* target, Color endValue, float duration, ClockKind clock) {
    return TweenOf(target, &target->color, endValue, duration, clock);
}
Tween DOFade(Graphic* target, float endValue, float duration, ClockKind clock) {
    return TweenOf(target, &target->color.a, endValue, duration, clock);
}
Tween DOFade(CanvasGroup* target, float endValue, float duration, ClockKind clock) {
    return TweenOf(target, &target->alpha, endValue, duration, clock);
}
Tween DOFade(SpriteRenderer* target, float endValue, float duration, ClockKind clock) {
    return TweenOf(target, &target->color.a, endValue, duration, clock);
}
Tween DOFade(EffectPlayer* target, float endValue, float duration, ClockKind clock) {
    return TweenOf(target, &target->alpha, endValue, duration, clock);
}

// Sprites and effects keep their alpha in a field; other drawables get it through SetAlphaAmount.
void DOFadeComplete(Drawable* target, float endValue) {
    if (auto* sprite = SceneObject::As<SpriteRenderer>(target))
        sprite->color.a = endValue;
    else if (auto* effect = SceneObject::As<EffectPlayer>(target))
        effect->alpha = endValue;
    else
        SetAlphaAmount(target, endValue);
}

}  // namespace TweenVnExtension
