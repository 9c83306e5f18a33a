#pragma once

#include <array>
#include <functional>
#include <vector>

#include "engine/base/Enums.h"
#include "engine/base/Event.h"
#include "engine/base/Ref.h"

class AttributeContainer;
class ChapterCsvData;
class CreatedStuff;
class SceneObject;
class Skill;

ENUM(StageState, Ready, WaitForServer, Going, Gather, MoveNext, PreEnd, End, Story)

// What units and skills need to know of the stage they fight on. The stage writes it; a fight
// without a stage fills it by hand.
class BattleContext {
public:
    static BattleContext& Get();  // the only one; fresh at every program load

    StageState stageState = StageState::Ready;
    // The party in its formation, then the monsters.
    std::array<std::vector<Ref<AttributeContainer>>, 2> battleCharacters;
    Ref<AttributeContainer> leaderCharacter;
    float minPosX = -1000, maxPosX = 1000, minPosZ = -1000, maxPosZ = 1000;

    const ChapterCsvData* currentChapterData = nullptr;
    int currentDungeonNum = 0;
    bool isInfinityMode = false;
    bool isFirstGuideChapter = false;
    bool teleporting = false;
    float feverRate = 1;

    Ref<SceneObject> levelItems;  // holds the heroes and whatever is summoned
    // What each hero has dealt, by its place in the party.
    std::array<double, 5> dealedDamageForDPSMeters{};

    // Templates.
    Ref<CreatedStuff> damageSkillEffectPref, damageStiffSkillEffectPref;
    Ref<CreatedStuff> physicalProtectSkillEffectPref, magicalProtectSkillEffectPref;
    Ref<SceneObject> fxChargeTemplate;

    // How far units keep from their neighbours: a factor on their radius, and another on the walk.
    float baseBoundMod = 1.5f, moveBoundMod = 1.3333f;

    // Takes a dead monster off the stage. Without a stage it is taken off the list and destroyed.
    std::function<void(AttributeContainer&)> removeMonster;
    Event<Skill&> eventChangeSkillRandomLevel;
    Event<AttributeContainer&> eventAddStageAttr;

    bool IsLeader(const AttributeContainer& attr) const;
    void RemoveMonster(AttributeContainer& attr);
};
