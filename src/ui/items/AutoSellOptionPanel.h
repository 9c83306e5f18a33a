#pragma once

#include <map>
#include <string>

#include "engine/ui/Toggle.h"

// Twelve switches, one for each rank of equipment from F upwards: what is found or summoned of a
// rank that is on is sold at once.
class AutoSellOptionPanel : public Component {
    COMPONENT(AutoSellOptionPanel, Component)

    std::map<std::string, Ref<Toggle>> toggleSubrank;

    // The level of the weapon summon from which a rank may be switched on.
    static int RequiredSummonLevel(size_t rankIdx);
    void OnToggleSubrank(const std::string& subrank, bool isOn);

    void OnCreated() override;
};
