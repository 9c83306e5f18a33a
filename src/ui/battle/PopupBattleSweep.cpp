/*
 * Sells finished dungeon runs for tickets. SetType opens the popup for one mode and fills its
 * offers; a tapped offer becomes currentItem, passes the ticket and inventory checks, waits for
 * the server, and Sweep then works out the rewards, takes the tickets, announces the result and
 * saves. These steps share type and currentItem, so the server's answer is dropped if type has
 * changed meanwhile. The header's ticket counter is borrowed while the popup is open and must go
 * back before type changes or the popup closes. isSpent lives from the sweep that used the last
 * ticket until its result is closed.
 */
#include "ui/battle/PopupBattleSweep.h"

#include "battle/stage/StageSystem.h"
#include "core/async/VnBehaviourExtension.h"
#include "core/present/VnWidgetExtension.h"
#include "data/tables/ChapterCsvData.h"
#include "engine/ui/LayoutGroup.h"
#include "net/GameSaveDataManager.h"
#include "player/User.h"
#include "ui/battle/BattleMode.h"
#include "ui/framework/BackButtonManager.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/ResourceUI.h"
#include "ui/framework/ServerRequest.h"
#include "ui/framework/TextReward.h"
#include "ui/framework/UiSound.h"

REGISTER_COMPONENT(PopupBattleSweep)

OrderedMap<std::string, int> SweepKills(BattleType type, int level) {
    struct Kills {
        const char* place = nullptr;
        std::array<int, 5> counts{};  // by the place's list of monsters
    };
    // Defense takes its kills from one of these rows by level % 3: level 4 gives 1, so the arcade
    // row. Labyrinth itself uses row 0, so the order of the rows matters to both.
    constexpr Kills borrowed[] = {{"labyrinth", {181, 0, 60, 60, 6}},
                                  {"arcade", {181, 0, 60, 60, 6}},
                                  {"vr", {181, 0, 120, 0, 6}}};
    // A type without a branch below keeps a null place, but its counts are all zero, so the loop
    // never looks the place up and the table stays empty.
    Kills kills;
    if (type == BattleType::arcade)
        kills =
            level == 1 ? Kills{"arcade", {27, 0, 9, 9, 1}} : Kills{"arcade", {93, 0, 25, 25, 3}};
    else if (type == BattleType::vr)
        kills = {"vr", {93, 0, 50, 0, 3}};
    else if (type == BattleType::labyrinth)
        kills = borrowed[0];
    else if (type == BattleType::defense)
        kills = borrowed[level % 3];
    else if (type == BattleType::boss)
        kills = {"boss", {0, 0, 0, 0, 1}};

    OrderedMap<std::string, int> table;
    // Slot i of the counts belongs to entry i of the place's monsterDatas. A zero slot is skipped
    // before the lookup; a filled one needs its entry, or at() throws. Adding instead of assigning
    // keeps the sum right if two slots name the same monster.
    for (size_t i = 0; i < kills.counts.size(); ++i)
        if (kills.counts[i] > 0)
            table[ChapterCsvData::dict.at(kills.place)->monsterDatas.at(i)->uniqueId] +=
                kills.counts[i];
    return table;
}

void PopupBattleSweep::OnCreated() {
    for (const Ref<PopupBattleSweepItem>& item : battleSweepItems)
        item->eventClick.Add(this, &PopupBattleSweep::OnClickSweepItem);
    User::instance->EventUpdateUserInfoInt.Add(this, &PopupBattleSweep::OnUpdatetUserInfoInt);
    User::instance->eventChangeHotTimeBuff.Add(
        this, [this](bool, const std::set<std::string>&) { RefreshEvent(); });
    // The check waits a frame after the stack has changed and is made afresh there, because
    // several changes may each have queued a call.
    if (BackButtonManager::instance)
        BackButtonManager::instance->eventChangeStack.Add(this, [this] {
            if (isSpent && object->ActiveInHierarchy())
                DONextFrame(this, [this] { CloseWhenSpent(); });
        });
}

// Without a ticket this window was only the way to the result that has been read.
void PopupBattleSweep::CloseWhenSpent() {
    // While another frame is on top, such as the result, the popup stays and the next change of
    // the stack tries again.
    const BackButtonElement* top = BackButtonManager::instance->GetLastElementNonOffing();
    if (!isSpent || !top || top->frame != object)
        return;
    // Cleared before closing, so that a change of the stack caused by SetOff finds nothing left to
    // do.
    isSpent = false;
    SetOff();
    eventNothingLeft();
}

void PopupBattleSweep::RefreshEvent() {
    if (objectEvent)
        objectEvent->SetActive(User::instance->IsHotTime(EnumName(type)));
}

void PopupBattleSweep::SetType(BattleType newType) {
    isSpent = false;
    // Has to come before type is replaced: the counter goes back to the place given by the old
    // type.
    ReturnTicketUI();
    type = newType;
    RefreshEvent();
    if (const BattleMode* mode = BattleMode::Find(type)) {
        ticketTooltip->type = mode->ticketType;
        imageTicket->sprite = TextReward::Icon(mode->ticketType);
    }
    textTicket->text = std::to_string(BattleMode::TicketsOf(type));
    // The guild's boss takes tickets, and a day brings only two of them.
    const bool isGuild = type == BattleType::guild;
    if (textOwned)
        textOwned->text = LC(isGuild ? "보유 입장권" : "보유 열쇠");
    for (size_t i = 0; i < battleSweepItems.size(); ++i) {
        // The offers are 1, 10 and 50 runs by position; a further item would offer 50 too.
        battleSweepItems[i]->SetTypeAndCount(type, i == 0 ? 1 : i == 1 ? 10 : 50);
        battleSweepItems[i]->object->SetActive(i == 0 || !isGuild);
    }
    SetOn(false);
    // The condition also fetches the counter. A child's position equals the number of its type, so
    // the order of the header's children must follow the enum. With the header hidden nothing is
    // borrowed.
    if (!ticketParent || !ticketParent->ActiveInHierarchy() ||
        !(movedTicketUI = ticketParent->Child(int(type))))
        return;
    ticketParent->GetComponent<LayoutGroup>()->enabled = false;  // its place is kept free
    movedTicketUI->SetParent(object);
}

void PopupBattleSweep::ReturnTicketUI() {
    // Emptying movedTicketUI makes a second call harmless, as when SetType follows a SetOff. The
    // sibling index is restored so that Child(int(type)) finds the same counter next time.
    if (SceneObject* counter = std::exchange(movedTicketUI, nullptr)) {
        counter->SetParent(ticketParent);
        counter->SetSiblingIndex(int(type));
        ticketParent->GetComponent<LayoutGroup>()->enabled = true;
    }
}

void PopupBattleSweep::SetOff(bool _useCloseConfirm) {
    // The counter is a child of the popup by now and would vanish with it if it were not returned
    // first.
    ReturnTicketUI();
    BaseFrame::SetOff(_useCloseConfirm);
}

void PopupBattleSweep::OnUpdatetUserInfoInt(const std::string& key, int value) {
    if (const BattleMode* mode = BattleMode::Find(type); mode && key == mode->ticketName)
        textTicket->text = std::to_string(value);
}

void PopupBattleSweep::SetButtonsInteractable(bool value) {
    BaseFrame::SetButtonsInteractable(value);
    for (const Ref<PopupBattleSweepItem>& item : battleSweepItems)
        VnWidgetExtension::SetInteractableExt(item->buttonSweep, value);
}

bool PopupBattleSweep::CheckTickets() const {
    // Types that come after guild in the enum count as having no tickets.
    int tickets = type <= BattleType::guild ? BattleMode::TicketsOf(type) : 0;
    return BattleEntry::CheckTickets(tickets, currentItem->count);
}

void PopupBattleSweep::OnClickSweepItem(PopupBattleSweepItem& item) {
    if (User::instance->IsForceChangingMode())
        return;
    // Set before the checks, since CheckTickets reads the number of runs from it.
    currentItem = &item;
    if (!CheckTickets() || !BattleEntry::CheckInventory())
        return;
    ServerRequest{.action = "/checkUpdate",
                  .allow = [this](bool value) { SetButtonsInteractable(value); },
                  .show =
                      [this, tapped = type](const Json&) {
                          if (type == tapped)  // it may offer another dungeon by now
                              Sweep();
                      },
                  .refused = ServerRequest::SayNothing,
                  .failed = ServerRequest::Logs("소탕 실패.")}
        .Send(this);
}

void PopupBattleSweep::Sweep() {
    // A run may have begun since the tap, and its key is the same.
    if (!BattleEntry::CheckNoDungeonRuns() || !CheckTickets())
        return;
    User& user = *User::instance;
    StageSystem& stage = *StageSystem::instance;
    const ChapterCsvData& chapter = *ChapterCsvData::dict.at(EnumName(type));
    const StageRules::Dungeon* dungeon = StageRules::FindDungeon(chapter.uniqueId);
    // Without a dungeon entry the level is taken as 1, and the quest counts below are left out.
    int runs = currentItem->count, level = dungeon ? BattleMode::ClearedOf(type) : 1;

    stage.dungeonMonsterKillCounts = SweepKills(type, level);
    std::vector<VEKReward> rewards;
    stage.GetDungeonRewards(chapter, level, runs, rewards, true);
    StageSystem::ConsumeTicket(chapter.uniqueId, runs);
    if (dungeon) {
        user.AddQuestCount(dungeon->mission, level, runs);
        user.AddQuestCount(QuestMission::clearDungeon, level, runs);
    }
    UiSound::Play(&AudioClips::battleSweepSound);
    eventComplteSweep(type);
    // Read after ConsumeTicket, so that it sees what is left: 10 tickets less a sweep of 10 gives
    // 0 and marks the popup as spent. It is set before the result is announced, as CloseWhenSpent
    // depends on it.
    isSpent = BattleMode::TicketsOf(type) < 1;
    user.EventBattleResult(chapter, rewards, 1, 0, runs);
    // Saving comes last, so that the tickets taken and the quest counts are in it.
    GameSaveDataManager::instance->SaveToServerNow(false);
}
