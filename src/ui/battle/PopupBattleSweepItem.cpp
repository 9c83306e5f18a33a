/*
 * Writes one offer's title, price and icon, and passes its button's click on with itself, so that
 * the popup can read count.
 */
#include "ui/battle/PopupBattleSweepItem.h"

#include "ui/battle/BattleMode.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/TextReward.h"

REGISTER_COMPONENT(PopupBattleSweepItem)

void PopupBattleSweepItem::OnCreated() {
    buttonSweep->eventClick.Add(this, [this] { eventClick(*this); });
}

void PopupBattleSweepItem::SetTypeAndCount(BattleType type, int runs) {
    count = runs;
    // Null for a type that is no dungeon, which then gets an empty title and level 1.
    const BattleMode* dungeon = BattleMode::FindDungeon(type);
    textTitle->text = Format("{0}\n{1}\n\n{2}", dungeon ? LC(dungeon->title) : "",
                             Format(LC("{0} 단계"), dungeon ? BattleMode::ClearedOf(type) : 1),
                             Format(LC("소탕 <color=#ffff00>{0}</color>회"), count));
    textPrice->text = ToStringLC(count, "N0");
    if (const BattleMode* mode = BattleMode::Find(type))
        imageTicket->sprite = TextReward::Icon(mode->ticketType);
}
