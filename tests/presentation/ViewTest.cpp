#include <gmock/gmock.h>

#include "engine/app/Screen.h"
#include "engine/loop/Loop.h"
#include "engine/res/Preferences.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneFile.h"
#include "engine/world/Camera.h"
#include "presentation/ViewSettings.h"
#include "presentation/view/FollowTarget.h"
#include "presentation/view/VfxUtil.h"

namespace {
class View : public testing::Test {
protected:
    void SetUp() override {
        Loop::Restart();
        Screen::SetSize({1280, 720});
        follow = Instantiate(*Templates::Get("sights/camera")).GetComponent<FollowTarget>();
        SceneObject::Create("Vfx").AddComponent<VfxUtil>();
        Loop::Run(0.02);
    }
    void TearDown() override {
        Scenes::Clear();
        Screen::SetSize({1280, 720});
    }
    Ref<FollowTarget> follow;
};
}  // namespace

TEST_F(View, TheCameraFollowsButStaysNearItsPlace) {
    SceneObject& leader = SceneObject::Create("Leader");
    Vec3 home = follow->Position(), centred = home - follow->Offset;
    leader.SetPosition(centred + Vec3{3, 0, 0});
    follow->Target = &leader;
    Loop::Run(0.3);
    float x = follow->Position().x - home.x;
    EXPECT_GT(x, 0.5f);
    EXPECT_LT(x, 3);
    leader.SetPosition(centred + Vec3{30, 0, 0});
    Loop::Run(5);
    EXPECT_NEAR(follow->Position().x - home.x, 6, 0.01f);
}

TEST_F(View, SmoothingDoesNotDependOnTheFrameRate) {
    float once = FollowTarget::Lerp(0.0f, 10.0f, 0.1f, 0.1f), twice = 0;
    for (int i = 0; i < 4; ++i)
        twice = FollowTarget::Lerp(twice, 10.0f, 0.1f, 0.025f);
    EXPECT_NEAR(once, twice, 0.001f);
    EXPECT_EQ(FollowTarget::Lerp(3.0f, 10.0f, 10, 0.02f), 10) << "a rate above 1 jumps";
    EXPECT_EQ(FollowTarget::Lerp(3.0f, 10.0f, 10, 0), 3);
}

TEST_F(View, ShakesOnlyForWhatIsWorthIt) {
    SceneObject& rig = *Camera::Main()->object->Parent();
    EXPECT_FALSE(VfxUtil::MakeShakeEffect({}, false, false).IsActive());
    Tween shake = VfxUtil::MakeShakeEffect({}, false, true);
    EXPECT_TRUE(shake.IsActive());
    Loop::Run(0.04);
    EXPECT_NE(rig.LocalPosition(), Vec3());
    Loop::Run(0.2);
    EXPECT_EQ(rig.LocalPosition(), Vec3());
    Preferences::SetInt("__fx__", 0);
    ViewSettings::Refresh();
    EXPECT_FALSE(VfxUtil::MakeShakeEffect({}, true, true).IsActive());
    Preferences::DeleteKey("__fx__");
    ViewSettings::Refresh();
}

TEST_F(View, AScreenThatChangesIsToldOnceAndAgainWhenItCanBeMeasured) {
    int resized = 0, measured = 0, turned = 0;
    VfxUtil* vfx = VfxUtil::Instance;
    VfxUtil::eventResizeScreen.Add(vfx, [&](int, int) { ++resized; });
    VfxUtil::eventResizeScreenNextFrame.Add(vfx, [&] { ++measured; });
    VfxUtil::eventChangeOrientation.Add(vfx, [&](DeviceOrientation) { ++turned; });
    Screen::SetSize({960, 720});
    Loop::Run(0.02);
    EXPECT_EQ(resized, 1);
    Loop::Run(0.04);
    EXPECT_EQ(measured, 1);
    EXPECT_FLOAT_EQ(Camera::Main()->orthographicSize, 16);

    for (auto [now, resizes] : {std::pair{DeviceOrientation::LandscapeLeft, 1},
                                {DeviceOrientation::LandscapeRight, 2},
                                {DeviceOrientation::Unknown, 2},
                                {DeviceOrientation::FaceUp, 2}}) {
        VfxUtil::deviceOrientation = now;
        Loop::Run(0.02);
        EXPECT_EQ(resized, resizes) << int(now);
    }
    EXPECT_EQ(turned, 3);
}
