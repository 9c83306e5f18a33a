#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "player/AttributeContainer.h"
#include "ui/framework/widgets/KeySwap.h"

class Item;
enum class FxUiEnchantType;

// Lies beside the portrait of a fighting hero that was tapped, and lets it grow without leaving the
// battle: levels, stars, and the three pieces it wears.
class SimpleUpgradePanel : public Component {
    COMPONENT(SimpleUpgradePanel, Component, imageFrame, buttonUpgradeStar, buttonLevelUp,
              buttonLevelUp2, noticeLevelUp, noticeLevelUp2, buttonUpgradeEquipment,
              noticeUpgradeEquipment, buttonModifyEquipment, buttonBreakthroughEquipment,
              noticeBreakthroughEquipment, equippedItems, imageUpgradeStarPriceIcon,
              textUpgradeStarPrice, textLevelUpPrice, textLevelUpPrice2, textPriceUpgrade,
              textPriceModify, textPriceBreakthroughExtraction, fxScale, tail)
    REQUIRED(imageFrame, buttonUpgradeStar, buttonLevelUp, buttonLevelUp2, buttonUpgradeEquipment,
             buttonModifyEquipment, buttonBreakthroughEquipment, equippedItems, tail)

    Ref<AttributeContainer> attributeContainer;  // none while it is closed
    Ref<Item> selectedItem;
    Ref<Image> imageFrame, imageUpgradeStarPriceIcon;
    // The star takes the place of the level button that is hidden.
    Ref<Button> buttonUpgradeStar, buttonLevelUp, buttonLevelUp2;
    Ref<Button> buttonUpgradeEquipment, buttonModifyEquipment, buttonBreakthroughEquipment;
    Ref<SceneObject> noticeLevelUp, noticeLevelUp2, noticeUpgradeEquipment,
        noticeBreakthroughEquipment;
    std::vector<Ref<Item>> equippedItems;  // by slot
    Ref<Label> textUpgradeStarPrice, textLevelUpPrice, textLevelUpPrice2, textPriceUpgrade,
        textPriceModify, textPriceBreakthroughExtraction;
    Ref<SceneObject> tail;  // points at the portrait
    float fxScale = 1.5f;
    int selectedSlot = 0;  // stays from hero to hero

    void SetAttributeContainer(AttributeContainer* attr);  // null closes it
    void RefreshInfo();
    void RefreshItemButtons();
    bool IsBreakthroughStep() const;
    void SetButtonInteractables(bool value);

    void OnSelectItem(Item& item);
    void OnClickLevelUp();
    void OnClickUpgradeStar();
    void OnClickUpgradeEquipment();
    void OnClickBreakthroughEquipment();
    void OnClickModifyEquipment();

    void OnCreated() override;
    void OnEnabled() override { RefreshInfo(); }
    void OnLateFrame() override;

private:
    std::array<Button*, 6> Buttons() const;
    EquipmentInfo* SelectedPiece() const;
    void ShowHeroButtons(const CharacterInfo& hero);
    void ShowSlots();
    void ShowGrown(void (*heroEffect)(Image*));
    void ShowPieceGrown(void (*heroEffect)(Image*), FxUiEnchantType effect);
    void RefreshIf(bool concerned);

    KeySwap levelToStar, enchantToBreakthrough;
};
