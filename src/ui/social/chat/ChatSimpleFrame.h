#pragma once

#include "engine/ui/Label.h"
#include "net/ChatStore.h"

// The newest line of the chosen channel, on the battle screen.
class ChatSimpleFrame : public Component {
    COMPONENT(ChatSimpleFrame, Component, textChatType, simpleText)
    REQUIRED(textChatType, simpleText)

    Ref<Label> textChatType, simpleText;
    ChatType chatType = ChatType::all;
    Event<> eventLeaveGuildChannel;  // a player who read there has no guild any more

    void RefreshTabs();
    void RefreshChat() { OnChangeChats(chatType, ChatStore::instance->chats[int(chatType)]); }
    void OnChangeChats(ChatType type, const std::vector<Chat>& chats);

    void OnCreated() override;
    void OnEnabled() override;

private:
    void OnChangeGuildInfo(GuildInfo* guild);
};
