#include "engine/base/ProgramLoad.h"
#include "engine/scene/Component.h"

namespace {
// Who acts first within a physics step. States come before skills, so a use that starts in one step
// advances from the next; effects come last, so one made in a step also lands in it.
const AtProgramLoad order(1, [] {
    ComponentType::SetStepOrder({"StageSystem", "SpreadSystem", "RegenLifeSystem", "SkillUser",
                                 "ISkillState", "SkillMover", "Skill", "Mover", "Projectile",
                                 "ProjectileMove", "Eyer", "Forcer", "Life", "SkillEffectSystem"});
});
}  // namespace
