#pragma once

#include <array>
#include <string>
#include <vector>

#include "battle/stage/CharacterStatisticInfo.h"
#include "core/collections/OrderedMap.h"
#include "core/io/Json.h"
#include "engine/base/Enums.h"
#include "engine/scene/Component.h"
#include "player/BattleUserInfo.h"
#include "player/ItemInfo.h"

class BattleCharacterItem;
class Button;
class Label;
class Life;

// A battle of the player's team against another player's: counts who still stands, and tells the
// server how it ended. The fighters are the stage's.
class BattleSystem : public Component {
    COMPONENT(BattleSystem, Component, battleGoingFrame, tipObject, buttonPVPGiveUp, popupPVPGiveUp,
              textBattleTime, textName0, textName1, battleCharacterItem0, battleCharacterItem1,
              currentTeamMemberCount0, currentTeamMemberCount1, defaultPreEndTime,
              defaultBattleTime)
    ENUM_MEMBER(BattleState, Ready, WaitForServer, Going, PreEnd, End, Gather)
    // One fight, or one after another.
    ENUM_MEMBER(BattleType, Normal, Continuous)

    static inline Ref<BattleSystem> instance;

    Ref<SceneObject> battleGoingFrame, tipObject;
    Ref<Button> buttonPVPGiveUp;
    Ref<SceneObject> popupPVPGiveUp;
    Ref<Label> textBattleTime, textName0, textName1;
    std::vector<Ref<BattleCharacterItem>> battleCharacterItem0, battleCharacterItem1;
    int currentTeamMemberCount0 = 0, currentTeamMemberCount1 = 0;  // the living of both sides
    float defaultPreEndTime = 0, defaultBattleTime = 0;

    BattleState battleState = BattleState::Ready;
    BattleType battleType = BattleType::Normal;
    int conBattleIdx = 0;     // fights won in a row
    float remainEndTime = 0;  // until the result may be shown
    float remainBattleTime = 0;
    int result = 0;  // 1 won, 0 lost or given up
    double gold = 0;
    int rewardDia = 0, pvpPoint = 0, rewardPoint = 0;
    OrderedMap<int, std::vector<BattleUserInfo>> battleInfos;
    std::vector<ItemInfo> rewardItems;
    OrderedMap<int32_t, CharacterStatisticInfo> statisticInfos;  // by the number of a unit

    Event<const BattleUserInfo&> eventPrepareBattle, eventStartBattle;
    // The result, gold, gems, shop tickets, points and items.
    Event<const BattleUserInfo&, int, double, int, int, int, const std::vector<ItemInfo>&>
        eventEndBattle;

    bool IsReady() const { return battleState == BattleState::Ready; }
    bool IsBattle() const {
        return battleState == BattleState::Going || battleState == BattleState::PreEnd;
    }
    void OnClickGiveUp();
    void OnClickGiveUpConfirm() { EndBattle(0, 0.1f); }
    void EndBattle(int result, float preEndTime);

    void OnDie(Life& life);
    void OnDieTeam0(Life&);
    void OnDieTeam1(Life&);
    void OnResurrectTeam0(Life&) { ++currentTeamMemberCount0; }
    void OnResurrectTeam1(Life&) { ++currentTeamMemberCount1; }

    void OnCreated() override;

    // --- no caller in the game yet
    float GetRemainBattleTime() const { return remainBattleTime; }
    const auto& GetBattleInfosEnumerator() const { return battleInfos; }
    // Takes the fight from the town into the tower and puts the stage's menus away, whoever the
    // opponent is. The stage keeps its chapter, which the buttons around the fight ask for.
    void ReadyBattle(const std::string& pvpId, int idx);
    void DisableMyCharacters();
    void Die0();
    void StartConBattle() { conBattleIdx = 0; }

private:
    void OnReply(const Json& reply);
};
