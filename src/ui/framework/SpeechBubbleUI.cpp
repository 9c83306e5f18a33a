/*
 * Shows a text in a bubble, fits the bubble to it, keeps it on the canvas and fades it out, after
 * which the bubble switches itself off and goes back to its former parent. ShowText starts the
 * tweens for fading and typing. RefreshBubbleBounds measures the text and leaves offsetPos behind,
 * which OnLateFrame adds to the point of the followed target before it clamps the place.
 * OnDisabled clears the tweens, targets and tail directions, so each new showing has to set its
 * own.
 */
#include "ui/framework/SpeechBubbleUI.h"

#include <cmath>
#include <utility>

#include "core/log/Vn.h"
#include "core/present/TweenShortcuts.h"
#include "engine/text/RichText.h"
#include "engine/text/Utf.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layout.h"
#include "engine/world/Camera.h"

REGISTER_COMPONENT(SpeechBubbleUI)

using Mode = SpeechBubbleUITextAniMode;

void SpeechBubbleUI::OnCreated() {
    // The configured values, which OnDisabled restores after somebody has changed them for one
    // showing.
    ori_noTail = noTail;
    ori_isCenter = isCenter;
    group = GetComponent<CanvasGroup>();
    if (!bubbleTextRT)
        bubbleTextRT = bubbleText->object->rect;
    if (!contentSizeFitter)
        contentSizeFitter = bubbleText->GetComponent<ContentSizeFitter>();
    if (buttonMove)
        buttonMove->eventClick.Add(this, &SpeechBubbleUI::OnClickMove);
}

void SpeechBubbleUI::OnEnabled() {
    // Whoever wants no clamping has to switch it off after the bubble is enabled.
    positionClampingInScreen = true;
    bubbleText->size = fontSize;
    // FitWidth may have left the width unconstrained for the last, longer text.
    if (contentSizeFitter)
        contentSizeFitter->horizontalFit = contentSizeFitter->verticalFit = FitMode::preferredSize;
}

void SpeechBubbleUI::OnDisabled() {
    for (Tween* tween : {&fadeIn, &fadeOut, &textTween})
        std::exchange(*tween, {}).Kill();
    syncPosTarget = syncPosUITarget = nullptr;
    syncPosOffset = {};
    tailDirection = SpeechBubbleUITailDirection::Left;
    tailDirectionV = SpeechBubbleUITailDirectionV::Down;
    positionClampingInScreen = true;
    noTail = ori_noTail;
    isCenter = ori_isCenter;
}

void SpeechBubbleUI::OnDestroyed() {
    if (buttonMove)
        buttonMove->eventClick.Clear();
}

Tween SpeechBubbleUI::Fade(float alpha, float seconds) {
    return TweenVnExtension::DOFade(group.Get(), alpha, seconds,
                                    ignoreTimeScale ? ClockKind::real : ClockKind::game);
}

void SpeechBubbleUI::HideText() {
    group->alpha = 0;
    showingAni = false;
}

void SpeechBubbleUI::ShowText(const std::string& str, float speed, Mode mode, float showDuration,
                              std::function<void()> completeCallback, bool _ignoreTimeScale,
                              float fadeInDelay) {
    ignoreTimeScale = _ignoreTimeScale;
    for (Tween* tween : {&fadeIn, &fadeOut, &textTween})
        std::exchange(*tween, {}).Kill();
    HideText();
    // Despite its name, fadeInDelay is the length of the fade, not a wait before it.
    fadeIn = FadeIn(fadeInDelay);
    // Each UTF-16 unit takes .05 seconds at speed 1: 20 units take one second, or half a second at
    // speed 2. The speed must not be zero.
    float typing = float(Utf16Length(str)) * .05f / speed;

    // The bubble is measured here: empty for GrowBubble, with the full text for the other modes.
    // FixedBubble loses its text again only after that.
    bubbleText->text = mode == Mode::GrowBubble ? "" : str;
    Layout::RebuildAll();
    RefreshBubbleBounds();
    if (mode != Mode::Direct) {
        // While this is set, OnFrame doesn't measure, so the fixed bubble keeps its full size
        // around half a text.
        showingAni = mode == Mode::FixedBubble;
        bubbleText->text = "";
        Ref<SpeechBubbleUI> self = this;
        textTween =
            Tween::Make(
                typing, ignoreTimeScale ? ClockKind::real : ClockKind::game, [] {},
                [self, str, count = VisibleLength(str)](float way) {
                    // The end takes the whole string and doesn't depend on rounding.
                    self->bubbleText->text =
                        way == 1 ? str : RevealText(str, size_t(std::lround(way * float(count))));
                })
                .SetEase(Ease::OutExpo)  // half a word is soon a whole one
                .SetTarget(this)
                .OnComplete([self] { self->showingAni = false; });
    }

    Ref<SpeechBubbleUI> self = this;
    // The typing time counts in every mode, Direct included: 20 units at speed 1 with showDuration
    // 1 begin to fade after 2 seconds.
    fadeOut = FadeOut(.5f).SetDelay(typing + showDuration).OnComplete([self, completeCallback] {
        if (!self)
            return;
        // SetActive(false) leads to OnDisabled, which kills the tweens it finds. Emptied first,
        // the one whose callback is running isn't among them. The caller's callback comes last,
        // when the bubble is already off and back under its parent.
        self->fadeOut = {};
        self->object->SetActive(false);
        self->Deparent();
        if (completeCallback)
            completeCallback();
    });
}

void SpeechBubbleUI::FindCanvas() {
    if (canvasRT)
        return;
    // The root canvas, not the nearest one, gives the size and scale for all later sums.
    if (Canvas* canvas = object->GetComponentInParent<Canvas>())
        canvasRT = canvas->Root().object->rect;
}

void SpeechBubbleUI::OnFrame() {
    FindCanvas();
    if (!showingAni)
        RefreshBubbleBounds();
}

// Grows sideways with its text, up to a part of the screen; then it gets more lines.
void SpeechBubbleUI::FitWidth() {
    float before = bubbleText->size;
    bubbleText->size = fontSize;
    if (canvasRT && contentSizeFitter) {
        // On a canvas 1000 wide with a share of .5 the limit is 500. A text of 300 keeps its
        // width; one of 700 gets 500 and wraps. The fitter must let go of the width then, or it
        // would set 700 again.
        float widest = canvasRT->Size().x * maxWidthPercentInScreen;
        bool wraps = bubbleText->PreferredSize().x > widest;
        contentSizeFitter->horizontalFit = wraps ? FitMode::unconstrained : FitMode::preferredSize;
        if (wraps)
            bubbleTextRT->SetSize({widest, bubbleTextRT->Size().y});
    }
    Layout::Rebuild(*bubbleTextRT);
    // Half the width to the left puts the middle on the point: a text 300 wide moves to -150.
    if (isCenter && groupRTForCenter)
        groupRTForCenter->SetAnchoredPosition(
            {-.5f * bubbleTextRT->Size().x, groupRTForCenter->AnchoredPosition().y});
    // A changed font size rebuilds all layouts; otherwise the rebuild of the text above is enough
    // for a frame.
    if (before != fontSize)
        Layout::RebuildAll();
}

void SpeechBubbleUI::RefreshBubbleBounds() {
    FindCanvas();
    FitWidth();
    Vec2 text = bubbleTextRT->Size();
    bubbleImgParentRT->SetSize(text + Vec2{offsetBubbleWidth, offsetBubbleHeight});
    if (positionClampingInScreen)
        ClampPosInScreen();

    bool right = tailDirection == SpeechBubbleUITailDirection::Right;
    bool up = tailDirectionV == SpeechBubbleUITailDirectionV::Up;
    // With the tail at the right the bubble lies left of its point, with the tail up below it,
    // each by the size of the text.
    offsetPos = {right ? -text.x : 0, up ? -text.y : 0, 0};
    float shift = up ? offsetBubbleUpHeight : 0;
    if (bubbleImgRT) {
        bubbleImgRT->object->SetLocalScale({right ? -1.f : 1.f, up ? -1.f : 1.f, 1});
        bubbleImgRT->SetAnchoredPosition({bubbleImgRT->AnchoredPosition().x, shift});
    }
    bubbleTextRT->SetAnchoredPosition(bubbleTextOriPos - Vec2{0, shift});
}

void SpeechBubbleUI::OnLateFrame() {
    Vec3 at;
    Camera* camera = vn::MainCameraOrFirst();
    // A unit goes before a widget if both are set. Its offset is in world units and added before
    // the projection; that of a widget is added straight to its position. Without a target the
    // bubble stays where it is.
    if (syncPosTarget && camera) {
        Vec3 followed = syncPosTarget->DrawnPosition() + Vec3{syncPosOffset.x, syncPosOffset.y, 0};
        Vec2 pixel = camera->WorldToScreen(followed);
        at = {pixel.x, pixel.y, 0};
    } else if (syncPosUITarget) {
        at = syncPosUITarget->Position() + Vec3{syncPosOffset.x, syncPosOffset.y, 0};
    } else {
        return;
    }
    // offsetPos is in canvas units: at a canvas scale of 2, an offset of -100 becomes -200.
    float pixelsPerUnit = canvasRT ? canvasRT->object->LocalScale().x : 1;
    object->SetPosition(at + offsetPos * pixelsPerUnit);
    if (positionClampingInScreen)
        ClampPosInScreen();
}

void SpeechBubbleUI::ClampPosInScreen() {
    if (!canvasRT)
        return;
    // The bubble hangs on the upper right corner of the canvas: that is its zero.
    Vec2 canvas = canvasRT->Size(), size = bubbleImgParentRT->Size(),
         pivot = bubbleImgParentRT->Pivot(), inner = bubbleImgParentRT->AnchoredPosition();
    // The limits for the object's own place, with the inner rectangle's pivot and shift taken out.
    // On a canvas 1000 wide, a bubble 200 wide with pivot 0 and no shift may go from -1000, its
    // left edge on the canvas edge, to -200, its right edge on the other.
    Vec2 min = size * pivot - canvas - inner;
    Vec2 max = size * (pivot - Vec2{1, 1}) - inner;
    max.y -= canvas.y * .02f;  // a little air above
    Vec2 place = object->rect->AnchoredPosition();
    // A bubble larger than the canvas has its min above its max, which std::clamp doesn't allow;
    // these tests still yield one of the two limits.
    Vec2 inside{place.x < min.x ? min.x : std::min(place.x, max.x),
                place.y < min.y ? min.y : std::min(place.y, max.y)};
    object->rect->SetAnchoredPosition(inside);

    // Pushed away from its point, it doesn't point any more.
    bool points =
        !noTail && inside.x != min.x && inside.x != max.x && inside.y != min.y && inside.y != max.y;
    // Resting exactly on a limit counts as pushed. Sprites are swapped only when both are there; a
    // separate tail is switched by itself.
    if (normalSpeechBubbleSprite && noTailSpeechBubbleSprite)
        bubbleImg->sprite = points ? normalSpeechBubbleSprite : noTailSpeechBubbleSprite;
    if (tail)
        tail->SetActive(points);
}

// Both kinds of target share one offset, so the later of the two setters decides it.
void SpeechBubbleUI::SetSyncPosTarget(SceneObject* target, Vec2 offset) {
    syncPosTarget = target;
    syncPosOffset = offset;
}

void SpeechBubbleUI::SetSyncPosUITarget(SceneObject* target, Vec2 offset) {
    syncPosUITarget = target;
    syncPosOffset = offset;
}

void SpeechBubbleUI::SetMoveButton(const ChapterCsvData* chapterData,
                                   std::function<void()> action) {
    // With neither a chapter nor an action there is nothing to press, and the button is hidden.
    if (buttonMove)
        buttonMove->object->SetActive(chapterData || action);
    targetMoveChapterData = chapterData;
    targetMoveAction = std::move(action);
}

// The action is taken out of its member before it runs, so a second click can't repeat it.
void SpeechBubbleUI::OnClickMove() {
    if (targetMoveChapterData)
        targetMoveChapterData = nullptr;
    else if (auto action = std::exchange(targetMoveAction, {}))
        action();
    if (buttonMove)
        buttonMove->object->SetActive(false);
}

void SpeechBubbleUI::SetParent(SceneObject* parent) {
    // Only one parent is remembered: call Deparent before another SetParent, or the first is
    // forgotten.
    oriParent = object->Parent();
    object->SetParent(parent);
}

void SpeechBubbleUI::Deparent() {
    // Without an earlier SetParent nothing moves, so ShowText can call this at the end of any
    // showing.
    if (oriParent)
        object->SetParent(oriParent);
    oriParent = nullptr;
}
