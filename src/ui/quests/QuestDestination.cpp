#include "ui/quests/QuestDestination.h"

#include "data/tables/ChapterCsvData.h"
#include "data/tables/QuestCsvData.h"
#include "ui/framework/GotoUtil.h"
#include "ui/framework/UiSound.h"

void GoToMission(const QuestCsvData& row) {
    GotoUtil& go = *GotoUtil::Instance;
    switch (row.mission) {
        using enum QuestMission;
        case clearChapter:
        case moveChapter:
            if (ChapterCsvData** stage = ChapterCsvData::chapterNumDict.Find(row.missionNum))
                return go.Goto_TeleportPanel((*stage)->chapter, (*stage)->num);
            return go.Goto_TeleportPanel();  // any stage will do
        case clearDungeon:
        case clearArcade:
        case clearVr:
        case clearLabyrinth:
        case clearDefense:
        case clearBoss:
            return go.Goto_DungeonFrame();
        case damageBoss:
            return go.Goto_DungeonFrame_WorldBoss();
        case researchNormal:
            return go.Goto_ResearchFrame_Normal();
        case researchHunter:
            return go.Goto_ResearchFrame_Hunter();
        case researchMonster:
            return go.Goto_ResearchFrame_Monster();
        case setMonster:
            return go.Goto_ResearchFrame_SetBonus();
        case researchDungeon:
        case startResearchDungeon:
            return go.Goto_ResearchFrame_Dungeon();
        case levelUpHunter:
        case upgradeStar:
        case upgradeEquipment:
        case modifyEquipment:
            return go.Goto_HunterFrame();
        case ability:
        case tryAbility:
            return go.Goto_HunterFrame_Ability();
        case special:
            return go.Goto_ResearchFrame_Special();
        case rewardAttendance:
        case attendanceDay:
            return go.Goto_QuestFrame_Attendance();
        case completeDaily:
            return go.Goto_QuestFrame_Daily();
        case summonEquipment:
            return go.Goto_SummonFrame();
        case summonCharacter:
            return go.Goto_ScoutFrame();
        case equipEquipment:
        case combineEquipment:
        case allEquipments:
            return go.Goto_HunterFrame_Equipment();
        case setBonus:
            return go.Goto_HunterFrame_SetBonus();
        case equipDrone:
        case combineDrone:
        case upgradeDrone:
            return go.Goto_HunterFrame_Drone();
        case equipNano:
        case createNano:
            return go.Goto_HunterFrame_NanoMachine();
        case getCostume:
            return go.Goto_CostumeFrame();
        case createComputer:
        case upgradeComputer:
        case useCpu:
        case makeUncommonCom:
            return go.Goto_HunterFrame_Computer();
        case combineAmplifier:
        case upgradeAmplifier:
            return go.Goto_HunterFrame_Amplifier();
        case attackSatellite:
            return go.Goto_HunterFrame_Satellite();
        case roulette:
            return go.Goto_EventFrame_Roulette();
        case diceRotate:
            return go.Goto_EventFrame_Dice();
        case getSecret:
            return go.Goto_EventFrame_ChangeEvent();
        case useGuildCoin:
            return go.Goto_GuildFrame_Shop();
        case clearGuildBattle:
            return go.Goto_GuildFrame_Battle();
        case clearGuildDefense:
            return go.Goto_GuildFrame_GuildDefense();
        case buyRandom:
            return go.Goto_ShopFrame_Random();
        case attendance:
        case rewardEAttendance:
        case completeDay:
            return;
        default:
            UiSound::Play(&AudioClips::costumeSelectSound);
    }
}
