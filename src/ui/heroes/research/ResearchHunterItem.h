#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

class CharacterUpgradeCsvData;
class SlicedProgressBar;

// A research that costs nothing, but needs ever more heroes of a certain level or number of stars.
class ResearchHunterItem : public Component {
    COMPONENT(ResearchHunterItem, Component, textTitle, textDesc, textBaseDesc, textLevel,
              iconNotice, itemFrame, icon, fxUpgrade, buttonResearch, textConditionCount,
              textContidionTitle, imageGauge, baseHunterResearchCount, imagePennant, textPennant,
              objectStar, objectReady, objectDone)
    REQUIRED(textTitle, textDesc, textBaseDesc, textLevel, iconNotice, itemFrame, icon,
             buttonResearch, textConditionCount, textContidionTitle, imageGauge, imagePennant,
             textPennant, objectStar, objectReady, objectDone)

    Ref<Label> textTitle, textDesc, textBaseDesc, textLevel, textConditionCount, textContidionTitle;
    Ref<SceneObject> iconNotice, itemFrame, fxUpgrade;
    Ref<Image> icon;
    Ref<Button> buttonResearch;
    Ref<SlicedProgressBar> imageGauge;
    int baseHunterResearchCount = 5;  // so many more heroes for each level
    // A pennant bears the level that heroes must have, or the stars on a star.
    Ref<Image> imagePennant;
    Ref<Label> textPennant;
    Ref<SceneObject> objectStar;
    Ref<SceneObject> objectReady, objectDone;  // while it can be raised; at its highest level

    Event<ResearchHunterItem&> eventUpgrade;
    const CharacterUpgradeCsvData* csvData = nullptr;

    void SetResearchHunter(const CharacterUpgradeCsvData& row);
    int GetConditionCount() const;
    bool IsMaxUpgrade(int level) const;
    bool IsComplete() const { return IsMaxUpgrade(Level()); }
    bool IsNotice() const;
    void RefreshNotice();
    void RefreshInfo() { _reserveRefreshInfo = true; }  // at the end of the next frame it shows
    void OnClickResearch();
    void ShowUpgradeEffectAni();

    void OnCreated() override;
    void OnLateFrame() override;

private:
    int Level() const;
    int NeededCount() const { return baseHunterResearchCount * (Level() + 1); }
    void _RefreshInfo();

    bool _reserveRefreshInfo = false;
};
