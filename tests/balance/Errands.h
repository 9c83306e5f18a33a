#pragma once

#include <string>
#include <vector>

#include "data/enums/BattleType.h"
#include "data/enums/QuestMission.h"
#include "engine/loop/Routine.h"

class AttributeContainer;
class UserInfo;

// What a sensible player does, who pays no money and watches no advertisement. An errand decides
// by the player's record, as a person does by the red dots, and acts only through the screens.
namespace Errands {
using Heroes = std::vector<AttributeContainer*>;

UserInfo& Record();
bool HasCleared(int chapterNum);
bool MainQuestAsksFor(QuestMission mission);
Heroes Team();
Heroes Bench();  // all others, the most gifted first
// How strong a hero is by birth and stars, whatever its level and equipment.
double Gift(const AttributeContainer& hero);

// --- Income.cpp
Routine ClaimMainQuests();
Routine ClaimGifts();  // mail, quests, events, the village's wheel, boxes, buffs
Routine JoinGuild();
Routine Shop();
Routine Summon();

// --- Growth.cpp
Routine Awaken();
Routine Equip();
Routine Enchant();
Routine Research();
Routine LevelUp();
Routine Specialize();

// --- Battles.cpp
Routine FollowGuide();
Routine SwitchToAutomatic();
Routine ChooseTeam();
Routine SendAdventurers();
Routine RunDungeons();
Routine Fight(
    BattleType type);  // from the question before a dungeon, with the team of the chapters
Routine PushOn();
}  // namespace Errands
