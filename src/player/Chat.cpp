/*
 * Builds a chat line from its parts and stamps it with the server clock's current ticks when the
 * caller passes no time.
 */
#include "player/Chat.h"

#include "player/User.h"

Chat::Chat(int myRank, std::string userNickName, std::string guildName, int guildMarkIdx,
           std::string message, int userIdx, std::optional<int64_t> time)
    : myRank(myRank),
      userNickName(std::move(userNickName)),
      guildName(std::move(guildName)),
      guildMarkIdx(guildMarkIdx),
      message(std::move(message)),
      userIdx(userIdx),
      time(time.value_or(User::ServerNow().ClockTicks())) {}
