#pragma once

#include "engine/ui/Button.h"
#include "ui/heroes/research/MonsterItem.h"
#include "ui/items/sets/SetBonusPanel.h"

// A set of six monsters. Its level can be raised while the research of each lies above it.
class MonsterSetBonusItem : public SetBonusItem {
    COMPONENT(MonsterSetBonusItem, SetBonusItem, textTitle, textBaseDesc, textCurrentDesc,
              monsterItemParent, reward, buttonGet, fxCollectAll, fxComplete)
    REQUIRED(textTitle, textBaseDesc, textCurrentDesc, monsterItemParent, buttonGet, fxCollectAll,
             fxComplete)

    Ref<Label> textTitle, textBaseDesc, textCurrentDesc;
    Ref<SceneObject> monsterItemParent, reward, fxCollectAll, fxComplete;
    Ref<Button> buttonGet;

    void SetSetBonus(const SetBonusCsvData& row) override;
    void RefreshInfo() override;
    static bool IsMaxUpgrade(int level);
    void OnClickGet();
    void SetButtonInteractables(bool value);
    void SetButtonComplete(bool value) { buttonGet->object->SetActive(value); }
    void RefreshNotice(bool isCollectAll);
    void ShowGetEffectAni();

    void OnCreated() override;

private:
    bool RefreshCards();  // true when all lie above the set's level

    std::vector<Ref<MonsterItem>> monsterItems;
};
