/*
 * Tests how stored text becomes engine state: XML templates into scene objects, place strings into
 * rectangles, and a saved file into preferences, along with the search for asset folders. The
 * template tests define XML in place and then read back either the built objects or the messages
 * that SceneFile has collected. Problems, templates and preferences are static and outlive a test,
 * so each template test first takes the old problems and uses template names of its own. The tests
 * with files work under the temporary folder and remove what they made.
 */
#include <gmock/gmock.h>
#include <sys/stat.h>

#include "engine/loop/Loop.h"
#include "engine/res/DataFolder.h"
#include "engine/res/Preferences.h"
#include "engine/res/Resources.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneFile.h"
#include "engine/ui/RectTransform.h"

namespace {
ENUM(Mood, calm, angry)

struct Shelf {
    // Lists the members that XML can reach, by attributes of a shelves element as well as by paths
    // such as shelves.1.toy.
    FIELDS(Shelf, label, toy)
    std::string label;
    Ref<SceneObject> toy;
};

class Toy : public Component {
    COMPONENT(Toy, Component, weight, mood, friends, shelves, color, spare)
    REQUIRED(spare)
    float weight = 1;
    Mood mood = Mood::calm;
    std::vector<Ref<Toy>> friends;
    std::vector<Shelf> shelves;
    Color color;
    // Required, yet leaving it unset is no loading problem: only MissingFields reports it, as the
    // end of TemplatesBuildOnTemplates shows.
    Ref<SceneObject> spare;
};
REGISTER_COMPONENT(Toy)
}  // namespace

using testing::ElementsAre;
using testing::HasSubstr;

TEST(SceneFile, AttributesReachIntoRecordsAndLists) {
    // Drops what was collected before, so that the checks below see only the problems of this
    // test.
    SceneFile::TakeProblems();
    SceneObject* shop = Templates::Define("test/shop", R"(<object name="Shop">
        <offer name="top" field="Toy.shelves.0.label"/>
        <Toy><shelves label="a"/><shelves label="b"/></Toy>
        <object name="Bear"/>
    </object>)");
    // The name top is offered by test/shop for shelves.0.label, so "c" lands in the first shelf.
    // The path shelves.1.toy changes a single field of the second shelf, and Bear is looked up
    // inside the new object, not in the template.
    SceneObject* other = Templates::Define("test/other", R"(<object template="test/shop" top="c">
        <Toy shelves.1.toy="Bear"/>
    </object>)");
    EXPECT_THAT(SceneFile::TakeProblems(), testing::IsEmpty());
    Toy& toy = *other->GetComponent<Toy>();
    EXPECT_EQ(toy.shelves[0].label, "c");
    EXPECT_EQ(toy.shelves[1].toy, other->Find("Bear"));
    // Building on a template must not write back into it.
    EXPECT_EQ(shop->GetComponent<Toy>()->shelves[0].label, "a");
    // This Toy has no shelves at all, so index 4 is reported instead of the list being lengthened.
    Templates::Define("test/wrong", R"(<object><Toy shelves.4.label="x"/></object>)");
    EXPECT_THAT(SceneFile::TakeProblems(), ElementsAre(HasSubstr("not that long")));
}

TEST(SceneFile, TemplatesBuildOnTemplates) {
    SceneFile::TakeProblems();
    // The offer makes mass on the outside stand for the weight of the child Head. In friends,
    // "Head, ." names the child and the object itself.
    Templates::Define("test/bear", R"(<object name="Bear" layer="8">
        <offer name="mass" path="Head" field="Toy.weight"/>
        <Toy weight="2" mood="angry" friends="Head, ."/>
        <object name="Head"><Toy color="#FF8000"/></object>
    </object>)");
    // Big overrides the weight and adds shelves, but keeps the mood and friends that it does not
    // mention. Its ".." leads to the parent, Family, which exists only where the template is used.
    SceneObject* family = Templates::Define("test/family", R"(<object name="Family">
        <object template="test/bear" name="Big" mass="9">
            <Toy weight="5" spare="@test/bear">
                <shelves label="top" toy="Head"/><shelves label="low" toy=".."/>
            </Toy>
        </object>
        <repeat count="2"><object template="test/bear" name="Cub{i+1}" position="{i*2-1} 0 3"/></repeat>
    </object>)");
    EXPECT_THAT(SceneFile::TakeProblems(), testing::IsEmpty());
    ASSERT_TRUE(family);
    Toy& big = *family->Find("Big")->GetComponent<Toy>();
    EXPECT_EQ(big.weight, 5);
    EXPECT_EQ(big.mood, Mood::angry);
    EXPECT_EQ(big.friends[0]->object, family->Find("Big/Head"));
    // The 9 went through the offer mass to Head, while Big's own weight comes from its Toy
    // element.
    EXPECT_EQ(big.friends[0]->weight, 9);
    EXPECT_EQ(big.shelves[0].toy, family->Find("Big/Head"));
    EXPECT_EQ(big.shelves[1].toy, family);
    // The repeat counts i from 0, so its second round has i = 1: the name is Cub2 and x is 1*2-1 =
    // 1.
    EXPECT_EQ(family->Find("Cub2")->LocalPosition(), (Vec3{1, 0, 3}));
    // Big has its spare from "@test/bear"; Head has none and is named with its full path.
    EXPECT_THAT(SceneFile::MissingFields(*family->Find("Big")),
                ElementsAre("/Family/Big/Head Toy.spare is not set"));
}

TEST(SceneFile, MistakesNameFileAndLine) {
    SceneFile::TakeProblems();
    Templates::Define("test/bad",
                      "<object name='B'>\n<Toy weight='heavy'/>\n<Boat/>\n"
                      "<object template='test/none'/>\n<Toy friends='Nobody'/></object>");
    EXPECT_THAT(SceneFile::TakeProblems(),
                testing::IsSupersetOf({HasSubstr("test/bad:2: Toy.weight: expected a number"),
                                       HasSubstr("test/bad:3: no component class \"Boat\""),
                                       HasSubstr("test/bad:4: no template"),
                                       HasSubstr("test/bad:5: nothing at \"Nobody\"")}));
}

TEST(RectTransform, PlacesHangOnTheEdges) {
    // Begins without the objects of earlier tests.
    Loop::Restart();
    SceneObject& canvas = SceneObject::Create("canvas");
    RectTransform& outer = canvas.AddComponent<RectTransform>();
    outer.SetSizeDelta({1280, 720});
    auto place = [&](const char* text) -> RectTransform& {
        RectTransform& rect = SceneObject::Create("r", &canvas).AddComponent<RectTransform>();
        // Two words for the edges, then four numbers whose meaning depends on them: distances from
        // those edges and a size, or with stretch a margin on both sides.
        rect.SetAttribute("place", text);
        rect.Refresh();
        return rect;
    };
    struct Case {
        const char* place;
        Vec2 lowerLeft, upperRight;
    };
    // The canvas has its origin in the middle, so its left edge is at -640 and its top at 360. For
    // "left top 16 10 60 54" the left side is -640+16 = -624, the upper side 360-10 = 350 and the
    // lower 350-54 = 296. In the stretch case the third number is the right margin: 640-8 = 632.
    for (auto [text, low, high] :
         std::initializer_list<Case>{{"left top 16 10 60 54", {-624, 296}, {-564, 350}},
                                     {"right bottom 20 30 100 40", {520, -330}, {620, -290}},
                                     {"center center 0 10 100 40", {-50, -30}, {50, 10}},
                                     {"stretch top 8 0 8 50", {-632, 310}, {632, 360}}}) {
        RectTransform& rect = place(text);
        // Corner 0 is the lower left one and corner 2 the upper right.
        EXPECT_LT(Distance(rect.WorldCorner(0), Vec3{low.x, low.y, 0}), 0.01f) << text;
        EXPECT_LT(Distance(rect.WorldCorner(2), Vec3{high.x, high.y, 0}), 0.01f) << text;
    }
    RectTransform& rect = place("right top 0 0 100 100");
    // Half of 1680 is 840: the rectangle has to follow the right edge without another Refresh.
    outer.SetSizeDelta({1680, 720});
    EXPECT_LT(Distance(rect.WorldCorner(2), {840, 360, 0}), 0.01f);
    rect.SetPosition({0, 0, 0});
    // The position is now the middle of the canvas, and seen from the anchor in the upper right
    // corner that is 840 to the left and 360 down.
    EXPECT_EQ(rect.AnchoredPosition(), (Vec2{-840, -360}));
    Loop::Restart();
}

TEST(Resources, EndWithTheFolderOfTheScenes) {
    const auto home = std::filesystem::temp_directory_path() / "brannic-resources-test";
    for (const char* folder : {"assets/effects", "game/assets/scenes", "game/build/assets/sprites"})
        std::filesystem::create_directories(home / folder);
    // The search climbs from the program and lists the nearest folder first. It ends at
    // game/assets because that one holds scenes, so the assets folder directly under home is not
    // taken.
    EXPECT_EQ(Resources::RootsFrom(home / "game/build/release/brannic"),
              (std::vector{home / "game/build/assets", home / "game/assets"}));
    std::filesystem::remove_all(home);
}

TEST(Resources, TellWhetherTheDiskIsFull) {
    EXPECT_TRUE(IsDiskFull("/proc"));  // has never any room
    EXPECT_FALSE(IsDiskFull(BUILD_DIR));
    // A path that cannot be asked about does not count as full.
    EXPECT_FALSE(IsDiskFull("/missing"));
}

TEST(DataFolder, WithAFileThatCannotBeReadIsRefused) {
    const auto folder = std::filesystem::temp_directory_path() / "brannic-unreadable-test";
    // mknod fails if the name exists already, so the folder has to be removed again at the end.
    std::filesystem::create_directories(folder);
    // Like a file of another user, but also for root.
    ASSERT_EQ(mknod((folder / "preferences").c_str(), S_IFSOCK | 0600, 0), 0);
    EXPECT_THAT([&] { DataFolder used(folder); }, testing::ThrowsMessage<std::runtime_error>(
                                                      testing::HasSubstr("preferences can't")));
    std::filesystem::remove_all(folder);
}

TEST(Preferences, ComeBackFromTheirFile) {
    auto file = std::filesystem::temp_directory_path() / "brannic-preferences-test";
    std::filesystem::remove(file);
    Preferences::Use(file);
    // The file separates its fields by tabs and its entries by line breaks, so both, and the
    // backslash, must be escaped to come back whole.
    Preferences::SetString("__name__", "two\nlines\tand \\");
    Preferences::SetInt("_auto_", -3);
    Preferences::SetFloat("volume", 0.25f);
    ASSERT_TRUE(Preferences::Save());
    EXPECT_EQ(std::filesystem::status(file).permissions(), std::filesystem::perms(0600));
    // Using the file again reads it from disk, which makes the checks below test the file and not
    // the memory.
    Preferences::Use(file);
    EXPECT_EQ(Preferences::GetString("__name__"), "two\nlines\tand \\");
    EXPECT_EQ(Preferences::GetInt("_auto_"), -3);
    EXPECT_EQ(Preferences::GetFloat("volume"), 0.25f);
    EXPECT_EQ(Preferences::GetInt("absent", 5), 5);

    // What is left of a damaged file outlasts the next save.
    const std::string cut = "i\t_auto_\t1\ns\t__loginKey__ f93c";
    ASSERT_TRUE(WriteWholeFile(file, cut, true));
    Preferences::Use(file);
    EXPECT_EQ(Preferences::GetInt("_auto_"), 1);
    ASSERT_TRUE(Preferences::Save());
    // Saving writes only what was understood, so the bytes of the damaged file are kept beside it,
    // unchanged.
    EXPECT_EQ(ReadWholeFile(file.string() + ".damaged"), cut);
    std::filesystem::remove(file.string() + ".damaged");
    std::filesystem::remove(file);
    Preferences::Use("");
}
