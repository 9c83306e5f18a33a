/*
 * Checks particle effects that are drawn as part of the canvas. Each test shows a small layout,
 * runs some frames and then looks at what Canvas::DrawAll puts into a draw list: the order of the
 * shaders or the place of the vertices. It also covers how an effect hides at its end and what
 * becomes of it when its page is switched off.
 */
#include "engine/loop/Clock.h"
#include "engine/loop/Loop.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/UiParticles.h"
#include "grounds/InterfaceGround.h"

namespace {
class ParticlesOnTheCanvas : public InterfaceGround {
protected:
    // The shaders of what would be drawn now, from back to front.
    std::vector<std::string> Drawn() {
        // The list is a member so that tests can look at its vertices afterwards; it has to be
        // emptied or the last frame's graphics would still be in it.
        list.Clear();
        Canvas::DrawAll(list);
        std::vector<std::string> shaders;
        for (const auto& graphic : list.Graphics())
            if (graphic.indexCount > 0)
                shaders.push_back(graphic.material->Shader());
        return shaders;
    }
    UiDrawList list;
};
}  // namespace

TEST_F(ParticlesOnTheCanvas, LieBetweenTheirSiblingsAndRunWhileTheGameStands) {
    Show(R"(<object name="Back" place="center center 0 0 100 100"><Image/></object>
            <object name="Fx" place="center center 0 0 100 100"><UiParticles effect="ui/burst" hideAtEnd="true"/></object>
            <object name="Front" place="left top 0 0 10 10"><Image/></object>)");
    const std::vector<std::string> all{"UI/Default", "UI/Particle", "UI/Default"};
    // Stops the game's clock; the effect has to play on regardless.
    Clock::Pause("test");
    Run(.1);
    EXPECT_EQ(Drawn(), all);
    // The effect covers the same place in front of Back, but a touch goes through it.
    EXPECT_EQ(Canvas::Hit({640, 360})->name, "Back");
    Run(1);
    EXPECT_FALSE(At("Fx").ActiveSelf());
    At("Fx").SetActive(true);
    Run(.1);
    EXPECT_EQ(Drawn(), all);
    Get<UiParticles>("Fx").color.a = 0;
    // At alpha 0 the effect yields no indices, so only the two pictures remain.
    EXPECT_EQ(Drawn().size(), 2u);
}

TEST_F(ParticlesOnTheCanvas, WhatWasLeftWithItsPageDoesNotBeginAgain) {
    Show(R"(<object name="Page">
                <object name="Fx" active="false"><UiParticles effect="ui/burst" hideAtEnd="true"/></object>
            </object>)");
    // Play also switches on the object, which the layout had left inactive.
    Get<UiParticles>("Page/Fx").Play();
    Run(.1);
    EXPECT_TRUE(At("Page/Fx").ActiveInHierarchy());
    At("Page").SetActive(false);
    At("Page").SetActive(true);
    EXPECT_FALSE(At("Page/Fx").ActiveInHierarchy());
}

TEST_F(ParticlesOnTheCanvas, GlideFromFrameToFrameAfterWeeksToo) {
    Show(R"(<object place="center center 0 0 99 99"><UiParticles effect="ui/rays"/></object>)");
    // About 35 days in seconds. A float of this size moves in steps of 0.25, so an effect that
    // kept its time in one would stand still over frames of 0.02.
    constexpr double weeks = 3'000'000;
    Loop::Frame(weeks);
    Vec2 before;
    for (int frame = 0; frame < 5; ++frame) {
        Run(.02);
        Drawn();
        ASSERT_FALSE(list.Vertices().empty());
        Vec2 corner = list.Vertices().back().position;
        // Compares with the corner of the frame before and keeps the new one for the next round.
        EXPECT_NE(corner, std::exchange(before, corner)) << frame;
    }
}
