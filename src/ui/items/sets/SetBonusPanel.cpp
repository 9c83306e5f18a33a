/*
 * Spreads the sets of one family over the entries of a layout and sums up their notices in one
 * dot. The base panel fills, listens and refreshes, while a subclass names the family; the one for
 * equipment also follows changes of pieces. Entry and set share their index.
 */
#include "ui/items/sets/SetBonusPanel.h"

#include <algorithm>

#include "data/tables/SetBonusCsvData.h"
#include "player/User.h"

REGISTER_COMPONENT(SetBonusItem)
REGISTER_COMPONENT(SetBonusPanel)
REGISTER_COMPONENT(EquipmentSetBonusPanel)
REGISTER_COMPONENT(MonsterSetBonusPanel)

void SetBonusPanel::OnCreated() {
    const auto* sets = SetBonusCsvData::typeDictList.Find(Family());
    for (SetBonusItem* entry : setBonusParent->GetComponentsInChildren<SetBonusItem>(true)) {
        // The size is the index of the next set: with 2 sets and 3 entries, 0 and 1 pass and the
        // third entry is hidden. An unknown family hides them all.
        bool hasSet = sets && setBonusItems.size() < sets->size();
        entry->object->SetActive(hasSet);
        if (hasSet) {
            entry->SetSetBonus(*(*sets)[setBonusItems.size()]);
            setBonusItems.emplace_back(entry);
        }
    }
    User::instance->EventChangeMySetBonuses.Add(this, &SetBonusPanel::OnChangeSetBonus);
    User::instance->eventStartGame.Add(this, &SetBonusPanel::RefreshNotice);
    // Reads the icons of the entries, so it must follow their filling.
    RefreshNotice();
}

void SetBonusPanel::RefreshNotice() {
    noticeChild->SetNotice(std::ranges::any_of(
        setBonusItems, [](SetBonusItem* entry) { return entry->iconNotice->ActiveSelf(); }));
}

void SetBonusPanel::OnChangeSetBonus(const std::string& uniqueId, const std::string& idxId) {
    // The index is compared as decimal text, so idx 3 matches "3" but not "03".
    for (SetBonusItem* entry : setBonusItems)
        if (uniqueId == Family() && std::to_string(entry->csvData->idx) == idxId)
            entry->RefreshInfo();
    RefreshNotice();
}

void EquipmentSetBonusPanel::OnCreated() {
    // Fills setBonusItems before the listener below can index them.
    SetBonusPanel::OnCreated();
    User::instance->EventChangeEquipments.Add(
        this, [this](EquipmentCsvData::Type, int idx) { OnChangeEquipment(idx); });
}

void EquipmentSetBonusPanel::OnChangeEquipment(int idx) {
    if (size_t(idx) < setBonusItems.size())
        setBonusItems[size_t(idx)]->RefreshInfo();
    RefreshNotice();
}
