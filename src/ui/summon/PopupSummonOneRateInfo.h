#pragma once

#include <optional>

#include "data/enums/SummonType.h"
#include "data/tables/SummonRateCsvData.h"
#include "player/PickUpInfo.h"
#include "ui/framework/BaseFrame.h"
#include "ui/items/Item.h"

// A hero or a piece, and its chance.
class SummonOneRateItem : public Component {
    COMPONENT(SummonOneRateItem, Component, item, textName, textRate)
    REQUIRED(item, textName, textRate)

    Ref<Item> item;
    Ref<Label> textName, textRate;

    void SetCharacter(const CharacterCsvData& hero, float rate);
    void SetEquipment(const EquipmentCsvData& piece, float rate);
};

// The chance of every single hero or piece, at a summon level of the player's choice.
class PopupSummonOneRateInfo : public BaseFrame {
    COMPONENT(PopupSummonOneRateInfo, BaseFrame, type, itemParent, textLevelTitle, textLevelButton,
              buttonPrev, buttonNext, textHeroNote)
    REQUIRED(itemParent, textLevelTitle, textLevelButton, buttonPrev, buttonNext, textHeroNote)

    SummonRateCsvData::Type type = SummonRateCsvData::Type::equipment;
    Ref<SceneObject> itemParent;  // its first child is the pattern
    Ref<Label> textLevelTitle, textLevelButton;
    Ref<Label> textHeroNote;  // what the list leaves out: the ceiling, and the rank F
    Ref<Button> buttonPrev, buttonNext;

    // Opens it at the player's level of these summons, or at the one last chosen if that still is
    // the same.
    void SetPickupInfo(const PickUpInfo* banner, SummonType newSummon);
    void RefreshInfo();

    void OnCreated() override;

private:
    void StepLevel(int step);

    std::optional<PickUpInfo> pickUpInfo;
    SummonType summon = SummonType::character;
    int currentLevel = 1, ownLevel = 0;
};
