/*
 * Checks the rules behind the quest and attendance panels: the texts of a row, which event tabs
 * and quests a season shows, and what each day pays. Most tests fill a bare row by hand and need
 * no tables. The last one loads them, because it holds the words on the membership card against
 * the daily rewards.
 */
#include "ui/quests/QuestRules.h"

#include <gtest/gtest.h>

#include "data/DataTables.h"
#include "data/tables/ShopCsvData.h"

using namespace QuestRules;

TEST(QuestRules, ARowSaysHowFarItIsAndWhatAClickDoes) {
    struct Case {
        QuestType type;
        int maxLevel;
        QuestInfo quest;
        const char *progress, *state;
    };
    const char* done = "<color=#FFFEC3>완료됨</color>";
    using enum QuestType;
    // A quest is given as its level and its count so far. Daily ones cap the count at the target,
    // so 14 reads "10/10", and offer a second reward for an ad at level 1, where a title is
    // already done. With maxLevel 0 the quest goes on without end: at level 3 the next target is 4
    // * 10, hence "35/40".
    for (Case each : {Case{daily, 1, {0, 9}, "9/10", "진행중"},
                      {daily, 1, {0, 14}, "10/10", "완료하기"},
                      {daily, 1, {1, 10}, "10/10(Max)", "광고보고\n추가보상"},
                      {daily, 1, {2, 10}, "10/10(Max)", done},
                      {title, 1, {1, 10}, "10/10(Max)", done},
                      {normal, 0, {0, 35}, "35/10", "완료하기"},
                      {normal, 0, {3, 35}, "35/40", "진행중"}}) {
        QuestCsvData row;
        row.type = each.type;
        row.maxLevel = each.maxLevel;
        row.count = 10;
        int target = row.GetCount(NextLevel(row, each.quest.level));
        EXPECT_EQ(ProgressText(row, each.quest, target), each.progress);
        EXPECT_STREQ(StateText(row, each.quest, target), each.state) << each.progress;
    }
}

TEST(QuestRules, ADescriptionNamesTheTargetLast) {
    // The row is filled step by step: each mission number that is set takes the next placeholder
    // and pushes the target one further back.
    QuestCsvData row;
    row.desc = "{0}";
    EXPECT_EQ(Description(row, 7), "7");
    row.desc = "{0} {1}";
    row.missionNum = 2;
    EXPECT_EQ(Description(row, 7), "2 7");
    row.desc = "{0} {1} {2}";
    row.missionSubNum = 3;
    EXPECT_EQ(Description(row, 7), "2 3 7");
}

TEST(QuestRules, SeasonsTakeTurns) {
    using enum ServerEventType;
    // Each digit of tabs stands for one tab index, and the two of lists for missionEvent and
    // missionEvent2. Season 0 shows no event tab but lists both quests, while 3 and 4 differ in
    // the last two tabs and list one quest each.
    for (auto [season, tabs, lists] :
         {std::tuple{0, "000000", "11"}, {3, "011110", "10"}, {4, "011101", "01"}}) {
        std::string shown, listed;
        for (size_t tab = 0; tab < 6; ++tab)
            shown += ShowsEventTab(tab, 0, season) ? '1' : '0';
        for (ServerEventType event : {missionEvent, missionEvent2}) {
            QuestCsvData row;
            row.needEvent = event;
            listed += IsListed(row, QuestType::missionEvent, missionEvent, season) ? '1' : '0';
        }
        EXPECT_EQ(shown, tabs);
        EXPECT_EQ(listed, lists);
    }
}

TEST(QuestRules, DaysPayByTheirPlaceOnTheCalendar) {
    using enum VEKReward::Type;
    // The flag is the membership: day 20 pays 200 gems without it and 1500 with it. In the starter
    // calendars the second number is the last day, so day 14 of 14 pays 500 gems where day 7 pays
    // 300.
    for (auto [reward, type, amount] : {std::tuple{AttendanceReward(20, false), dia, 200},
                                        {AttendanceReward(60, false), dia, 500},
                                        {AttendanceReward(10, true), dia, 1000},
                                        {AttendanceReward(20, true), dia, 1500},
                                        {AttendanceReward(60, true), dia, 2000},
                                        {AttendanceReward(33, true), arcadeTicket, 2},
                                        {StarterReward(7, 14, 3), dice, 5},
                                        {StarterReward(14, 14, 4), rouletteTicket, 6},
                                        {StarterReward(7, 7, 0), dice, 6},
                                        {SecondStarterReward(7, 14), dia, 300},
                                        {SecondStarterReward(14, 14), dia, 500},
                                        {SecondStarterReward(8, 14), rouletteTicket, 3}}) {
        EXPECT_EQ(reward.type, type) << amount;
        EXPECT_EQ(reward.amount, amount);
    }
}

// "30 days: 9,000 gems, 12 keys"
TEST(QuestRules, AMembershipPaysWhatItsCardSays) {
    DataTables::LoadAll();
    std::string words = ShopCsvData::dict.at("membership")->desc;
    // Reading "9,000" as a number would stop at the comma and give 9.
    std::erase(words, ',');
    int days = 0, gems = 0, keys = 0;
    ASSERT_EQ(std::sscanf(words.c_str(), "%d일간 보석 %d개 열쇠 %d개", &days, &gems, &keys), 3);
    // The promised totals are paid off day by day and must end at exactly zero. Whatever is not
    // gems counts against the keys, so a day with too much or too little of either shows up.
    for (int day = 1; day <= days; ++day) {
        VEKReward reward = AttendanceReward(day, true);
        (reward.type == VEKReward::Type::dia ? gems : keys) -= reward.amount;
    }
    EXPECT_EQ(gems, 0);
    EXPECT_EQ(keys, 0);
}
