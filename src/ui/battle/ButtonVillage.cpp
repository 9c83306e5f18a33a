/*
 * A tap leads to the village if StageLock::Check accepts needChapterNum, and goes nowhere
 * otherwise.
 */
#include "ui/battle/ButtonVillage.h"

#include "ui/framework/StageLock.h"
#include "ui/navigation/GotoUtil.h"

REGISTER_COMPONENT(ButtonVillage)

void ButtonVillage::OnCreated() {
    GetComponent<Button>()->eventClick.Add(this, &ButtonVillage::OnClickTown);
}

void ButtonVillage::OnClickTown() {
    if (StageLock::Check(needChapterNum))
        GotoUtil::Instance->Goto_Village();
}
