#pragma once

#include "ui/framework/BaseFrame.h"
#include "ui/framework/effects/FxUiEnchant.h"
#include "ui/framework/widgets/KeySwap.h"
#include "ui/items/Item.h"

class ResourceTooltip;

// Enchants, breaks through and reforges one piece. Only the layout keeps a piece at its level limit
// from being enchanted: that button lies in `objectLevelUp`, the breakthrough's in
// `objectBreakthrough`.
class PopupUpgradeEquipment : public BaseFrame {
    COMPONENT(PopupUpgradeEquipment, BaseFrame, item, textName, textStat, textStatUpgrade,
              textPriceUpgrade, textLevel, textStatModify, textPriceModify,
              textPriceBreakthroughExtraction, textPriceBreakthroughEquipment, textMyExtraction,
              textMyEquipment, imageMyEquipment, tooltipMyEquipment, buttonUpgrade,
              noticeUpgradeEquipment, buttonModify, buttonBreakthroughExtraction,
              buttonBreakthroughEquipment, noticeBreakthrough, imageBreathroughEquipment,
              objectLevelUp, objectBreakthrough, imageGlow, fxScale)
    REQUIRED(item, textName, textStat, textStatUpgrade, textPriceUpgrade, textLevel, textStatModify,
             textPriceModify, textPriceBreakthroughExtraction, textPriceBreakthroughEquipment,
             textMyExtraction, textMyEquipment, imageMyEquipment, tooltipMyEquipment, buttonUpgrade,
             noticeUpgradeEquipment, buttonModify, buttonBreakthroughExtraction, noticeBreakthrough,
             imageBreathroughEquipment, objectLevelUp, objectBreakthrough, imageGlow)

    Ref<Item> item;
    Ref<Label> textName, textStat, textStatUpgrade, textPriceUpgrade, textLevel, textStatModify,
        textPriceModify, textPriceBreakthroughExtraction, textPriceBreakthroughEquipment,
        textMyExtraction, textMyEquipment;
    Ref<Image> imageMyEquipment, imageBreathroughEquipment;
    Ref<Image> imageGlow;  // behind the piece, in the colour of its rank
    Ref<ResourceTooltip> tooltipMyEquipment;
    Ref<Button> buttonUpgrade, buttonModify, buttonBreakthroughExtraction,
        buttonBreakthroughEquipment;
    Ref<SceneObject> noticeUpgradeEquipment, noticeBreakthrough, objectLevelUp, objectBreakthrough;
    float fxScale = 1.5f;
    EquipmentInfo* equipmentInfo = nullptr;

    void SetEquipment(EquipmentInfo& piece);  // and opens
    bool IsBreakthroughStep() const;
    void SetButtonInteractables(bool value);

    void OnClickUpgrade();
    void OnClickBreakthroughExtraction();
    // A spare copy is asked for, but buys no breakthrough: the game's layout hides this button.
    void OnClickBreakthroughEquipment();
    void OnClickModify();

    void OnCreated() override;

private:
    void ShowStats();
    void ShowPrices();
    void ShowMeans();  // what the player has for it, and may do with that
    void ShowGrown(FxUiEnchantType effect);

    KeySwap enchantToBreakthrough;
};
