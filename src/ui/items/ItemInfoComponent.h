#pragma once

#include "ui/items/Item.h"
#include "ui/items/StatComponent.h"

class EquipableComponent;
class LibraryEquipmentFrame;
class MakeEquipmentCsvData;
class MakingFrame;
class MaterialComponent;

// The pane beside a list that tells about its selected item. It follows the library or the making
// screen by itself where one is set.
class ItemInfoComponent : public Component {
    COMPONENT(ItemInfoComponent, Component, textName, item, groupStat, baseStat, textDesc,
              textSellPrice, textMakePrice, textSlot, makingFrame, libraryEquipmentFrame,
              buttonUpgrade, materialComponent, equipableComponent)
    REQUIRED(textName, groupStat, baseStat, textDesc)

    Ref<Label> textName, textDesc, textSellPrice, textMakePrice;
    Ref<Label> textSlot;  // where the piece is worn, and its rank
    Ref<Item> item;
    Ref<SceneObject> groupStat;
    Ref<StatComponent> baseStat;  // it and its siblings are the lines
    Ref<MakingFrame> makingFrame;
    Ref<LibraryEquipmentFrame> libraryEquipmentFrame;
    Ref<Button> buttonUpgrade;
    Ref<MaterialComponent> materialComponent;
    Ref<EquipableComponent> equipableComponent;
    EquipmentInfo* equipment = nullptr;

    void SetEquipment(EquipmentInfo& equipmentInfo);  // and shows the pane's parent
    void OnSelectLibraryEquipment(const EquipmentCsvData& csvData);
    void OnUnselect();
    static std::string GetMakeEquipmentDesc(const MakeEquipmentCsvData& data);

    void OnCreated() override;

private:
    void ShowStats(const EquipmentInfo& piece);
};
