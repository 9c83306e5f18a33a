/*
 * Goes through every row of the character table and checks that its template loads under the right
 * name, has a skill in the first slot and, where the row names a monster effect, that this effect
 * exists too.
 */
#include <gmock/gmock.h>

#include "battle/skills/Skill.h"
#include "battle/units/CharacterIconSystem.h"
#include "battle/units/SkillUser.h"
#include "data/DataTables.h"
#include "data/tables/CharacterCsvData.h"
#include "engine/loop/Loop.h"
#include "engine/scene/SceneFile.h"
#include "grounds/BattleGround.h"

TEST(Content, EveryFighterHasATemplateWithSkills) {
    Loop::Restart();
    DataTables::LoadAll();
    // Throws away problems noted earlier, so that the final check sees only those of the templates
    // loaded below.
    SceneFile::TakeProblems();
    for (const auto& [id, row] : CharacterCsvData::dict) {
        const char* folder = row->isMonster        ? "units/monsters/"
                             : row->subRank == "N" ? "units/pets/"
                                                   : "units/heroes/";
        SceneObject* pref = Templates::Get(folder + id);
        ASSERT_TRUE(pref) << id;
        EXPECT_EQ(pref->name, id);
        EXPECT_TRUE(pref->GetComponent<SkillUser>()->skillContainer.At(0)) << id;
        if (!row->monsterSkillId.empty())
            EXPECT_TRUE(CharacterIconSystem::GetSkillEffectMonster(row->monsterSkillId)) << id;
    }
    EXPECT_THAT(SceneFile::TakeProblems(), testing::IsEmpty());
}
