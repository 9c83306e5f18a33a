/*
 * Checks that the sessions under tests/played name the game's screens. ObjectsMet gathers the
 * object names that a script mentions, and the tests look up the screens of GameScene and the
 * templates of the gallery among them. The scripts are only read here, not played, so a pass tells
 * that a screen is mentioned and not that its session succeeds.
 */
#include <gmock/gmock.h>

#include <map>
#include <ranges>
#include <set>

#include "engine/app/SessionScript.h"
#include "engine/loop/Loop.h"
#include "engine/scene/SceneFile.h"
#include "ui/framework/BaseFrame.h"
#include "ui/gallery/ScreenGallery.h"

namespace {
// The names in the paths that a session taps or expects to see.
std::set<std::string> ObjectsMet(const std::filesystem::path& session) {
    std::set<std::string> names;
    // A path such as A/B/C adds A, B and C, so a screen is met when anything inside it is tapped
    // or expected. A tap by a plain name adds that name whole.
    for (const SessionScript::Life& life : SessionScript(session).lives)
        for (const SessionScript::Line& line : life)
            if (!line.words.empty() && line.words[0].IsPath())
                for (auto name : std::views::split(line.words[0].text, '/'))
                    names.emplace(name.begin(), name.end());
            else if (line.step == "tap")
                names.insert(line.words[0].text);
    return names;
}

const std::filesystem::path played = PROJECT_DIR "/tests/played";
}  // namespace

TEST(EveryDoor, LeadsThroughEveryScreenOfTheGame) {
    // These need a player or a server in another state.
    const std::map<std::string, std::string> elsewhere{
        {"PopupRandomSkill", "skills.txt"},
        {"PopupRule", "account/remove-europe.txt"},
        {"PopupGDPR", "account/remove-europe.txt"},
        {"PopupGDPRNotice", "account/remove-europe.txt"},
        {"PopupGDPRAccountRemoval", "account/remove-europe.txt"},
        {"PopupNoConsent", "account/first-launch-europe.txt"},
        {"PopupNothingStored", "account/first-launch-europe.txt"},
        {"PopupFirstName", "newcomer.txt"},
        {"PopupServerInfo", "net/maintenance.txt"},
        {"PopupOtherUserInfo", "social/rankings.txt"}};
    std::set<std::string> met = ObjectsMet(played / "every-door.txt");
    // A screen from the list counts only if the session given for it really mentions it, so an
    // entry that has gone stale fails below.
    for (const auto& [screen, session] : elsewhere)
        if (ObjectsMet(played / session).contains(screen))
            met.insert(screen);
    Loop::Restart();
    std::vector<SceneObject*> roots = SceneFile::Load("GameScene");
    // With no roots the loop would check nothing and the test would pass.
    ASSERT_FALSE(roots.empty());
    for (SceneObject* root : roots) {
        // The true takes in inactive objects too, as a screen that is closed may be one.
        for (BaseFrame* frame : root->GetComponentsInChildren<BaseFrame>(true))
            EXPECT_TRUE(met.contains(frame->Name()))
                << frame->object->Path() << " is not opened in tests/played/every-door.txt";
        // The roots were loaded directly and not through Scenes, so the test removes them itself.
        SceneFile::Remove(root);
    }
}

TEST(EveryDoor, ScreensWithoutOneArePlayedInTheGallery) {
    std::set<std::string> met;
    // Goes into the subfolders as well, where sessions such as those for accounts lie.
    for (const auto& file : std::filesystem::recursive_directory_iterator(played))
        if (file.path().extension() == ".txt")
            met.merge(ObjectsMet(file));
    Loop::Restart();
    // Sessions know a screen by its object's name, so each template is loaded for that and its
    // path serves only the message.
    for (const std::string& path : ScreenGallery::ScreenTemplates())
        EXPECT_TRUE(met.contains(Templates::Get(path)->name))
            << path << " is opened by no session in tests/played";
}
