#pragma once

#include <string>

#include "engine/base/Enums.h"
#include "engine/base/Event.h"

class AttributeContainer;
class GaugeBar;
class Life;
class SceneObject;

ENUM(FloatingKind, None, Damage, Heal, LevelUp, Gold, Critical, Shield, Absorb, Miss, Normal,
     NormalSlow, UI, UISlow)

// A number or word that rises from a fighter.
struct FloatingText {
    FloatingKind kind = FloatingKind::None;
    SceneObject* holder = nullptr;
    double value = 0;
    std::string text;  // shown instead of the value unless empty
    bool critical = false;
    int teamIdx = 0;
};

// What a fight lets others show and play. Nobody has to listen, and no fight ends otherwise
// because somebody does.
struct BattleSights {
    static inline bool isPowerSaving = false;
    static inline bool showFx = true;          // the player's setting for effects
    static inline bool showDamageText = true;  // and for floating numbers

    static bool FxOn() { return showFx && !isPowerSaving; }
    static bool NumbersOn() { return showDamageText && !isPowerSaving; }

    static inline Event<const FloatingText&> eventText;
    // A word above a unit that uses a skill.
    static inline Event<AttributeContainer&, const std::string&> eventSpeechBubble;
    static inline Event<SceneObject&> eventPlayAudio;  // the object that carries the sound
};
