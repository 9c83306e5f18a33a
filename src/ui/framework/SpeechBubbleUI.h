#pragma once

#include <functional>

#include "engine/loop/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/ContentSizeFitter.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

class ChapterCsvData;

// How the text appears: typed into a bubble that grows with it, typed into a bubble of full size,
// or all at once.
ENUM(SpeechBubbleUITextAniMode, GrowBubble, FixedBubble, Direct)
ENUM(SpeechBubbleUITailDirection, Left, Right)
ENUM(SpeechBubbleUITailDirectionV, Up, Down)  // up: the bubble lies below its point

// What somebody says, or what explains a widget: a bubble as large as its text, which stays inside
// the screen, may follow a unit or a widget, and goes by itself. Bubbles come from pools.
class SpeechBubbleUI : public Component {
    COMPONENT(SpeechBubbleUI, Component, isCenter, groupRTForCenter, noTail, offsetBubbleWidth,
              offsetBubbleHeight, offsetBubbleUpHeight, bubbleTextOriPos, tailDirection,
              tailDirectionV, fontSize, maxWidthPercentInScreen, bubbleImgParentRT, bubbleImg,
              bubbleImgRT, bubbleText, bubbleTextRT, contentSizeFitter, normalSpeechBubbleSprite,
              noTailSpeechBubbleSprite, tail, buttonMove)
    REQUIRED(bubbleImgParentRT, bubbleImg, bubbleText)

    bool isCenter = false;
    Ref<RectTransform> groupRTForCenter;
    bool noTail = false;
    float offsetBubbleWidth = 35, offsetBubbleHeight = 34, offsetBubbleUpHeight = 5;
    Vec2 bubbleTextOriPos;
    SpeechBubbleUITailDirection tailDirection = SpeechBubbleUITailDirection::Left;
    SpeechBubbleUITailDirectionV tailDirectionV = SpeechBubbleUITailDirectionV::Down;
    float fontSize = 20;
    float maxWidthPercentInScreen = .5f;
    bool positionClampingInScreen = true;
    Ref<RectTransform> bubbleImgParentRT;  // takes the size
    Ref<Image> bubbleImg;
    Ref<RectTransform> bubbleImgRT;  // mirrored for the tail
    Ref<Label> bubbleText;
    Ref<RectTransform> bubbleTextRT;
    Ref<ContentSizeFitter> contentSizeFitter;
    const Sprite* normalSpeechBubbleSprite = nullptr;
    const Sprite* noTailSpeechBubbleSprite = nullptr;
    Ref<SceneObject> tail;  // of sprites without one of their own
    Ref<Button> buttonMove;
    bool showingAni = false;
    Vec3 offsetPos;  // canvas units
    Ref<SceneObject> syncPosTarget, syncPosUITarget;
    Vec2 syncPosOffset;
    bool ignoreTimeScale = true;

    void ShowText(const std::string& str, float speed = 1,
                  SpeechBubbleUITextAniMode mode = SpeechBubbleUITextAniMode::GrowBubble,
                  float showDuration = 1, std::function<void()> completeCallback = {},
                  bool _ignoreTimeScale = true, float fadeInDelay = .5f);
    void HideText();
    Tween FadeIn(float dur = .5f) { return Fade(1, dur); }
    Tween FadeOut(float dur = .5f) { return Fade(0, dur); }
    void SetSyncPosTarget(SceneObject* target, Vec2 offset);
    void SetSyncPosUITarget(SceneObject* target, Vec2 offset);
    void SetMoveButton(const ChapterCsvData* chapterData, std::function<void()> action);
    void OnClickMove();
    void SetParent(SceneObject* parent);
    void Deparent();

    void RefreshBubbleBounds();

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void OnDestroyed() override;

private:
    Tween Fade(float alpha, float seconds);
    void FindCanvas();
    void FitWidth();
    void ClampPosInScreen();

    Ref<RectTransform> canvasRT;
    Ref<CanvasGroup> group;
    Ref<SceneObject> oriParent;
    Tween fadeIn, fadeOut, textTween;
    bool ori_noTail = false, ori_isCenter = false;
    const ChapterCsvData* targetMoveChapterData = nullptr;
    std::function<void()> targetMoveAction;
};
