// How the guide shows a step: the dark with its hole, the highlight, and the words.
#include <limits>

#include "core/async/VnBehaviourExtension.h"
#include "core/present/ScrollRectEnsureVisible.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Layout.h"
#include "engine/ui/LayoutElement.h"
#include "engine/ui/ScrollRect.h"
#include "player/User.h"
#include "presentation/sound/SoundManager.h"
#include "ui/battle/PadComponent.h"
#include "ui/framework/BaseFrame.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/UiSound.h"
#include "ui/guide/GuideCharacterSpeechFrame.h"
#include "ui/guide/GuideManager.h"

using TextType = GuideItem::TextType;

namespace {
constexpr float face = 68;  // looks out from behind the words
constexpr Vec2 wordsPlace{face / 2, -156};

// The keys answer the guide, also if the chat is open but nothing has been written there.
void LeaveIdleText() {
    SceneObject* selected = EventSystem::Selected();
    auto* text = selected ? selected->GetComponent<InputField>() : nullptr;
    if (text && !text->IsChanged())
        text->Deactivate();
}
}  // namespace

// Walk comes here again for a step that is already up. A text box whose opened object is still
// active is left alone, so that its highlight does not start anew; other steps are listened to and
// shown again, after preDelay if there is one.
void GuideManager::ShowGuideItem(GuideItem& guideItem, int idx) {
    // The back key may have closed what the step had opened.
    const RectTransform* opened = FindTarget(guideItem.csvData.openObject);
    if (idx == currentShowGuideItemIdx && IsIng() && currentGuideItem &&
        currentGuideItem->textType == TextType::CenterTop &&
        (!opened || opened->object->ActiveSelf()))
        return;
    // Set before the wait, because the delayed call compares it to learn whether another step has
    // taken over.
    currentShowGuideItemIdx = idx;
    ListenTo(guideItem);
    HideOverlay();
    if (guideItem.csvData.preDelay <= 0)
        return Show(guideItem);
    // The reference to the step outlasts the wait, since BuildGuides fills the lists of steps once
    // and they stay in guideDict.
    VnDelayCallIgnoreTimescale(this, guideItem.csvData.preDelay + 0.03f, [this, &guideItem] {
        // The lesson may have gone on meanwhile, or something else have opened.
        if (!currentGuide || currentShowGuideItemIdx != guideItem.idx || travelling ||
            IsForeignFrameOpen())
            return;
        // The screen that has just opened may know that there is nothing left to do.
        if (guideItem.IsDone())
            RefreshGuide();
        else
            Show(guideItem);
    });
}

void GuideManager::HideOverlay() {
    // The pad may hang under darkPanel since HoldPad and would vanish with it.
    ReturnPad();
    darkPanel->SetActive(false);
    mask->enabled = false;
    mask2->enabled = false;
}

void GuideManager::Show(GuideItem& guideItem) {
    TurnTo(guideItem);  // a door may have opened its own page meanwhile
    if (guideItem.maskTarget) {
        currentGuideItem = &guideItem;
        if (RectTransform* opened = FindTarget(guideItem.csvData.openObject))
            opened->object->SetActive(true);
        if (guideItem.idx == 0)
            SetConfirmedSpeechItemIdx(-1);
        constexpr float nowhere = -std::numeric_limits<float>::infinity();
        // At minus infinity the first distance measured in OnLateFrame is infinite, so a target
        // needs at least two frames at the same place before it counts as resting.
        prevMaskTargetPosition = {nowhere, nowhere, nowhere};
        checkMaskTargetStop = false;
        if (popupOffLineReward && popupOffLineReward->object->ActiveSelf())
            popupOffLineReward->SetOff();
        darkPanel->SetActive(true);
        LeaveIdleText();
        for (RectTransform* highlight :
             {imageHighlight.Get(), imageHighlightCircle.Get(), imageInputFieldHighLight.Get()})
            highlight->object->SetActive(false);
        pointer->SetActive(false);
        mask->enabled = false;
        // HideOverlay does not touch this mask, so the round hole of an earlier step is closed
        // here.
        maskCircle->enabled = false;
    }
    RefreshText(guideItem);
}

void GuideManager::RefreshText(GuideItem& guideItem) {
    const GuideCsvData& row = guideItem.csvData;
    // A step without words returns early below: it neither pauses the battle nor makes a sound. As
    // a CenterTop step it still puts away the bubbles; of another type it leaves them as they are.
    bool speaks = !row.targetText.empty();
    textBox->object->SetActive(speaks && !guideItem.IsSpeech());
    if (speaks || guideItem.textType == TextType::CenterTop) {
        characterSpeechShort->object->SetActive(guideItem.textType ==
                                                TextType::CharacterSpeechShort);
        characterSpeechLong->object->SetActive(guideItem.textType == TextType::CharacterSpeechLong);
    }
    if (!speaks)
        return;
    if (guideItem.IsSpeech()) {
        bool isLong = guideItem.textType == TextType::CharacterSpeechLong;
        (isLong ? characterSpeechLong : characterSpeechShort)
            ->SetCharacterSpeech(row.characterId, LocalizeManager::GetString(row.characterName),
                                 row.targetText);
    } else {
        ShowTextBox(guideItem);
    }
    // The round highlight appears at once, because OnLateFrame passes over this type and would not
    // reveal it.
    if (guideItem.textType == TextType::FreeTransform)
        ShowCircle(guideItem);
    SetBattlePaused(true);
    UiSound::Play(&AudioClips::popupUI);
    if (SoundManager::Instance)
        SoundManager::Instance->ClearLastPlayedTime();
}

void GuideManager::ShowTextBox(const GuideItem& guideItem) {
    constexpr float widestLine = 1200;
    textGuide->text = LocalizeManager::GetString(guideItem.csvData.targetText);
    // Up to a preferred width of 1200 the box follows its text; beyond that the LayoutElement has
    // its say.
    textGuide->object->GetComponent<LayoutElement>()->enabled =
        textGuide->PreferredSize().x > widestLine;
    bool pictured = guideItem.textType == TextType::CenterTop;
    imageMonster->sprite = guideItem.spriteMonster;
    imageMaterial->sprite = guideItem.spriteMaterial;
    imageMonster->object->SetActive(pictured && guideItem.spriteMonster);
    imageMaterial->object->SetActive(pictured && !guideItem.spriteMonster &&
                                     guideItem.spriteMaterial);
    // Has to come before LowerWords, which reads the height of the box with its new text.
    Layout::Rebuild(*textBox);
    textBox->SetAnchoredPosition(wordsPlace);
    // A board to write on opens in the middle, and would chase them away a moment later.
    if (guideItem.inputField)
        LowerWords();
}

void GuideManager::LowerWords() {
    constexpr float gap = 24;
    // Measured from the top edge: a box 200 high on a canvas of 1080 goes to 200 + 24 - 1080 =
    // -856, which ends 24 above the bottom.
    textBox->SetAnchoredPosition({wordsPlace.x, textBox->Size().y + gap - object->rect->Size().y});
}

void GuideManager::ShowCircle(GuideItem& guideItem) {
    seenFor = 0;
    guideItem.AimAtButtonById();
    ListenTo(guideItem);
    maskCircle->enabled = true;
    imageHighlightCircle->object->SetActive(true);
    OnResizeScreen();
    // Runs on real time, since RefreshText pauses the battle right after this.
    Pulse(*imageHighlightAniCircle, imageHighlightCircle->Size(), ClockKind::real);
    if (User::instance->userInfo->guideQuestIdx == 0)
        HoldPad();
}

void GuideManager::HoldPad() {
    constexpr int overTheHighlights = 3;
    PadComponent& pad = *PadComponent::instance;
    // A fade still running would overwrite the alpha set next.
    Tweens::Kill(pad.padOut);
    pad.padOut->GetComponent<CanvasGroup>()->alpha = 1;
    // Parent and place among the siblings are noted before SetParent changes both; ReturnPad needs
    // them.
    padParent = pad.object->Parent();
    padSiblingIdx = pad.object->SiblingIndex();
    pad.object->SetParent(darkPanel);
    pad.object->SetSiblingIndex(overTheHighlights);
}

void GuideManager::ReturnPad() {
    if (!IsPadGuide())
        return;
    PadComponent::instance->object->SetParent(padParent);
    // The index counts among the children of the parent just restored, so it is set second.
    PadComponent::instance->object->SetSiblingIndex(std::exchange(padSiblingIdx, -1));
}

// A hole opens only over a target that has come to rest.
void GuideManager::OnLateFrame() {
    if (!IsIng() || !currentGuideItem)
        return;
    if (currentGuideItem->textType == TextType::FreeTransform || checkMaskTargetStop)
        return;
    const SceneObject& target = *currentGuideItem->maskTarget->object;
    Vec3 way = target.Position() - std::exchange(prevMaskTargetPosition, target.Position());
    Vec3 scale = target.WorldScale();
    // A target squeezed along one axis is still opening even if its position stands still: a scale
    // of {1, 0.6} does not pass.
    if (std::abs(scale.x - scale.y) < 1e-5f && way.Length() < 1e-5f)
        Reveal();
}

void GuideManager::Reveal() {
    // Set before OnResizeScreen below, which lets the arrow point at a text box step only once
    // this is true.
    checkMaskTargetStop = true;
    seenFor = 0;
    GuideItem& step = *currentGuideItem;
    // Entries of a list may exist only now that their screen is open, so the lookup is done here
    // and not in BuildGuides.
    step.AimAtButtonById();
    ListenTo(step);
    SceneObject* button = step.buttonTarget->object;
    if (auto* list = button->GetComponentInParent<ScrollRect>()) {
        if (step.csvData.scrollCheck >= 1)
            list->SetNormalizedPosition({0, 1});
        else if (step.csvData.buttonId == "ArcherR")
            TweenVnExtension::DOScrollToItem(list, button, false);
    }
    // What a speech lights is one of the battle's round keys.
    bool isLit = step.IsSpeech() && step.maskTarget != step.buttonTarget;
    (isLit ? maskCircle : mask)->enabled = true;
    mask2->enabled = bool(step.maskTarget2);
    imageHighlight->object->SetActive(true);
    imageInputFieldHighLight->object->SetActive(bool(step.inputField));
    // Pulse needs the size that Place gives the highlight in this call.
    OnResizeScreen();
    Pulse(*imageHighlightAni, imageHighlight->Size(), ClockKind::game);
}

void GuideManager::Pulse(SceneObject& part, Vec2 size, ClockKind clock) {
    // Both highlights share this one tween; the old one ends before the new one starts.
    tween.Kill(true);
    part.SetLocalScale({1, 1, 1});
    // Each side grows by about 18 units whatever its length: 180 gives 1.1. Below 66 the factor
    // stays at 1.27, so that a tiny button of 30 does not swell by 60 percent.
    Vec3 widest{18 / std::max(size.x, 66.f) + 1, 18 / std::max(size.y, 66.f) + 1, 1};
    tween = Tween::To([&part] { return part.LocalScale(); },
                      [&part](Vec3 scale) { part.SetLocalScale(scale); }, widest, 0.5f, clock)
                .SetEase(Ease::InOutSine)
                .SetLoops(-1, TweenLoop::yoyo)
                .Link(&part);
}

void GuideManager::Place(RectTransform& overlay, const RectTransform* target,
                         GuideCsvData::Padding padding) {
    if (!target)
        return;
    auto [left, right, top, bottom] = padding;
    float pixels = object->WorldScale().x;  // of a canvas unit
    Rect box = target->WorldBox();
    // Uneven padding shifts the middle by half the difference. With {2, 2, 18, 10} and one pixel
    // per unit a box of 100 x 40 becomes 104 x 68 and its middle rises by 4.
    Vec2 middle = box.Center() + Vec2{float(right - left), float(top - bottom)} * (pixels / 2);
    overlay.SetSize(box.Size() / pixels + Vec2{float(left + right), float(top + bottom)});
    overlay.object->SetPosition({middle.x, middle.y, 0});
}

// The arrow comes from where there is room, and the words keep out of the way.
void GuideManager::PointAt(const RectTransform& highlight) {
    Rect box = highlight.WorldBox();
    // A highlight wholly in the upper half gets the arrow from below, turned over by the negative
    // scale.
    bool fromBelow = box.y > object->rect->WorldBox().Center().y;
    constexpr float arrow = 114;
    float pixels = object->WorldScale().x;
    // The arrow must fit under the upper edge: at one pixel per unit and a height of 1080, a
    // highlight that ends at 1000 gets it at 1080 - 114 = 966.
    float top = std::min(box.y + box.height, object->rect->WorldBox().height - arrow * pixels);
    pointer->SetActive(true);
    pointer->SetPosition({box.Center().x, fromBelow ? box.y : top, 0});
    pointer->SetLocalScale({1, fromBelow ? -1.f : 1.f, 1});

    // The words return to their usual place first, since the overlap is judged there and not where
    // an earlier step left them.
    textBox->SetAnchoredPosition(wordsPlace);
    Rect words = textBox->WorldBox(), hole = currentGuideItem->maskTarget->WorldBox();
    // An arrow from above takes room too, so it counts as part of the hole.
    if (!fromBelow)
        hole.height = std::max(hole.height, top + arrow * pixels - hole.y);
    bool covers = words.x - face * pixels < hole.x + hole.width && hole.x < words.x + words.width &&
                  words.y < hole.y + hole.height && hole.y < words.y + words.height;
    if (covers)
        LowerWords();
}

void GuideManager::OnResizeScreen() {
    if (!IsIng() || !currentGuideItem)
        return;
    Layout::RebuildAll();
    const GuideItem& step = *currentGuideItem;
    // Each hole carries the next one, so the outer ones come first.
    Place(*maskCircle->object->rect, step.maskTarget, step.maskPading);
    Place(*mask->object->rect, step.maskTarget, step.maskPading);
    Place(*mask2->object->rect, step.maskTarget2, step.maskPading2);
    Place(*imageHighlightCircle, step.buttonTarget, step.buttonPading);
    Place(*imageHighlight, step.buttonTarget, step.buttonPading);
    Place(*imageInputFieldHighLight, step.inputField, {});
    if (step.textType == TextType::FreeTransform)
        PointAt(*imageHighlightCircle);
    else if (step.textType == TextType::CenterTop && checkMaskTargetStop)
        PointAt(step.inputField ? *imageInputFieldHighLight : *imageHighlight);
    else if (step.IsSpeech() && step.maskTarget != step.buttonTarget)
        PointAt(*mask->object->rect);
}
