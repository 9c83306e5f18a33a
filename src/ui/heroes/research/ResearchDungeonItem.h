#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

class CharacterUpgradeCsvData;
class EquipmentCsvData;
class SlicedProgressBar;

// A research that is paid with a dungeon's material and then takes time. The server starts it; the
// player's state ends it when its time is over, or this entry does for more of the material.
class ResearchDungeonItem : public Component {
    COMPONENT(ResearchDungeonItem, Component, upgradeLevel, textTitle, textDesc, textBaseDesc,
              textLevel, textPrice, textPriceTitle, iconNotice, itemFrame, icon, imageIconPrice,
              imageIconCompleteNowPrice, fxUpgrade, buttonStart, buttonCompleteNow,
              textCompleteNowPrice, textRemainTime, textRemainTimeTitle,
              gaugeResearchDungeonRemainTime, textResource, imageIconResource, objectRunning)
    REQUIRED(textTitle, textDesc, textBaseDesc, textLevel, textPrice, textPriceTitle, iconNotice,
             itemFrame, icon, imageIconPrice, imageIconCompleteNowPrice, buttonStart,
             buttonCompleteNow, textCompleteNowPrice, textRemainTime, textRemainTimeTitle,
             gaugeResearchDungeonRemainTime, textResource, imageIconResource, objectRunning)

    int upgradeLevel = 1;  // how many levels the price is for
    Ref<Label> textTitle, textDesc, textBaseDesc, textLevel, textPrice, textPriceTitle,
        textCompleteNowPrice, textRemainTime, textRemainTimeTitle, textResource;
    Ref<SceneObject> iconNotice, itemFrame, fxUpgrade;
    Ref<SceneObject> objectRunning;  // shows while the research runs
    Ref<Image> icon, imageIconPrice, imageIconCompleteNowPrice, imageIconResource;
    Ref<Button> buttonStart, buttonCompleteNow;
    Ref<SlicedProgressBar> gaugeResearchDungeonRemainTime;

    Event<ResearchDungeonItem&> eventUpgrade;
    const CharacterUpgradeCsvData* csvData = nullptr;
    const EquipmentCsvData* materialData = nullptr;

    void SetResearchDungeon(const CharacterUpgradeCsvData& row);
    std::pair<int, int64_t> GetUpgradePrice() const;  // levels and their price
    bool IsMaxUpgrade(int level) const;
    bool IsRunning() const;
    bool IsNotice() const;
    void RefreshNotice();
    // Both only ask for a redraw, which comes at the end of the next frame in which the entry
    // shows.
    void RefreshInfo() { _reserveRefreshInfo = true; }
    void RefreshMaterial() { _reserveRefreshMaterial = true; }
    void RefreshTimeInfo();
    void SetButtonsInteractable(bool value);
    void OnClickStart();
    void OnClickCompleteNow();
    void ShowUpgradeEffectAni();

    void OnCreated() override;
    void OnLateFrame() override;

private:
    int Level() const;
    int MaterialCount() const;
    void _RefreshInfo();
    void OnChangeUpgrade(const std::string& uniqueId, int level);
    void CompleteNow(double unit, int cost);

    bool _reserveRefreshInfo = false, _reserveRefreshMaterial = false;
};
