#include <gmock/gmock.h>

#include "BattleGround.h"
#include "battle/skills/Skill.h"
#include "battle/units/SkillUser.h"
#include "data/DataTables.h"
#include "data/tables/CharacterCsvData.h"
#include "engine/loop/Loop.h"
#include "engine/scene/SceneFile.h"

TEST(Content, EveryFighterHasATemplateWithSkills) {
    Loop::Restart();
    DataTables::LoadAll();
    SceneFile::TakeProblems();
    for (const auto& [id, row] : CharacterCsvData::dict) {
        if (!row->isMonster)
            continue;
        SceneObject* pref =
            Templates::Get((row->isMonster ? "units/monsters/" : "units/heroes/") + id);
        ASSERT_TRUE(pref) << id;
        EXPECT_TRUE(pref->GetComponent<SkillUser>()->skillContainer.At(0)) << id;
        EXPECT_THAT(SceneFile::MissingFields(*pref), testing::IsEmpty());
    }
    EXPECT_THAT(SceneFile::TakeProblems(), testing::IsEmpty());
}
