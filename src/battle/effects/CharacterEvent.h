#pragma once

#include "battle/skills/SkillUseInfo.h"
#include "engine/base/Enums.h"
#include "engine/base/Event.h"

class SceneObject;
class SkillUser;

// What can happen to a unit that an effect waits for.
ENUM(CharacterEvent, Kill, Killed, Hit, Hitted, Heal, Healed, Damage, Damaged, Dodge, Dodged,
     CriticalHit, CriticalHitted, UseSkill, TryHarmful, TryHarmfuled, PeriodicDamage,
     PeriodicDamaged, RegenLife, HarmfulHit, HarmfulHitted, UseBasic, PhysicalDamage,
     PhysicalDamaged, MagicalDamage, MagicalDamaged, MeleeDamage, MeleeDamaged, RangeDamage,
     RangeDamaged, UsefulHit, UsefulHitted, DamageWithStun, DamagedWithStun)

// Own object, the other unit's, and the use.
using UseEvent = Event<SceneObject*, SceneObject*, SkillUseInfo&>;

// The event of a unit behind a hit, blow or heal; null for those of another kind.
UseEvent* UseEventOf(SkillUser& user, CharacterEvent event);
// Raised on the unit that is acted upon.
bool IsReceiving(CharacterEvent event);
// Does not count once the unit is dead.
bool NeedsLiving(CharacterEvent event);
// Whoever reacts to it may ask which kind of skill has hurt or healed.
bool AsksForSkillType(CharacterEvent event);
