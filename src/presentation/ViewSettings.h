#pragma once

#include "engine/base/Event.h"

// What the player wants to see of a battle. The settings screen writes the preferences, the power
// saver its switch; the fight and its pictures only read here.
class ViewSettings {
public:
    inline static bool showFx = true;            // "__fx__"
    inline static bool showDamageText = true;    // "__damageText__"
    inline static bool showsEverything = false;  // whatever the preferences say

    // Nobody watches: neither a window nor pictures. Bodies, effects and numbers are left out.
    static bool IsUnseen();

    static bool IsPowerSaving();
    static void SetPowerSaving(bool on);

    // Reads the preferences anew, and tells the fight.
    static void Refresh();
    inline static Event<> eventChanged;
};
