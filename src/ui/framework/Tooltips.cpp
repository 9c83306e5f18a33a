/*
 * Shows bubbles for tips, fighters' calls, changed stats and income. The functions share one path:
 * Take or TakeOnly fetches a bubble from a pool, ShowText starts it, and then it is placed, slid
 * or tied to a target. They are static and work through instance, and those that return a bubble
 * give null if the instance, the pool or a free bubble is missing. Handlers added in OnCreated
 * bring in the fighters' calls and clear bubbles when the window stack changes or a stage asks for
 * it.
 */
#include "ui/framework/Tooltips.h"

#include <algorithm>

#include "battle/BattleView.h"
#include "battle/stage/StageView.h"
#include "battle/units/CapsuleCollider.h"
#include "core/objects/Bounds.h"
#include "core/present/Sparkle.h"
#include "core/text/StringUtil.h"
#include "data/text/NumberHelper.h"
#include "engine/app/Screen.h"
#include "player/AttributeContainer.h"
#include "ui/framework/BackButtonManager.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/SpeechCrowd.h"
#include "ui/framework/UiSound.h"

REGISTER_COMPONENT(Tooltips)

namespace {
SpeechBubbleUI* Take(VnObjectPool* pool, Vec3 position) {
    SceneObject* bubble = nullptr;
    if (!pool || !pool->TryGetNextObject(position, {}, bubble))
        return nullptr;
    // A slide from the bubble's last use would drag it away from its new place. SlideBy names the
    // rect as its target, so this finds it.
    Tweens::Kill(bubble->rect);
    bubble->SetPosition(position);
    bubble->SetAsLastSibling();
    return bubble->GetComponent<SpeechBubbleUI>();
}

// Tips point at something. Income comes from the same pool, points at nothing, and stays.
void HideTips(VnObjectPool* pool) {
    if (!pool)
        return;
    // Walks a copy, so the pool's own list may change while tips are switched off.
    for (const Ref<SceneObject>& tip : std::vector(pool->Objects()))
        if (tip && tip->ActiveSelf() && !tip->GetComponent<SpeechBubbleUI>()->noTail)
            tip->SetActive(false);
}

// Only one at a time: the one before goes back.
SpeechBubbleUI* TakeOnly(VnObjectPool* pool, Vec3 position) {
    // What is out goes back before the next is taken, so the same bubble can serve again.
    if (pool && pool->ActiveObjectCount() > 0)
        pool->ReturnObjectAll();
    return Take(pool, position);
}

void Sparkle(SpeechBubbleUI& bubble) {
    // Ignores the time scale, and completes if the bubble is hidden on the way, so that it doesn't
    // come back half enlarged.
    TweenVnExtension::DOSparkle(bubble.object, {.duration = .3f,
                                                .scale = 1.2f,
                                                .targetFlashAmount = .7f,
                                                .ignoreTimeScale = true,
                                                .maxScale = 1.5f})
        .Link(bubble.object, TweenLink::completeOnDisable);
}

void SlideBy(SpeechBubbleUI& bubble, float up, float seconds) {
    Ref<RectTransform> rect = bubble.object->rect;
    // The goal is fixed at the call, so the bubble must be in place before: from y 100, an up of
    // 138 ends at 238, and a negative one slides down. The setter reads x afresh, which leaves
    // sideways moves to others.
    float end = rect->AnchoredPosition().y + up;
    Tween::To([rect] { return rect->AnchoredPosition().y; },
              [rect](float y) { rect->SetAnchoredPosition({rect->AnchoredPosition().x, y}); }, end,
              seconds, ClockKind::real)
        .SetEase(Ease::OutBack)
        .SetTarget(rect.Get())
        .Link(bubble.object, TweenLink::completeOnDisable);
}

// Centred over a widget of another width.
void CenterOver(SpeechBubbleUI& bubble, const RectTransform& widget) {
    RectTransform& rect = *bubble.object->rect;
    // A bubble 300 wide over a widget 100 wide moves 100 to the left, half of what it is wider.
    float shift = (bubble.bubbleImgParentRT->Size().x - widget.Size().x) / 2;
    rect.SetAnchoredPosition(rect.AnchoredPosition() - Vec2{shift, 0});
}
}  // namespace

void Tooltips::OnCreated() {
    // Until this is set, the static functions show nothing.
    instance = this;
    BattleView::eventSpeechBubble.Add(this, [](AttributeContainer& attr, const std::string& text) {
        ShowSpeechBubble(attr, text, .6f, 1);
    });
    // What has changed is told on its page, and so is what a thing is for: no longer when that
    // goes, or something else opens.
    if (BackButtonManager::instance)
        BackButtonManager::instance->eventChangeStack.Add(this, [this] {
            ClearChangeStat();
            HideTips(tooltipBubblePool.Get());
        });
    StageView::eventClearSpeechBubbles.Add(this, [] { ClearSpeechBubble(); });
}

SpeechBubbleUI* Tooltips::ShowTooltipBubble(const std::string& text, Vec3 position,
                                            float duration) {
    SpeechBubbleUI* bubble = instance ? Take(instance->tooltipBubblePool.Get(), position) : nullptr;
    if (!bubble)
        return nullptr;
    Sparkle(*bubble);
    bubble->ShowText(text, 5, SpeechBubbleUITextAniMode::GrowBubble, duration);
    UiSound::Play(&AudioClips::tooltipSound);
    return bubble;
}

SpeechBubbleUI* Tooltips::ShowFor(const SceneObject& widget, const std::string& text,
                                  float duration) {
    Bounds box = vn::GetWorldBounds(widget);
    // The corner is the lower left one. For a widget 100 wide and 40 high with its corner at {200,
    // 500}, the bubble goes to {210, 420}, two heights lower. With the corner at {200, 50} on a
    // screen 1080 high, the centre at 70 is below the limit of 270, and the bubble goes to {210,
    // 150} instead.
    Vec3 size = box.extents * 2, corner = box.center - box.extents;
    // A widget near the lower edge has no room below it.
    if (box.center.y < Screen::size.y / 4)
        return ShowTooltipBubble(
            text, {corner.x + .1f * size.x, corner.y + 2.5f * size.y, corner.z}, duration);
    SpeechBubbleUI* bubble = ShowTooltipBubble(
        text, {corner.x + .1f * size.x, corner.y - 2 * size.y, corner.z}, duration);
    // This bubble hangs below its widget, so the tail is turned up towards it.
    if (bubble) {
        bubble->positionClampingInScreen = true;
        bubble->tailDirectionV = SpeechBubbleUITailDirectionV::Up;
    }
    return bubble;
}

void Tooltips::ShowOver(SceneObject& icon, const std::string& text) {
    SpeechBubbleUI* bubble = ShowTooltipBubble(text, icon.Position());
    if (!bubble)
        return;
    // To the middle of its left edge, so that its tail points at the icon.
    float lines = float(std::ranges::count(text, '\n') + 1);
    // One line of text gives a height of 59.5, two give 73; only written line breaks count. The
    // parent's scale turns this into world units: at a scale of 2, one line gives {-90, 119}.
    Vec2 offset = Vec2{-45, 46 + lines * 13.5f} * bubble->object->Parent()->WorldScale().x;
    bubble->SetSyncPosUITarget(&icon, offset);
}

SpeechBubbleUI* Tooltips::ShowSpeechBubble(AttributeContainer& attr, const std::string& text,
                                           float speed, float showDuration,
                                           std::function<void()> callback) {
    // The empty position doesn't matter, as the sync target set below decides where the bubble
    // stands.
    SpeechBubbleUI* bubble = instance ? Take(instance->speechBubbleUIPool.Get(), {}) : nullptr;
    if (!bubble)
        return nullptr;
    bubble->tailDirection = SpeechBubbleUITailDirection::Left;
    bubble->ShowText(text, speed, SpeechBubbleUITextAniMode::GrowBubble, showDuration,
                     std::move(callback));
    bubble->SetMoveButton(nullptr, {});
    // A fighter without a collider counts as 1.6 high, which puts its bubble 2.4 above its
    // position.
    float top = attr.attrCollider ? attr.attrCollider->height : 1.6f;
    bubble->SetSyncPosTarget(attr.object, {0, top + .8f});
    // The crowd is optional: without this component on the pool the bubbles still show, but
    // nothing here keeps them apart.
    if (auto* crowd = instance->speechBubbleUIPool->GetComponent<SpeechCrowd>())
        crowd->Add(*bubble, attr, text);
    return bubble;
}

void Tooltips::ClearSpeechBubble() {
    if (instance && instance->speechBubbleUIPool)
        for (const Ref<SceneObject>& bubble : instance->speechBubbleUIPool->Objects())
            if (bubble && bubble->ActiveSelf())
                bubble->SetActive(false);
}

SpeechBubbleUI* Tooltips::ShowChangeStatTooltipBubble(const std::string& text, Vec3 position,
                                                      float dur, SceneObject* targetObj) {
    // Leaves before TakeOnly, so an empty text doesn't remove the bubble that is showing.
    if (text.empty())
        return nullptr;
    SpeechBubbleUI* bubble =
        instance ? TakeOnly(instance->changeStatTooltipBubblePool.Get(), position) : nullptr;
    if (!bubble)
        return nullptr;
    bubble->noTail = true;
    bubble->ShowText(text, 5000, SpeechBubbleUITextAniMode::Direct, dur, {}, true,
                     targetObj ? .05f : .5f);
    // A target's place wins over the position passed in.
    bubble->object->SetPosition(targetObj ? targetObj->Position() : position);
    if (targetObj && targetObj->rect)
        CenterOver(*bubble, *targetObj->rect);
    // Has to come last, since SlideBy reckons its goal from where the bubble is now. It takes 15%
    // of the showing time: .3 seconds of 2.
    SlideBy(*bubble, targetObj ? 138 : 90, dur * .15f);
    return bubble;
}

void Tooltips::ClearChangeStat() {
    if (instance && instance->changeStatTooltipBubblePool)
        instance->changeStatTooltipBubblePool->ReturnObjectAll();
}

SpeechBubbleUI* Tooltips::ShowChangeSkillStatTooltipBubble(const std::string& text, Vec3 position,
                                                           float dur, bool noTail) {
    // Has a pool field of its own, apart from that of the other stats, and TakeOnly clears just
    // the pool it is given.
    SpeechBubbleUI* bubble =
        instance ? TakeOnly(instance->changeSkillStatTooltipBubblePool.Get(), position) : nullptr;
    if (!bubble)
        return nullptr;
    bubble->isCenter = true;
    bubble->noTail = noTail;
    bubble->ShowText(text, 5000, SpeechBubbleUITextAniMode::Direct, dur, {}, true, .1f);
    bubble->object->SetPosition(position);
    // Here the slide takes 30% of the showing time, and again follows the placing.
    SlideBy(*bubble, 50, dur * .3f);
    return bubble;
}

SpeechBubbleUI* Tooltips::ShowAdventureGoldTooltip(const std::string& text) {
    if (!instance || !instance->adventureGoldShowPos)
        return nullptr;
    const SceneObject& anchor = *instance->adventureGoldShowPos;
    // Take rather than TakeOnly, so a new income doesn't send back the tips and incomes still
    // showing.
    SpeechBubbleUI* bubble = Take(instance->tooltipBubblePool.Get(), anchor.Position());
    if (!bubble)
        return nullptr;
    Sparkle(*bubble);
    // HideTips goes by this flag, so the income outlasts a change of the window stack.
    bubble->noTail = true;
    // Its colours are made for a dark ground.
    bubble->ShowText(StringUtil::StripTags(text), 5, SpeechBubbleUITextAniMode::FixedBubble, 2);
    CenterOver(*bubble, *anchor.rect);
    // Negative, so it slides down into place, after CenterOver has set the x that the slide keeps.
    SlideBy(*bubble, -20, .3f);
    return bubble;
}

void Tooltips::TestShowChangeStatTooltipBubble() {
    // ShowAdventureGoldTooltip strips the colour tags, which leaves the word, a plus and the
    // number.
    ShowAdventureGoldTooltip(Format("<color=white>{0}</color> +<color=green>{1}</color>",
                                    LC("탐험"), NumberHelper::GetNumString(2670.2)));
}
