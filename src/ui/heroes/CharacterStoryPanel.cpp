/*
 * Writes the profile of one hero into a single label. A new hero is written at once while the
 * panel's object is active; otherwise `reserveRefresh` notes the change and the next enabling
 * writes it, so a hidden panel formats nothing.
 */
#include "ui/heroes/CharacterStoryPanel.h"

#include "data/tables/CharacterCsvData.h"
#include "player/AttributeContainer.h"
#include "ui/framework/LocalizeString.h"

REGISTER_COMPONENT(CharacterStoryPanel)

void CharacterStoryPanel::SetCurrentAttr(AttributeContainer* attr) {
    if (attr == currentAttr.Get())
        return;
    currentAttr = attr;
    if (object->ActiveSelf())
        RefreshInfo();
    else
        reserveRefresh = true;
}

void CharacterStoryPanel::OnEnabled() {
    // Reading the flag also clears it, so enabling again with the same hero keeps the text.
    if (std::exchange(reserveRefresh, false))
        RefreshInfo();
}

void CharacterStoryPanel::RefreshInfo() {
    if (!currentAttr)
        return;
    const CharacterCsvData& row = *currentAttr->csvData;
    textDesc->text = Format(
        LC("이름 : <color=#FFB85A>{0}</color>\n\n나이 : <color=#FFB85A>{1}</color>\n\n"
           "성별 : <color=#FFB85A>{2}</color>\n\n직업(전직) : <color=#FFB85A>{3}</color>\n\n"
           "직업(Brannic) : <color=#FFB85A>{4}</color>\n\n스토리 : <color=#FFDDDD>{5}</color>\n\n"
           "말버릇 : <color=#FFB85A>{6}</color>"),
        LC(row.name), row.age, row.GetLocalSexStr(), LC(row.preJob), LC(row.hunterJob),
        LC(row.story), LC(row.speech));
}
