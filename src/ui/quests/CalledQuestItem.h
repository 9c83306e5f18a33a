#pragma once

#include "ui/quests/QuestItem.h"

// A quest whose reward is a title. Owning it helps all heroes; one may be worn with the name.
class CalledQuestItem : public QuestItem {
    COMPONENT(CalledQuestItem, QuestItem, textCalledTitle, textStatDesc, textEquip, buttonEquip,
              spriteEquip, spriteUnequip, objectOwned, objectWorn, imageEmblem, imageRibbon)
    REQUIRED(textCalledTitle, textStatDesc, textEquip, buttonEquip, objectOwned, objectWorn,
             imageEmblem, imageRibbon)

    Ref<Label> textCalledTitle, textStatDesc, textEquip;
    Ref<Button> buttonEquip;
    const Sprite *spriteEquip = nullptr, *spriteUnequip = nullptr;  // while worn, while not
    Ref<SceneObject> objectOwned, objectWorn;
    Ref<Image> imageEmblem, imageRibbon;  // of its medal; the emblem is named like the quest

    void SetQuest(const QuestCsvData* row) override;
    void RefreshEquip();
    void OnClickEquip();

    void OnCreated() override;
    void OnEnabled() override { _reserveRefreshText = true; }  // its bar never moves

protected:
    void _RefreshText() override;

private:
    bool IsOwned() const { return currentLevel != 0; }
    bool IsWorn() const;
    void ShowMedal();
};
