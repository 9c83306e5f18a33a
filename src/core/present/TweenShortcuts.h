#pragma once

#include <string>

#include "engine/loop/Tween.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "engine/world/Drawable.h"

class EffectPlayer;
class SpriteRenderer;

// What stands in the place of letters that are not yet written.
enum class ScrambleMode { None, All, Uppercase, Lowercase, Numerals, Custom };

namespace TweenVnExtension {

// Writes a text letter by letter. The whole text is laid out at once, so lines don't jump and tags
// are never seen; real time or game time. When it is killed, the label shows its whole text.
Tween DOTMPText(Label* target, const std::string& endValue, float duration,
                bool richTextEnabled = true, ClockKind clock = ClockKind::game,
                ScrambleMode scrambleMode = ScrambleMode::None,
                std::string_view scrambleChars = {});

Tween DOColor(Graphic* target, Color endValue, float duration, ClockKind clock = ClockKind::game);
Tween DOFade(Graphic* target, float endValue, float duration, ClockKind clock = ClockKind::game);
Tween DOFade(CanvasGroup* target, float endValue, float duration,
             ClockKind clock = ClockKind::game);
Tween DOColor(SpriteRenderer* target, Color endValue, float duration,
              ClockKind clock = ClockKind::game);
Tween DOFade(SpriteRenderer* target, float endValue, float duration,
             ClockKind clock = ClockKind::game);
Tween DOFade(EffectPlayer* target, float endValue, float duration,
             ClockKind clock = ClockKind::game);

// Sets the alpha at once.
inline void DOFadeComplete(Graphic* target, float endValue) { target->color.a = endValue; }
inline void DOFadeComplete(CanvasGroup* target, float endValue) { target->alpha = endValue; }
void DOFadeComplete(Drawable* target, float endValue);
inline void DOFadeOutlineComplete(Label* target, float endValue) {
    target->outlineColor.a = endValue;
}

}  // namespace TweenVnExtension
