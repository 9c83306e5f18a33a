/*
 * Switches its object off when a battle starts and on again when it ends; without a BattleSystem
 * it stays as it is.
 */
#include "ui/battle/BattleVisibleOff.h"

#include "battle/stage/BattleSystem.h"

REGISTER_COMPONENT(BattleVisibleOff)

void BattleVisibleOff::OnCreated() {
    BattleSystem* battle = BattleSystem::instance;
    if (!battle)
        return;
    battle->eventStartBattle.Add(this, [this](const auto&...) { object->SetActive(false); });
    battle->eventEndBattle.Add(this, [this](const auto&...) { object->SetActive(true); });
}
