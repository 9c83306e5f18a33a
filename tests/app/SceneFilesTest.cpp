/*
 * Loads every template and every scene of the resources and fails on whatever the loader or the
 * field check complains about. SceneFile gathers its problems across loads, so the test takes away
 * old ones first and demands at the end that no new ones have come.
 */
#include <gmock/gmock.h>

#include "engine/loop/Loop.h"
#include "engine/res/Resources.h"
#include "engine/scene/SceneFile.h"

using testing::IsEmpty;

// Nothing in a file is misspelled, points nowhere or forgets what its component can't do without.
TEST(SceneFiles, AreUnderstoodAndComplete) {
    Loop::Restart();
    SceneFile::TakeProblems();
    for (const std::string& path : Templates::All())
        if (const SceneObject* pref = Templates::Get(path))
            EXPECT_THAT(SceneFile::MissingFields(*pref), IsEmpty()) << path;
        else
            ADD_FAILURE() << path << " can't be read";
    for (const std::string& path : Resources::Under("scenes", ".xml")) {
        // Load wants the path without its folder, and "scenes/" has 7 letters.
        std::vector<SceneObject*> roots = SceneFile::Load(path.substr(7));
        for (SceneObject* root : roots)
            EXPECT_THAT(SceneFile::MissingFields(*root), IsEmpty()) << path;
        for (SceneObject* root : roots)
            SceneFile::Remove(root);
    }
    EXPECT_THAT(SceneFile::TakeProblems(), IsEmpty());
}
