#pragma once

#include <string>
#include <string_view>
#include <vector>

// Web pages, store pages and mails, handed to the programs that the player has for them.
namespace Links {
// Addresses may come from the server, so only http, https, mailto and market are opened; the rest
// is logged and dropped. A simulated run opens nothing. False: dropped, or there is no opener.
bool Open(const std::string& address);

// Every address that Open has let through in this run, the last one at the end.
const std::vector<std::string>& Opened();

// A text as it may stand inside an address, such as the subject of a mail: "a b" is "a%20b".
std::string Escape(std::string_view text);
}  // namespace Links
