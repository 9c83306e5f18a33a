/*
 * Connects the banner's click to its own event and starts it unselected.
 */
#include "ui/social/ranking/BattlePVPUI.h"

REGISTER_COMPONENT(BattlePVPUI)
REGISTER_COMPONENT(BattleUserBanner)

void BattleUserBanner::OnCreated() {
    button->eventClick.Add(this, &BattleUserBanner::OnClickButton);
    imageSelected->SetActive(false);
}
