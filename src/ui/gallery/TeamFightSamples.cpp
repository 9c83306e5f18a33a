/*
 * Runs a battle between the two sides on the stage by driving BattleSystem from outside. Start
 * lines up the living and announces the battle, OnFall passes deaths on, OnFrame counts down the
 * closing delay, and End publishes the result and restarts the stage. The battle's own battleState
 * tells the steps apart: Going from the start, PreEnd during the delay, Ready after the end.
 */
#include "battle/stage/BattleCharacterItem.h"
#include "battle/stage/BattleSystem.h"
#include "battle/stage/StageSystem.h"
#include "battle/units/Life.h"
#include "core/present/EffectProperties.h"
#include "data/text/LocalizeManager.h"
#include "player/AttributeContainer.h"
#include "player/User.h"
#include "ui/framework/BaseFrame.h"

// Nothing in the game starts a battle of teams. In the gallery the party fights one against the
// first monsters on the stage, and the chapter begins anew when the server has heard the result.
class TeamFightSamples : public Component {
    COMPONENT(TeamFightSamples, Component, battle, buttonStart, textResult)
    REQUIRED(battle, buttonStart, textResult)

    Ref<BattleSystem> battle;
    Ref<Button> buttonStart;
    Ref<Label> textResult;

    void OnCreated() override {
        buttonStart->eventClick.Add(this, &TeamFightSamples::Start);
        battle->popupPVPGiveUp->GetComponent<BaseFrame>()->eventOnConfirm.Add(
            battle.Get(), &BattleSystem::OnClickGiveUpConfirm);
    }

    void OnFrame() override {
        // The subtraction is part of the condition, so time runs only in PreEnd and End is called
        // in the one frame that uses up the rest: 0.01 left and a step of 0.016 gives -0.006. A
        // delay already at zero never gets that far.
        if (battle->battleState == BattleSystem::BattleState::PreEnd && battle->remainEndTime > 0 &&
            (battle->remainEndTime -= Clock::RealDelta()) <= 0)
            End();
    }

    // Whoever leaves in the middle gives up, and the stage must not stay frozen behind him.
    void OnDisabled() override {
        // With no battle under way, or with the battle system or the stage already gone, there is
        // nothing to give up.
        if (!battle || !battle->IsBattle() || !StageSystem::instance)
            return;
        // End follows at once instead of waiting for the countdown in OnFrame.
        battle->OnClickGiveUpConfirm();
        End();
    }

private:
    void Start() {
        battle->currentTeamMemberCount0 = LineUp(0, battle->battleCharacterItem0);
        battle->currentTeamMemberCount1 = LineUp(1, battle->battleCharacterItem1);
        // If either side has nobody alive, the battle does not begin and its state stays as it
        // was.
        if (battle->currentTeamMemberCount0 == 0 || battle->currentTeamMemberCount1 == 0)
            return;
        battle->textName0->text = User::instance->userInfo->userNickName;
        battle->textName1->text = StageSystem::instance->currentChapterData->name;
        battle->battleState = BattleSystem::BattleState::Going;
        // Clears what an earlier battle may have left, so that OnFrame does not count down an old
        // delay.
        battle->remainEndTime = 0;
        battle->buttonPVPGiveUp->interactable = true;
        battle->battleGoingFrame->SetActive(true);
        textResult->text = "";
        battle->eventStartBattle({});
    }

    // Gives the living of one side their portraits; answers how many got one.
    int LineUp(int team, const std::vector<Ref<BattleCharacterItem>>& portraits) {
        size_t count = 0;
        for (const auto& unit : StageSystem::instance->battleCharacters[team]) {
            // Living units beyond the number of portraits are not counted and get no death
            // listener: with 5 portraits and 7 living units the answer is 5.
            if (unit->life->IsDead() || count == portraits.size())
                continue;
            portraits[count]->SetCharacter(unit->UniqueId(), unit->Level(), unit);
            // count moves on inside this call, so any other use of it as this unit's index has to
            // come before.
            TweenVnExtension::SetGrayAmount(portraits[count++]->imageCharacter.Get(), 0);
            // A unit may still be subscribed from an earlier line-up; removing first keeps its
            // death from being reported twice.
            unit->life->eventDie.Remove(this, &TeamFightSamples::OnFall);
            unit->life->eventDie.Add(this, &TeamFightSamples::OnFall);
        }
        for (size_t i = 0; i < portraits.size(); ++i)
            portraits[i]->object->SetActive(i < count);
        return int(count);
    }

    void OnFall(Life& life) {
        // Unsubscribing before the death is passed on makes each unit fall once per line-up.
        life.eventDie.Remove(this, &TeamFightSamples::OnFall);
        battle->OnDie(life);
        if (life.attr->teamIdx == 0)
            battle->OnDieTeam0(life);
        else
            battle->OnDieTeam1(life);
    }

    // Survivors are still subscribed, so the listeners come off every unit first. The restart
    // stays last, after the result and rewards have been read from the battle and announced. A
    // result of 1 is a win, anything else a defeat.
    void End() {
        for (const auto& team : StageSystem::instance->battleCharacters)
            for (const auto& unit : team)
                unit->life->eventDie.Remove(this, &TeamFightSamples::OnFall);
        battle->battleState = BattleSystem::BattleState::Ready;
        textResult->text = LocalizeManager::GetString(battle->result == 1 ? "승리" : "패배");
        battle->eventEndBattle({}, battle->result, battle->gold, battle->rewardDia, 0,
                               battle->rewardPoint, battle->rewardItems);
        StageSystem::instance->RestartStage();
    }
};

REGISTER_COMPONENT(TeamFightSamples)
