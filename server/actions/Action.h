#pragma once

#include <span>
#include <string_view>

#include "server/actions/Call.h"

namespace server {

// One path of the server. Asked again, an action leaves the same state and gives the same answer.
struct Action {
    enum class Kind {
        ordinary,
        // Its effect adds up. It is told when it is asked again: see Call::repeated.
        counting,
        // Keeps progress or ends a session, so neither a maintenance nor a ban stands in its way.
        essential,
        // Comes before a login: the envelope names nobody.
        anonymous,
        // The same, and answered to a game of any age.
        greeting
    };

    std::string_view path;
    void (*run)(Call& call);
    Kind kind = Kind::ordinary;
};

using Actions = std::span<const Action>;

// The families, each in the file of its name.
Actions LoginActions();
Actions AccountActions();
Actions SaveActions();
Actions DayActions();
Actions ResearchActions();
Actions LogActions();
Actions ShopActions();
Actions GuildEntryActions();
Actions GuildOfficeActions();
Actions ChatActions();
Actions RankingActions();
Actions BattleActions();

std::vector<const Action*> AllActions();
const Action* FindAction(std::string_view path);

}  // namespace server
