#pragma once

#include <array>

#include "ui/items/Item.h"
#include "ui/items/sets/SetBonusPanel.h"

// A set of six pieces with its bonus, which can be claimed when the player holds them all.
class EquipmentSetBonusItem : public SetBonusItem {
    COMPONENT(EquipmentSetBonusItem, SetBonusItem, textTitle, textDesc, equipments, reward,
              buttonGet, objectComplete, fxCollectAll, fxComplete, imageShine)
    REQUIRED(textTitle, textDesc, equipments, reward, buttonGet, objectComplete, fxCollectAll,
             fxComplete)

    Ref<Label> textTitle, textDesc;
    std::vector<Ref<Item>> equipments;  // each shows its lock while the piece is missing
    Ref<Item> reward;
    Ref<Image> imageShine;  // over the reward; a band crosses it while the set can be claimed
    Ref<Button> buttonGet;
    Ref<SceneObject> objectComplete, fxCollectAll, fxComplete;

    void SetSetBonus(const SetBonusCsvData& row) override;
    void RefreshInfo() override;
    bool IsCollectAll() const;
    bool IsComplete() const;
    void OnClickGet();
    void SetButtonInteractables(bool value);
    void ShowClickGetEffectAni(bool success);
    void ShowGetEffectAni();

    void OnCreated() override;
    void OnEnabled() override { ShowShine(); }

private:
    std::array<const EquipmentCsvData*, 6> Pieces() const;
    void ShowShine();

    bool _clikckedGet = false;
};
