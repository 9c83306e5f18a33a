// The room of the guild's boss, of which the server tells while the panel is open.

#include "core/async/DelayCall.h"
#include "core/present/VnWidgetExtension.h"
#include "net/SocketIOManager.h"
#include "player/User.h"
#include "ui/battle/BattleBossPanel.h"
#include "ui/navigation/GotoUtil.h"
#include "ui/social/GuildBattleMemberItem.h"

void BattleBossPanel::ListenToRoom(bool listens) {
    SocketIOManager* channel = SocketIOManager::instance;
    if (!channel)
        return;
    // Each handler is removed before it is added, so calling this twice with true still leaves one
    // subscription per event. OnEnabled relies on that.
    auto set = [this, listens](auto& event, auto handler) {
        event.Remove(this, handler);
        if (listens)
            event.Add(this, handler);
    };
    set(channel->eventConnected, &BattleBossPanel::OnConnected);
    set(channel->eventDisconnected, &BattleBossPanel::OnDisconnected);
    set(channel->eventGuildBattleRoomInfo, &BattleBossPanel::OnGuildBattleRoomInfo);
    set(channel->eventGuildBattleRoomCountDown, &BattleBossPanel::OnGuildBattleRoomCountDown);
    set(channel->eventGuildBattleRoomStart, &BattleBossPanel::OnGuildBattleRoomStart);
}

void BattleBossPanel::Emit(const char* message, int guildIdx) {
    // Does nothing without a channel or a user, so the leave messages can be sent while the scene
    // is being torn down.
    if (!SocketIOManager::instance || !User::instance)
        return;
    const UserInfo& info = *User::instance->userInfo;
    SocketIOManager::instance->Emit(message, Json::Object({{"userIdx", info.userIdx},
                                                           {"userNickName", info.userNickName},
                                                           {"guildIdx", guildIdx}}));
}

// The start waits until the server has told who is in the room.
void BattleBossPanel::OnConnected() {
    roomStarted = false;
    VnWidgetExtension::SetInteractableExt(buttonStart, false);
}

// Gives up the seat locally, since nothing can be sent any more. LeaveSeat switches the start
// button on again, and OnConnected switches it off when the channel returns.
void BattleBossPanel::OnDisconnected() {
    LeaveSeat();
    ShowSeats({});
    textCountDown->text = "";
    roomStarted = false;
}

// Seats fill from the front and the rest are emptied: with 5 seats and 2 members, seats 2 to 4 get
// nullopt. Members beyond the last seat are not shown.
void BattleBossPanel::ShowSeats(const Json::List& members) {
    for (size_t i = 0; i < guildBattleMemberItems.size(); ++i)
        guildBattleMemberItems[i]->SetGuildMember(
            i < members.size() ? std::optional(GetFieldString(members[i], "userNickName"))
                               : std::nullopt,
            -1, -1);
}

void BattleBossPanel::OnGuildBattleRoomInfo(const Json& room) {
    const Json::List& members = GetFieldArray(room, "members");
    ShowSeats(members);
    // With 5 seats, a fifth member makes 5 < 5 false, and every button goes off, close and tabs
    // included. They come back when a member leaves or through LeaveSeat.
    SetButtonInteractables(!joinedRoom && members.size() < guildBattleMemberItems.size());
    ShowMask(joinedRoom);
}

void BattleBossPanel::OnGuildBattleRoomCountDown(int countDown) {
    textCountDown->text = std::to_string(countDown);
    // The zero stays readable for a tenth of a second, whatever the game's speed. The label is
    // captured by reference and tested, as the page may be gone by then.
    if (countDown == 0)
        vn::delayCallIgnoreTimeScale(.1f, [label = textCountDown] {
            if (label)
                label->text = "";
        });
}

void BattleBossPanel::OnGuildBattleRoomStart(int firstUserIdx, const std::string& battleRoomKey) {
    // Unsubscribes at once, so one start is handled per visit; ListenToRoom adds the handler
    // again.
    SocketIOManager::instance->eventGuildBattleRoomStart.Remove(
        this, &BattleBossPanel::OnGuildBattleRoomStart);
    // The flag is static and so shared by all panels: the first call gets false and goes on, a
    // repeated one gets true and stops.
    if (std::exchange(roomStarted, true))
        return;
    // User 1234 and key "abc" give "1234_abc".
    guildBattleRoomKey = std::to_string(firstUserIdx) + "_" + battleRoomKey;
    bool first = firstUserIdx == User::instance->userInfo->userIdx;
    // The first user starts at once and the others a second later, in real time.
    vn::delayCallIgnoreTimeScale(first ? 0 : 1, [self = Ref(this)] {
        if (!self)
            return;
        self->StartBattle();
        // StartBattle has already cleared joinedRoom, so LeaveRoom would not send this message any
        // more.
        Emit("leaveGuildBattleRoom", User::instance->userInfo->guildIdx);
    });
}

void BattleBossPanel::StartBattle() {
    // The seat goes before the frames close, so that a LeaveRoom set off by the closing finds
    // joinedRoom false.
    LeaveSeat();
    GotoUtil::Instance->CloseAllframes();
}

// Resets only this side and tells the server nothing; callers send the message themselves where
// one is due.
void BattleBossPanel::LeaveSeat() {
    joinedRoom = false;
    ShowMask(false);
    SetButtonInteractables(true);
}

void BattleBossPanel::LeaveRoom() {
    // Must come before LeaveSeat, which clears the flag tested here.
    if (joinedRoom)
        Emit("leaveGuildBattleRoom", joinedGuildIdx);
    // Also after a full room, or the frame would come back with its tabs switched off.
    LeaveSeat();
    ListenToRoom(false);
    Emit("leaveGuildBattlePanel", joinedGuildIdx);
}

void BattleBossPanel::ShowMask(bool value) {
    if (maskGuide)
        maskGuide->SetActive(value);
}
