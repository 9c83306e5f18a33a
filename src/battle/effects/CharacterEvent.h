#pragma once

#include "engine/base/Enums.h"

// What can happen to a unit that an effect waits for.
ENUM(CharacterEvent, Kill, Killed, Hit, Hitted, Heal, Healed, Damage, Damaged, Dodge, Dodged,
     CriticalHit, CriticalHitted, UseSkill, TryHarmful, TryHarmfuled, PeriodicDamage,
     PeriodicDamaged, RegenLife, HarmfulHit, HarmfulHitted, UseBasic, PhysicalDamage,
     PhysicalDamaged, MagicalDamage, MagicalDamaged, MeleeDamage, MeleeDamaged, RangeDamage,
     RangeDamaged, UsefulHit, UsefulHitted, DamageWithStun, DamagedWithStun)
