/*
 * Fills the entries with the sets of equipment and keeps them current. After creation it listens
 * to User: a change of equipment or of a set bonus refreshes the entry it names, then the notice,
 * which is gathered from the entries' icons and so has to come last.
 */
#include "ui/items/sets/EquipmentSetBonusPanel.h"

#include "player/User.h"

REGISTER_COMPONENT(EquipmentSetBonusPanel)

void EquipmentSetBonusPanel::OnCreated() {
    setBonusItems.Fill(*setBonusParent);
    User::instance->EventChangeEquipments.Add(this, &EquipmentSetBonusPanel::OnChangeEquipment);
    User::instance->EventChangeMySetBonuses.Add(this, &EquipmentSetBonusPanel::OnChangeSetBonus);
    RefreshNotice();
}

void EquipmentSetBonusPanel::OnChangeEquipment(EquipmentCsvData::Type, int idx) {
    // As size_t a negative idx becomes huge, so one comparison rejects both ends.
    if (size_t(idx) < setBonusItems.entries.size())
        setBonusItems.entries[size_t(idx)]->RefreshInfo();
    RefreshNotice();
}

void EquipmentSetBonusPanel::OnChangeSetBonus(const std::string& uniqueId,
                                              const std::string& idxId) {
    setBonusItems.Refresh(uniqueId, idxId);
    RefreshNotice();
}
