#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

class AbilityRoll;
class AttributeContainer;
class CanvasGroup;

// The ability lines of the chosen hero. Lines can be locked; the others are drawn anew for coins,
// once the server has agreed, and now and then one more comes along.
class CharacterAbilityPanel : public Component {
    COMPONENT(CharacterAbilityPanel, Component, textStats, textMaxStats, lockButtons, iconPatterns,
              spriteLocked, spriteUnlocked, textRank, textRankUpRate, textPrice, openInfo, decoImgs,
              decoImgMain, fxTry, buttonModify, buttonModifyDia, gems)
    REQUIRED(textStats, textMaxStats, lockButtons, spriteLocked, spriteUnlocked, textRank,
             textRankUpRate, textPrice, openInfo, decoImgMain, fxTry, buttonModify)

    // One of each for every position.
    std::vector<Ref<Label>> textStats, textMaxStats;
    std::vector<Ref<Button>> lockButtons;
    std::vector<Ref<Image>> iconPatterns;
    std::vector<Ref<SceneObject>> gems;  // on the dial, lit by the lines
    const Sprite* spriteLocked = nullptr;
    const Sprite* spriteUnlocked = nullptr;
    Ref<Label> textRank, textRankUpRate, textPrice;
    Ref<SceneObject> openInfo;  // while the hero has no line
    std::vector<Ref<SceneObject>> decoImgs;
    Ref<SceneObject> decoImgMain, fxTry;
    Ref<Button> buttonModify;
    Ref<Button> buttonModifyDia;  // optional; does the same
    Ref<AttributeContainer> currentAttr;

    void SetCurrentAttr(AttributeContainer* attr);
    void RefreshInfo();
    void RefreshPrice();
    int GetAbilityPrice() const;
    void SetButtonInteractables(bool value);
    void ShowModifyEffectAni();

    void OnClickLock(int idx);
    void OnClickModify();

    void OnCreated() override;
    void OnEnabled() override { RefreshInfo(); }

private:
    void ShowLines();
    void ShowLock(size_t position);
    void OnAgreed(AttributeContainer& hero);
    // Pays and draws; false when the coins are gone by now.
    static bool Apply(const AbilityRoll& roll, AttributeContainer& hero);
};
