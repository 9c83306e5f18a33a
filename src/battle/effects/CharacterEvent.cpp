/*
 * Sorts the kinds of unit event for effects that wait for them: which event object of a SkillUser
 * belongs to a kind, and which rules apply to it. The functions keep no state and don't call each
 * other, so a new kind has to be considered in each of them.
 */
#include "battle/effects/CharacterEvent.h"

#include "battle/units/SkillUser.h"

// The result points into `user` itself, so it must not be kept longer than that unit. Callers have
// to check for null before they subscribe.
UseEvent* UseEventOf(SkillUser& user, CharacterEvent event) {
    using enum CharacterEvent;
    switch (event) {
        case Hit:
            return &user.eventHitSkill;
        case Hitted:
            return &user.eventHittedSkill;
        case Heal:
            return &user.eventHealSkill;
        case Healed:
            return &user.eventHealedSkill;
        case Damage:
            return &user.eventDamageSkill;
        case Damaged:
            return &user.eventDamagedSkill;
        case Dodge:
            return &user.eventDodgeSkill;
        case Dodged:
            return &user.eventDodgedSkill;
        case CriticalHit:
            return &user.eventCriticalHitSkill;
        case CriticalHitted:
            return &user.eventCriticalHittedSkill;
        case TryHarmful:
            return &user.eventTryHarmfulSkill;
        case TryHarmfuled:
            return &user.eventTryHarmfuledSkill;
        case PeriodicDamage:
            return &user.eventPeriodicDamageSkill;
        case PeriodicDamaged:
            return &user.eventPeriodicDamagedSkill;
        case HarmfulHit:
            return &user.eventHarmfulHitSkill;
        case HarmfulHitted:
            return &user.eventHarmfulHittedSkill;
        case PhysicalDamage:
            return &user.eventPhysicalDamageSkill;
        case PhysicalDamaged:
            return &user.eventPhysicalDamagedSkill;
        case MagicalDamage:
            return &user.eventMagicalDamageSkill;
        case MagicalDamaged:
            return &user.eventMagicalDamagedSkill;
        case MeleeDamage:
            return &user.eventMeleeDamageSkill;
        case MeleeDamaged:
            return &user.eventMeleeDamagedSkill;
        case RangeDamage:
            return &user.eventRangeDamageSkill;
        case RangeDamaged:
            return &user.eventRangeDamagedSkill;
        case UsefulHit:
            return &user.eventUsefulHitSkill;
        case UsefulHitted:
            return &user.eventUsefulHittedSkill;
        case DamageWithStun:
            return &user.eventDamageWithStunSkill;
        case DamagedWithStun:
            return &user.eventDamagedWithStunSkill;
        // These five have no event of the UseEvent type here and lead to null. They are listed
        // instead of covered by a default, so a compiler that checks switches over enums can point
        // out a kind that was forgotten.
        case Kill:
        case Killed:
        case UseSkill:
        case UseBasic:
        case RegenLife:
            break;
    }
    return nullptr;
}

// Decides by spelling: "Damaged" and "Hitted" count, "Damage" and "Hit" don't. DamagedWithStun
// ends differently and is named separately. Renaming a kind can therefore change the answer, and a
// new one ending in "ed" counts at once.
bool IsReceiving(CharacterEvent event) {
    // The names of the unit that is acted upon end alike.
    return EnumName(event).ends_with("ed") || event == CharacterEvent::DamagedWithStun;
}

// Covers the receiving side of damage in its seven forms. Hitted, Healed and Dodged are not among
// them, and neither is Killed, which could otherwise never count.
bool NeedsLiving(CharacterEvent event) {
    using enum CharacterEvent;
    return event == Damaged || event == PeriodicDamaged || event == PhysicalDamaged ||
           event == MagicalDamaged || event == MeleeDamaged || event == RangeDamaged ||
           event == DamagedWithStun;
}

// Both sides of healing, of damage in general and of damage with stun. The narrower kinds, such as
// PhysicalDamage or PeriodicDamaged, answer false.
bool AsksForSkillType(CharacterEvent event) {
    using enum CharacterEvent;
    return event == Heal || event == Healed || event == Damage || event == Damaged ||
           event == DamageWithStun || event == DamagedWithStun;
}
