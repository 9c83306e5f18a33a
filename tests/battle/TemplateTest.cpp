#include <gmock/gmock.h>

#include "engine/scene/SceneFile.h"

TEST(BattleTemplates, AreAllUnderstood) {
    SceneFile::TakeProblems();
    for (const std::string& path : Templates::All()) {
        SceneObject* pref = Templates::Get(path);
        ASSERT_TRUE(pref) << path;
        if (path.starts_with("units/"))
            EXPECT_THAT(SceneFile::MissingFields(*pref), testing::IsEmpty()) << path;
    }
    EXPECT_THAT(SceneFile::TakeProblems(), testing::IsEmpty());
}
