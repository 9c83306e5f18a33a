/*
 * Holds the research texts against what the game really computes. A test takes a line as the
 * player would read it, strips the colour tags and picks out the promised number with a regular
 * expression. It then measures the player with the research at level 0 and again at the level in
 * question, and compares the difference or the ratio with the promise. Upgrades live in the shared
 * player state, so each row is set back to 0 before the next one.
 */
#include <gtest/gtest.h>

#include <regex>

#include "battle/effects/HitRules.h"
#include "battle/stage/StageSystem.h"
#include "data/tables/CharacterCsvData.h"
#include "data/tables/CharacterUpgradeCsvData.h"
#include "grounds/PlayerGround.h"
#include "player/AttributeContainer.h"
#include "ui/heroes/research/ResearchTexts.h"

using enum AttributeType;
using Row = CharacterUpgradeCsvData;

namespace {
// Each line of a research says what grows and by how much; all of it is read from the line.
class ResearchPromises : public PlayerGround {
protected:
    // What a player can look up: on the hero's sheet, in the purse after a kill, on a price.
    double Measure(const std::string& words, const Row& row) {
        const AttributeContainer& hero = Hero("ArcherR");
        auto stat = [&](AttributeType type) { return hero.GetStatBaseValue(type); };
        const ChapterCsvData& stage = *Stage().currentChapterData;
        StageSystem::Kills kills{*stage.monsterDatas.at(0), 300, stage, 1000};
        if (words == "물리 공격력")
            return stat(physicalAttack);
        if (words == "마법 공격력")
            return stat(magicalAttack);
        if (words == "생명력")
            return stat(life);
        if (words == "물리 방어력")
            return stat(physicalArmor);
        if (words == "마법 방어력")
            return stat(magicalArmor);
        // One line speaks for five stats. When all of them rise by the told amount, the smallest
        // does too.
        if (words == "모든 기본 능력치")
            return std::min({stat(physicalAttack), stat(magicalAttack), stat(life),
                             stat(physicalArmor), stat(magicalArmor)});
        if (words == "생명력 흡수")
            return hero.GetRate(drainLife) * 100;
        if (words == "치명타 확률")
            return HitRules::CriticalRate(stat(criticalRatePoint)) * 100;
        if (words == "치명타 효과")
            return HitRules::CriticalValue(stat(criticalValue)) * 100;
        if (words == "치명타 저항")
            return stat(criticalResist);
        // The gain is a percentage of the reward without research: if 200 becomes 230, this goes
        // from 100 to 115, a growth of 15.
        if (words == "돈 획득")
            return double(StageSystem::GetMonsterKillGold(kills)) / gold * 100;
        if (words == "강화석 획득")
            return double(StageSystem::GetMonsterKillIngot(kills)) / ingots * 100;
        if (words == "레벨 한도")
            return Me().GetMaxLevel();
        // Only the end of the words is fixed here, so the bonus is looked up by the row's id.
        if (words.ends_with("싸울 때 피해"))
            return User::MonsterBonusOf(row.uniqueId) * 100;
        ADD_FAILURE() << row.uniqueId << ": nothing measures " << words;
        return 0;
    }

    // Starting at 1 makes the first measurement return the plain reward times 100, from which the
    // test takes its base.
    double gold = 1, ingots = 1;
};
}  // namespace

TEST_F(ResearchPromises, EveryLineComesTrueAtEveryLevel) {
    Play();
    // Both bases must be taken before any research is raised. The row passed in plays no part in
    // these two measures.
    gold = Measure("돈 획득", *Row::dict.at("arcade")) / 100;
    ingots = Measure("강화석 획득", *Row::dict.at("arcade")) / 100;
    // Group 1 is what grows, group 2 the number with its commas; a percent sign and a remark in
    // brackets may follow. "생명력 +1,200" gives "생명력" and "1,200".
    const std::regex line("(.+?) \\+([0-9.,]+)%?(?: \\(.*)?");
    int lines = 0;
    for (const auto& [id, row] : Row::dict) {
        if (row->type == Row::Type::ability || row->type == Row::Type::special)
            continue;
        // A maxUpgrade of 0 names no last level, so 100 stands in for it.
        for (int level : {1, 3, row->maxUpgrade ? row->maxUpgrade : 100}) {
            std::istringstream text(
                std::regex_replace(ResearchTexts::AtLevel(*row, level), std::regex("<[^>]*>"), ""));
            for (std::string words; std::getline(text, words);) {
                std::smatch told;
                // Lines that promise no plain growth are passed over; the count at the end shows
                // that enough others were measured.
                if (!std::regex_match(words, told, line))
                    continue;
                ++lines;
                // Level 0 is measured first, so that only this row's own effect remains in the
                // difference.
                Me().SetUpgrades({{id, 0}});
                double before = Measure(told[1], *row);
                Me().SetUpgrades({{id, level}});
                double grown = Measure(told[1], *row) - before;
                std::string number = std::regex_replace(told[2].str(), std::regex(","), "");
                // The slack covers rounding in the text: for a promised 50 it is 0.1 plus 0.005.
                EXPECT_NEAR(grown, std::stod(number), std::stod(number) * 0.002 + 0.005)
                    << id << " " << level << ": " << words;
            }
        }
        Me().SetUpgrades({{id, 0}});
    }
    EXPECT_GT(lines, 300);
}

// "The way from level 11 to 20 costs x0.81": each step up there does, and none beside them.
TEST_F(ResearchPromises, TrainingsMakeTheLevelsCheaperThatTheyName) {
    Play();
    const std::regex line("레벨 ([0-9]+)부터 ([0-9]+)까지의 레벨업 비용 x([0-9.]+)");
    CharacterInfo hero(*CharacterCsvData::dict.at("ArcherR"), 1);
    // The price of reaching a level is what the hero needs while one level below it.
    auto price = [&](int reached) {
        hero.level = reached - 1;
        return double(hero.GetNeedExp());
    };
    for (const Row* row : Row::typeListDict.at(Row::Type::hunter_level)) {
        std::string text = std::regex_replace(ResearchTexts::AtLevel(*row, row->maxUpgrade),
                                              std::regex("<[^>]*>"), "");
        std::smatch told;
        ASSERT_TRUE(std::regex_match(text, told, line)) << text;
        // Nothing is paid to reach level 1, so a range told from 1 is tested from 2.
        int from = std::max(2, std::stoi(told[1])), to = std::stoi(told[2]);
        // Both ends of the range and their outer neighbours are tried, which catches a range that
        // is off by one.
        for (int reached : {from - 1, from, to, to + 1}) {
            if (reached < 2)
                continue;
            Me().SetUpgrades({{row->uniqueId, 0}});
            double before = price(reached);
            Me().SetUpgrades({{row->uniqueId, row->maxUpgrade}});
            bool isNamed = reached >= from && reached <= to;
            // Outside the range the ratio must stay 1. The slack allows for a factor rounded to
            // two decimals and for a price that is off by one whole unit, which weighs more when
            // prices are small: at 100 it comes to 0.015.
            EXPECT_NEAR(price(reached) / before, isNamed ? std::stod(told[3]) : 1,
                        0.005 + 1 / before)
                << text << ", " << reached;
        }
        Me().SetUpgrades({{row->uniqueId, 0}});
    }
}
