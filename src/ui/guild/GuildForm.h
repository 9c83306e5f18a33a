#pragma once

#include "core/io/Json.h"
#include "player/GuildInfo.h"

// What a player has entered for a guild, and what is said of it before the server is asked.
struct GuildForm {
    std::string name{}, desc{}, notice{};
    int markIdx = 0, joinType = 0;

    // Why this guild cannot be founded, as the player reads it; empty when it can.
    std::string FoundingRefusal(int gems) const;

    struct Changes {
        std::string refusal{};         // empty: the fields can be sent
        Json fields = Json::Object();  // only what differs from the guild
    };
    Changes ChangesOf(const GuildInfo& guild, int gems) const;
};
