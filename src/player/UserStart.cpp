// How a loaded record becomes a player who plays.

#include "battle/stage/StageSystem.h"
#include "battle/units/SkillUser.h"
#include "data/tables/EquipmentCsvData.h"
#include "player/AttributeContainer.h"
#include "player/User.h"

void User::SetRecord(std::shared_ptr<UserInfo> record) {
    StageSystem::reservedId.clear();
    staticUserInfo = userInfo = std::move(record);
    InitUserInfo();
    if (userInfo->currentChapterNum == 0)
        userInfo->currentChapterNum = ChapterCsvData::firstFieldNum;
}

void User::InitUserInfo() {
    UserInfo& info = *userInfo;
    info.powerAllSaved = info.powerAll;
    info.power5Saved = info.power5;
    info.power1Saved = info.power1;
    nonEquipableEquipments.clear();
    for (size_t i = 0; i < info.equipments.size(); ++i) {
        info.equipments[i]->Init(int(i));
        if (!info.equipments[i]->csvData->IsEquipable())
            nonEquipableEquipments[info.equipments[i]->uniqueId] = info.equipments[i];
    }
    attrList.clear();
    attrsForPowerSort.clear();
    for (size_t i = 0; i < info.myCharacters.size(); ++i)
        InitAttr(int(i));
    for (const auto& attr : attrList) {
        attr->InitEquipEquipments();
        attr->skillUser->enabled = false;
    }
    CalcAllBonuses();
}

void User::StartGame() {
    started = true;
    if (StageSystem::instance)
        StageSystem::instance->ShowTeleportEffectAni(false, StageSystem::teleportTime);
    eventStartGame();
}
