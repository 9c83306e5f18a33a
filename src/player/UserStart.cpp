// How a loaded record becomes a player who plays.

#include "battle/stage/StageSystem.h"
#include "battle/units/SkillUser.h"
#include "core/async/DelayCall.h"
#include "core/io/FJson.h"
#include "core/log/Trace.h"
#include "data/GameConst.h"
#include "data/tables/GuideCsvData.h"
#include "engine/scene/Scene.h"
#include "player/AttributeContainer.h"
#include "player/PlayerView.h"
#include "player/RemoteConfig.h"
#include "player/RequestPort.h"
#include "player/User.h"

// Turns a loaded record into the running player. SetRecord puts the record in place and lets
// InitUserInfo rebuild what is derived from it: the bag's entries, the heroes and the bonuses.
// StartGame needs a record that is already set; it settles what is owed, tells the listeners and,
// through the started flag, lets OnFrame begin its work. The remaining methods swap the remote
// config, change the title that is shown and lead back to the loading scene.
void User::SetRecord(std::shared_ptr<UserInfo> record) {
    StageSystem::reservedId.clear();
    staticUserInfo = userInfo = std::move(record);
    InitUserInfo();
    if (userInfo->currentChapterNum == 0)
        userInfo->currentChapterNum = ChapterCsvData::firstFieldNum;
    // A record that no login has brought plays by the device's clock.
    if (modServerTime == DateTimeOffset())
        SetServerTime(DateTimeOffset::Now());
}

void User::InitUserInfo() {
    // The heroes' objects may have served another record in this scene.
    for (const auto& attr : attrList)
        if (attr) {
            // Done before the list is cleared, as the list is the way to reach these objects here.
            attr->equippedEquipments = {};
            attr->curUserInfo = nullptr;
            attr->myCharacterIdx = -1;
        }
    attrList.clear();
    attrsForPowerSort.clear();
    myAttrs.clear();
    nonEquipableEquipments.clear();
    monsterBonuses.clear();
    needCalcPower = true;

    UserInfo& info = *userInfo;
    // One entry for each rank of equipment, however few the server sent.
    if (size_t ranks = GameConst::EquipmentRankStrs.size(); info.autoSellOption.size() < ranks)
        info.autoSellOption.resize(ranks);
    info.powerAllSaved = info.powerAll;
    info.power5Saved = info.power5;
    info.power1Saved = info.power1;
    for (size_t i = 0; i < info.equipments.size(); ++i) {
        // A hole in the bag ends the loading with an exception, which SetRecord passes on to its
        // caller.
        if (!info.equipments[i])
            throw std::runtime_error(Format("place {0} of the bag holds no record", i));
        info.equipments[i]->Init(int(i));
        // Keyed by uniqueId: of two places with the same id the later one stands.
        if (!info.equipments[i]->csvData->IsEquipable())
            nonEquipableEquipments[info.equipments[i]->uniqueId] = info.equipments[i];
    }
    for (size_t i = 0; i < info.myCharacters.size(); ++i) {
        if (!info.myCharacters[i])
            throw std::runtime_error(Format("place {0} of the heroes holds no record", i));
        InitAttr(int(i));
    }
    // A pass of its own, so that equipment is put on only when the whole bag and all heroes have
    // been initialised.
    for (const auto& attr : attrList) {
        attr->InitEquipEquipments();
        attr->skillUser->enabled = false;
    }
    CalcAllBonuses();
}

void User::SetRemoteConfig(const Json& remoteConfig) {
    // Begins from the defaults, so that nothing of the former config outlasts the new one. The
    // events follow once it has been read.
    RemoteConfig::current = {};
    FJson::Read(remoteConfig, RemoteConfig::current);
    PlayerView::eventRemoteConfig();
    eventChangeRemoteConfig();
}

void User::StartGame() {
    try {
        // Without the table of lessons there is none that anything could wait for.
        constexpr int pastAllLessons = 14;
        if (GuideCsvData::dictList.empty() && userInfo->guideQuestIdx < pastAllLessons)
            InvokeEventUpdateUserInfoInt("guideQuestIdx", userInfo->guideQuestIdx = pastAllLessons,
                                         true);
        CheckEventAndNotice("Start");
        // From here on OnFrame does its work. An exception before this line leaves it idle; one
        // after it is traced, the rest of the start is skipped, and the frames run all the same.
        started = true;
        if (StageSystem::instance)
            StageSystem::instance->ShowTeleportEffectAni(false, StageSystem::teleportTime);
        // Who bought the advertisements away before that counted is still owed it.
        if (HasAdRemoveItem())
            AddQuestCount(QuestMission::getBuff4, 1);
        CompleteEndedQuests();
        eventStartGame();
        CollectIncome(true);
        forceChangeToSingle = false;
        forceChangeTargetChapterData = nullptr;
        forceChangeTargetBattleNum = -1;
        // The key is given its own value again; the call is made for its event and its save.
        SetCalledTitleKey(userInfo->calledTitleKey);
    } catch (const std::exception& error) {
        vn::traceError(std::string("Exception : ") + error.what());
    }
}

void User::SetCalledTitleKey(const std::string& calledTitleKey) {
    userInfo->calledTitleKey = calledTitleKey;
    eventChangeCalledTitleKey(calledTitleKey);
    SavePort::setString("calledTitleKey", calledTitleKey);
    SavePort::saveNow();
}

void User::ForceGotoTitle() {
    RequestPort::showDarkPanelForGameClose();
    // The lambda captures nothing, so it does not depend on this User still being there when it
    // runs.
    vn::delayCallIgnoreTimeScale(0, [] { Scenes::LoadInBackground("LoadingScene"); });
}
