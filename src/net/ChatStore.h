#pragma once

#include <array>
#include <memory>
#include <string>
#include <vector>

#include "core/io/Json.h"
#include "engine/scene/Component.h"
#include "player/Chat.h"

class RealtimeStore;
struct GuildInfo;

ENUM(ChatType, all, normal, system, guild)

// The latest lines of the channels that the player may read, and the player's entry among those who
// are online. A line that was sent shows once the store reports it back.
class ChatStore : public Component {
    COMPONENT(ChatStore, Component)
    using Text = const std::string&;

    static inline Ref<ChatStore> instance;
    static constexpr int CHAT_RECEIVE_LIMIT = 30;  // lines kept of a channel
    static constexpr int CHAT_SHOW_LIMIT = 20;     // lines that a screen shows

    // By ChatType; `all` is the other three by time. Players' lines hold no tags but the guild's
    // colour.
    std::array<std::vector<Chat>, 4> chats;
    Event<ChatType, const std::vector<Chat>&> eventChangeChats;

    // The server takes only a message that it has allowed through "/chat".
    void SendChat(int myRank, Text userNickName, Text guildName, int guildMarkIdx, Text message,
                  int userIdx);
    void SendGuildMessage(int myRank, Text userNickName, Text guildName, int guildMarkIdx,
                          Text message, int userIdx, int guildIdx);

    void InitChat();     // the player is online
    void DisposeChat();  // and no longer

    // A channel's records, by their keys, have changed.
    void OnValueChanged(ChatType channel, const Json& records);

    void OnCreated() override;
    void OnFrame() override;
    void OnDestroyed() override { store.reset(); }

    // --- no caller in the game yet
    void SendSystemMessage(Text message, int userIdx);
    void SendGuildSystemMessage(Text guildName, int guildMarkIdx, Text message, int userIdx,
                                int guildIdx);

private:
    RealtimeStore* Store();  // null before the login and without a server
    void Send(Text path, const Chat& chat);
    void Listen(ChatType channel, Text path);
    void RefreshChat();
    void OnStartGame();
    void OnChangeGuild(GuildInfo*);
    void FollowGuild();

    std::shared_ptr<RealtimeStore> store;
    std::string storeToken;  // of the login for which it was opened
    int applyedGuildIdx = 0;
};
