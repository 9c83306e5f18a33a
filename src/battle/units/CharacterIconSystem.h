#pragma once

#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"

class CreatedStuff;

// The templates and pictures that units ask for by name. A picture is the name of its sprite; the
// atlases know what it looks like.
class CharacterIconSystem {
public:
    // The life gauge of the party and of everybody else.
    static inline Ref<SceneObject> lifeBar, lifeBarEnemy;
    static inline std::vector<std::string> guildMarkSprites;

    // What a monster's blows may leave on the struck, by its row's `monsterSkillId`; null for most.
    static CreatedStuff* GetSkillEffectMonster(const std::string& uniqueId);
    // The hero as it fights, by its table id; null when there is none.
    static SceneObject* GetCharacter(const std::string& uniqueId);
};
