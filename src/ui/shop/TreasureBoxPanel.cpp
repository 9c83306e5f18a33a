/*
 * Shows a slot for each kind of treasure box that the player owns and opens boxes of the chosen
 * kind, or of all kinds up to a common limit. RefreshItems fits the slots to the player's stock
 * and ends in Select, which ends in RefreshDesc, so a change of stock also renews the choice and
 * the description. Opening itself is left to popupTreasureBox; the panel only works out how many
 * boxes to hand it.
 */
#include "ui/shop/TreasureBoxPanel.h"

#include "core/present/VnWidgetExtension.h"
#include "data/tables/TreasureBoxCsvData.h"
#include "player/User.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/ListEntries.h"
#include "ui/framework/ServerRequest.h"
#include "ui/framework/UiSound.h"
#include "ui/heroes/HeroWidgets.h"
#include "ui/shop/BoxDraw.h"
#include "ui/shop/ShopWidgets.h"

REGISTER_COMPONENT(TreasureBoxPanel)

using ShopWidgets::SetShown;

namespace {

int Owned(const EquipmentCsvData& row) {
    return User::instance->GetNonEquipableEquipmentCount(row.uniqueId);
}

// The smaller of the stock and the kind's own limit: 50 owned with a limit of 30 gives 30.
int Openable(const EquipmentCsvData& row) {
    return std::min(Owned(row), BoxDraw::MostBoxes(*TreasureBoxCsvData::list.at(row.tempIdx)));
}

}  // namespace

void TreasureBoxPanel::OnCreated() {
    buttonUse->eventClick.Add(this, &TreasureBoxPanel::OnClickUse);
    buttonUseAll->eventClick.Add(this, &TreasureBoxPanel::OnClickUseAll);
    csvDataList = EquipmentCsvData::typeListDict.at(EquipmentCsvData::Type::treasureBox);
    // Slot i stands for csvDataList[i] from here on; RefreshItems relies on the two lists having
    // the same order.
    items = ListEntries::For<Item>(*itemParent, csvDataList.size());
    for (const Ref<Item>& slot : items)
        slot->button->eventClick.Add(this, [this, slot] {
            Select(slot);
            HeroWidgets::Pop(imageLargeIcon->object);
            UiSound::Play(&AudioClips::costumeSelectSound);
        });
    User::instance->eventChangeEquipment.Add(this, [this](EquipmentInfo& changed) {
        // The event also comes for other equipment, and possibly without a table row; neither
        // touches the slots.
        if (changed.csvData && changed.csvData->type == EquipmentCsvData::Type::treasureBox)
            RefreshItems();
    });
    RefreshItems();
}

void TreasureBoxPanel::RefreshItems() {
    bool any = false;
    for (size_t i = 0; i < items.size(); ++i) {
        int owned = Owned(*csvDataList[i]);
        // A slot whose stock has run out keeps its old row and is merely hidden.
        if (owned > 0)
            items[i]->SetEquipmentCsvData(csvDataList[i], owned);
        SetShown(items[i], owned > 0);
        any |= owned > 0;
    }
    noticeChild->SetNotice(any);
    itemParent->SetActive(any);
    objectEmpty->SetActive(!any);
    // Has to come last: it asks whether the chosen slot is still shown, and RefreshDesc reads
    // objectEmpty. A choice whose boxes are used up is dropped.
    Select(currentItem && currentItem->object->ActiveSelf() ? currentItem.Get() : nullptr);
}

// Null clears the choice and takes the mark from every slot.
void TreasureBoxPanel::Select(Item* slot) {
    currentItem = slot;
    for (Item* other : items)
        other->imageSelected->SetActive(other == slot);
    RefreshDesc();
}

void TreasureBoxPanel::RefreshDesc() {
    bool chosen = bool(currentItem);
    // The hint shows only when there are boxes to choose from; otherwise objectEmpty has the
    // place.
    objectHint->SetActive(!chosen && !objectEmpty->ActiveSelf());
    SetShown(textName, chosen);
    SetShown(textDesc, chosen);
    SetShown(imageLargeIcon, chosen);
    VnWidgetExtension::SetInteractableExt(buttonUse, chosen);
    if (!chosen)
        return;
    const EquipmentCsvData& row = *currentItem->equipmentCsvData;
    textName->text = row.name;
    textDesc->text = TreasureBoxCsvData::list.at(row.tempIdx)->desc;
    imageLargeIcon->sprite = currentItem->imageIcon->sprite;
}

void TreasureBoxPanel::OnClickUse() {
    if (!currentItem)
        return;
    const EquipmentCsvData& row = *currentItem->equipmentCsvData;
    if (Owned(row) > 0)
        popupTreasureBox->SetItemAndPrice(row, Openable(row), currentItem->imageIcon->sprite);
}

void TreasureBoxPanel::OnClickUseAll() {
    // RefreshItems sets the notice exactly when some box is owned, so it serves here as that test.
    if (!noticeChild->IsNotice())
        return AlertUI::Show("보유중인 상자가 없습니다.");
    ServerRequest{.action = "/checkUpdate",
                  .allow = [this](bool value) { SetButtonsInteractable(value); },
                  .show = [this](const Json&) { OpenAll(); },
                  .refused = ServerRequest::SayNothing,
                  .failed = ServerRequest::Logs("상자 모두 열기 실패.")}
        .Send(this);
}

void TreasureBoxPanel::OpenAll() {
    // Start and End enclose the single kinds, and End gets the total.
    popupTreasureBox->GetBoxRewardStart();
    int opened = 0;
    for (const EquipmentCsvData* row : csvDataList)
        if (int boxes = std::min(BoxDraw::mostAtOnce - opened, Openable(*row)); boxes > 0) {
            popupTreasureBox->GetBoxReward(*row, boxes);
            opened += boxes;
        }
    popupTreasureBox->GetBoxRewardEnd(opened);
}

void TreasureBoxPanel::SetButtonsInteractable(bool value) {
    // Without a choice this button stays off even when the others are released.
    VnWidgetExtension::SetInteractableExt(buttonUse, value && currentItem);
    buttonUseAll->interactable = value;
    for (Item* slot : items)
        slot->button->interactable = value;
}
