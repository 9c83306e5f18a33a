/*
 * Keeps a copy of the chat channels, built from what the realtime store reports, and writes the
 * player's own lines and presence to it. Sending only pushes a record; the line reaches the chats
 * array when the store calls OnValueChanged, which rebuilds that channel, merges the three into
 * the combined list and then tells the listeners. Store opens the connection on demand and
 * replaces it when the login token changes, so code that may be the first to need it asks Store,
 * not the field. The guild channel is followed separately, because the player's guild can change
 * during a game.
 */
#include "net/ChatStore.h"

#include <algorithm>

#include "core/io/FJson.h"
#include "core/text/StringUtil.h"
#include "data/GameConst.h"
#include "data/text/LocalizeManager.h"
#include "net/HttpNetworkManager.h"
#include "net/push/RealtimeStore.h"
#include "net/push/SocketIOClient.h"
#include "player/AccountPort.h"
#include "player/User.h"

REGISTER_COMPONENT(ChatStore)

namespace {
const std::string guildColor = "<color=" + std::string(GameConst::GuildChatColor) + ">";
const std::string colorEnd = "</color>";

std::string ChannelPath(ChatType channel) {
    return "chat/" + User::instance->serverId + "/" + EnumName(LocalizeManager::type) + "/" +
           EnumName(channel);
}

// Unlike ChannelPath this holds no language, so members of a guild share one channel whatever
// language they play in.
std::string GuildPath(int guildIdx) {
    return "chat/" + User::instance->serverId + "/guild/" + std::to_string(guildIdx);
}

std::string PresencePath() {
    return "vudodo/" + User::instance->serverId + "/" +
           std::to_string(User::instance->userInfo->userIdx);
}

// Anybody can write to the store, so a player's line must not be able to style the screen.
void StripPlayerTags(Chat& chat) {
    // Both ends must match. The two tags cannot overlap, so a match is at least as long as both
    // together and the two cuts below stay inside the text.
    bool colored = chat.message.starts_with(guildColor) && chat.message.ends_with(colorEnd);
    chat.userNickName = StringUtil::StripTags(chat.userNickName);
    chat.guildName = StringUtil::StripTags(chat.guildName);
    if (!colored) {
        chat.message = StringUtil::StripTags(chat.message);
        return;
    }
    // Only what was written: a "<3" at its end would take the end of the colour for its own.
    std::string_view words = chat.message;
    words.remove_prefix(guildColor.size());
    words.remove_suffix(colorEnd.size());
    chat.message = guildColor + StringUtil::StripTags(words) + colorEnd;
}
}  // namespace

void ChatStore::OnCreated() {
    instance = this;
    User::instance->eventStartGame.Add(this, &ChatStore::OnStartGame);
    User::instance->eventChangeGuildInfo.Add(this, &ChatStore::OnChangeGuild);
    HttpNetworkManager::eventLoggedOut.Add(this, &ChatStore::DisposeChat);
    // The port outlives any one ChatStore, so the instance is looked up at each call.
    AccountPort::initChat = [] {
        if (instance)
            instance->InitChat();
    };
}

// Opens a connection when there is none, when the old one has given up, or when the login token
// differs from the one it was opened with. A userIdx of 0 means that no player is logged in yet.
RealtimeStore* ChatStore::Store() {
    const UserInfo& info = *User::instance->userInfo;
    if (info.userIdx == 0)
        return nullptr;
    // A maintenance sends it away for good, and may be over before the intro is.
    if (!store || store->HasGivenUp() || storeToken != info.httpToken) {
        auto connection = SocketIOClient::ForPlayer("/store");
        // Without a connection the store stays null, and the next call tries again.
        store = connection ? std::make_shared<RealtimeStore>(std::move(connection)) : nullptr;
        storeToken = info.httpToken;
        // A new connection has no listeners. With the index at 0, FollowGuild sees a difference
        // and listens to the guild again.
        applyedGuildIdx = 0;
    }
    return store.get();
}

void ChatStore::OnFrame() {
    // Held meanwhile, since a listener may end it.
    if (auto held = store)
        held->Advance();
}

void ChatStore::Send(Text path, const Chat& chat) {
    // Without a store the line is dropped; nothing is queued for later.
    if (Store())
        store->Push(path, FJson::Write(chat));
}

void ChatStore::SendChat(int myRank, Text userNickName, Text guildName, int guildMarkIdx,
                         Text message, int userIdx) {
    Send(ChannelPath(ChatType::normal),
         Chat(myRank, userNickName, guildName, guildMarkIdx, message, userIdx));
}

void ChatStore::SendGuildMessage(int myRank, Text userNickName, Text guildName, int guildMarkIdx,
                                 Text message, int userIdx, int guildIdx) {
    // The colour is part of the stored text. StripPlayerTags looks for exactly this prefix and
    // suffix when the line comes back.
    Send(GuildPath(guildIdx), Chat(myRank, userNickName, guildName, guildMarkIdx,
                                   guildColor + message + colorEnd, userIdx));
}

void ChatStore::SendSystemMessage(Text message, int userIdx) {
    // The nickname is left empty, and OnValueChanged strips tags only from lines with a nickname,
    // so tags in this message are kept.
    Send(ChannelPath(ChatType::system), Chat(-1, "", "", -1, message, userIdx));
}

void ChatStore::SendGuildSystemMessage(Text guildName, int guildMarkIdx, Text message, int userIdx,
                                       int guildIdx) {
    SendGuildMessage(-1, "", guildName, guildMarkIdx, message, userIdx, guildIdx);
}

void ChatStore::InitChat() {
    const UserInfo& info = *User::instance->userInfo;
    if (Store())
        store->Set(PresencePath(),
                   Json::Object({{"userId", info.userId}, {"userNickName", info.userNickName}}));
}

// Tests the field and does not call Store, which could open a connection just to remove an entry.
// The path is built from the current user, so this must run while User still holds the player who
// is leaving.
void ChatStore::DisposeChat() {
    if (store)
        store->Remove(PresencePath());
}

// Uses the store without a test, so callers must have made sure that there is one.
void ChatStore::Listen(ChatType channel, Text path) {
    store->Listen(path, CHAT_RECEIVE_LIMIT,
                  [this, channel](const Json& records) { OnValueChanged(channel, records); });
}

void ChatStore::OnStartGame() {
    InitChat();
    // InitChat has just tried to open the store through Store, so a null here means that there is
    // no player or no connection.
    if (!store)
        return;
    for (ChatType channel : {ChatType::normal, ChatType::system})
        Listen(channel, ChannelPath(channel));
    FollowGuild();
    RefreshChat();
}

void ChatStore::OnChangeGuild(GuildInfo*) {
    if (!Store())
        return;
    // Out of a guild, its lines are cleared first, so that the event in FollowGuild already
    // carries the empty list.
    if (User::instance->userInfo->guildIdx == 0)
        OnValueChanged(ChatType::guild, {});
    FollowGuild();
}

// Moves the guild listener to the player's present guild. Going from guild 5 to 7 ends the
// listener of 5, then sets applyedGuildIdx to 7 and listens there; going from 5 to 0 only ends the
// old one. An unchanged index does nothing, so repeated calls add no second listener.
void ChatStore::FollowGuild() {
    int guildIdx = User::instance->userInfo->guildIdx;
    if (applyedGuildIdx == guildIdx)
        return;
    if (applyedGuildIdx > 0) {
        store->Unlisten(GuildPath(std::exchange(applyedGuildIdx, 0)));
        eventChangeChats(ChatType::guild, chats[int(ChatType::guild)]);
    }
    if (guildIdx > 0)
        Listen(ChatType::guild, GuildPath(applyedGuildIdx = guildIdx));
}

// The records are the channel's whole present content, not an addition, so the old lines are
// thrown away first. An empty set clears the channel, as OnChangeGuild does.
void ChatStore::OnValueChanged(ChatType channel, const Json& records) {
    std::vector<Chat>& lines = chats[int(channel)];
    lines.clear();
    for (const auto& [key, record] : records.GetFields()) {
        // A record without a text and a time can be neither shown nor sorted, so it is skipped.
        if (!record["message"].IsText() || !record["time"].IsNumber())
            continue;
        Chat& chat = lines.emplace_back();
        FJson::Read(record, chat);
        if (!chat.userNickName.empty())
            StripPlayerTags(chat);
    }
    // The merged list is rebuilt before either event, so a listener finds both lists up to date.
    RefreshChat();
    eventChangeChats(channel, lines);
    eventChangeChats(ChatType::all, chats[int(ChatType::all)]);
}

void ChatStore::RefreshChat() {
    std::vector<Chat>& merged = chats[int(ChatType::all)];
    merged.clear();
    for (ChatType channel : {ChatType::normal, ChatType::system, ChatType::guild})
        merged.insert(merged.end(), chats[int(channel)].begin(), chats[int(channel)].end());
    // Lines with the same time keep the order in which they were added. Normal lines at 10 and 20
    // and a guild line at 10 become normal 10, guild 10, normal 20.
    std::ranges::stable_sort(merged, {}, &Chat::time);
}
