/*
 * Follows a team battle from the deaths of its units to the server's answer. Deaths lower the
 * count of a side and resurrections raise it; a side at zero, or giving up, leads to EndBattle.
 * That freezes the survivors, sends the result and moves the state to PreEnd. The reply fills in
 * the rewards, and only then does remainEndTime get its value.
 */
#include "battle/stage/BattleSystem.h"

#include "battle/stage/BattleCharacterItem.h"
#include "battle/stage/StageSystem.h"
#include "battle/stage/StageView.h"
#include "battle/units/Life.h"
#include "battle/units/Mover.h"
#include "battle/units/SkillUser.h"
#include "core/log/Trace.h"
#include "core/present/EffectProperties.h"
#include "core/present/Sparkle.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "player/AttributeContainer.h"
#include "player/RequestPort.h"
#include "player/User.h"

REGISTER_COMPONENT(BattleSystem)

void BattleSystem::OnCreated() {
    instance = this;
    if (buttonPVPGiveUp)
        buttonPVPGiveUp->eventClick.Add(this, &BattleSystem::OnClickGiveUp);
}

void BattleSystem::ReadyBattle(const std::string&, int) {
    if (SceneObject* backgrounds = Scenes::Find("Backgrounds"))
        for (SceneObject* place : backgrounds->Children())
            if (place->name == "Tower" || place->name == "Town")
                place->SetActive(place->name == "Tower");
    for (std::string menu : {"StageGoingMenu/SpeedAndRandom/SpeedUpButton", "InventoryMenu",
                             "StageMenu", "StageGoingMenu"})
        if (SceneObject* shown = Scenes::Find("CanvasOverlay/UI/SafeArea/" + menu))
            shown->SetActive(false);
}

void BattleSystem::DisableMyCharacters() {
    for (const auto& [id, hero] : User::instance->myAttrs)
        hero->object->SetActive(false);
}

void BattleSystem::Die0() { StageSystem::instance->KillAllOurCharacters(); }

void BattleSystem::OnClickGiveUp() {
    if (battleType == BattleType::Normal && popupPVPGiveUp)
        popupPVPGiveUp->SetActive(true);
}

// --- who still stands. Whoever falls after the other side is gone changes nothing.

void BattleSystem::OnDieTeam0(Life&) {
    // Losses of the own team also count in Gather, those of the other side only in Going.
    bool counts = battleState == BattleState::Going || battleState == BattleState::Gather;
    if (!counts || (battleType == BattleType::Normal && currentTeamMemberCount1 == 0))
        return;
    if (--currentTeamMemberCount0 == 0)
        EndBattle(0, 1.5f);
}

void BattleSystem::OnDieTeam1(Life&) {
    if (battleState != BattleState::Going || currentTeamMemberCount0 == 0)
        return;
    // In a Continuous battle an empty enemy side ends nothing here; only the own team's fall or
    // giving up does. In a Normal one the last enemy takes the count from 1 to 0 and wins.
    if (--currentTeamMemberCount1 == 0 && battleType == BattleType::Normal)
        EndBattle(1, 1.5f);
}

void BattleSystem::OnDie(Life& life) {
    if (life.attr->teamIdx > 1)
        return;
    // The portrait is matched by the fighter's attributes, so two units with the same id are told
    // apart.
    for (const auto& item : life.attr->teamIdx == 0 ? battleCharacterItem0 : battleCharacterItem1)
        if (item && item->attr == life.attr) {
            TweenVnExtension::DOSparkle(item->imageCharacter->object,
                                        {.scale = 1, .ignoreTimeScale = true});
            TweenVnExtension::SetGrayAmount(item->imageCharacter.Get(), 1);
            return;
        }
}

void BattleSystem::EndBattle(int newResult, float preEndTime) {
    // The first result stands: a give-up confirmed after the last enemy fell does not turn the win
    // into a loss.
    if (battleState == BattleState::PreEnd)
        return;
    if (buttonPVPGiveUp)
        buttonPVPGiveUp->interactable = false;
    if (popupPVPGiveUp)
        popupPVPGiveUp->SetActive(false);
    battleState = BattleState::PreEnd;
    for (const auto& team : StageSystem::instance->battleCharacters)
        for (const auto& unit : team) {
            if (unit->life->IsDead())
                continue;
            unit->skillUser->enabled = false;
            unit->mover->enabled = false;
            // Whoever falls after the end no longer greys a portrait.
            unit->life->eventDie.Remove(this, &BattleSystem::OnDie);
        }
    gold = 0;
    result = newResult;
    rewardItems.clear();
    Json body = Json::Object({{"result", result}});
    if (battleType == BattleType::Continuous)
        body.Set("clearedWaveNum", conBattleIdx);
    // The reply may come after this component is gone, so both callbacks test the reference before
    // they touch it.
    Ref<BattleSystem> self = this;
    RequestPort::send({"/endBattle", body, true,
                       [self, preEndTime](const Json& reply) {
                           if (!self)
                               return;
                           // Rewards go in before the countdown is set, so they are there when it
                           // runs.
                           self->OnReply(reply);
                           self->remainEndTime = preEndTime;
                       },
                       [self, preEndTime](const std::string& error) {
                           vn::traceError(error);
                           // A failed request sets the same countdown, or the battle would stay in
                           // PreEnd without one; gold is still 0.
                           if (self)
                               self->remainEndTime = preEndTime;
                       }});
}

void BattleSystem::OnReply(const Json& reply) {
    if (!GetFieldBool(reply, "success")) {
        StageView::eventToast({GetFieldString(reply, "failReason"), 3, {1, 1, 1, 1}, true});
        return;
    }
    if (result == 1)
        rewardDia = GetFieldInt(reply, "rewardDia");
    // Without "addGold" in the reply, gold keeps the 0 that EndBattle gave it.
    gold = GetFieldNumber(reply, "addGold", gold);
    pvpPoint = GetFieldInt(reply, "pvpPoint");
    rewardPoint = GetFieldInt(reply, "rewardPoint");
}
