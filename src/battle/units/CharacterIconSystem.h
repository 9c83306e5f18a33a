#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/SceneObject.h"

class CreatedStuff;
struct Sprite;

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
    static SceneObject* GetAttributeContainerPrefab(const std::string& uniqueId);

    // --- pictures; null when there is none of that name
    static const Sprite* GetBanner(std::string_view name);  // in small letters
    static const Sprite* GetUpgrade(std::string_view name);
    static const Sprite* GetEquipmentIcon(std::string_view name);
    static const Sprite* GetChracterIcon(std::string_view heroId) {
        return GetEquipmentIcon(heroId);
    }
    static const Sprite* GetUIIcon(std::string_view name);
    static const Sprite* GetCraftIcon(std::string_view name);
    static const Sprite* GetMonster(std::string_view name);
    static const Sprite* GetSkillIcon(std::string_view name);
    static const Sprite* GetIllust(std::string_view name);
    static const Sprite* GetUI(std::string_view name);  // decorations
    static const Sprite* GetCostumeIcon(std::string_view name);
    // By the name of an element.
    static const Sprite* GetElementSmallIcon(std::string_view element);
    static const Sprite* GetElementCharacterIcon(std::string_view element);
    // Frames of items, by rank from 0 or by its letters ("AAA+").
    static const Sprite* GetRankFrame(int grade);
    static const Sprite* GetRankFrameSubRank(std::string_view subRank);
    static const Sprite* tierBaseFrame() { return GetRankFrame(0); }
    // Frames of heroes, by stars from 1; more than 9 look like 9.
    static const Sprite* GetRankCharacterFrame(int grade);
    static const Sprite* GetRankImageStr(int grade);

    // --- no caller in the game yet
    static const Sprite* GetAttributeIcon(std::string_view name);
};
