#pragma once

#include <string>
#include <vector>

#include "core/collections/OrderedMap.h"
#include "net/ChatStore.h"
#include "player/ChatBlockInfo.h"

// How the records of the chat read.
namespace ChatLines {

using Blocked = OrderedMap<int, std::string>;

inline constexpr std::string_view localizeToken = "<localize>-";

// A line with its line break; empty for a line of the system that can't be read.
std::string ChatToString(const Chat& chat);
std::string GetRankPrefixStr(int rank);

// Writes the newest lines of players who are not blocked over `text`, the oldest first.
void WriteNewest(std::string& text, const std::vector<Chat>& chats, const Blocked& blocked,
                 int count);

// Who has written lately and is not blocked yet, the latest first and 20 at most. Earlier names
// follow in brackets: "A (B) (C)".
std::vector<ChatBlockInfo> BlockCandidates(const std::vector<Chat>& chats, int ownUserIdx,
                                           const Blocked& blocked);

// A mail to the support, into which the player writes whom they report.
std::string ReportLink(std::string_view userId, std::string_view device, std::string_view system);

// The channel that the player has chosen on this device.
ChatType ChosenChannel();
void ChooseChannel(ChatType channel);

}  // namespace ChatLines
