/*
 * Slides a name in from x -240 to 0 while its group fades in, then fades it out and switches its
 * object off, all on the real clock. Each late frame the optional other group gets the alpha that
 * this one leaves over.
 */
#include "presentation/units/BattleBanner.h"

#include "core/present/TweenShortcuts.h"

REGISTER_COMPONENT(BattleBanner)

void BattleBanner::Show(const std::string& name) {
    textName->text = name;
    object->SetActive(true);
    // A call during an earlier banner drops its tweens first, or the old fade-out would still hide
    // the new name.
    Tweens::Kill(this);
    CanvasGroup& group = *GetComponent<CanvasGroup>();
    group.alpha = 0;
    Ref<SceneObject> text = textName->object;
    Vec2 place{0, text->rect->AnchoredPosition().y};
    text->rect->SetAnchoredPosition({-240, place.y});
    TweenVnExtension::DOFade(&group, 1, 0.15f, ClockKind::real).SetTarget(this);
    Tween::To([text] { return text->rect->AnchoredPosition(); },
              [text](Vec2 at) { text->rect->SetAnchoredPosition(at); }, place, 0.35f,
              ClockKind::real)
        .SetEase(Ease::OutCubic)
        .SetTarget(this);
    TweenVnExtension::DOFade(&group, 0, 0.3f, ClockKind::real)
        .SetDelay(seconds)
        .SetTarget(this)
        .OnComplete([this] { object->SetActive(false); });
}

void BattleBanner::OnLateFrame() {
    if (givesWay)
        givesWay->alpha = 1 - GetComponent<CanvasGroup>()->alpha;
}

void BattleBanner::OnDisabled() {
    if (givesWay)
        givesWay->alpha = 1;
}
