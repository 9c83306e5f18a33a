#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "ui/framework/BaseFrame.h"
#include "ui/framework/widgets/ReturnKey.h"

class CharacterCsvData;

struct MonsterUpgradeResult {
    const CharacterCsvData* csvData = nullptr;
    int prevLevel = 0, currentLevel = 0;
};

// A row of the popup below: a monster and how far its research has come. It flashes when shown.
class CharacterMonsterUpgradeItem : public Component {
    COMPONENT(CharacterMonsterUpgradeItem, Component, textTitle, imageFrame, imageMonster)
    REQUIRED(textTitle, imageFrame, imageMonster)

    Ref<Label> textTitle;
    Ref<Image> imageFrame, imageMonster;

    void SetUpgradeResult(const MonsterUpgradeResult& result);
    void ShowUpgradeEffectAni();

    void OnEnabled() override { ShowUpgradeEffectAni(); }
};

// What researching all monsters at once has brought.
class PopupMonsterResult : public BaseFrame {
    COMPONENT(PopupMonsterResult, BaseFrame, monsterItemParent)
    REQUIRED(monsterItemParent)

    static inline Ref<PopupMonsterResult> instance;
    Ref<SceneObject> monsterItemParent;  // its first child is the pattern of the rows

    void SetResults(const std::vector<MonsterUpgradeResult>& results);  // and opens
    void OnClickConfirm() override { SetOff(); }

    void OnCreated() override { instance = this; }
    void OnFrame() override { returnKey.Watch(*buttonConfirm); }

private:
    ReturnKey returnKey;
};
