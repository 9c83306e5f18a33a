/*
 * Compares the text table of the skills with the skills in the hero templates, slot by slot, and
 * then pins the exact wording of one skill's description and of its gain.
 */
#include <gmock/gmock.h>

#include "battle/skills/Skill.h"
#include "battle/units/SkillUser.h"
#include "data/DataTables.h"
#include "data/tables/SkillCsvData.h"
#include "engine/scene/SceneFile.h"

// Each hero's table has a row for each slot, named as the skill is, and its numbers come from the
// skill itself.
TEST(SkillTexts, MatchTheSkills) {
    DataTables::LoadAll();
    int heroes = 0;
    for (const std::string& path : Templates::All()) {
        // The prefix is 13 characters long, so what follows is the hero's name. A further slash
        // means an object deeper in the folder, which is no hero.
        if (!path.starts_with("units/heroes/") || path.find('/', 13) != path.npos)
            continue;
        ++heroes;
        const auto& skills = Templates::Get(path)->GetComponent<SkillUser>()->skillContainer.skills;
        ASSERT_TRUE(SkillCsvData::listDict.contains(path.substr(13))) << path;
        const auto& rows = SkillCsvData::listDict.at(path.substr(13));
        ASSERT_EQ(rows.size(), skills.size()) << path;
        for (size_t slot = 0; slot < rows.size(); ++slot) {
            EXPECT_EQ(rows[slot]->skillName, skills[slot]->skillName) << path;
            auto named = {rows[slot]->upgrade1, rows[slot]->upgrade2, rows[slot]->upgrade3};
            EXPECT_EQ(std::ranges::count_if(named, [](auto& name) { return !name.empty(); }),
                      skills[slot]->randomUpgradeTypes.size())
                << path;
            std::string text = rows[slot]->GetDesc(nullptr, skills[slot], true);
            // These are traces of a placeholder that was not filled or of a number that came out
            // as zero.
            for (const char* wrong : {"{", ">0<", ">0%", "error", "value", "stat0"})
                EXPECT_THAT(text, testing::Not(testing::HasSubstr(wrong))) << path << " " << slot;
        }
    }
    // Without this count the test would also pass if no path matched.
    EXPECT_EQ(heroes, 32);
    Skill* rain = Templates::Get("units/heroes/ArcherR")->Find("Rain")->GetComponent<Skill>();
    EXPECT_EQ(SkillCsvData::listDict.at("ArcherR")[2]->GetDesc(nullptr, rain, false),
              "적이 선 곳을 <color=#90ff00>3</color>번 때려 매번 공격력의 "
              "<color=#90ff00>70%</color>만큼 피해를 주고 느리게 한다.");
    rain->randomLevel = 0;
    EXPECT_EQ(SkillCsvData::listDict.at("ArcherR")[2]->GetGainDesc(*rain), "");
    rain->randomLevel = 1;
    // The damage grows by a fifth, from 70 to 84. At level 0, above, there is no gain to tell.
    EXPECT_EQ(SkillCsvData::listDict.at("ArcherR")[2]->GetGainDesc(*rain),
              "범위 +10%\n피해 70% → 84%");
}
