/*
 * Checks when the enchant effects fade, when they go back to their pools and how many may run at
 * once. The fixture loads the effects before anything asks for FxUiEnchant::Instance, and pauses
 * the game clock to prove that they do not depend on it.
 */
#include "engine/ui/UiParticles.h"
#include "grounds/InterfaceGround.h"
#include "ui/framework/effects/FxUiEnchant.h"

namespace {
class UiEffects : public InterfaceGround {
protected:
    UiEffects() {
        Show(R"(<object name="Effects" template="ui/effects"/>)");
        Clock::Pause("test");  // they run on real time
    }
    static SceneObject* Play(float dur, FxUiEnchantType type = FxUiEnchantType::Original,
                             float delay = 0) {
        return FxUiEnchant::Instance->UIEnchantEffect(dur, .8f, 1, {}, {300, 200, 0}, delay, type);
    }
    static float Alpha(SceneObject* effect) {
        return effect->GetComponentInChildren<UiParticles>(true)->color.a;
    }
};
}  // namespace

TEST_F(UiEffects, FadeAtTheEndOfTheirTimeAndGoBack) {
    // The fade takes the last half second, or half the duration if that is shorter: .6 starts at
    // .3, and 3 after a delay of 1 starts at 3.5.
    for (auto [dur, delay, fadeStart] : {std::tuple(.6f, 0.f, .3), {3, 0, 2.5}, {3, 1, 3.5}}) {
        SceneObject* effect = Play(dur, FxUiEnchantType::Original, delay);
        EXPECT_NEAR(effect->Position().x, 300, .01);
        Run(fadeStart - .04);
        EXPECT_EQ(Alpha(effect), .8f);
        Run(.24);
        EXPECT_LT(Alpha(effect), .8f);
        // The three runs add up to dur + delay + .06, just past the end.
        Run(dur + delay - fadeStart - .14);
        EXPECT_FALSE(effect->ActiveSelf());
    }
}

TEST_F(UiEffects, EndlessOnesStayUntilAllAreStopped) {
    // A negative duration means endless: -1 dims to 85 percent, -2 keeps the alpha. The burst ends
    // by itself all the same.
    SceneObject *paler = Play(-1), *same = Play(-2, FxUiEnchantType::Summon_S),
                *burst = Play(-2, FxUiEnchantType::EquipmentEnchant);
    Run(2);
    EXPECT_FLOAT_EQ(Alpha(paler), .8f * .85f);
    EXPECT_EQ(Alpha(same), .8f);
    EXPECT_FALSE(burst->ActiveSelf());
    EXPECT_EQ(FxUiEnchant::Instance->fxUiSummon_S_BackPool->ActiveObjectCount(), 1);
    FxUiEnchant::Instance->StopAllEffects();
    EXPECT_FALSE(canvas->GetComponentInChildren<UiParticles>());
}

TEST_F(UiEffects, TheEleventhEndsTheFirst) {
    for (int i = 0; i < 11; ++i)
        Play(5);
    EXPECT_EQ(FxUiEnchant::Instance->fxUiEnchantPool->ActiveObjectCount(), 10);
}
