/*
 * Checks the battle's screen against the state behind it: header, counters, portraits, switches,
 * stick, banners and skill cards. The tests open a saved record, change the stage or the player
 * directly or fire their events by hand, let a short time run and then read texts and objects from
 * the screen. Writing a field often isn't enough for the screen to follow, so many tests fire the
 * matching event or let a frame pass before they look. Several pause the clock to keep the fight
 * from interfering while the interface goes on.
 */
#include <gmock/gmock.h>

#include "battle/effects/SkillEffectDuration.h"
#include "battle/skills/Skill.h"
#include "battle/stage/AutoSwitch.h"
#include "battle/stage/SkillPick.h"
#include "battle/stage/StageSystem.h"
#include "battle/stage/StageView.h"
#include "battle/units/Life.h"
#include "battle/units/SkillUser.h"
#include "core/present/EffectProperties.h"
#include "data/tables/ChapterCsvData.h"
#include "data/tables/EquipmentCsvData.h"
#include "engine/loop/Loop.h"
#include "engine/res/Preferences.h"
#include "engine/scene/Scene.h"
#include "grounds/GameGround.h"
#include "player/AttributeContainer.h"
#include "player/CharacterInfo.h"
#include "player/EquipmentInfo.h"
#include "player/User.h"
#include "ui/account/SettingFrame.h"
#include "ui/battle/ButtonAuto.h"
#include "ui/battle/CombatBuffPanel.h"
#include "ui/battle/PadComponent.h"
#include "ui/battle/PopupRandomSkill.h"
#include "ui/battle/StageInfoUI.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/BackButtonManager.h"
#include "ui/framework/PopupConfirm.h"
#include "ui/framework/widgets/Beckon.h"
#include "ui/framework/widgets/SlicedProgressBar.h"
#include "ui/power/PowerSaving.h"
#include "ui/quests/AlertReward.h"

namespace {
// Paths count from the battle's own part of the screen.
class BattleScreen : public GameGround {
protected:
    // Hides the base's Open and narrows the canvas after it, as the screen has to exist before it
    // can be looked up. Tests that need paths from the whole screen call GameGround::Open
    // themselves.
    void Open(const char* record = "tutorial-done") {
        GameGround::Open(record);
        canvas = &At("SafeArea/Battle");
    }
};
}  // namespace

TEST_F(BattleScreen, HeaderFollowsPlayerAndStage) {
    Open();
    EXPECT_EQ(TextAt("StageInfo/Player/Nickname"), "Tobi");
    Player().EventChangeNickName("Mira");
    EXPECT_EQ(TextAt("StageInfo/Player/Nickname"), "Mira");

    const Sprite* before = StageInfoUI::Instnace->imageProfileFrame->sprite;
    Player().GetAttrByUniqueId(StageInfoUI::ProfileFace())->AddGrade(2);
    EXPECT_NE(StageInfoUI::Instnace->imageProfileFrame->sprite, before);

    // Five waves are counted; a sixth means the endless mode and shows words instead of a number.
    Stage().eventChangeWave(3);
    EXPECT_EQ(TextAt("StageInfo/Stage/Wave"), "Wave 3<color=#BABABA>/5</color>");
    Stage().eventChangeWave(6);
    EXPECT_EQ(TextAt("StageInfo/Stage/Wave"), "무한 모드");

    // Just below the hour, to show that the time is cut and not rounded up: 3599.9 seconds still
    // read 59:59. From 3600 on the hours are added.
    Stage().elapsedTime = 3599.9f;
    Run(0.02);
    EXPECT_EQ(TextAt("StageInfo/Stage/Time"), "59:59");
    Stage().elapsedTime = 3600;
    Run(0.02);
    EXPECT_EQ(TextAt("StageInfo/Stage/Time"), "01:00:00");

    // The pale bar is there at once, the other one comes after it.
    Stage().eventChangeStageExp(float(Stage().GetNeedExp()) / 2);
    auto fill = [this](const char* bar) {
        return Get<SlicedProgressBar>(std::string("StageInfo/Stage/Exp/") + bar).fillAmount;
    };
    EXPECT_FLOAT_EQ(fill("Back"), 0.5f);
    EXPECT_LT(fill("Front"), 0.5f);
}

TEST_F(BattleScreen, CountersShowThePlayersRecordFromTheStart) {
    // Two records with different counts, and no event in between: the counters have to take their
    // numbers from the record when the screen opens.
    Open("harbour");
    EXPECT_EQ(TextAt("Resources/Dia/Count"), "0");
    Open();
    EXPECT_EQ(TextAt("Resources/Dia/Count"), "60");
    EXPECT_EQ(TextAt("Resources/Ingot/Count"), "79");
}

TEST_F(BattleScreen, AFirstClearTellsWhatItBrought) {
    Open();
    AlertReward& banner = *AlertReward::instance;
    const ChapterCsvData& chapter = *ChapterCsvData::dict.at("chapter1_3");
    // The banner must keep its own time, as it has to come and go while the battle's clock stands
    // still.
    Clock::Pause("test");
    StageView::eventFirstClear(chapter);
    Run(2);
    EXPECT_EQ(banner.textAlert->text, chapter.name + " 클리어!");
    // The banner has a fixed row of items, and those beyond the chapter's rewards must be off.
    for (size_t i = 0; i < banner.rewardItems.size(); ++i)
        EXPECT_EQ(banner.rewardItems[i]->object->ActiveSelf(), i < chapter.rewards.size()) << i;
    // A second one starts its time anew.
    StageView::eventFirstClear(chapter);
    // This is 4 seconds after the first clear but 2 after the second. The banner is gone 3.6
    // seconds after its last start, so without a new start it would have vanished by now.
    Run(2);
    EXPECT_TRUE(banner.imageAlert->ActiveSelf());
    Run(1.6);
    EXPECT_FALSE(banner.imageAlert->ActiveSelf());
}

// Who doesn't look when everybody falls still learns that the party no longer goes on by itself.
TEST_F(BattleScreen, ADefeatIsToldWhenTheFightIsSeenAgain) {
    GameGround::Open();
    const char* words = "DefeatBanner/Frame/Repeats";
    SettingFrame& screen = *SettingFrame::Instance;
    // Two ways of not seeing the field: behind a full screen and with power saving on.
    for (bool dark : {false, true}) {
        dark ? PowerSaving::Instance->StartPowerSaving() : screen.SetOn();
        Run(0.5);
        // The words tell that the party has stopped going on, so the switch has to be on before
        // each defeat.
        if (!AutoSwitch::next.IsOn())
            AutoSwitch::next.Toggle();
        Stage().KillAllOurCharacters();
        // Far longer than the words stay once they are seen, so they must have waited for the
        // player and not just lasted.
        Run(20);
        dark ? PowerSaving::Instance->EndPowerSaving() : screen.SetOff();
        Run(1);
        EXPECT_TRUE(IsOpen(words)) << dark;
        Run(5);
        EXPECT_FALSE(IsOpen(words)) << dark;
    }

    // The team's key opens popups over a full screen, and the battle's own screen stays behind it.
    AutoSwitch::next.Toggle();
    Tap("SafeArea/Battle/Team");
    Run(0.5);
    Stage().KillAllOurCharacters();
    Run(20);
    BackButtonManager::instance->CloseAll();
    Run(1);
    EXPECT_TRUE(IsOpen(words));
    // Lets these words run out, so that the last check can't meet them instead of new ones.
    Run(5);

    screen.SetOn();
    Run(0.5);
    Stage().KillAllOurCharacters();
    Run(20);
    // Switched on again while the screen still covers the field. The words would no longer be true
    // and must not appear.
    AutoSwitch::next.Toggle();
    screen.SetOff();
    Run(1);
    EXPECT_FALSE(IsOpen(words)) << "it goes on again";
}

// In a dungeon nobody has lost yet.
TEST_F(BattleScreen, TheBannerOfADefeatStaysInTheFields) {
    GameGround::Open();
    const char* banner = "DefeatBanner/Frame";
    // Nothing covers the field here, so the banner comes up within a second.
    Stage().KillAllOurCharacters();
    Run(1);
    EXPECT_TRUE(IsOpen(banner));
    Stage().TeleportByUI(*ChapterCsvData::dict.at("arcade"), 1);
    Run(2);
    // Checked first, because after a failed teleport a hidden banner would prove nothing.
    EXPECT_TRUE(Stage().IsDungeonRun());
    EXPECT_FALSE(IsOpen(banner));
}

TEST_F(BattleScreen, AfterADefeatTheHeroesBeckonUntilAVictoryThatCounts) {
    // While chapters are left to clear, winning the current stage again isn't enough and the key
    // goes on beckoning. Once the last chapter is cleared there is nothing harder to win, and the
    // same victory ends it.
    for (bool anyLeftToClear : {true, false}) {
        Open("rich");
        if (!anyLeftToClear)
            Player().userInfo->clearedChapterNum =
                ChapterCsvData::dictList.at(18).back()->chapterNum;
        const Beckon& heroes = Get<Beckon>("Main/Row/Heroes");
        Stage().KillAllOurCharacters();
        Run(3);
        // Makes sure that the key beckoned at all, or the check after the victory could pass for
        // the wrong reason.
        EXPECT_TRUE(heroes.IsCalling());
        Stage().eventClearStage(*Stage().currentChapterData);
        Run(3);
        EXPECT_EQ(heroes.IsCalling(), anyLeftToClear);
    }
}

TEST_F(BattleScreen, ABeatenPartyRaisedBesideTheFightIsAskedToGoOnAtOnce) {
    Open("rich");
    // The party stands on a stage it has already cleared, with the switch on, when it is beaten.
    Player().userInfo->clearedChapterNum = Player().userInfo->currentChapterNum;
    if (!AutoSwitch::next.IsOn())
        AutoSwitch::next.Toggle();
    Stage().KillAllOurCharacters();
    Run(9);
    const Beckon& next = Get<Beckon>("Keys/AutoNext");
    EXPECT_FALSE(next.IsCalling());
    // Measured before the hero grows, as the mark to be passed.
    const double beaten = Player().GetTeamPower("chapter");
    AttributeContainer& hero =
        *Player().GetAttrByUniqueId(Player().userInfo->GetTeamCharacters("chapter").front());
    // One level at a time until the team has a tenth more power than when it was beaten: from
    // 1000, say, to 1100 or a little over. No victory and no new stage comes in between.
    while (Player().GetTeamPower("chapter") < 1.1 * beaten)
        hero.AddLevel(1);
    Run(0.1);
    EXPECT_TRUE(next.IsCalling());
}

TEST_F(BattleScreen, TheDrawerShowsAnEffectAsSoonAsOneOfEightHasEnded) {
    Open();
    Run(1);
    // Keeps the fight from adding effects of its own to the list that is emptied below.
    Clock::Pause("test");
    const CombatBuffPanel& drawer = *Scenes::FindComponent<CombatBuffPanel>();
    Life& life = *Stage().battleCharacters[0][0]->life;
    life.buffIcons.clear();
    Run(0.1);
    std::vector<Ref<SkillEffectDuration>> effects;
    // Runs one past the number of places, so that the last effect finds none free.
    for (size_t i = 0; i <= drawer.buffItems.size(); ++i) {
        auto& effect = SceneObject::Create("effect").AddComponent<SkillEffectDuration>();
        // Set by hand, since no skill has cast these effects: they count as running with 9 seconds
        // to go.
        effect.isStarted = true;
        effect.remainTime = 9;
        effects.emplace_back(&effect);
        life.AddBuffIcon(effect, "", "");
    }
    // Counts the places that hold the last effect; it has to be none at first and exactly one
    // later.
    auto shown = [&] {
        return std::ranges::count_if(drawer.buffItems, [&](const auto& item) {
            return item->skillEffectDuration.Get() == effects.back().Get();
        });
    };
    EXPECT_EQ(shown(), 0);
    // The first effect is taken off the list and marked as ended, and the drawer must give its
    // place away within a tenth of a second.
    life.RemoveBuffIcon(*effects[0], "");
    effects[0]->isFinished = true;
    Run(0.1);
    EXPECT_EQ(shown(), 1);
}

TEST_F(BattleScreen, PortraitsAreThoseOfThePartyAndTurnGreyWithTheDead) {
    Open();
    auto& portraits = StageInfoUI::Instnace->characters;
    ASSERT_EQ(portraits.size(), 5u);
    // There are five places but a party of three, so the last two stay off.
    for (size_t i = 0; i < 5; ++i)
        EXPECT_EQ(portraits[i]->object->ActiveSelf(), i < 3) << i;
    // The second hero of the party belongs to the second portrait. Only the event is fired and the
    // hero doesn't fall, so the portrait is shown to follow the event.
    Life& life = *Stage().battleCharacters[0][1]->life;
    Image* icon = portraits[1]->characterSimple->iconUI->icon;
    life.eventDie(life);
    EXPECT_EQ(TweenVnExtension::GetGrayAmount(icon), 1);
    EXPECT_EQ(TweenVnExtension::GetGrayAmount(portraits[0]->characterSimple->iconUI->icon), 0);
    life.eventResurrect(life);
    EXPECT_EQ(TweenVnExtension::GetGrayAmount(icon), 0);
}

TEST_F(BattleScreen, SwitchesKeepTheChoiceOrSayWhyNot) {
    Open();
    auto state = [this](const char* key) {
        return TextAt(std::string("Keys/") + key + "/Face/Label");
    };
    auto tap = [this](const char* key) { Get<Button>(std::string("Keys/") + key).Click(); };
    auto party = [this] { return TextAt("Menu/Auto/Label"); };
    auto tapParty = [this] { Get<Button>("Menu/Auto").Click(); };
    EXPECT_EQ(party(), "수동");
    tapParty();
    EXPECT_EQ(party(), "자동");
    // The label follows the stored choice only when it is told of the change, hence the event on
    // the next line. A tap leads from manual to automatic and from half automatic back to manual.
    Preferences::SetInt("_auto_", 2);
    AutoSwitch::eventChange();
    EXPECT_EQ(party(), "반자동");
    tapParty();
    EXPECT_EQ(party(), "수동");

    // Locked again, as for a beginner.
    Player().userInfo->guideQuestIdx = 0;
    Player().EventUpdateUserInfoInt("guideQuestIdx", 0);
    EXPECT_TRUE(At("Keys/AutoNext/Lock").ActiveSelf());
    // A locked key still takes the tap but answers with an alert, and its label must stay as it
    // was.
    tap("AutoNext");
    EXPECT_EQ(state("AutoNext"), "챕터 돌파");
    EXPECT_EQ(AlertUI::instance->textAlert->text, "아직 사용할 수 없습니다.");
    EXPECT_EQ(state("AutoSkill"), "수동\n스킬강화");
}

TEST_F(BattleScreen, ContentBattlesCanBeLeftAndNeverTakeTheLastTicket) {
    // Stored before the screen opens, so that the battle begins with the switch on.
    Preferences::SetInt("_autoNextDungeon_", 1);
    Open();
    // With two tickets the key promises to go on through the dungeon; with the last one it
    // promises a single run.
    Player().userInfo->arcadeTicket = 2;
    Stage().TeleportByUI(*ChapterCsvData::dict.at("arcade"), 1);
    Run(2);
    EXPECT_EQ(Stage().currentChapterData->uniqueId, "arcade");
    EXPECT_EQ(TextAt("Keys/AutoNextDungeon/Face/Label"), "던전 돌파");
    Player().userInfo->arcadeTicket = 1;
    // Writing the ticket fires no event, so the key is turned off and on to make it read the count
    // again.
    At("Keys/AutoNextDungeon").SetActive(false);
    At("Keys/AutoNextDungeon").SetActive(true);
    EXPECT_EQ(TextAt("Keys/AutoNextDungeon/Face/Label"), "던전 1회");

    // Leaving asks first, and the run ends with the confirmation and not with this click.
    Get<Button>("Keys/AutoNextDungeon/Exit").Click();
    EXPECT_TRUE(PopupConfirm::instance->object->ActiveInHierarchy());
    PopupConfirm::instance->buttonConfirm->Click();
    Run(2);
    EXPECT_TRUE(Stage().currentChapterData->IsChapterField());
    EXPECT_FALSE(At("Keys/AutoNextDungeon").ActiveSelf());
}

TEST_F(BattleScreen, AFrameThatOpensTakesTheStickFromTheHand) {
    Open();
    PadComponent& pad = *PadComponent::instance;
    PointerEvent press;
    press.position = {300, 300};
    pad.OnPointerDown(press);
    EXPECT_TRUE(pad.isPointerDown);
    // The place is noted before the stick is moved to the front, to see that the opening popup
    // puts it back there.
    int place = pad.object->SiblingIndex();
    pad.object->SetAsLastSibling();
    BackButtonManager::instance->popupTerminate->SetOn();
    // The popup has to free the stick without the finger being lifted, or the hero would walk on
    // behind it.
    Run(0.1);
    EXPECT_EQ(pad.object->SiblingIndex(), place);
    EXPECT_FALSE(pad.isPointerDown);
    // A stick that has been switched off must ignore a new press altogether.
    pad.interactable = false;
    pad.OnPointerDown(press);
    EXPECT_FALSE(pad.isPointerDown);
}

TEST_F(BattleScreen, ASecondFingerLeavesTheStickToTheFirst) {
    Open();
    using enum InputEvent::Kind;
    const PadComponent& pad = *PadComponent::instance;
    // The second finger comes down and goes up while the first stays. It lies at x 500 and the
    // first at 300, so a stick that followed the wrong finger would show it by its place.
    for (auto [finger, action] :
         {std::pair(0, pointerDown), {1, pointerDown}, {1, pointerUp}, {0, pointerUp}}) {
        InputEvent touch{};
        touch.kind = action;
        touch.pointer = finger;
        touch.position = Vec2{300, 300} + Vec2{200, 0} * float(finger);
        // Goes through the real input and not straight to the stick, because telling the fingers
        // apart is part of the check.
        Input::Feed(touch);
        Run(0.1);
        // Only the lifting of the first finger may end the hold; the three steps before must leave
        // the stick at 300.
        bool isLast = finger == 0 && action == pointerUp;
        EXPECT_EQ(pad.isPointerDown, !isLast);
        EXPECT_EQ(pad.padOut->Position().x == 300, !isLast);
    }
}

TEST_F(BattleScreen, AnOfferCanBeTappedWhenAutoSkillIsSwitchedOffBeforeItChose) {
    Preferences::SetInt("_autoSkill_", 1);
    Open();
    Clock::Pause("test");
    Stage().eventChangeStageLevel(5, true);
    // Long enough for the offer to open, but too short for the automatic choice to be made.
    Run(0.1);
    AutoSwitch::ToggleAutoSkill();
    Run(1);
    auto* card =
        Scenes::FindComponent<PopupRandomSkill>()->cards->GetComponentInChildren<RandomSkillItem>();
    // Without a card the click below would go through a null pointer.
    ASSERT_TRUE(card);
    card->button->Click();
    Run(0.3);
    EXPECT_FALSE(SkillPick::instance->IsOpen());
}

TEST_F(BattleScreen, AWonStageOffersNoCardsAnyMore) {
    // With the automatic choice off, the cards wait for the player and stay open until the stage
    // ends.
    Preferences::SetInt("_autoSkill_", 0);
    Open();
    Stage().eventChangeStageLevel(5, true);
    const SceneObject& cards = *Scenes::FindComponent<PopupRandomSkill>()->cards;
    EXPECT_TRUE(cards.ActiveInHierarchy());
    // Set directly, without an event, so the popup has to notice the state by itself.
    Stage().stageState = StageState::PreEnd;
    Loop::Run(0.1);
    EXPECT_FALSE(cards.ActiveInHierarchy());
}

TEST_F(BattleScreen, TheNoteOfAnAutomaticChoiceHidesWithTheBattle) {
    Preferences::SetInt("_autoSkill_", 1);
    Open();
    Stage().eventChangeStageLevel(5, true);
    // Hidden comes first: the note must still be there when the battle is shown again. The flag
    // stands for the expected alpha, 0 or 1.
    for (bool shown : {false, true}) {
        BackButtonManager::instance->inGameUI->SetActive(shown);
        Run(0.1);
        EXPECT_EQ(
            Scenes::FindComponent<PopupRandomSkill>()->note->GetComponent<CanvasGroup>()->alpha,
            shown);
    }
}

TEST_F(BattleScreen, LevelsWithoutASkillToOfferMakeRoomForTheNext) {
    Preferences::SetInt("_autoSkill_", 0);
    Open();
    SkillPick& pick = *SkillPick::instance;
    std::vector<Skill*> skills;
    // Three heroes with three slots each, so index 4 is the middle slot of the second hero. The
    // pointers are borrowed from the heroes.
    for (const auto& hero : Stage().battleCharacters[0])
        for (int slot = 0; slot < 3; ++slot)
            skills.push_back(hero->skillUser->skillContainer.At(slot));
    // At 6 a skill can't be raised any further, and a level that finds nothing to offer must not
    // open an empty popup.
    for (Skill* skill : skills)
        skill->randomLevel = 6;
    Stage().eventChangeStageLevel(5, true);
    EXPECT_FALSE(pick.IsOpen());

    // Two skills left: two cards.
    skills[0]->randomLevel = skills[4]->randomLevel = 5;
    Stage().eventChangeStageLevel(6, true);
    // Comes while the offer for level 6 is still open, so it has to wait its turn.
    Stage().eventChangeStageLevel(7, true);
    EXPECT_EQ(pick.cards.size(), 2u);
    pick.Choose(0);
    Run(0.3);
    // The first choice brought its skill to 6, so the waiting level 7 finds one skill and shows
    // one card. Choosing that leaves nothing, and the popup closes.
    EXPECT_EQ(pick.level, 7);
    EXPECT_EQ(pick.cards.size(), 1u);
    pick.Choose(0);
    Run(0.3);
    EXPECT_FALSE(pick.IsOpen());
}

TEST_F(BattleScreen, AHeroWhoCanGrowIsKnown) {
    Open();
    UserInfo& player = *Player().userInfo;
    AttributeContainer& hero = *Stage().battleCharacters[0][0];
    // With nothing to spend there is no way to grow. Each step below then provides for one way
    // alone.
    player.gold = player.ingot = 0;
    player.extraction = 0;
    EXPECT_FALSE(CharacterButton::CanGrow(hero));
    player.gold = hero.characterInfo->GetNeedExp();
    EXPECT_TRUE(CharacterButton::CanGrow(hero)) << "a level";
    player.gold = 0;

    // Put straight on the hero and not into the player's belongings, as the check is about what
    // the hero wears.
    auto sword = std::make_shared<EquipmentInfo>("sword1", 1);
    sword->SetValues();
    hero.equippedEquipments[0] = sword;
    player.ingot = sword->csvData->GetUpgradePrice(sword->level);
    EXPECT_TRUE(CharacterButton::CanGrow(hero)) << "a piece it wears";
    // At its top level the sword can't be raised with ingots, though there are enough of them; it
    // takes extraction to go beyond.
    sword->level = sword->GetBreakthroughMaxLevel();
    EXPECT_FALSE(CharacterButton::CanGrow(hero)) << "at its limit";
    player.extraction = EquipmentCsvData::GetEquipmentBreakthroughPrice("F", sword->level);
    EXPECT_TRUE(CharacterButton::CanGrow(hero)) << "beyond its limit";
    // Without the sword, the ingots and extraction left over are of no use, so the next check
    // depends on the stars alone.
    hero.equippedEquipments[0] = nullptr;

    Player().PickEquipment(*EquipmentCsvData::dict.at(hero.UniqueId()), 5);
    EXPECT_TRUE(CharacterButton::CanGrow(hero)) << "a star";
    // At this grade even the spare pieces don't help, and with no gold for a level nothing else is
    // left.
    hero.characterInfo->grade = 9;
    EXPECT_FALSE(CharacterButton::CanGrow(hero));
}

TEST_F(BattleScreen, PortraitsShowWhatThereIs) {
    Open();
    CharacterButton& button = *StageInfoUI::Instnace->characters[0];
    CharacterIconUI& icon = *button.characterSimple->iconUI;
    // The number after the level is a bonus and gets a colour of its own: level 12 with 3 more
    // reads "Lv.12+3".
    icon.SetData("ArcherR", 12, 5, 3, 0, 0, 0);
    EXPECT_EQ(icon.textLevel->text,
              "<size=70%>Lv.</size>12<size=80%><color=#33ff33>+3</color></size>");
    // A level of 0 means there is none to show, so the label is hidden instead of reading 0.
    icon.SetData("ArcherR", 0, 5, 0, 0, 0, 0);
    EXPECT_FALSE(icon.textLevel->object->ActiveSelf());
    // Changes of one frame are drawn at its end.
    button.RefreshInfo();
    EXPECT_FALSE(icon.textLevel->object->ActiveSelf());
    // Lets the frame end; the portrait then shows the hero's own level again in place of the data
    // set by hand.
    Run(0.02);
    EXPECT_EQ(icon.textLevel->text, "<size=70%>Lv.</size>1");
    // A place without a hero is allowed and has to hide its picture.
    button.SetAttributeContainer(nullptr);
    EXPECT_FALSE(icon.icon->object->ActiveSelf());
}
