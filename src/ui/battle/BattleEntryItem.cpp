/*
 * Wires the parts that battle entries share: the ticket's tooltip, the refreshes and the hot time
 * badge. Derived entries supply RefreshInfo and must call this OnCreated from their own.
 */
#include "ui/battle/BattleEntryItem.h"

#include "player/User.h"
#include "ui/battle/BattleMode.h"
#include "ui/framework/Tooltips.h"
#include "ui/items/Item.h"

REGISTER_COMPONENT(BattleEntryItem)

void BattleEntryItem::OnCreated() {
    User& user = *User::instance;
    // Types without a BattleMode get no ticket tooltip or ticket refresh. The captured pointer
    // stays valid because Find returns entries of a static table.
    if (const BattleMode* mode = BattleMode::Find(type)) {
        buttonTicket->eventClick.Add(this, [this, mode] { OnClickTicket(mode->ticketType); });
        user.EventUpdateUserInfoInt.Add(this, [this, mode](const std::string& key, int) {
            if (key == mode->ticketName)
                RefreshInfo();
        });
    }
    user.eventClearedChapter.Add(this, &BattleEntryItem::RefreshInfo);
    user.eventChangeHotTimeBuff.Add(this, &BattleEntryItem::OnChangeHotTimeBuff);
    // Applies the buffs already running, which no event will announce again.
    OnChangeHotTimeBuff(user.lastHotTimeBuff, user.hotTimeBuffs);
}

void BattleEntryItem::OnChangeHotTimeBuff(bool active, const std::set<std::string>& buffs) {
    textEvent->object->Parent()->SetActive(active && buffs.contains(EnumName(type)));
}

void BattleEntryItem::OnClickTicket(VEKReward::Type ticket) {
    Tooltips::ShowOver(*buttonTicket->object, VEKReward::GetShopRewardTextFromType(ticket, -1));
}
