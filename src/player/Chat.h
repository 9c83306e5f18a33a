#pragma once

#include <optional>
#include <string>

#include "engine/base/Fields.h"

// One line of the chat.
struct Chat {
    FIELDS(Chat, myRank, userNickName, guildName, guildMarkIdx, message, userIdx, time)
    int myRank = 0;
    std::string userNickName;
    std::string guildName;
    int guildMarkIdx = -1;
    std::string message;
    int userIdx = 0;
    int64_t time = 0;  // ticks of the server's clock

    Chat() = default;
    explicit Chat(std::string message) : message(std::move(message)) {}
    // Without a time it is said now.
    Chat(int myRank, std::string userNickName, std::string guildName, int guildMarkIdx,
         std::string message, int userIdx, std::optional<int64_t> time = {});
};
