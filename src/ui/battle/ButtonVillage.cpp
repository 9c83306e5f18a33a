#include "ui/battle/ButtonVillage.h"

#include "ui/framework/GotoUtil.h"
#include "ui/framework/StageLock.h"

REGISTER_COMPONENT(ButtonVillage)

void ButtonVillage::OnCreated() {
    GetComponent<Button>()->eventClick.Add(this, &ButtonVillage::OnClickTown);
}

void ButtonVillage::OnClickTown() {
    if (StageLock::Check(needChapterNum))
        GotoUtil::Instance->Goto_Village();
}
