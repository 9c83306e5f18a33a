/*
 * Small effects and labels shared by the widgets of several screens. The flashes and jumps all go
 * through one set of sparkle options and ignore the time scale, so they also run while game time
 * stands still. `ShowPurchase` joins them into the answer to a purchase.
 */
#include "ui/heroes/HeroWidgets.h"

#include "core/present/Sparkle.h"
#include "engine/text/Format.h"
#include "presentation/view/VfxUtil.h"

namespace {
SparkleOptions Purchase(float scale, float delay) {
    return {.duration = 0.3f,
            .scale = scale,
            .targetFlashAmount = 0.9f,
            .ease = Ease::InBack,
            .delay = delay,
            .ignoreTimeScale = true,
            .maxScale = scale};
}
}  // namespace

void HeroWidgets::ShowDot(SceneObject& dot, bool shown) {
    const VfxUtil* sights = VfxUtil::Instance;
    // Once the effect is its child the count is no longer 0, so repeated calls add no second one.
    if (dot.ChildCount() == 0 && sights && sights->iconNoticeEffectPrefab)
        Instantiate(*sights->iconNoticeEffectPrefab, &dot);
    dot.SetActive(shown);
}

void HeroWidgets::Restart(SceneObject* effect) {
    if (!effect)
        return;
    // Switching it off first matters for an effect that is already active: switching it on alone
    // would change nothing.
    effect->SetActive(false);
    effect->SetActive(true);
}

void HeroWidgets::Flash(SceneObject* widget) {
    TweenVnExtension::DOSparkleColorAddDescendantsAndSelf(widget, Purchase(1, 0));
}

void HeroWidgets::Pop(SceneObject* widget, float delay) {
    TweenVnExtension::DOSparkleColorAddDescendantsAndSelf(widget, Purchase(1.1f, delay));
}

void HeroWidgets::ShowPurchase(SceneObject* picture, std::initializer_list<SceneObject*> flashing,
                               SceneObject* effect) {
    Pop(picture);
    for (SceneObject* widget : flashing)
        Flash(widget);
    Restart(effect);
}

void HeroWidgets::ShowMax(const Component& key, bool shown) {
    if (SceneObject* plate = key.object->Find("Max"))
        plate->SetActive(shown);
}

std::string HeroWidgets::LevelText(int level, bool isMax) {
    return isMax ? "Lv.Max" : Format("Lv.{0}", level);
}
