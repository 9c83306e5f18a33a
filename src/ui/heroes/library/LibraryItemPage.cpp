/*
 * Fills the right page from the events of the equipment frame: a chosen row goes through Show, and
 * an unselect hides the content again. Show writes two labels in step, names on the left and
 * values on the right, so both must get the same line breaks.
 */
#include "ui/heroes/library/LibraryItemPage.h"

#include "data/tables/EquipmentCsvData.h"
#include "data/text/NumberHelper.h"
#include "ui/framework/LocalizeString.h"
#include "ui/heroes/library/LibraryEquipmentFrame.h"
#include "ui/items/Item.h"

REGISTER_COMPONENT(LibraryItemPage)

namespace {
std::string UseOf(const EquipmentCsvData& row) {
    switch (row.type) {
        case EquipmentCsvData::Type::fragment:
            return LC("모아서 이 Brannic을 각성합니다.");
        case EquipmentCsvData::Type::material:
            // A material's own description wins; the general sentence stands in when it is empty.
            return row.desc.empty() ? LC("몬스터 연구에 쓰입니다.") : row.desc;
        case EquipmentCsvData::Type::essence:
            return LC("던전 연구에 쓰입니다.");
        case EquipmentCsvData::Type::treasureBox:
            return LC("가방에서 열 수 있습니다.");
        default:
            return row.desc;
    }
}
}  // namespace

void LibraryItemPage::OnCreated() {
    frame->eventSelectLibraryEquipment.Add(this, &LibraryItemPage::Show);
    frame->eventUnselect.Add(this, [this] { content->SetActive(false); });
}

void LibraryItemPage::Show(const EquipmentCsvData& row) {
    content->SetActive(true);
    item->SetEquipmentCsvData(&row, 0, 1);
    item->ShowAppearAni(0);
    textStats->text = row.IsEquipable() ? "" : UseOf(row);
    textValues->text.clear();
    // The first pair gets no line break, the later ones do. A multiplying stat of 1.5 reads
    // "x1.50", others get a plus sign.
    for (const auto& [stat, value] : row.valueDict) {
        std::string next = textValues->text.empty() ? "" : "\n";
        textStats->text += next + EquipmentCsvData::GetAttributeTypeStr(stat);
        textValues->text += next + (EquipmentCsvData::IsEquipmentMultiplyValue(stat)
                                        ? Format("x{0:F2}", value)
                                        : "+" + NumberHelper::GetNumString(value, 0));
    }
}
