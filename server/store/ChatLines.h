#pragma once

#include "server/store/Standings.h"

namespace server {

// What the server is called in Korea, and elsewhere. Both are the same server with the same chat.
constexpr std::string_view serverId = "kr", globalServerId = "gl";

// A line without a name is the server's own.
struct ChatLine {
    int rank = -1;
    std::string name = {}, guildName = {};
    int guildMark = -1;
    std::string message;
    int userIdx = 0;
};

inline ChatLine LineOf(const Standing& sender, int rank, std::string message) {
    return {rank,
            sender.name,
            sender.guildName,
            sender.guildMark.value_or(-1),
            std::move(message),
            sender.userIdx};
}

}  // namespace server

// The channels of the chat, each named by its path in the chat store.
namespace server::chatLines {

std::string PublicChannel(std::string_view language);
std::string SystemChannel(std::string_view language);
std::string GuildChannel(int guildIdx);

// Returns its key; keys and times rise with every line of the whole chat. A channel keeps its last
// 100.
std::string Add(Database& db, const std::string& channel, const ChatLine& line, Time now);
Json Last(Database& db, const std::string& channel, int count);  // by key; null when empty
// Of what the made-up players have said there, only the latest lines stay.
void KeepMadeUp(Database& db, const std::string& channel, int count);
void Clear(Database& db, const std::string& channel);

}  // namespace server::chatLines
