/*
 * Claims quest, pass and attendance rewards and compares three things: the player's numbers, the
 * record saved for the server, and the popup shown. The fixture listens for reward events and
 * keeps the latest list and title. Some tests change rows of the quest table before they claim, to
 * get a reward or limit of their own.
 */
#include <gmock/gmock.h>

#include <set>

#include "data/GameConst.h"
#include "data/tables/CharacterUpgradeCsvData.h"
#include "data/tables/QuestCsvData.h"
#include "grounds/PlayerGround.h"
#include "player/PlayerView.h"

namespace {
class Claims : public PlayerGround {
protected:
    void SetUp() override {
        PlayerGround::SetUp();
        Play();
        // Each event replaces what was kept before, so shown and title belong to the last popup.
        PlayerView::eventRewards.Add(&Me(), [this](const PlayerView::Rewards& rewards) {
            shown = rewards.list;
            title = rewards.title.value_or("");
        });
    }
    QuestCsvData& Row(const char* id) { return *QuestCsvData::dict.at(id); }

    std::vector<VEKReward> shown;
    std::string title;
};
}  // namespace

TEST_F(Claims, ADailyQuestPaysAgainForAnAdButIsCompletedOnce) {
    Player().guildIdx = 4;
    Me().GetQuestReward("daily_killMonster");
    EXPECT_EQ(Player().dia, 0) << "no progress, no record";
    // The count of 300 pays twice, 20 dia each time, and raises the level to 2. The daily total
    // still grows by one, and the log tells the two payments apart by their cause.
    Me().AddQuestCount(QuestMission::killMonster, 300);
    Me().GetQuestReward("daily_killMonster");
    Me().GetQuestReward("daily_killMonster");
    EXPECT_EQ(saved["dia"], "40");
    EXPECT_EQ(saved["guildCoin"], "40");
    EXPECT_EQ(saved["quest_daily_killMonster"], R"({"level":2,"count":300})");
    EXPECT_EQ(Me().GetQuestCount("daily_completeDaily"), 1);
    EXPECT_EQ(shown.size(), 2u);
    ASSERT_EQ(log.size(), 2u);
    EXPECT_EQ(log[0].cause + log[1].cause, "완료광고");
}

TEST_F(Claims, EveryMainQuestPaysAndLeadsToTheNext) {
    // Asserts end the test at the first broken row, because each quest is reached through the one
    // before it.
    for (const QuestCsvData* row : QuestCsvData::typeListDict.at(QuestType::main)) {
        Me().AddQuestCount(row->uniqueIdStr, 1);
        Me().GetQuestReward(row->uniqueIdStr);
        ASSERT_EQ(saved["mainQuestIdx"], std::to_string(row->typeIdx + 1));
        ASSERT_EQ(shown.at(0).amount, row->amount);
        ASSERT_EQ(Me().GetQuestLevel(row->uniqueIdStr), 1);
    }
}

TEST_F(Claims, QuestsForResearchAreDoneWhenAllOfItHasEnded) {
    using Upgrade = CharacterUpgradeCsvData;
    // With one level of attack missing the quest counts 0, not a part of 20. Adding that level
    // completes it; in the other round AddUpgrade adds 0 and changes nothing.
    for (int missing : {0, 1}) {
        auto record = TodaysRecord();
        for (const Upgrade* row : Upgrade::typeListDict.at(Upgrade::Type::normal))
            record->myUpgrades[row->uniqueId].level =
                row->maxUpgrade > 0 ? row->maxUpgrade : GameConst::MaxHunterLevel;
        record->myUpgrades["attack"].level -= missing;
        record->mainQuestIdx = Row("main_research3_31").typeIdx;
        Play(record);
        EXPECT_EQ(Me().GetQuestCount("main_research3_31"), missing ? 0 : 20);
        Me().AddUpgrade("attack", missing);
        EXPECT_EQ(Me().GetQuestCount("main_research3_31"), 20);
        EXPECT_EQ(Me().GetQuestCount("main_research8_20"), 20) << "the line comes there later";
    }
}

TEST_F(Claims, ARandomRewardOfATableIsDrawnAnewEachTime) {
    Row("normal_levelUp").reward = VEKReward(RewardType::ticket, 1);
    Player().myQuests["normal_levelUp"] = Player().myQuests["missionPassFree"] = {};
    std::set<RewardType> ofQuest, ofPass;
    // Five different kinds must turn up in 40 claims. If the drawn reward were written back into
    // the table row, the first draw would repeat in every later claim.
    for (int i = 0; i < 40; ++i) {
        Me().GetQuestReward("normal_levelUp");
        ofQuest.insert(shown.at(0).type);
        Me().GetMissionAndAttendanceReward("missionPassFree", Row("normal_levelUp").reward, false);
        ofPass.insert(shown.at(0).type);
    }
    EXPECT_EQ(std::pair(ofQuest.size(), ofPass.size()), std::pair(size_t(5), size_t(5)));
    EXPECT_EQ(Me().GetQuestLevel("missionPassFree"), 40);
}

TEST_F(Claims, ClaimingAllTakesEveryLevelReachedInOneGrant) {
    QuestCsvData& row = Row("normal_levelUp");
    row.reward = VEKReward(RewardType::gold, 2'000'000'000);
    struct Case {
        int perLevel, maxLevel, offCount, levels;
    };
    // The count is 35. Steps of 10 give 3 levels, a limit of 2 cuts that to 2, and an extra 5
    // makes 40 and so 4 levels. A step of 0 pays once, and a step of 36 is not reached.
    for (auto [perLevel, maxLevel, offCount, levels] :
         {Case{10, 5, 0, 3}, {10, 2, 0, 2}, {10, 0, 5, 4}, {0, 0, 0, 1}, {36, 0, 0, 0}}) {
        row.count = perLevel;
        row.maxLevel = maxLevel;
        Player().myQuests[row.uniqueIdStr] = {0, 35};
        Player().gold = 0;
        Me().GetQuestRewardStart();
        EXPECT_EQ(Me().GetQuestRewardIng(row, offCount), levels);
        Me().GetQuestRewardEnd();
        // Three levels are already 6,000,000,000, more than an int holds, so the amounts have to
        // be added up as long. They arrive as one entry in the popup; with no level reached the
        // list is empty.
        EXPECT_EQ(Player().gold, levels * 2'000'000'000LL);
        EXPECT_EQ(Me().GetQuestLevel(row.uniqueIdStr), levels);
        EXPECT_EQ(shown.size(), levels > 0 ? 1u : 0u);
        EXPECT_THAT(title, testing::HasSubstr(std::to_string(levels)));
    }
}

TEST_F(Claims, StepsOfATrackWaitForOnePopup) {
    Player().myQuests["attendance"] = {0, 3};
    // The last argument holds the popup back while the days 1 to 3 are granted. The closing call
    // shows the three rewards together, with 1 + 2 + 3 = 6 dia saved.
    for (int day = 1; day <= 3; ++day)
        Me().GetMissionAndAttendanceReward("attendance", VEKReward(RewardType::dia, day), true);
    EXPECT_TRUE(shown.empty());
    Me().GetMissionAndAttendanceRewardEnd();
    EXPECT_EQ(shown.size(), 3u);
    EXPECT_EQ(saved["dia"], "6");
    EXPECT_EQ(saved["quest_attendance"], R"({"level":3,"count":3})");
}
