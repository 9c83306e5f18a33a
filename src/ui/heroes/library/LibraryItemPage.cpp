#include "ui/heroes/library/LibraryItemPage.h"

#include "data/tables/EquipmentCsvData.h"
#include "data/text/NumberHelper.h"
#include "engine/text/Format.h"
#include "ui/heroes/library/LibraryEquipmentFrame.h"
#include "ui/items/Item.h"

REGISTER_COMPONENT(LibraryItemPage)

void LibraryItemPage::OnCreated() {
    frame->eventSelectLibraryEquipment.Add(this, &LibraryItemPage::Show);
    frame->eventUnselect.Add(this, [this] { content->SetActive(false); });
}

void LibraryItemPage::Show(const EquipmentCsvData& row) {
    content->SetActive(true);
    item->SetEquipmentCsvData(&row, 0, 1);
    item->ShowAppearAni(0);
    textStats->text = row.IsEquipable() ? "" : row.desc;
    textValues->text.clear();
    for (const auto& [stat, value] : row.valueDict) {
        std::string next = textValues->text.empty() ? "" : "\n";
        textStats->text += next + EquipmentCsvData::GetAttributeTypeStr(stat);
        textValues->text += next + (EquipmentCsvData::IsEquipmentMultiplyValue(stat)
                                        ? Format("x{0:F2}", value)
                                        : "+" + NumberHelper::GetNumString(value, 0));
    }
}
