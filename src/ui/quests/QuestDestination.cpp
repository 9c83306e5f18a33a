/*
 * Maps a quest's mission to the screen on which it advances and takes the player there. A single
 * switch answers both questions, so HasDestination and GoToMission agree about which missions have
 * a screen. QuestItem asks the first to decide whether its go button shows, and calls the second
 * on a click with nothing to claim. Chapter missions try for an exact stage before they fall back
 * on the switch.
 */
#include "ui/quests/QuestDestination.h"

#include "data/tables/ChapterCsvData.h"
#include "data/tables/QuestCsvData.h"
#include "ui/framework/UiSound.h"
#include "ui/heroes/CharacterPanel.h"
#include "ui/navigation/GotoUtil.h"

using enum QuestMission;

namespace {
using Destination = void (GotoUtil::*)();

// Yields a pointer to a GotoUtil method instead of calling it, so that asking whether a screen
// exists opens nothing. The return type also picks the overload: Goto_TeleportPanel exists with
// and without arguments, and here it is the one without. Several missions may share a screen. A
// mission that is not listed gives null, so a new one counts as having no screen until it gets a
// case.
Destination DestinationOf(QuestMission mission) {
    switch (mission) {
        case clearChapter:
        case moveChapter:
            return &GotoUtil::Goto_TeleportPanel;
        case clearDungeon:
        case clearArcade:
        case clearVr:
        case clearLabyrinth:
        case clearDefense:
        case clearBoss:
            return &GotoUtil::Goto_DungeonFrame;
        case damageBoss:
            return &GotoUtil::Goto_DungeonFrame_WorldBoss;
        case researchNormal:
            return &GotoUtil::Goto_ResearchFrame_Normal;
        case researchHunter:
            return &GotoUtil::Goto_ResearchFrame_Hunter;
        case researchMonster:
            return &GotoUtil::Goto_ResearchFrame_Monster;
        case setMonster:
            return &GotoUtil::Goto_ResearchFrame_SetBonus;
        case researchDungeon:
        case startResearchDungeon:
            return &GotoUtil::Goto_ResearchFrame_Dungeon;
        case levelUpHunter:
        case upgradeStar:
        case upgradeEquipment:
        case modifyEquipment:
            return &GotoUtil::Goto_HunterFrame;
        case ability:
        case tryAbility:
            return &GotoUtil::Goto_HunterFrame_Ability;
        case special:
            return &GotoUtil::Goto_ResearchFrame_Special;
        case rewardAttendance:
        case attendanceDay:
            return &GotoUtil::Goto_QuestFrame_Attendance;
        case completeDaily:
            return &GotoUtil::Goto_QuestFrame_Daily;
        case summonEquipment:
            return &GotoUtil::Goto_SummonFrame;
        case summonCharacter:
            return &GotoUtil::Goto_ScoutFrame;
        case equipEquipment:
        case combineEquipment:
        case allEquipments:
            return &GotoUtil::Goto_HunterFrame_Equipment;
        case setBonus:
            return &GotoUtil::Goto_HunterFrame_SetBonus;
        case equipDrone:
        case combineDrone:
        case upgradeDrone:
            return &GotoUtil::Goto_HunterFrame_Drone;
        case equipNano:
        case createNano:
            return &GotoUtil::Goto_HunterFrame_NanoMachine;
        case getCostume:
            return &GotoUtil::Goto_CostumeFrame;
        case createComputer:
        case upgradeComputer:
        case useCpu:
        case makeUncommonCom:
            return &GotoUtil::Goto_HunterFrame_Computer;
        case combineAmplifier:
        case upgradeAmplifier:
            return &GotoUtil::Goto_HunterFrame_Amplifier;
        case attackSatellite:
            return &GotoUtil::Goto_HunterFrame_Satellite;
        case roulette:
            return &GotoUtil::Goto_EventFrame_Roulette;
        case diceRotate:
            return &GotoUtil::Goto_EventFrame_Dice;
        case getSecret:
            return &GotoUtil::Goto_EventFrame_ChangeEvent;
        case useGuildCoin:
            return &GotoUtil::Goto_GuildFrame_Shop;
        case clearGuildBattle:
            return &GotoUtil::Goto_GuildFrame_Battle;
        case clearGuildDefense:
            return &GotoUtil::Goto_GuildFrame_GuildDefense;
        case buyRandom:
            return &GotoUtil::Goto_ShopFrame_Random;
        default:
            return nullptr;
    }
}
}  // namespace

bool HasDestination(const QuestCsvData& row) { return DestinationOf(row.mission) != nullptr; }

void GoToMission(const QuestCsvData& row) {
    GotoUtil& go = *GotoUtil::Instance;
    // A chapter quest whose missionNum is a key of chapterNumDict goes straight to that chapter
    // and stage. With an unknown number the code falls through to the switch, which opens the same
    // panel without naming a stage.
    if (row.mission == clearChapter || row.mission == moveChapter)
        if (ChapterCsvData** stage = ChapterCsvData::chapterNumDict.Find(row.missionNum))
            return go.Goto_TeleportPanel((*stage)->chapter, (*stage)->num);
    if (Destination destination = DestinationOf(row.mission)) {
        (go.*destination)();
        // What the quest asks for may lie beneath the widened list.
        if (CharacterPanel* heroes = CharacterPanel::instance;
            heroes && heroes->object->ActiveInHierarchy())
            heroes->SetExpand(false);
    } else if (row.mission != attendance && row.mission != rewardEAttendance &&
               row.mission != completeDay) {
        // The sound is the only answer to a mission without a screen; for the three missions
        // excluded above nothing happens at all.
        UiSound::Play(&AudioClips::costumeSelectSound);
    }
}
