#include "core/present/TweenShortcuts.h"

#include "core/present/EffectProperties.h"
#include "core/text/StringUtil.h"
#include "engine/text/Utf.h"

namespace TweenVnExtension {

static int CharactersOf(std::string_view text) {
    int count = 0;
    for (size_t place = 0; place < text.size(); count++)
        NextCodePoint(text, place);
    return count;
}

Tween DOTMPText(Label* target, const std::string& endValue, float duration, bool richTextEnabled,
                ClockKind clock) {
    target->richText = richTextEnabled;
    target->text = endValue;
    target->visibleCharacters = 0;
    int count = CharactersOf(richTextEnabled ? StringUtil::StripTags(endValue) : endValue);
    auto showAll = [label = Ref(target)] {
        if (label)
            label->visibleCharacters = UINT32_MAX;
    };
    return Tween::To([] { return 0; },
                     [target](int shown) { target->visibleCharacters = uint32_t(shown); }, count,
                     duration, clock)
        .SetEase(Ease::Linear)
        .SetTarget(target)
        .OnComplete(showAll);
}

Tween DOColor(Graphic* target, Color endValue, float duration, ClockKind clock) {
    return Tween::To([target] { return target->color; },
                     [target](Color color) { target->color = color; }, endValue, duration, clock)
        .SetTarget(target);
}

Tween DOFade(Graphic* target, float endValue, float duration, ClockKind clock) {
    return Tween::To([target] { return target->color.a; },
                     [target](float alpha) { target->color.a = alpha; }, endValue, duration, clock)
        .SetTarget(target);
}
Tween DOFade(CanvasGroup* target, float endValue, float duration, ClockKind clock) {
    return Tween::To([target] { return target->alpha; },
                     [target](float alpha) { target->alpha = alpha; }, endValue, duration, clock)
        .SetTarget(target);
}

void DOFadeComplete(Drawable* target, float endValue) { SetAlphaAmount(target, endValue); }

}  // namespace TweenVnExtension
