#pragma once

#include <string>

// The game has no web site, no shop page and no mailbox. As long as its addresses are those that
// lead nowhere, what would stand there is shown inside the game.
class LocalPages {
public:
    // False for an address that belongs to somebody else.
    static bool Show(const std::string& url);
};
