/*
 * Plays the heroes of a pull one after another, moving curIdx along the panel's idxList and taking
 * each hero from the popup's slot of that number. Begin has to come first, since it sets the popup
 * and the panel that the rest relies on. After a short flash ShowSummonedCharsAni brings the first
 * hero, and Next each further one. Skip closes the reveal and hands over to the panel's list,
 * whether it was tapped or the heroes ran out.
 */
#include "ui/summon/SummonedCharacters.h"

#include <algorithm>

#include "battle/units/CharacterIconSystem.h"
#include "core/async/VnBehaviourExtension.h"
#include "core/present/EffectProperties.h"
#include "core/present/Sparkle.h"
#include "core/present/TweenShortcuts.h"
#include "core/present/VnColor.h"
#include "data/GameConst.h"
#include "data/tables/CharacterCsvData.h"
#include "data/tables/EquipmentCsvData.h"
#include "engine/ui/Layout.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/UiSound.h"
#include "ui/summon/PopupSummonResult.h"
#include "ui/summon/SummonPanel.h"

REGISTER_COMPONENT(SummonedCharacters)

using namespace TweenVnExtension;

namespace {
// From this rank on a hero gets the strong flash and the card that drops.
constexpr Rank firstRare = Rank::legend;  // A

// Read by the value of Rank, so the order must follow that enum. A rank past the end gets a text
// of its own instead of an error.
const char* RankText(size_t rank) {
    constexpr std::array texts{"F급 Brannic",  "D급 Brannic",   "C급 Brannic",
                               "B급 Brannic",  "A급 Brannic",   "S급 Brannic",
                               "SS급 Brannic", "SSS급 Brannic", "SSS+급 Brannic"};
    return rank < texts.size() ? texts[rank] : "등급외 Brannic";
}

void Pop(SceneObject* widget, float scale, Ease ease, float delay) {
    DOSparkle(
        widget,
        {.scale = scale, .ease = ease, .delay = delay, .ignoreTimeScale = true, .maxScale = scale});
}
}  // namespace

void SummonedCharacters::OnCreated() {
    skipButton->eventClick.Add(this, &SummonedCharacters::Skip);
    nextButton->eventClick.Add(this, &SummonedCharacters::Next);
    if (Button* anywhere = backgroundImage->GetComponent<Button>())
        anywhere->eventClick.Add(this, [this] {
            // The background is not among the controls that SetButtonsInteractable switches, so it
            // asks the next button whether a tap may count yet.
            if (nextButton->interactable)
                Next();
        });
}

void SummonedCharacters::Begin(PopupSummonResult& popup, SummonPanel& panel) {
    popupSummonResult = &popup;
    summonPanel = &panel;
    object->SetActive(true);
    // Until ShowSummonedCharsAni sets curIdx to 0 it still has its value from the last reveal, so
    // Next must be out of reach during the flash.
    SetButtonsInteractable(false);
    ShowEffect(0);
    ShowWhite();
    // Hides the card of the last reveal; BringIn raises it again with the first hero.
    figure->alpha = 0;
    DelayCallIgnoreTimeScale(this, .31f, [this] { ShowSummonedCharsAni(); });
}

void SummonedCharacters::ShowSummonedCharsAni() {
    SetButtonsInteractable(true);
    curIdx = 0;
    ShowCurrent();
}

void SummonedCharacters::Next() {
    ++curIdx;
    ShowCurrent();
}

void SummonedCharacters::ShowCurrent() {
    const std::vector<int>& slots = summonPanel->idxList;
    // The Next after the last hero ends here, and so does a list that was empty from the start.
    if (curIdx >= slots.size())
        return Skip();
    countText->text = Format("{0}/{1}", int(curIdx) + 1, int(slots.size()));
    // The slot of a hero who was owned already holds pieces, under the hero's id.
    const Item& slot = *popupSummonResult->resultItems.at(size_t(slots[curIdx]));
    bool isNew = slot.type == Item::Type::Character;
    ShowHero(isNew ? *slot.characterCsvData
                   : *CharacterCsvData::dict.at(slot.equipmentCsvData->uniqueId));
    ShowNewMark(isNew);
    UiSound::Play(isNew ? &AudioClips::liberationCompletetSound
                        : &AudioClips::quantumJumpSuccessSound);
}

void SummonedCharacters::ShowHero(const CharacterCsvData& hero) {
    size_t rank = size_t(hero.rank);
    // The second label is not among the REQUIRED ones and may be missing, hence the check.
    for (Label* label : {textSubRankForCharacter, textSubRankForCharacterSync})
        if (label) {
            Tweens::Kill(label->object, true);  // its sparkle would end in the last hero's colour
            label->text = LC(RankText(rank));
            // The colours are one place ahead of the ranks: rank 4, the "A" in RankText, takes
            // entry 5.
            label->color = GameConst::SimpleRankColors.at(rank + 1);
        }
    textCharacterName->text = LC(hero.name);

    whiteGroup->alpha = hero.rank < firstRare ? .15f : .6f;
    ShowWhite();
    BringIn(hero.rank >= firstRare);
    whiteImageTween = DOFade(whiteImage.Get(), 0, .8f, ClockKind::real);
    // The callback keeps its own reference to the image and checks it, as the image may be gone
    // when the fade ends.
    whiteImageTween.SetEase(Ease::InCubic)
        .Link(object, TweenLink::completeOnDisable)
        .OnComplete([white = whiteImage] {
            if (white)
                white->object->SetActive(false);
        });

    // Ended before the picture changes, because its steps write the flash amount of this same
    // image and would disturb the new hero's, which falls from 1 to 0 within a second.
    charImageTween.Kill(true);
    characterIllustImg->sprite = CharacterIconSystem::GetIllust(hero.uniqueId);
    SetFlashColor(characterIllustImg.Get(), VnColor::Ivory);
    SetFlashAmount(characterIllustImg.Get(), 1);
    charImageTween = Tween::Make(
        1, ClockKind::real, [] {},
        [image = characterIllustImg](float way) {
            if (image)
                SetFlashAmount(image.Get(), 1 - way);
        });
    charImageTween.SetEase(Ease::InCubic).Link(object, TweenLink::completeOnDisable);

    // Ranks 0 and 1 share the first effect, rank 4 takes index 3, and ranks beyond the list take
    // the last.
    ShowEffect(std::clamp(int(rank) - 1, 0, int(charEffects.size()) - 1));
    Pop(textSubRankForCharacter->object, 1.33f, Ease::InCubic, .7f);
    Pop(textCharacterName->object, 1.33f, Ease::InCubic, .8f);
}

void SummonedCharacters::ShowNewMark(bool isNew) {
    // Finds the delayed fade through the target set below. After a quick Next it would otherwise
    // still be waiting, and would show the mark in the new hero's time.
    Tweens::Kill(newGroup, true);
    newGroup->object->SetActive(isNew);
    if (!isNew)
        return;
    newGroup->alpha = 0;
    // A fade of no length: the mark appears in one step after 0.6 seconds, just as its two parts
    // begin to pop.
    DOFade(newGroup.Get(), 1, 0, ClockKind::real).SetDelay(.6f).SetTarget(newGroup);
    for (SceneObject* part : {newIcon, newText})
        Pop(part, 1.5f, Ease::OutBounce, .6f);
}

void SummonedCharacters::ShowWhite() {
    // Ended before the image is switched on, since the fade's OnComplete switches it off and must
    // not come afterwards.
    whiteImageTween.Kill(true);
    whiteImage->color = VnColor::White;
    whiteImage->object->SetActive(true);
}

// A rare hero's card drops onto the stage, the others grow into it.
void SummonedCharacters::BringIn(bool rare) {
    figureTween.Kill(true);
    // Scale runs from 1.3 or 0.88 to 1, and the card is fully visible at half way: a rare one is
    // then at 1.15. OutBack overshoots, so the others grow slightly past full size before they
    // settle.
    figureTween = Tween::Make(
        .22f, ClockKind::real, [] {},
        [card = figure, from = rare ? 1.3f : .88f](float way) {
            float scale = from + (1 - from) * way;
            card->object->SetLocalScale({scale, scale, 1});
            card->alpha = Clamp01(way * 2);
        });
    figureTween.SetEase(rare ? Ease::InCubic : Ease::OutBack)
        .Link(object, TweenLink::completeOnDisable);
}

// Also the same effect begins anew.
void SummonedCharacters::ShowEffect(int index) {
    for (SceneObject* effect : charEffects)
        effect->SetActive(false);
    // Skip passes -1, which leaves every effect off.
    if (index >= 0)
        charEffects[size_t(index)]->SetActive(true);
}

void SummonedCharacters::SetButtonsInteractable(bool value) {
    skipButton->interactable = nextButton->interactable = value;
    // They lie over the flash, which is all there is to see before the first hero.
    for (SceneObject* control :
         {skipButton->object, nextButton->object, countText->object->Parent()})
        control->SetActive(value);
}

void SummonedCharacters::Skip() {
    ShowEffect(-1);
    whiteImageTween.Kill(true);
    charImageTween.Kill(true);
    // Disabling the object also completes the card's tween through its link, which is why
    // figureTween is not ended by hand above.
    object->SetActive(false);
    SetButtonsInteractable(false);
    UiSound::Play(&AudioClips::closeSound);
    Layout::Rebuild(*popupSummonResult->itemParent->rect);
    // Present left the list unshown for the sake of the reveal, so each way out of it has to come
    // through here.
    summonPanel->ShowSummonListAni();
}
