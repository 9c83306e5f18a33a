/*
 * Damages one resource file at a time, runs the whole game on it and lets a scripted session check
 * that the screen names what is wrong. Each case changes a piece of text in a copy and puts the
 * copy's folder first among the resource roots, so that it hides the regular file. Root and folder
 * are removed again after each case.
 */
#include <gtest/gtest.h>

#include "app/Game.h"
#include "engine/res/DataFolder.h"
#include "engine/res/Resources.h"
#include "engine/scene/SceneFile.h"

TEST(BrokenFiles, AreNamedOnTheScreenWithAWayOn) {
    struct Case {
        const char *file, *text, *slip, *session;
    };
    for (const Case& c : std::initializer_list<Case>{
             {"scenes/GameScene.xml", "ui/launch/title", "ui/launch/lost", R"(
                 expect error "ui/launch/lost"
                 expect "missing or damaged"
                 expect "ui/launch/lost"
                 wait 3
                 expect not //Title/Start
                 expect //SystemPage/Board/Choice1 "Quit Game")"},
             {"scenes/LoadingScene.xml", "</scene>", "", R"(
                 expect error "LoadingScene.xml"
                 expect "scenes/LoadingScene.xml")"},
             {"text/files.txt", "guide.csv", "lost.csv", R"(
                 expect error "text/ui/lost.csv"
                 expect "text/ui/lost.csv"
                 wait 3
                 tap "Continue"
                 expect "Play as guest")"}}) {
        const std::filesystem::path folder = DataFolder::MakeTemporary();
        // Read before the folder joins the roots, so this is the undamaged file. The text must
        // occur in it, because replace throws when find comes back with npos.
        std::string content = Resources::Text(c.file).value();
        WriteWholeFile(folder / c.file,
                       content.replace(content.find(c.text), strlen(c.text), c.slip));
        WriteWholeFile(folder / "session", c.session);
        Resources::Roots().insert(Resources::Roots().begin(), folder);
        // An EXPECT and not an ASSERT, so a failing case still reaches the clean-up below.
        EXPECT_EQ(Game::Main({"--headless", "--speed", "max", "--language", "en", "--country", "US",
                              "--play", folder / "session"}),
                  0)
            << c.file;
        Resources::Roots().erase(Resources::Roots().begin());
        remove_all(folder);
    }
    SceneFile::TakeProblems();
}
