#pragma once

#include "ui/framework/widgets/NoticeChild.h"
#include "ui/shop/PopupTreasureBox.h"

// The treasure boxes that the player owns; it opens those of one kind, or all.
class TreasureBoxPanel : public Component {
    COMPONENT(TreasureBoxPanel, Component, noticeChild, buttonUse, buttonUseAll, textName, textDesc,
              imageLargeIcon, popupTreasureBox, objectEmpty, objectHint, itemParent)
    REQUIRED(noticeChild, buttonUse, buttonUseAll, textName, textDesc, imageLargeIcon, objectEmpty,
             objectHint, itemParent)

    Ref<NoticeChild> noticeChild;
    Ref<Button> buttonUse, buttonUseAll;
    Ref<Label> textName, textDesc;
    Ref<Image> imageLargeIcon;
    Ref<PopupTreasureBox> popupTreasureBox;
    Ref<SceneObject> objectEmpty, itemParent;
    Ref<SceneObject> objectHint;  // asks to choose a box

    void OnCreated() override;

private:
    void RefreshItems();
    void RefreshDesc();
    void Select(Item* slot);
    void OnClickUse();
    void OnClickUseAll();
    void OpenAll();
    void SetButtonsInteractable(bool value);

    std::vector<EquipmentCsvData*> csvDataList;
    std::vector<Ref<Item>> items;  // one for each kind of box
    Ref<Item> currentItem;
};
