// The library's helpers on what is seen and heard: sprites, labels, materials, cameras, sounds.

#include "core/async/CObject.h"
#include "core/objects/Bounds.h"
#include "core/objects/DeviceServices.h"
#include "core/objects/Lookup.h"
#include "core/present/EffectProperties.h"
#include "core/present/Sparkle.h"
#include "core/present/TweenShortcuts.h"
#include "core/present/VnEngineUtil.h"
#include "core/present/VnLocaleManager.h"
#include "core/present/VnSceneObjectParts.h"
#include "core/present/VnTextureUtil.h"
#include "core/present/VnTransformExtension.h"
#include "engine/app/Screen.h"
#include "engine/audio/AudioSource.h"
#include "engine/gfx/Renderer.h"
#include "engine/gfx/SpriteLibrary.h"
#include "engine/scene/SceneFile.h"
#include "engine/world/Camera.h"
#include "engine/world/EffectPlayer.h"
#include "engine/world/PlaceView.h"
#include "engine/world/Trail.h"
#include "grounds/InterfaceGround.h"

using namespace TweenVnExtension;

namespace {
// Borrows its canvas, clock and lookups from the base class and adds one way to put single
// components into the world. Show builds objects from text, while Add makes them bare at the top
// of the scene.
class Surfaces : public InterfaceGround {
protected:
    template <class T>
    static T& Add(Vec3 place = {}) {
        // The object gets its place before its component, so a component that looks at its
        // position on creation finds the final one.
        SceneObject& object = SceneObject::Create("thing");
        object.SetPosition(place);
        return object.AddComponent<T>();
    }
};
}  // namespace

TEST_F(Surfaces, AGraphicsOwnMaterialIsWrittenInPlaceAndNeverShared) {
    Show(R"(<object name="A" place="left top 0 0 9 9"><Image material="UI/Effect"/></object>
            <object name="B" place="left top 0 0 9 9"><Image material="UI/Effect"/><CObject/></object>)");
    Image& image = Get<Image>("A");
    EXPECT_NE(Get<Image>("B").material, image.material);
    CloneGraphicMaterial(&image);
    // The pointer is taken after the cloning. If SetGrayAmount swapped in another copy instead of
    // writing in place, this one would not show the 1.
    auto kept = image.material;
    SetGrayAmount(&image, 1);
    EXPECT_EQ(kept->GetFloat("_GrayAmount"), 1);
    Image* copy = Instantiate(*image.object, canvas).GetComponent<Image>();
    // The copy has to get a material of its own here, otherwise this 0 would turn up in the
    // original too.
    SetGrayAmount(copy, 0);
    EXPECT_EQ(GetGrayAmount(&image), 1);
}

TEST_F(Surfaces, TypingThatIsKilledHidesNothingAndScramblingKeepsTags) {
    Show(R"(<object name="A" place="left top 0 0 99 9"><Label/></object>)");
    Label& label = Get<Label>("A");
    Tween typing = DOTMPText(&label, "0123456789", 1);
    Run(0.3);
    typing.Kill();
    EXPECT_EQ(label.visibleCharacters, UINT32_MAX);
    // Four visible characters take one second, so at 0.3 s 1.2 of them are due: one stands and
    // three are still "?". The tags count for nothing and stay whole at each moment.
    DOTMPText(&label, "<b>가나</b>다라", 1, true, ClockKind::game, ScrambleMode::Custom, "?");
    Run(0.3);
    EXPECT_EQ(label.text, "<b>가?</b>??");
    Run(1);
    EXPECT_EQ(label.text, "<b>가나</b>다라");

    auto scramble = [&] {
        return DOTMPText(&label, "0123456789", 1, true, ClockKind::game, ScrambleMode::Uppercase);
    };
    typing = scramble();
    Run(0.3);
    // A scramble writes into the text itself, so killing it has to put the full text in place of
    // the half-mixed one.
    typing.Kill();
    EXPECT_EQ(label.text, "0123456789");
    typing = scramble();
    Run(0.3);
    // Somebody else writes the label in the middle of the scramble. The kill must notice that and
    // not put its own text back.
    label.text = "another";
    typing.Kill();
    EXPECT_EQ(label.text, "another");
}

TEST_F(Surfaces, ThingsOfTheWorldFadeAndSparkle) {
    auto& sprite = Add<SpriteRenderer>();
    auto& effect = Add<EffectPlayer>();
    DOFadeComplete(&sprite, .5f);
    DOFadeComplete(&effect, .25f);
    EXPECT_EQ(effect.alpha, .25f);
    // The colour and the scale jump to their peak at once, before any frame has run. The sparkle
    // changes red, green and blue only and keeps the alpha of .5 that the fade left.
    DOSparkleColorAddDescendantsAndSelf(sprite.object, {.targetFlashAmount = .5f});
    EXPECT_EQ(sprite.color, (Color{.5f, .5f, .5f, .5f}));
    EXPECT_EQ(sprite.object->LocalScale().x, 1.25f);
    Run(0.4);
    EXPECT_EQ(sprite.color, (Color{1, 1, 1, .5f}));
}

TEST_F(Surfaces, EffectsTrailsAndPlacesHaveTheirSize) {
    Camera& camera = Add<Camera>({0, 0, 10});
    auto& effect = Add<EffectPlayer>({10, 0, 0});
    effect.effect = "hit";
    effect.Restart();
    Run(0.1);
    Bounds box = vn::GetWorldBounds(*effect.object);
    EXPECT_GT(box.extents.x, 0.1f);
    // The centre is near 10 because the box is in world coordinates; a box relative to the effect
    // would lie around 0.
    EXPECT_NEAR(box.center.x, 10, 3);

    auto& trail = Add<Trail>();
    WorldView view;
    // The trail is drawn once at each place to gather its path. From x 0 to 2 it is 2 wide, and
    // extents are half a width, hence at least 1.
    for (float x : {0.f, 1.f, 2.f}) {
        trail.object->SetPosition({x, 0, 0});
        trail.Draw(view, camera);
    }
    EXPECT_GE(vn::GetWorldBounds(*trail.object).extents.x, 1);

    auto& place = Add<PlaceView>();
    place.setting = "forest";
    EXPECT_GT(vn::GetWorldBounds(*place.object).extents.x, 10);
    EXPECT_GT(vn::GetWorldBounds(*place.object).extents.y, 1);
}

TEST_F(Surfaces, ScreenPointsLandOnThePlaneZeroAndASpriteFillsTheView) {
    Camera& camera = Add<Camera>();
    // With the same rotation at z 10 and z -10, the plane z = 0 is once in front of the camera and
    // once behind it, so the line through the pixel must also be followed backwards. The third
    // pose adds a tilt.
    for (auto [z, tilt] : {std::pair(10.f, 0.f), {-10.f, 0.f}, {24.f, -35.f}}) {
        camera.object->SetPosition({0, 5, z});
        camera.object->SetRotation(Quat::FromEuler({tilt, 0, 0}));
        Vec3 place = VnVectorExtension::sToWorld3DPos(Vec2{100, 600});
        EXPECT_NEAR(place.z, 0, 1e-4);
        EXPECT_NEAR(camera.WorldToScreen(place).y, 600, 0.01);

        // An object that turns towards the pixel points there on the screen.
        SceneObject& arrow = SceneObject::Create("arrow");
        arrow.SetPosition({1, 2, 3});
        VnTransformExtension::LookAt2DScreenPos(&arrow, {100, 600});
        Vec2 from = camera.WorldToScreen(arrow.Position());
        Vec2 ahead = camera.WorldToScreen(arrow.TransformPoint({0, 1, 0})) - from;
        Vec2 wanted = Vec2{100, 600} - from;
        // The dot product divided by both lengths is the cosine of the angle between the arrow's
        // up axis and the wanted direction on the screen. A tolerance of 1e-4 allows about 0.8
        // degrees.
        EXPECT_NEAR(Dot(ahead, wanted) / ahead.Length() / wanted.Length(), 1, 1e-4) << tilt;
        // A null camera must give the same point as naming the one made above.
        EXPECT_EQ(VnInput::MouseXYWorld3D(nullptr, 0, &arrow),
                  VnInput::MouseXYWorld3D(&camera, 0, &arrow));
    }
    auto& sprite = Add<SpriteRenderer>();
    sprite.texture = Texture::Create(200, 200, TextureFormat::color);
    // The camera still has the last pose of the loop, so a change to that list can change the
    // scale expected here.
    VnEngineUtil::ResizeSpriteToScreen(&sprite, ResizeType::MatchWidthOrHeight);
    EXPECT_FLOAT_EQ(sprite.object->LocalScale().x, 12);
}

TEST_F(Surfaces, ABackgroundFitsTheWindowAsSoonAsThatChanges) {
    Show(R"(<object name="A" place="center center 0 0 9 9"><UIBackgroundFitter/></object>)");
    for (Vec2 window : {Vec2{1280, 720}, {1680, 720}, {720, 720}}) {
        Screen::SetSize(window);
        // One step of the clock is all the fitter gets to notice the new size.
        Run(Clock::Step);
        Vec2 area = canvas->rect->Size();
        // The picture is square, so covering the canvas takes the longer side. That is read from
        // the canvas and not from the window, since the two need not use the same units.
        EXPECT_FLOAT_EQ(At("A").rect->Size().x, std::max(area.x, area.y)) << window.x;
    }
}

TEST_F(Surfaces, ASoundWithAPlaceComesFromItsSideAndFadesWithDistance) {
    // With height 7, distance 10 and a tilt of 35 degrees the view goes through the origin, as 10
    // times tan 35° is about 7.
    Add<Camera>({0, 7, 10}).object->SetRotation(Quat::FromEuler({-35, 0, 0}));
    auto& source = Add<AudioSource>();
    VnAudioUtil::Set3DSound(&source);
    EXPECT_NEAR(source.Heard().volume, AudioDevice::Volume(), 0.01);
    source.SetPosition({-8.1f, 0, 0});
    EXPECT_NEAR(source.Heard().pan, -0.75f, 0.01);
    source.SetPosition({20, 0, 0});
    // At the origin the source is about 12.2 from the camera and still at full volume; at x 20 it
    // is about 23.4 away and has to be silent.
    EXPECT_NEAR(source.Heard().volume, 0, 0.01);
}

TEST_F(Surfaces, ALanguageBringsItsFontAndMaterials) {
    Show(
        R"(<object name="A" place="left top 0 0 99 40"><Label text="直" material="Text"/><VnLocaleText/></object>)");
    VnLocaleManager::StaticInitWithJson("{}", LocaleLang::Jp, false);
    Label& label = Get<Label>("A");
    Rect korean = label.Layout().Glyphs().at(0).uv;
    auto outlined = std::make_shared<Material>("Text");
    // The two lists belong together: a label that uses the material in the first gets the one in
    // the second.
    VnLocaleManager::Instance->SetFontJpDataText("Noto Sans CJK JP", nullptr, {label.material},
                                                 {outlined});
    // The font was registered after the label was made, so the text has to be set up again to take
    // it.
    Get<VnLocaleText>("A").Init();
    EXPECT_EQ(label.material, outlined);
    EXPECT_NE(label.Layout().Glyphs().at(0).uv, korean) << "Japan writes this sign in another way";
}

TEST_F(Surfaces, ObjectsAreFoundByTagAndKeptOnesByTheirNumber) {
    // Called before the objects below exist. The result is worked out only when ToList asks for
    // it, which is why C is in it.
    auto all = vn::GetAllSceneObjects();
    SceneObject& made = Instantiate(*Templates::Define(
        "test/tags",
        R"(<object name="A"><object name="B"><object name="Deep" tag="x"/></object><object name="C" tag="x" active="false"/></object>)"));
    // Deep comes first in the template, but C is nearer to the top and wins, although it is
    // inactive.
    EXPECT_EQ(vn::FindSceneObjectWithTag("x"), made.Find("C"));
    EXPECT_EQ(vn::FindSceneObjectsWithTagAll("x").size(), 2u);
    EXPECT_EQ(std::ranges::count(all.ToList(), made.Find("C")), 1) << "made after the call";
    Scenes::Keep(made);
    EXPECT_EQ(vn::FindObjectFromInstanceID(made.Find("B")->InstanceId()), made.Find("B"));
    std::string id = VnDeviceUtil::GetDeviceID();
    // Wiping the preferences must not give the device a new number.
    VnPlayerPrefs::DeleteAll();
    EXPECT_EQ(VnDeviceUtil::GetDeviceID(), id);
}

TEST_F(Surfaces, TexturesAreCopiedReadAndLetGo) {
    Renderer renderer({.display = Display::offscreen, .width = 8, .height = 8, .shaders = {}});
    EXPECT_GE(VnPlatformUtil::GetMaxTextureSize(), 2048);
    auto source = Texture::FromImage(Picture(4, 4), {.smooth = false, .repeat = true});
    // The last argument holds the change back, so Read still sees alpha 0. The next fill, without
    // it, brings out both.
    VnTextureExtension::FloodFill(source, 0, 0, 1, 1, {0, 0, 0, 1}, false);
    EXPECT_EQ(source->Read().At(0, 0)[3], 0);
    VnTextureExtension::FloodFill(source, 2, 2, 2, 2, {1, 0, 0, .5f});
    EXPECT_EQ(source->Read().At(0, 0)[3], 255);
    auto corner = Texture::Create(2, 2, TextureFormat::color);
    VnTextureUtil::CopyTexture(*source, {2, 2, 2, 2}, *corner);
    EXPECT_EQ(VnTextureExtension::GetReadableCopy(corner.get())->At(0, 0)[0], 255);
    // Columns 3 and 4 are asked for, but a width of 4 ends at column 3.
    EXPECT_THROW(VnTextureUtil::CopyTexture(*source, {3, 3, 2, 2}, *corner), Error);
    auto darker = VnTextureUtil::GetClone(*source, {.applyPMA = true});
    // Red 255 times alpha .5 gives 127.5, with some room for rounding.
    EXPECT_NEAR(darker->Read().At(3, 3)[0], 128, 2);
    EXPECT_TRUE(darker->Options().repeat);

    const Sprite& gold = *SpriteLibrary::Shared().Get("ui_icon_gold");
    Picture coin = VnTextureUtil::ToTexture(gold)->Read();
    EXPECT_EQ(coin.At(coin.width / 2, coin.height / 2)[3], 255);
    // A weak pointer doesn't keep the texture alive, so it can show whether DisposeMemory let go
    // of the last owner.
    std::weak_ptr page = gold.page->GetTexture();
    VnEngineUtil::DisposeMemory();
    EXPECT_TRUE(page.expired());
}
