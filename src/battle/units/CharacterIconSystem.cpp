#include "battle/units/CharacterIconSystem.h"

#include "battle/units/CreatedStuff.h"
#include "engine/base/ProgramLoad.h"
#include "engine/scene/SceneFile.h"

namespace {
const AtProgramLoad reset(100, [] {
    CharacterIconSystem::lifeBar = nullptr;
    CharacterIconSystem::lifeBarEnemy = nullptr;
});

SceneObject* Find(const std::string& path) {
    return Templates::Exists(path) ? Templates::Get(path) : nullptr;
}
}  // namespace

CreatedStuff* CharacterIconSystem::GetSkillEffectMonster(const std::string& uniqueId) {
    SceneObject* pref = uniqueId.empty() ? nullptr : Find("effects/monsters/" + uniqueId);
    return pref ? pref->GetComponent<CreatedStuff>() : nullptr;
}

SceneObject* CharacterIconSystem::GetCharacter(const std::string& uniqueId) {
    return Find("units/heroes/" + uniqueId);
}
