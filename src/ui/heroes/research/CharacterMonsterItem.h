#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

class CharacterCsvData;
class CharacterUpgradeCsvData;
class EquipmentCsvData;
class Item;

// The research of one monster, paid with the material that it drops. Monster, material and research
// share one id.
class CharacterMonsterItem : public Component {
    COMPONENT(CharacterMonsterItem, Component, textTitle, textLevel, material, textBaseDesc,
              textCurrentDesc, imageFrame, imageBand, imageMonster, iconNotice, buttonUpgrade,
              textPrice, textResource, imagePriceIcon, imageResourceIcon, fxUpgrade)
    REQUIRED(textTitle, textBaseDesc, textCurrentDesc, imageFrame, imageMonster, iconNotice,
             buttonUpgrade, textPrice, textResource, imagePriceIcon, imageResourceIcon)

    Ref<Label> textTitle, textLevel, textBaseDesc, textCurrentDesc, textPrice, textResource;
    Ref<Item> material;
    Ref<Image> imageFrame, imagePriceIcon;
    Ref<Image> imageBand;                        // in the colour of the monster's element
    Ref<Image> imageMonster, imageResourceIcon;  // the parent of each is a button
    Ref<Button> buttonUpgrade;
    Ref<SceneObject> iconNotice, fxUpgrade;

    Event<CharacterMonsterItem&> eventUpgrade;
    const CharacterCsvData* monsterData = nullptr;
    const EquipmentCsvData* materialData = nullptr;
    const CharacterUpgradeCsvData* upgradeData = nullptr;

    static int GetPrice(int level);  // of the level after it
    static bool IsMaxUpgrade(int level);
    struct Purchase {
        int levels = 0, price = 0;
    };
    // As many levels as so much material pays for, up to `most` and the highest level.
    static Purchase Affordable(int level, int material, int most);

    void SetMaterialData(const EquipmentCsvData& row);
    int Level() const;
    // Both only ask for a redraw, which comes at the end of the next frame in which the entry
    // shows.
    void RefreshInfo() { reserveRefreshInfo = true; }
    void RefreshMaterial() { reserveRefreshMaterial = true; }
    bool RefreshNotice();

    void OnClickUpgrade();
    // A tap buys one level, "research all" as many as the material pays for.
    void Upgrade(bool isRealTouched);
    void ShowUpgradeEffectAni(bool isRealTouched);
    void OnClickMonsterIcon();  // to the stages where it lives
    void OnClickResourceIcon();

    void OnCreated() override;
    void OnLateFrame() override;

    // --- no caller in the game yet
    void ShowUpgradeEffectAniJournal() { ShowUpgradeEffectAni(true); }  // paid with a journal

private:
    int MaterialCount() const;
    bool IsChapterMissing() const;
    void _RefreshInfo();

    bool reserveRefreshInfo = false, reserveRefreshMaterial = false;
};
