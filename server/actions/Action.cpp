/*
 * Gathers the action tables of the families into one list and finds the action for a request's
 * path in it.
 */
#include "server/actions/Action.h"

namespace server {

std::vector<const Action*> AllActions() {
    std::vector<const Action*> all;
    for (Actions family : {LoginActions(), AccountActions(), SaveActions(), DayActions(),
                           ResearchActions(), LogActions(), ShopActions(), GuildEntryActions(),
                           GuildOfficeActions(), ChatActions(), RankingActions(), BattleActions()})
        for (const Action& action : family)
            all.push_back(&action);
    return all;
}

const Action* FindAction(std::string_view path) {
    // Built on the first call and kept; were two families to hold the same path, the earlier one
    // would win.
    static const std::vector<const Action*> all = AllActions();
    auto found = std::ranges::find(all, path, &Action::path);
    return found == all.end() ? nullptr : *found;
}

}  // namespace server
