#pragma once

#include "engine/loop/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

class CharacterCsvData;
class PopupSummonResult;
class SummonPanel;

// Shows the heroes of a summon one by one, over its result.
class SummonedCharacters : public Component {
    COMPONENT(SummonedCharacters, Component, skipButton, nextButton, textSubRankForCharacter,
              textSubRankForCharacterSync, textCharacterName, characterIllustImg, charEffects,
              backgroundImage, whiteImage, newGroup, newIcon, newText, countText, whiteGroup,
              figure)
    REQUIRED(skipButton, nextButton, textSubRankForCharacter, textCharacterName, characterIllustImg,
             charEffects, backgroundImage, whiteImage, newGroup, newIcon, newText, countText,
             whiteGroup, figure)

    Ref<Button> skipButton, nextButton;
    Ref<Label> textSubRankForCharacter, textSubRankForCharacterSync, textCharacterName, countText;
    Ref<Image> characterIllustImg, whiteImage;
    Ref<Image> backgroundImage;                 // a tap on it goes on too, if it is a button
    std::vector<Ref<SceneObject>> charEffects;  // from rank 1 upwards
    Ref<CanvasGroup> newGroup;
    Ref<CanvasGroup> whiteGroup;  // dims the flash, which only rare heroes have strong
    Ref<CanvasGroup> figure;      // the hero's card, rank and name
    Ref<SceneObject> newIcon, newText;

    // A moment of light alone, then the first hero comes.
    void Begin(PopupSummonResult& popup, SummonPanel& panel);
    void ShowSummonedCharsAni();
    void Next();
    void Skip();

    void OnCreated() override;

private:
    void ShowCurrent();
    void ShowHero(const CharacterCsvData& hero);
    void ShowNewMark(bool isNew);
    void ShowWhite();
    void BringIn(bool rare);
    void ShowEffect(int index);
    void SetButtonsInteractable(bool value);

    Ref<PopupSummonResult> popupSummonResult;
    Ref<SummonPanel> summonPanel;
    size_t curIdx = 0;
    Tween charImageTween, whiteImageTween, figureTween;
};
