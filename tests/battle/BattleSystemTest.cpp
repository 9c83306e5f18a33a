/*
 * Drives a BattleSystem by calling its handlers for deaths and for giving up, on a stage with real
 * heroes. The fixture puts a recorder in place of the port to the server, so a test can read each
 * request and answer it by calling its onReply.
 */
#include "battle/stage/BattleSystem.h"

#include "battle/stage/BattleCharacterItem.h"
#include "battle/units/Life.h"
#include "battle/units/SkillUser.h"
#include "core/present/EffectProperties.h"
#include "engine/scene/SceneObject.h"
#include "grounds/StageGround.h"
#include "player/AttributeContainer.h"
#include "player/RequestPort.h"

// A battle of teams on the stage, and what it tells the server.
class BattleSystemTest : public StageGround {
protected:
    void SetUp() override {
        StageGround::SetUp();
        Open();
        battle = &SceneObject::Create("Battle").AddComponent<BattleSystem>();
        battle->battleState = BattleSystem::BattleState::Going;
        // Two on each side, set by hand, so the second reported death of a side is the one that
        // finishes it.
        battle->currentTeamMemberCount0 = battle->currentTeamMemberCount1 = 2;
        RequestPort::send = [this](RequestPort::Request request) {
            requests.push_back(std::move(request));
        };
    }
    // The handlers count deaths per side, so it doesn't matter who is handed over; this one hero
    // serves for both teams.
    Life& Somebody() { return *Stage().battleCharacters[0][0]->life; }

    Ref<BattleSystem> battle;
    std::vector<RequestPort::Request> requests;
};

// Team 1 loses its second member before team 0 does, which gives the result 1. The last death and
// the giving up come after the decision and must not send a second request.
TEST_F(BattleSystemTest, TheSideThatIsGoneFirstHasLost) {
    battle->OnDieTeam1(Somebody());
    battle->OnDieTeam0(Somebody());
    battle->OnDieTeam1(Somebody());
    battle->OnDieTeam0(Somebody());  // too late
    battle->OnClickGiveUpConfirm();
    ASSERT_EQ(requests.size(), 1u);
    EXPECT_EQ(requests[0].action, "/endBattle");
    EXPECT_EQ(requests[0].body, Json::Object({{"result", 1}}));
    EXPECT_FALSE(Stage().battleCharacters[0][0]->skillUser->enabled);
    requests[0].onReply(Json::Object({{"success", true}, {"rewardDia", 5}, {"pvpPoint", 12}}));
    EXPECT_EQ(battle->rewardDia, 5);
    EXPECT_EQ(battle->pvpPoint, 12);
    // The reply names no gold, so the field keeps its 0.
    EXPECT_EQ(battle->gold, 0);
    EXPECT_EQ(battle->remainEndTime, 1.5f);
}

TEST_F(BattleSystemTest, ASeriesReportsItsVictories) {
    battle->battleType = BattleSystem::BattleType::Continuous;
    battle->conBattleIdx = 4;
    battle->OnDieTeam1(Somebody());
    battle->OnDieTeam1(Somebody());
    EXPECT_TRUE(requests.empty());  // the next opponents come
    // Stands in for the next opponents. Only the defeat of team 0 ends the series, and the report
    // carries conBattleIdx, here 4, as the number of cleared waves.
    battle->currentTeamMemberCount1 = 2;
    battle->OnDieTeam0(Somebody());
    battle->OnDieTeam0(Somebody());
    ASSERT_EQ(requests.size(), 1u);
    EXPECT_EQ(requests[0].body, Json::Object({{"result", 0}, {"clearedWaveNum", 4}}));
    battle->object->Destroy();
    requests[0].onReply(Json::Object({{"success", true}}));  // nobody is left to hear it
}

TEST_F(BattleSystemTest, TheStageKeepsItsChapterAndCountsOn) {
    // Readying a battle must not take the running stage's chapter away or stop its count of kills.
    battle->ReadyBattle("1002", 0);
    const int kills = Stage().totals.kills;
    KillMonsters();
    EXPECT_TRUE(Stage().currentChapterData);
    EXPECT_GT(Stage().totals.kills, kills);
}

TEST_F(BattleSystemTest, OnlyThePortraitOfTheFallenTurnsGrey) {
    for (const auto& hero : Stage().battleCharacters[0]) {
        auto& portrait = SceneObject::Create("Portrait").AddComponent<BattleCharacterItem>();
        portrait.imageCharacter = &portrait.object->AddComponent<Image>();
        // All portraits begin with the same shared material. Were the grey written into that one,
        // every portrait would change and not just the second.
        portrait.imageCharacter->material = Material::Shared("UI/Effect");
        portrait.attr = hero;
        battle->battleCharacterItem0.push_back(&portrait);
    }
    battle->OnDie(*Stage().battleCharacters[0][1]->life);
    for (size_t i = 0; i < battle->battleCharacterItem0.size(); ++i)
        EXPECT_EQ(
            TweenVnExtension::GetGrayAmount(battle->battleCharacterItem0[i]->imageCharacter.Get()),
            i == 1 ? 1 : 0)
            << i;
}
