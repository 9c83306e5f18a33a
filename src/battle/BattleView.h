#pragma once

#include <string>

#include "data/enums/RewardType.h"
#include "engine/base/Enums.h"
#include "engine/base/Event.h"

class AttributeContainer;
class SceneObject;

// What a fight asks of those who show it. Nobody has to listen: a fight without pictures and sound
// ends the same way.
class BattleView {
public:
    // Visual effects are wanted: no power saving, and the player has not switched them off.
    inline static bool fxOn = false;
    // Likewise floating numbers.
    inline static bool numbersOn = false;

    // What floats up over a unit. `text` is what Normal says, or the id of a gained item; `gained`
    // is only used by Gain.
    ENUM_MEMBER(Number, Damage, Heal, Shield, Absorb, Normal, Gain)
    struct FloatingNumber {
        Number kind = Number::Damage;
        double amount = 0;
        bool critical = false;
        std::string text;
        RewardType gained = RewardType::none;  // gold, ingots, stones, an item
    };
    inline static Event<SceneObject&, const FloatingNumber&> eventNumber;

    // A fighter knows who it is: new, or one of its kind that is used again.
    inline static Event<AttributeContainer&> eventUnit;
    inline static Event<AttributeContainer&, const std::string&> eventSpeechBubble;
    // A sound by its name, at an object, with its pitch.
    inline static Event<SceneObject&, const std::string&, float> eventSound;

    // Plays it a little higher or lower each time.
    static void PlaySound(SceneObject& at, const std::string& sound);
};
