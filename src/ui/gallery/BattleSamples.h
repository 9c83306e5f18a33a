#pragma once

#include "ui/battle/CharacterBattleResult.h"

// Lets the gallery's raid rows be chosen, and puts the player's first hero into the row of a
// result.
class BattleSamples : public Component {
    COMPONENT(BattleSamples, Component, raids, share, overlayPref)
    REQUIRED(raids, share, overlayPref)

    Ref<SceneObject> raids;
    Ref<CharacterBattleResult> share;
    Ref<SceneObject> overlayPref;  // covers the way to the town

    void OnFirstRun() override;
};
