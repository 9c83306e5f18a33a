#pragma once

#include <string>
#include <vector>

#include "data/tables/GuideCsvData.h"
#include "engine/ui/RectTransform.h"

class Item;
struct Sprite;

// One step of a lesson, with the names of its row turned into things on the screen.
struct GuideItem {
    // A text box with a square or a round highlight, or a speech bubble.
    enum class TextType { CenterTop, FreeTransform, CharacterSpeechShort, CharacterSpeechLong };
    static TextType TextTypeOf(std::string_view type);

    int idx = 0;
    GuideCsvData csvData;  // a copy: the tables are read again when the language changes
    TextType textType = TextType::CenterTop;
    Ref<RectTransform> maskTarget, maskTarget2;  // what the dark leaves free
    Ref<RectTransform> buttonTarget, inputField;
    GuideCsvData::Padding maskPading{}, maskPading2{}, buttonPading{};
    Ref<SceneObject> checkOpenedObject;  // once it is to be seen, the step is done
    // Done as well when the button looks like this, or while the timer of this name runs.
    const Sprite* checkButtonImageSprite = nullptr;
    std::string checkBuff;
    const Sprite *spriteMonster = nullptr, *spriteMaterial = nullptr;  // shown in the text box

    bool IsSpeech() const { return textType >= TextType::CharacterSpeechShort; }
    bool IsDone() const;
    // The entry of a list that the row's `buttonId` means; null without one.
    SceneObject* GetTargetButtonById() const;
    SceneObject* GetCheckOpenedObject() const;
    // From now on the step points at that entry.
    void AimAtButtonById();

    // The pieces in the cells of the hero screen that `icon`, a child of one cell, lies among.
    static std::vector<Item*> EquippedItems(const SceneObject& icon);
};

// A lesson.
struct GuideComponent {
    std::string uniqueId;
    int guideQuestIdx = 0;
    std::vector<GuideItem> guideItems;
};
