#pragma once

#include <array>

#include "ui/items/Item.h"

class SetBonusCsvData;

// A set of six pieces with its bonus, which can be claimed when the player holds them all.
class EquipmentSetBonusItem : public Component {
    COMPONENT(EquipmentSetBonusItem, Component, textTitle, textDesc, equipments, reward, buttonGet,
              objectComplete, iconNotice, fxCollectAll, fxComplete, imageShine)
    REQUIRED(textTitle, textDesc, equipments, reward, buttonGet, objectComplete, iconNotice,
             fxCollectAll, fxComplete)

    Ref<Label> textTitle, textDesc;
    std::vector<Ref<Item>> equipments;  // each shows its lock while the piece is missing
    Ref<Item> reward;
    Ref<Image> imageShine;  // over the reward; a band crosses it while the set can be claimed
    Ref<Button> buttonGet;
    Ref<SceneObject> objectComplete, iconNotice, fxCollectAll, fxComplete;
    const SetBonusCsvData* csvData = nullptr;

    void SetSetBonus(const SetBonusCsvData& row);
    void RefreshInfo();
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
