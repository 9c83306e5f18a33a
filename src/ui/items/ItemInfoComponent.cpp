/*
 * Fills the pane about one piece of equipment. SetEquipment shows an owned piece with its stats at
 * its present level, while the making and library frames, where present, report through events
 * wired in OnCreated. A library choice shows only a name, and losing the selection empties the
 * pane.
 */
#include "ui/items/ItemInfoComponent.h"

#include "data/tables/EquipmentCsvData.h"
#include "data/tables/MakeEquipmentCsvData.h"
#include "player/EquipmentInfo.h"
#include "ui/framework/LocalizeString.h"
#include "ui/heroes/library/LibraryEquipmentFrame.h"
#include "ui/items/EquipmentGrowth.h"
#include "ui/items/making/MakingFrame.h"
#include "ui/items/making/MaterialComponent.h"
#include "ui/items/sets/EquipableComponent.h"

REGISTER_COMPONENT(ItemInfoComponent)

namespace {
std::string SlotName(EquipmentCsvData::Slot slot) {
    // Indexed by the value of the slot, so the order must match the enum, and a new slot needs a
    // name here.
    constexpr const char* names[] = {"무기", "방어구", "장신구"};
    return LC(names[size_t(slot)]);
}
}  // namespace

void ItemInfoComponent::OnCreated() {
    if (makingFrame)
        makingFrame->eventUnselect.Add(this, &ItemInfoComponent::OnUnselect);
    if (libraryEquipmentFrame) {
        libraryEquipmentFrame->eventSelectLibraryEquipment.Add(
            this, &ItemInfoComponent::OnSelectLibraryEquipment);
        libraryEquipmentFrame->eventUnselect.Add(this, &ItemInfoComponent::OnUnselect);
    }
}

void ItemInfoComponent::SetEquipment(EquipmentInfo& equipmentInfo) {
    // Only a pointer is kept; the piece must live as long as the pane refers to it.
    equipment = &equipmentInfo;
    const EquipmentCsvData& row = *equipmentInfo.csvData;
    textName->object->SetActive(true);
    textName->text = row.name;
    if (textSlot)
        textSlot->text = SlotName(row.slot) + " · " + Format(LC("{0}급 장비"), row.subRank);
    if (item)
        item->SetEquipmentInfo(&equipmentInfo);
    ShowStats(equipmentInfo);
    if (buttonUpgrade)
        buttonUpgrade->object->SetActive(row.type != EquipmentCsvData::Type::material);
    // The parent is what gets hidden, so it is switched on here, once the content is in place.
    object->Parent()->SetActive(true);
}

void ItemInfoComponent::ShowStats(const EquipmentInfo& piece) {
    groupStat->SetActive(true);
    // The lines under this parent are reused in order, so it may hold nothing but stat lines.
    // `baseStat` is the model for further ones.
    SceneObject& lines = *baseStat->object->Parent();
    int next = 0;
    for (const auto& [stat, rowValue] : piece.csvData->valueDict) {
        SceneObject* line = lines.Child(next++);
        if (!line)
            line = &Instantiate(*baseStat->object, &lines);
        double value = piece.GetEquipmentValue(stat, piece.level, true);
        line->SetActive(true);
        // A multiplier of 1.5 reads "x1.50"; other stats get a plus sign.
        line->GetComponent<StatComponent>()->SetTitleAndValue(
            EquipmentCsvData::GetAttributeTypeStr(stat),
            EquipmentCsvData::IsEquipmentMultiplyValue(stat)
                ? Format("x{0:F2}", value)
                : "+" + EquipmentGrowth::GetNumberStr(value));
    }
    // Hides lines left from a piece with more stats: after three, a piece with one leaves `next`
    // at 1, and children 1 and 2 go dark.
    while (SceneObject* line = lines.Child(next++))
        line->SetActive(false);
}

void ItemInfoComponent::OnSelectLibraryEquipment(const EquipmentCsvData& csvData) {
    textName->object->SetActive(true);
    textName->text = csvData.name;
    // A table row has no level of its own to work out stats from, so the group is hidden.
    groupStat->SetActive(false);
    textDesc->object->SetActive(true);
    textDesc->text.clear();
}

// Both frames end here when their selection is dropped.
void ItemInfoComponent::OnUnselect() {
    for (SceneObject* part : {textName->object, groupStat.Get(), textDesc->object})
        part->SetActive(false);
    if (materialComponent)
        materialComponent->SetNull();
    if (equipableComponent)
        equipableComponent->SetNull();
    for (Label* price : {textSellPrice, textMakePrice})
        if (price)
            price->text = "0";
}

std::string ItemInfoComponent::GetMakeEquipmentDesc(const MakeEquipmentCsvData& data) {
    // The id must be in the equipment table, since at() throws on a missing one.
    return EquipmentCsvData::dict.at(data.makeId)->name;
}
