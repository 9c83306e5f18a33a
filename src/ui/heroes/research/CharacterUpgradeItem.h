#pragma once

#include <utility>

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

class CharacterUpgradeCsvData;

// One line of research that raises a stat of all heroes, for gold.
class CharacterUpgradeItem : public Component {
    COMPONENT(CharacterUpgradeItem, Component, textTitle, textDesc, textLevel, textPrice,
              textPriceTitle, iconNotice, itemFrame, icon, fxUpgrade, buttonUpgrade, textBatch,
              textTotal)
    REQUIRED(textTitle, textDesc, textLevel, textPrice, textPriceTitle, itemFrame, icon, fxUpgrade,
             buttonUpgrade)

    Ref<Label> textTitle, textDesc, textLevel, textPriceTitle;
    Ref<Label> textPrice;  // of the next level alone
    // Optional: what all levels of a press cost. Where that is more than one, the parent of
    // `textBatch` tells their number beside the price of the next level.
    Ref<Label> textTotal, textBatch;
    Ref<SceneObject> iconNotice, fxUpgrade;
    Ref<Image> itemFrame, icon;
    Ref<Button> buttonUpgrade;
    int upgradeLevel = 1;  // levels that a press buys, as far as the caps allow
    Event<CharacterUpgradeItem&> eventUpgrade;
    const CharacterUpgradeCsvData* csvData = nullptr;

    void SetCharacterUpgrade(const CharacterUpgradeCsvData& row);
    void SetUpgradeLevel(int step);
    void RefreshInfo() { _reserveRefreshInfo = true; }
    void RefreshNotice();

    // How many levels a press buys, and their prices together.
    std::pair<int, int64_t> GetUpgradePrice() const;
    int Level() const;
    bool IsMaxUpgrade(int level) const;
    bool IsNotice() const;

    void OnClickUpgrade();

    void OnCreated() override;
    void OnLateFrame() override;

private:
    void _RefreshInfo();
    void CountQuests(int count) const;
    void OnChangeUpgrade(const std::string& uniqueId, int level);

    bool _reserveRefreshInfo = false;
};
