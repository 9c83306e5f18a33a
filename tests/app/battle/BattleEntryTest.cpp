/*
 * Follows a player from the doors of the battles into them, through chapter cards, start popup,
 * team popup and dungeon doors. The tests write the player's Record, open a screen by GotoUtil,
 * SetBattleInfo or a key, and then read the toast, the number on offer or the party's place. Field
 * stages are numbered chapter * 10000 + stage * 100, so 30700 is 3-7. Several tests win a battle
 * by setting the wave to the one needed and killing all monsters, which leads to the moment when
 * the next level is offered.
 */
#include <gmock/gmock.h>

#include "app/battle/DungeonGround.h"
#include "data/GameConst.h"
#include "data/tables/EquipmentCsvData.h"
#include "data/text/NumberHelper.h"
#include "ui/battle/DungeonItem.h"
#include "ui/battle/TeleportPanel.h"
#include "ui/framework/BackButtonManager.h"
#include "ui/framework/Tooltips.h"
#include "ui/guide/GuideManager.h"
#include "ui/heroes/CharacterButton.h"
#include "ui/heroes/PopupOrganizeTeam.h"
#include "ui/items/Item.h"

using testing::HasSubstr;

namespace {
class BattleEntryScreens : public DungeonGround {
protected:
    // The numbers may name no stage at all, as one test below relies on. The wait lets the panel
    // finish opening.
    TeleportPanel& ShowStage(int chapter, int num) {
        GotoUtil::Instance->Goto_TeleportPanel(chapter, num);
        Run(0.3);
        return *TeleportPanel::Instance();
    }
    static void FillBag() {
        // Only unequipped pieces count towards the limit, so the loop ends because each picked
        // sword stays in the bag.
        while (Record().GetUnequippedEquipmentCount() < GameConst::MaxEquipmentCount)
            Player().PickEquipment(*EquipmentCsvData::dict.at("sword1"), 1);
    }
};
}  // namespace

// A lesson is on the screen, and lets the taps through as its highlight would.
static void ShowGuide() {
    SceneObject& dark = *GuideManager::instance->darkPanel;
    dark.SetActive(true);
    dark.GetComponent<Image>()->raycastTarget = false;
}

TEST_F(BattleEntryScreens, AFinishedChapterOpensAtItsLastStage) {
    // Chapters have as many stages as there are cards, or fewer.
    for (auto [chapter, num] : {std::pair(2, 21), {4, 41}}) {
        Record().clearedChapterNum = chapter * 10000 + num * 100;
        // The panel first shows another chapter, so the tab has to do the choosing.
        TeleportPanel& panel = ShowStage(1, 3);
        panel.tabMenu->tabItems[size_t(chapter - 1)]->Activate();
        // Cards count from 0: stage 21 lies at index 20.
        EXPECT_EQ(panel.teleportDrag->currentIdx, num - 1);
        EXPECT_EQ(panel.chapterData->chapterNum, Record().clearedChapterNum);
        EXPECT_FALSE(panel.buttonNext->interactable);
        panel.OnClickPrev();
        EXPECT_EQ(panel.chapterData->num, num - 1);
    }

    // The way on does not depend on the length of the chapter that was shown before.
    Record().clearedChapterNum = 21500;
    TeleportPanel& panel = ShowStage(1, 3);
    panel.tabMenu->tabItems[1]->Activate();
    // 2-15 is cleared and the chapter goes on, so its tab opens at 2-16, the first new stage.
    EXPECT_EQ(panel.chapterData->chapterNum, 21600);
    EXPECT_TRUE(panel.buttonNext->interactable);
}

TEST_F(BattleEntryScreens, TheCardShowsAllThatAStageGives) {
    TeleportPanel& panel = ShowStage(1, 1);
    for (const auto& [code, stage] : ChapterCsvData::chapterNumDict) {
        // The table also holds entries that are no field stages, and the card is not made for
        // them.
        if (!stage->IsChapterField())
            continue;
        // The same panel shows one stage after another, so items left over from a richer stage
        // would spoil the count.
        panel.SetChapterData(*stage);
        ASSERT_EQ(panel.itemParent->GetComponentsInChildren<Item>().size(),
                  stage->dropDataLists.size());
        ASSERT_EQ(panel.clearItemParent->GetComponentsInChildren<Item>().size(),
                  stage->rewards.size())
            << code;
    }
}

TEST_F(BattleEntryScreens, ACodeForAStageThatIsNoneOpensTheChaptersAllTheSame) {
    // Chapter 0, one past the last, a negative one, then stage numbers outside their chapter:
    // chapter 1 ends at 11 and chapter 4 at 41.
    for (auto [chapter, num] : {std::pair(0, 1), {19, 1}, {-3, 1}, {1, 0}, {1, 12}, {4, 99}})
        EXPECT_TRUE(ShowStage(chapter, num).object->ActiveSelf());
}

TEST_F(BattleEntryScreens, AStageIsRefusedToTheGuidedTheHastyAndTheWeak) {
    ShowGuide();
    ShowStage(3, 7).OnClickStart();
    EXPECT_EQ(Toast(), "지금은 할 수 없습니다.");
    // The dark panel is still up. It is the quest index that lets the player through now, so the
    // next check gets its turn.
    Record().guideQuestIdx = 11;
    ShowStage(3, 8).OnClickStart();
    EXPECT_EQ(Toast(), "이전 챕터를 클리어 해야합니다.");
    // With 18-41 itself cleared only the lack of power is left as a reason.
    Record().clearedChapterNum = 184100;
    ShowStage(18, 41).OnClickStart();
    EXPECT_THAT(Toast(), HasSubstr("전투력이 부족합니다.\n필요 전투력 : "));
    EXPECT_TRUE(Start().IsHidden());

    // This is the stage that was refused at first, so the guide's panel alone is shown to be no
    // obstacle any more.
    ShowStage(3, 7).OnClickStart();
    EXPECT_EQ(Start().currentNum, 30700);
}

TEST_F(BattleEntryScreens, TheTownButtonWaitsForItsStage) {
    // One stage short of 1-3, which the toast names.
    Record().clearedChapterNum = 10200;
    ShowStage(1, 1).OnClickTown();
    EXPECT_THAT(Toast(), HasSubstr("1-3을 클리어해야"));
    Record().clearedChapterNum = 10300;
    ShowStage(1, 1).OnClickTown();
    Run(0.3);
    EXPECT_FALSE(IsOpen("FrameGroup/ChapterFrame"));
}

TEST_F(BattleEntryScreens, TheStartPopupStepsAcrossChaptersUpToTheNextNewStage) {
    Start().SetBattleInfo(BattleType::chapter, 20100);
    // From 2-1 the way back crosses into chapter 1. Taking 100 off 20100 would give 20000, which
    // is no stage.
    Push(Start().buttonPrev);
    EXPECT_EQ(Start().textTitle->text, "챕터 1-11");
    for (auto [stage, prev, next] :
         {std::tuple(10100, false, true), {30600, true, true}, {30700, true, false}}) {
        // 3-6 is the last cleared stage here, so 3-7 may be reached but not passed, and 1-1 has
        // nothing before it.
        Start().SetBattleInfo(BattleType::chapter, stage);
        EXPECT_EQ(Start().buttonPrev->interactable, prev) << stage;
        EXPECT_EQ(Start().buttonNext->interactable, next) << stage;
    }
    // For a dungeon the number is the level cleared so far, and the popup offers the one after it.
    // With 0 cleared there is nothing to go back to, to skip to or to sweep.
    Start().SetBattleInfo(BattleType::labyrinth, 0);
    EXPECT_FALSE(Start().buttonPrev->interactable || Start().buttonNext->interactable ||
                 Start().buttonSweep->interactable);
}

TEST_F(BattleEntryScreens, WhatIsWonBehindTheStartPopupOpensTheNextLevel) {
    Record().arcadeNum = 0;
    Enter("arcade", 1);
    Start().SetBattleInfo(BattleType::arcade, 0);
    Clock::SetFactor("test", 1);
    // The battle is really fought here. The loop stops with the win and gives up after 600
    // seconds, in which case the checks below fail.
    for (int second = 0; second < 600 && Record().arcadeNum == 0; ++second)
        Run(1);
    EXPECT_TRUE(Start().buttonSweep->interactable);
    EXPECT_EQ(Start().currentNum, 2);
}

TEST_F(BattleEntryScreens, WhatTheTeamsKeyHasOpenedMovesUpWithTheParty) {
    PopupOrganizeTeam& heroes = *PopupOrganizeTeam::instance;
    Push(&Get<Button>("SafeArea/Battle/Team"));
    heroes.OnClickSelectCharacterButton(
        *heroes.selectCharacterParent->GetComponentInChildren<CharacterButton>());
    // This choice has not been taken into a battle yet. It must survive when the popup moves on to
    // another stage.
    std::vector<std::string> chosen = heroes.teamCharacterIds;
    Enter("chapter3_7", 1);
    EXPECT_EQ(Start().currentNum, 30700);
    EXPECT_EQ(heroes.textChapterTitle->text, "챕터 3-7");
    EXPECT_EQ(heroes.teamCharacterIds, chosen);

    // Whoever presses "Fight" while the party is still cheering goes on as well.
    Stage().monsterWaveNum = Stage().currentChapterData->GetNeedClearWave();
    // The wave is already the last one needed, so this wins the stage. The party is still at 3-7
    // while the popup offers 3-8.
    Stage().KillAllMonsters();
    EXPECT_EQ(Place(), "chapter3_7");
    EXPECT_EQ(Start().currentNum, 30800);
    Enter("chapter3_7", 1);
    EXPECT_EQ(Start().currentNum, 30800) << "it was lost, and is to be tried again";

    Push(heroes.buttonClose);
    Push(Start().buttonClose);
    // Index 7 is stage 8, so the panel under the popups has moved on too.
    EXPECT_EQ(TeleportPanel::Instance()->teleportDrag->currentIdx, 7) << "the page beneath";

    BackButtonManager::instance->CloseAll();
    Push(&Get<Button>("SafeArea/Battle/Team"));
    Push(heroes.buttonClose);
    // Choosing a stage by hand ends the following: the party's move to 3-8 no longer changes the
    // number.
    Push(Start().buttonPrev);
    Enter("chapter3_8", 1);
    EXPECT_EQ(Start().currentNum, 30600) << "the player has chosen it";
    Push(Start().buttonClose);
    // The popup also stays where it is if a door other than the team's key has opened it.
    Start().SetBattleInfo(BattleType::chapter, 30700);
    Enter("chapter3_9", 1);
    EXPECT_EQ(Start().currentNum, 30700) << "opened elsewhere";

    // A dungeon's next level follows although the party goes home first.
    BackButtonManager::instance->CloseAll();
    Enter("arcade", 3);
    Push(&Get<Button>("SafeArea/Battle/Team"));
    Stage().monsterWaveNum = Stage().currentChapterData->GetNeedClearWave();
    Stage().KillAllMonsters();
    // Level 3 is won, so 4 is offered.
    EXPECT_EQ(Start().currentNum, 4);
    BackButtonManager::instance->CloseAll();
    Push(&Get<Button>("SafeArea/Battle/Team"));
    // Closed and opened anew before the party has left, the popup must not fall back to the level
    // just won.
    EXPECT_EQ(Start().currentNum, 4) << "while the party cheers";

    // So does the one that the dungeon's own door offers, but not an old level.
    for (int offered : {4, 2}) {
        BackButtonManager::instance->CloseAll();
        Enter("arcade", offered);
        // Handing over offered - 1 as cleared makes the popup offer the very level being fought.
        Start().SetBattleInfo(BattleType::arcade, offered - 1);
        Stage().monsterWaveNum = Stage().currentChapterData->GetNeedClearWave();
        Stage().KillAllMonsters();
        // Winning 4 is progress and leads to 5. Level 2 lies below what the player has already
        // won, so the popup stays at 2.
        EXPECT_EQ(Start().currentNum, offered == 4 ? 5 : 2);
    }
}

TEST_F(BattleEntryScreens, OpenAdventuresHearOfAResearchThatAddsToTheirIncome) {
    const std::string screen = "FrameGroup/AdventureFrame";
    At(screen).SetActive(true);
    Run(0.1);
    auto gold = [] { return Player().GetAdventureRewardPair(1, 60).first; };
    int64_t before = gold();
    Player().AddUpgrade("arcade", 50);
    // If the upgrade added nothing, the labels would pass with their old text.
    ASSERT_GT(gold(), before);
    for (const char* text :
         {"/Content/Trail/Total/Label", "/Content/List/View/Content/Row1/Way/Reward"})
        EXPECT_THAT(Get<Label>(screen + text).text, HasSubstr("돈 " + std::to_string(gold())));
}

TEST_F(BattleEntryScreens, OpenBattleDoorsHearOfAPowerThatGrows) {
    TeleportPanel& panel = ShowStage(18, 41);
    Start().SetBattleInfo(BattleType::chapter, 30700);
    auto power = [](double value) { return NumberHelper::GetNumString(value, 0); };
    std::string before = power(Player().GetTeamPower("chapter"));
    EXPECT_THAT(Start().textMyPower->text, HasSubstr(before));
    Player().AddUpgrade("attack", 50);
    // The labels are not checked at once, because the new power reaches them only after a delay.
    Run(9);  // with the next save
    std::string team = power(Player().GetTeamPower("chapter"));
    // The power is compared as rounded text, so the upgrade has to be large enough to change what
    // is shown.
    ASSERT_NE(team, before);
    EXPECT_THAT(Start().textMyPower->text, HasSubstr(team));
    // The popup shows the power of the chapter's team, while the panel shows that of the best
    // five.
    EXPECT_THAT(panel.textMyPower->text, HasSubstr(power(Player().GetCharacterPowers().best5)));
}

TEST_F(BattleEntryScreens, TheFaceFollowsThePartyWhileTheChaptersAreOpen) {
    TeleportPanel& panel = ShowStage(3, 7);
    for (int stage : {5, 6}) {
        Enter("chapter3_" + std::to_string(stage), 1);
        // Slots count from 0, so stage 5 has Slot(4).
        EXPECT_EQ(panel.characterWhere->object->Parent(), &panel.teleportDrag->Slot(stage - 1));
        EXPECT_EQ(panel.chapterData->chapterNum, 30700) << "what the player looks at stays";
    }
}

TEST_F(BattleEntryScreens, ADungeonIsRefusedInTheOrderOfItsChecks) {
    auto refusal = [&](int cleared) {
        Start().SetBattleInfo(BattleType::vr, cleared);
        Push(Start().buttonStartNormal);
        return Toast();
    };
    // All obstacles stand at once and are removed one by one, so each toast names the foremost
    // that is left: guide, power, ticket, room in the bag.
    FillBag();
    Record().vrTicket = 0;
    ShowGuide();
    EXPECT_EQ(refusal(200), "지금은 할 수 없습니다.");
    Record().guideQuestIdx = 7;
    EXPECT_THAT(refusal(200), HasSubstr("전투력이 부족합니다."));
    // A low level removes the lack of power, and the missing ticket comes to light.
    EXPECT_EQ(refusal(1), "입장권이 부족합니다.");
    Record().vrTicket = 1;
    EXPECT_THAT(refusal(1), HasSubstr("장비 보관함에 빈칸이 부족합니다."));
    Run(1);
    // None of the refusals may have moved the party from where it began.
    EXPECT_EQ(Place(), "chapter3_5");

    // The field asks for neither ticket nor room.
    Start().SetBattleInfo(BattleType::chapter, 30700);
    // The bag is still full, which only the dungeon minded.
    Push(Start().buttonStartNormal);
    Run(1);
    EXPECT_EQ(Place(), "chapter3_7");
}

TEST_F(BattleEntryScreens, AnEditedTeamCountsOnlyWhenItsBattleStarts) {
    // An empty string is a free place, so this team has five places and two heroes.
    const std::vector<std::string> edited{"ArcherR", "", "BardR", "", ""};
    Start().SetBattleInfo(BattleType::arcade, 0);
    PopupOrganizeTeam::instance->eventChangeTeam(edited);
    // Closing without a start throws the edit away, so the battle below begins with the full five.
    Push(Start().buttonClose);
    Start().SetBattleInfo(BattleType::arcade, 0);
    Push(Start().buttonStartNormal);
    Run(1);
    EXPECT_EQ(Stage().battleCharacters[0].size(), 5u);

    // The battle's own button leads back to the same level.
    Push(&Get<Button>("SafeArea/Battle/Team"));
    EXPECT_EQ(Start().textTitle->text, "지하 상가 1");
    PopupOrganizeTeam::instance->eventChangeTeam(edited);
    Push(PopupOrganizeTeam::instance->buttonClose);
    // This time the battle starts from the edited popup, so the two heroes go in and the team is
    // stored with its gaps.
    Push(Start().buttonStartNormal);
    Run(1);
    EXPECT_EQ(Stage().battleCharacters[0].size(), 2u);
    EXPECT_EQ(Record().GetTeamCharacters("arcade"), edited);
}

TEST_F(BattleEntryScreens, ADoorFollowsTicketsLockAndHotTime) {
    DungeonItem& door = Get<DungeonItem>("FrameGroup/DungeonFrame/Content/Doors/DefenseEntry");
    GotoUtil::Instance->Goto_DungeonFrame();
    // The player begins with 12 tickets, so 12 + 1222 gives the 1,234 shown, separator included.
    Player().AddInt("defenseTicket", 1222);
    EXPECT_EQ(door.textEnable->text, "<color=#90ff00>1,234</color>");

    // 2-14, one stage short of the 2-15 that opens this door. The number of tickets stays the same
    // and only its colour changes.
    Record().clearedChapterNum = 21400;
    Player().eventClearedChapter();
    EXPECT_EQ(door.textEnable->text, "<color=#ff4040>1,234</color>");
    Push(door.buttonMain);
    EXPECT_THAT(Toast(), HasSubstr("2-15를 클리어해야"));

    // The badge needs both: a hot time that is on and this door's mode among those named.
    for (auto [active, mode, shown] :
         {std::tuple(true, "defense", true), {true, "vr", false}, {false, "defense", false}}) {
        Player().eventChangeHotTimeBuff(active, {mode});
        EXPECT_EQ(door.textEvent->object->ActiveInHierarchy(), shown) << active << mode;
    }
}

TEST_F(BattleEntryScreens, WhatAKeyIsForStandsAboveIt) {
    DungeonItem& door = Get<DungeonItem>("FrameGroup/DungeonFrame/Content/Doors/VrEntry");
    GotoUtil::Instance->Goto_DungeonFrame();
    Push(door.buttonTicket);
    Run(0.5);
    auto bubbles = Tooltips::instance->tooltipBubblePool->Objects();
    // The bubbles come from a pool that also keeps the idle ones, so the one in use has to be
    // found by being active.
    auto bubble = std::ranges::find_if(bubbles, &SceneObject::ActiveInHierarchy,
                                       [](const auto& pooled) -> SceneObject& { return *pooled; });
    ASSERT_NE(bubble, bubbles.end());
    Rect told = (*bubble)->GetComponent<SpeechBubbleUI>()->bubbleImgParentRT->WorldBox();
    // The bubble must leave the number of tickets readable while it explains the key.
    EXPECT_FALSE(told.Overlaps(door.textEnable->object->rect->WorldBox()));
}

TEST_F(BattleEntryScreens, AFreeHeroLightsTheAdventuresDoor) {
    const char* dot = "SafeArea/Battle/Menu/Adventure/Dot";
    EXPECT_TRUE(IsOpen(dot));
    // Sending BardR out leaves nobody free for the dot to point at, and the empty team below calls
    // her back.
    Player().SetAdventure(2, {"BardR", "", "", "", ""});
    EXPECT_FALSE(IsOpen(dot));

    Player().SetAdventure(2, {"", "", "", "", ""});
    EXPECT_TRUE(IsOpen(dot));
    Record().clearedChapterNum = 11100;
    Player().eventClearedChapter();
    // The hero is still free, but with only 1-11 cleared the dot must not show.
    EXPECT_FALSE(IsOpen(dot));
}
