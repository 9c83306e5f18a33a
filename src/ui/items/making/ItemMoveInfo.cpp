/*
 * Fills one line of a popup for a stage or for a recipe and answers its button. Each setter clears
 * what the other one keeps, so a reused line has one source, and an empty craftId makes the click
 * do nothing.
 */
#include "ui/items/making/ItemMoveInfo.h"

#include "data/tables/StageCsvData.h"
#include "ui/framework/BaseFrame.h"
#include "ui/framework/LocalizeString.h"

REGISTER_COMPONENT(ItemMoveInfo)

void ItemMoveInfo::OnCreated() { buttonMove->eventClick.Add(this, &ItemMoveInfo::OnClickMove); }

void ItemMoveInfo::SetStageCsvData(const StageCsvData& data, int count) {
    craftId.clear();
    stageCsvData = &data;
    textTitle->text = data.GetTitle();
    textCount->text = Format(LC("획득 가능 개수 : {0}+"), count);
}

void ItemMoveInfo::SetMaking(const std::string& id, int count) {
    craftId = id;
    stageCsvData = nullptr;
    textTitle->text = LC("제작");
    textCount->text = Format(LC("제작 가능 개수 : {0}"), count);
}

void ItemMoveInfo::OnClickMove() {
    if (craftId.empty())
        return;
    // A line with a recipe needs makingMenu and makingTab from here on, though REQUIRED does not
    // list them.
    object->GetComponentInParent<BaseFrame>()->SetOff();
    makingMenu->SetOn();
    makingTab->Click();
}
