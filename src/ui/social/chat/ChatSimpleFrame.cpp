/*
 * Keeps one label at the newest readable line of the chosen channel. Changes of the chat, of the
 * blocked players and of the guild all lead to OnChangeChats, which drops them while the object is
 * inactive; OnEnabled then catches up.
 */
#include "ui/social/chat/ChatSimpleFrame.h"

#include "player/User.h"
#include "ui/framework/LocalizeString.h"
#include "ui/social/chat/ChatLines.h"

REGISTER_COMPONENT(ChatSimpleFrame)

void ChatSimpleFrame::OnCreated() {
    ChatStore::instance->eventChangeChats.Add(this, &ChatSimpleFrame::OnChangeChats);
    User::instance->eventChangeChatBlockUser.Add(this, &ChatSimpleFrame::RefreshChat);
    User::instance->eventChangeGuildInfo.Add(this, &ChatSimpleFrame::OnChangeGuildInfo);
}

// Whoever has left a guild reads on with all others.
void ChatSimpleFrame::OnChangeGuildInfo(GuildInfo* guild) {
    if (guild || ChatLines::ChosenChannel() != ChatType::guild)
        return;
    ChatLines::ChooseChannel(ChatType::all);
    // RefreshTabs sets chatType, which RefreshChat reads, so it has to come first. The event goes
    // last, when the new channel is already in place.
    RefreshTabs();
    RefreshChat();
    eventLeaveGuildChannel();
}

void ChatSimpleFrame::OnEnabled() {
    RefreshTabs();
    RefreshChat();
}

void ChatSimpleFrame::RefreshTabs() {
    // Indexed by the value of ChatType, so the order must match it.
    constexpr const char* names[] = {"전체", "일반", "시스템", "길드"};
    chatType = ChatLines::ChosenChannel();
    textChatType->text = LC(names[int(chatType)]);
}

void ChatSimpleFrame::OnChangeChats(ChatType type, const std::vector<Chat>& chats) {
    if (object->ActiveInHierarchy() && type == chatType && User::instance->userInfo)
        ChatLines::WriteNewest(simpleText->text, chats, User::instance->userInfo->chatBlockUsers,
                               1);
}
