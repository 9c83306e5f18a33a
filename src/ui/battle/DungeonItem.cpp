/*
 * Presents one type of dungeon with its tickets, cleared level and stage lock, and handles the tap
 * that leads into it. The tap has to pass the lock first; then it opens the entry's own frame if
 * there is one, or else checks the tickets and fills the start popup. RefreshInfo reads tickets
 * and level anew, while the line about marbles follows changes in the user's data.
 */
#include "ui/battle/DungeonItem.h"

#include "data/GameConst.h"
#include "player/User.h"
#include "ui/battle/BattleMode.h"
#include "ui/battle/PopupBattleStart.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/StageLock.h"
#include "ui/items/Item.h"
#include "ui/navigation/GotoUtil.h"

REGISTER_COMPONENT(DungeonItem)

void DungeonItem::OnCreated() {
    BattleEntryItem::OnCreated();
    itemReward->SetReward(VEKReward(VEKReward::Type::equipment, 0, EnumName(type)), "");
    buttonMain->eventClick.Add(this, &DungeonItem::OnClickStart);
    if (needChapterNum > 0)
        textNeedChapterNum->text = StageLock::Caption(needChapterNum);
    User::instance->EventUpdateUserInfoInt.Add(this, &DungeonItem::ShowMarbles);
    // The event tells only of changes, so the present value is passed in by hand.
    ShowMarbles("memoryMarbles", User::instance->userInfo->memoryMarbles);
}

void DungeonItem::ShowMarbles(const std::string& key, int value) {
    // The event carries other keys as well, and not every entry has this label.
    if (textMemoryMarbles && key == "memoryMarbles")
        textMemoryMarbles->text =
            Format("{0} : {1}/{2}", LC("기억의 구슬"), value, GameConst::DayMemoryMarbles);
}

void DungeonItem::RefreshInfo() {
    int tickets = BattleMode::TicketsOf(type), level = BattleMode::ClearedOf(type);
    bool locked = StageLock::IsLocked(needChapterNum);
    textNeedChapterNum->object->Parent()->SetActive(locked);
    // A locked dungeon shows its tickets in red even if some are left.
    textEnable->text = Format(
        tickets < 1 || locked ? "<color=#ff4040>{0:N0}</color>" : "<color=#90ff00>{0:N0}</color>",
        tickets);
    textNum->text = level != 0 ? Format(LC("{0} 단계"), level) : "";
}

void DungeonItem::OnClickStart() {
    if (!StageLock::Check(needChapterNum))
        return;
    // With a frame of its own, the entry opens without a look at the tickets here.
    if (frame)
        GotoUtil::OpenOrSetAsLastSibling(frame);
    else if (BattleEntry::CheckTickets(BattleMode::TicketsOf(type)))
        popupBattleStart->SetBattleInfo(type, BattleMode::ClearedOf(type));
}
