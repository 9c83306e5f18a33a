/*
 * Checks that recipe texts turn into the expected geometry, clips and error messages, that baked
 * figures survive the way to disk and back, and that the library falls back when a file is missing
 * or damaged. Most tests write small recipes into a temporary folder, load one of them and measure
 * the resulting vertices, joints or sampled poses. The others read the recipes under the assets
 * folder, so an edit there can fail a test here. Expected numbers follow from the recipe text next
 * to them and must be changed together with it.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <fstream>

#include "engine/base/Log.h"
#include "engine/figure/BakedFigure.h"
#include "engine/figure/FigureBuilder.h"
#include "engine/figure/FigureLibrary.h"

namespace {
const std::string Assets = PROJECT_DIR "/assets/figures";

// Recipes in a folder of their own, gone after the test.
class FigureRecipes : public testing::Test {
protected:
    // The running test's name is part of the folder, so tests of this fixture do not see one
    // another's recipes.
    FigureRecipes() {
        folder = testing::TempDir() + "figures." +
                 testing::UnitTest::GetInstance()->current_test_info()->name();
        // The pair gives two joints, armL and armR, at x .5 and -.5. The clip turns a tail that
        // this body does not have, which a clip may do: recipes built on it load without one,
        // while a stance naming a missing joint is refused.
        Write("bodies/stick",
              "joint body 0 1 0\n"
              "pair arm body .5 0 0\n"
              "on body\n"
              "  ball ff0000 1\n"
              "clip idle 1 loop\n"
              "  0\n"
              "  .5  body 0 90 0, tail 30, line\n");
        // The box reaches from .8 to 1.2 above the joint, so the hat and not the ball decides how
        // tall a figure wearing it is.
        Write("parts/hat", "on body\n  box 00ff00 .4 at 0 1 0\n");
    }
    ~FigureRecipes() override { std::filesystem::remove_all(folder); }

    // The name may contain a folder, which has to exist before the stream opens since a stream
    // creates none. The stream is a temporary, so the text is flushed and closed when the
    // statement ends and can be read at once.
    void Write(const std::string& name, const std::string& text) {
        std::filesystem::path path = folder + "/" + name + ".txt";
        std::filesystem::create_directories(path.parent_path());
        std::ofstream(path) << text;
    }
    // Overwrites the same recipe on every call, so a test can load several figures one after the
    // other.
    Figure Load(const std::string& text) {
        Write("heroes/some", text);
        return LoadFigure(folder + "/heroes/some.txt", FigureRoundness::battle);
    }

    std::string folder;
};

// The lowest and highest place of what hangs on a joint.
std::pair<Vec3, Vec3> Extent(const Figure& figure, std::string_view joint) {
    // Starts inside out, so the first vertex found sets both ends. A joint without vertices keeps
    // 99 and -99. Places are relative to the joint itself: where the joint stands is not added.
    Vec3 low{99, 99, 99}, high = -low;
    for (const FigureVertex& v : figure.vertices)
        if (v.joint == figure.Joint(joint)) {
            low = {std::min(low.x, v.position[0]), std::min(low.y, v.position[1]),
                   std::min(low.z, v.position[2])};
            high = {std::max(high.x, v.position[0]), std::max(high.y, v.position[1]),
                    std::max(high.z, v.position[2])};
        }
    return {low, high};
}
}  // namespace

TEST_F(FigureRecipes, FaultsNameFileAndLine) {
    struct Case {
        const char *recipe, *fault;
    };
    for (const Case& c : std::initializer_list<Case>{
             {"body stick\nblob ff0000 1", "heroes/some.txt:2: unknown word 'blob'"},
             {"body stick\n\n# a note\non body\n ball red 1", "some.txt:5: no colour 'red'"},
             {"body stick\non tail\n ball ff0000 1", "some.txt:3: no joint 'tail'"},
             {"body stick\nstance tail 10", "some.txt:2: no joint 'tail'"},
             {"body stick\nstance body ten", "some.txt:2: 'ten' is not understood here"},
             {"on root\nbox ff0000 1 1 1 1", "some.txt:2: width, height and depth expected"},
             {"on root\nrope ff0000 0 0 0 1", "some.txt:2: at least two times x, y, z and radius"},
             {"on root\nball ff0000 1 polished", "some.txt:2: 'polished' is not understood here"},
             {"body stick\nskip hats", "some.txt:2: no part 'hats'"},
             {"body stick\nuse attack slash", "some.txt:2: no clip 'slash'"},
             {"clip idle 1", "some.txt:1: a clip needs a key"},
             {"  .5  body 10", "some.txt:1: a key needs a clip before it"},
             {"body stick\nclip idle 1\n 0\n .5\n .2", "some.txt:5: keys stand in the order"},
             {"body stack", "bodies/stack.txt: cannot be read"},
             {"add hat", "parts/hat.txt:2: no joint 'body'"}}) {
        // A recipe that loads is noted as a failure without leaving the loop, so the other cases
        // still run.
        try {
            Load(c.recipe);
            ADD_FAILURE() << "accepted: " << c.recipe;
        } catch (const RecipeError& error) {
            EXPECT_THAT(error.what(), testing::HasSubstr(c.fault));
        }
    }
}

TEST_F(FigureRecipes, PairsMirrorsAndRingsRepeatASolid) {
    // Covers the ways to repeat a solid: on both joints of a pair, mirrored on a single joint, and
    // four times in a ring of radius 2.
    Figure figure = Load(
        "body stick\n"
        "on arm\n  box ff0000 .4 at .6 0 0\n"
        "on body\n  box ff0000 .4 at 0 0 3 mirror\n  box ff0000 .4 at 2 0 0 mirror\n"
        "joint crown body 0 0 0\non crown\n  box ff0000 .4 ring 4 2\n");
    // Both arms point outwards.
    EXPECT_NEAR(Extent(figure, "armL").first.x, 0.4f, 1e-5f);
    // The box is .4 wide around .6, so on armL it spans .4 to .8. On armR the same line has to
    // give -.8 to -.4, not a copy that points inwards.
    EXPECT_NEAR(Extent(figure, "armR").second.x, -0.4f, 1e-5f);
    EXPECT_NEAR(figure.joints[figure.Joint("armR")].place.x, -0.5f, 1e-5f);
    auto [low, high] = Extent(figure, "body");
    // The box at x 2 ends at 2 + .2, and its mirror image at -2.2. The body's own ball lies well
    // inside that.
    EXPECT_NEAR(low.x, -2.2f, 1e-5f);
    EXPECT_NEAR(high.x, 2.2f, 1e-5f);
    std::tie(low, high) = Extent(figure, "crown");
    // Radius 2 plus half a box on both sides: 2 * (2 + .2) = 4.4.
    EXPECT_NEAR(high.x - low.x, 4.4f, 1e-4f);
    EXPECT_NEAR(high.z - low.z, 4.4f, 1e-4f);

    // Mirrored solids are not turned inside out: normals lead away from their middle.
    for (size_t i = 0; i < figure.triangles.size(); i += 3) {
        Vec3 p[3];
        for (int k = 0; k < 3; ++k) {
            const float* at = figure.vertices[figure.triangles[i + size_t(k)]].position;
            p[k] = {at[0], at[1], at[2]};
        }
        const FigureVertex& corner = figure.vertices[figure.triangles[i]];
        Vec3 normal{float(corner.normal[0]), float(corner.normal[1]), float(corner.normal[2])};
        // Negating one coordinate reverses the winding of a triangle, so its corners must be
        // reordered when a solid is mirrored. The sign of the product shows whether winding and
        // stored normal agree, and lengths do not matter. A triangle without area gives 0 and
        // fails too.
        EXPECT_GT(Dot(Cross(p[1] - p[0], p[2] - p[0]), normal), 0) << "triangle " << i / 3;
    }
}

TEST_F(FigureRecipes, AFigureChangesWhatItsBodyBrings) {
    Figure figure = Load(
        "body stick\nadd hat\npalette shirt 4060ff  sleeve shirt-\nscale 2\n"
        "joint body 0 2 0\nshape body 3 1 1\n");
    // Half the ball's width, .5, times 3. The tolerance is wide because a ball made of flat
    // triangles need not touch its full radius. The scale of 2 is not in the vertices, or this
    // would be 3.
    EXPECT_NEAR(Extent(figure, "body").second.x, 1.5f, 0.03f);  // the ball is wider, the hat not
    // The joint now stands at 2 instead of 1 and the hat's top is 1.2 above it; the scale doubles
    // the sum to 6.4.
    EXPECT_NEAR(figure.height, 2 * (2 + 1.2f), 1e-4f);
    // The minus after the name asks for a darker shade of that colour, so the blue part must be
    // smaller.
    EXPECT_LT(figure.palette["sleeve"].z, figure.palette["shirt"].z);
    EXPECT_FALSE(figure.lineTriangles.empty());  // as tall as a boss

    Figure bare = Load("body stick\nadd hat\nskip hat\n");
    // With the hat skipped the ball's top, .5 above the joint, is the highest place.
    EXPECT_NEAR(Extent(bare, "body").second.y, 0.5f, 1e-5f);
    EXPECT_TRUE(bare.lineTriangles.empty());
}

TEST_F(FigureRecipes, ClipsEaseLoopAndLag) {
    // The tail follows its keys a quarter of a second late. The second clip does not loop, and its
    // last key eases in.
    Figure figure = Load(
        "body stick\njoint tail body 0 0 0 lag .25\n"
        "clip once 1\n  0\n  1  body 100 0 0, tail 100, in\n");
    const size_t body = size_t(figure.Joint("body")), tail = size_t(figure.Joint("tail"));
    // Samples a whole pose and picks one joint's angles. The clip must exist, because an unknown
    // name gives a null pointer, as the last check shows.
    auto turn = [&](const char* clip, double time, size_t joint) {
        FigurePose pose;
        figure.Sample(*figure.Clip(clip), time, pose);
        return pose[joint].turn;
    };
    // Halfway between the empty key at 0 and 90 degrees at .5, on a straight line.
    EXPECT_FLOAT_EQ(turn("idle", 0.25f, body).y, 45);
    EXPECT_FLOAT_EQ(turn("idle", 0.75f, body).y, 45);  // on the way back to the first key
    EXPECT_FLOAT_EQ(turn("idle", 7.25f, body).y, 45);
    // About 35 days in seconds. At this size neighbouring floats lie .25 apart, so time has to
    // stay a double until it is wrapped into the clip.
    constexpr double weeks = 3'000'000;  // it still moves in every frame
    EXPECT_NEAR(turn("idle", weeks + 0.26, body).y, turn("idle", 0.26, body).y, 1e-2);
    // Shows the moment .25, where the tail is halfway to its 30 degrees.
    EXPECT_FLOAT_EQ(turn("idle", 0.5f, tail).x, 15);
    EXPECT_FLOAT_EQ(turn("idle", 0, tail).x, 15);  // still late from the round before
    // Easing in follows the cube of the time: 100 * .5 * .5 * .5 = 12.5.
    EXPECT_FLOAT_EQ(turn("once", 0.5f, body).x, 12.5f);
    // A clip that does not loop holds its last key after the end.
    EXPECT_FLOAT_EQ(turn("once", 9, body).x, 100);
    // The lag leads to -.15, before the start. Without a loop that is held at the first key
    // instead of wrapping round.
    EXPECT_FLOAT_EQ(turn("once", 0.1f, tail).x, 0);
    EXPECT_EQ(figure.Clip("dance"), nullptr);
}

TEST(Figure, HandsReachTheirPlaceAndWeaponsPointWhereTheyAreToldTo) {
    Figure figure = LoadFigure(Assets + "/heroes/warrior.txt", FigureRoundness::battle);
    const int chest = figure.Joint("chest"), hand = figure.Joint("handR"),
              weapon = figure.Joint("weapon");
    FigurePose pose = figure.stance;
    pose[size_t(chest)].turn = {20, 40, 0};
    // For a hand these three numbers are a place in the chest's space, not angles; the arm has to
    // bend so that the hand gets there.
    pose[size_t(hand)].turn = {-0.5f, 0.3f, 0.3f};
    pose[size_t(weapon)].turn = {90, 0, 0};
    Affine matrices[Figure::MaxJoints];
    figure.Matrices(pose, Affine::From({3, 0, 1}, Quat::Yaw(90), {1, 1, 1}), matrices);
    // The wanted place is carried through the chest's own matrix, so it moves along with the
    // chest's turn and the figure's place.
    EXPECT_LT(Distance(matrices[hand].origin, matrices[chest].Point({-0.5f, 0.3f, 0.3f})), 0.01f);
    // Ahead in the figure's own space, however the chest turns: here along +x.
    EXPECT_GT(matrices[weapon].y.Normalized().x, 0.999f);
}

TEST_F(FigureRecipes, BakedFiguresComeBackWhole) {
    Figure figure = LoadFigure(Assets + "/heroes/archer.txt", FigureRoundness::battle);
    const std::string path = folder + "/archer.battle";
    // The 42 stands for the source the figure was baked from and must be readable from the file
    // again.
    SaveFigure(figure, 42, path);
    EXPECT_EQ(BakedSource(path), 42u);
    Figure read = ReadBakedFigure(path);

    EXPECT_EQ(read.about, figure.about);
    EXPECT_EQ(read.height, figure.height);
    EXPECT_EQ(read.palette, figure.palette);
    EXPECT_EQ(read.triangles, figure.triangles);
    EXPECT_EQ(read.lineTriangles, figure.lineTriangles);
    // Keeps the comparison above from passing with two empty lists.
    EXPECT_GT(read.lineTriangles.size(), 0u);
    // Compares raw bytes, so even a difference in the last bit of a float counts.
    EXPECT_EQ(std::memcmp(read.vertices.data(), figure.vertices.data(),
                          figure.vertices.size() * sizeof(FigureVertex)),
              0);
    EXPECT_EQ(read.blobs.size(), figure.blobs.size());
    // Stops the test here if clips were lost, since the loop below dereferences them by name.
    ASSERT_EQ(read.clips.size(), figure.clips.size());
    FigurePose before, after;
    for (const auto& [name, clip] : figure.clips)
        for (float time : {0.0f, 0.13f, 0.4f}) {
            figure.Sample(clip, time, before);
            read.Sample(*read.Clip(name), time, after);
            EXPECT_EQ(before, after) << name;
        }

    // A file that was cut off or never was one is refused, wherever it ends.
    const auto size = std::filesystem::file_size(path);
    // The sizes must go down: growing a file would fill it with zeros instead of cutting it
    // further.
    for (size_t left : {size - 1, size / 2, size_t(30), size_t(3), size_t(0)}) {
        std::filesystem::resize_file(path, left);
        EXPECT_THROW(ReadBakedFigure(path), std::runtime_error) << left;
    }
}

TEST_F(FigureRecipes, WhatAFullDiskCutOffIsBakedAgain) {
    Write("heroes/some", "body stick\n");
    const std::string baked = folder + "/baked",
                      bake = BUILD_DIR "/tools/bakefigures/bakefigures " + folder + " " + baked +
                             " " + folder + "/parts > /dev/null 2>&1";
    // The shell allows files of one block and ignores the signal for exceeding that, so the write
    // itself fails and the tool lives on to report it with its exit code.
    EXPECT_NE(std::system(("trap '' XFSZ; ulimit -f 1; " + bake).c_str()), 0);
    // The same command without the limit has to replace whatever the failed run left behind.
    EXPECT_EQ(std::system(bake.c_str()), 0);
    EXPECT_NO_THROW(ReadBakedFigure(baked + "/heroes/some.battle"));
}

TEST_F(FigureRecipes, TheLibraryFallsBackToRecipesAndToABox) {
    Write("heroes/some", "body stick\n");
    FigureLibrary library(folder, folder + "/baked");
    // Nothing has been baked yet, so this figure comes from its recipe.
    const Figure& figure = library.Get("heroes/some");
    EXPECT_GE(figure.Joint("armL"), 0);
    // The same address means that the second call was answered from memory.
    EXPECT_EQ(&figure, &library.Get("heroes/some"));
    // Qualities are kept apart: asking for a portrait must neither return nor disturb the battle
    // figure already handed out.
    EXPECT_GT(library.Get("heroes/some", FigureQuality::portrait).vertices.size(),
              figure.vertices.size());
    EXPECT_EQ(library.Names("heroes"), std::vector<std::string>{"heroes/some"});

    std::vector<std::string> reports;
    // The sink refers to a local list, so it has to be removed before the test ends.
    Log::SetSink([&](LogLevel, std::string_view text) { reports.emplace_back(text); });
    // An unknown name still gives something to draw. It is reported once, and asking again adds no
    // second report.
    EXPECT_GT(library.Get("heroes/nobody").triangles.size(), 0u);
    library.Get("heroes/nobody");
    EXPECT_EQ(reports.size(), 1u);
    std::filesystem::create_directories(folder + "/baked/heroes");
    std::ofstream(folder + "/baked/heroes/some.battle") << "damaged";
    // Takes a new library, because the first one still holds this figure in memory. The damaged
    // file costs one more report and the recipe is used instead.
    EXPECT_GE(FigureLibrary(folder, folder + "/baked").Get("heroes/some").Joint("armL"), 0);
    Log::SetSink({});
    EXPECT_EQ(reports.size(), 2u);
}

TEST(Figure, EveryoneWhoFightsAnswersToAllClips) {
    int count = 0;
    for (const char* folder : {"heroes", "monsters", "pets"})
        for (const std::string& name : FigureLibrary(Assets, "").Names(folder)) {
            Figure figure = ReadFigureRecipe(Assets + "/" + name + ".txt").figure;
            for (const char* clip :
                 {"idle", "walk", "attack", "cast", "hit", "stun", "death", "roll"})
                EXPECT_TRUE(figure.Clip(clip)) << name << " has no clip " << clip;
            // The moment of the hit must lie after the start of the attack.
            if (const FigureClip* attack = figure.Clip("attack"))
                EXPECT_GT(attack->hit, 0) << name;
            ++count;
        }
    // Without this, an empty or misplaced assets folder would pass, as the loops would have
    // nothing to check.
    EXPECT_GE(count, 20);
}
