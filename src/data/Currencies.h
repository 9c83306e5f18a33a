#pragma once

#include <span>
#include <string_view>

#include "data/enums/RewardType.h"

// Everything that has an icon or a name of its own beside a number, one row each; most of it the
// player owns. The field of the player's record, the key that saves it and the kind of reward all
// have the same name.
struct Currency {
    enum class Purse {
        shown,    // nobody owns it
        counted,  // a whole number
        wide,     // one beyond 32 bits
        daily     // a whole number that each day fills up, and that can't be given
    };

    RewardType type;
    Purse purse = Purse::shown;
    std::string_view icon = {};  // a picture of UI/UI_Icon
    // Texts, in Korean. A description that doesn't begin with the name is read after it.
    const char* name = "";
    const char* description = "";
    const char* logName = "";  // empty: what one gets of it is not worth a line in the log
    const char* tab = "";      // fills "{0}" of the description

    static std::span<const Currency> All();
    static const Currency* Find(RewardType type);
    static bool IsCounted(RewardType type);
};
