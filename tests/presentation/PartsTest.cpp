/*
 * Tests single components of the presentation on small scenes written as XML. Tests of the Parts
 * fixture build objects with Make, let time pass with Loop::Run and read the components' public
 * state; the Bodies tests hang a figure under a unit of a BattleGround and raise the unit's events
 * by hand, to see which animation follows. Loop and scenes are shared, so the fixture restarts the
 * one before each test and clears the other after it.
 */
#include <gmock/gmock.h>

#include "battle/skills/Skill.h"
#include "battle/units/CapsuleCollider.h"
#include "battle/units/Forcer.h"
#include "battle/units/Life.h"
#include "battle/units/Mover.h"
#include "battle/units/SkillUser.h"
#include "engine/anim/AnimatorTable.h"
#include "engine/loop/Loop.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneFile.h"
#include "engine/ui/Image.h"
#include "engine/world/Camera.h"
#include "engine/world/EffectPlayer.h"
#include "engine/world/FigureRenderer.h"
#include "engine/world/Trail.h"
#include "grounds/BattleGround.h"
#include "player/AttributeContainer.h"
#include "presentation/parts/AutoFadeOutAndInactive.h"
#include "presentation/parts/EffectRadiusSelector.h"
#include "presentation/parts/LifeTimeObject.h"
#include "presentation/parts/Position2DHelper.h"
#include "presentation/parts/TrailController.h"
#include "presentation/places/BackgroundScrollManager.h"
#include "presentation/places/SpriteFromRenderTexture.h"
#include "presentation/units/AnimatorControllerForSuper.h"
#include "presentation/units/CustomAnimator.h"

namespace {
class Parts : public testing::Test {
protected:
    void SetUp() override { Loop::Restart(); }
    void TearDown() override { Scenes::Clear(); }

    // Each call defines the same template name anew, which is enough because the instance is made
    // from it at once.
    static SceneObject& Make(const char* xml) {
        return Instantiate(*Templates::Define("test/part", xml));
    }
};
}  // namespace

// The collider sits three levels above the selector. Its radius of 1.5 brings up the look with
// minRadius 2, not the one with 1, so the body need not reach the minRadius of its look.
TEST_F(Parts, TheLookThatFitsTheBodyIsShown) {
    SceneObject& body = Make(R"(<object name="Body"><CapsuleCollider radius="1.5"/>
        <object name="A"><object name="B"><object name="Looks">
            <EffectRadiusSelector>
                <radiusElements gameObject="1" minRadius="1"/>
                <radiusElements gameObject="2" minRadius="2"/>
                <radiusElements gameObject="3" minRadius="3"/>
            </EffectRadiusSelector>
            <object name="1"/><object name="2"/><object name="3"/>
        </object></object></object></object>)");
    for (auto [look, shown] : {std::pair{"1", false}, {"2", true}, {"3", false}})
        EXPECT_EQ(body.Find(std::string("A/B/Looks/") + look)->ActiveSelf(), shown) << look;
}

// Up to 0.2 s the width stays 2. At 0.6 s about 0.8 is expected, which is 2 * (1 - 0.6): the share
// of the full second since the start, not of the time after 0.2 s. Later it rests at 0.
TEST_F(Parts, ATrailGrowsThinAfterItsTime) {
    SceneObject& object = Make(R"(<object name="T"><Trail width="2"/>
        <TrailController startWidthReduceTime="0.2" endWidthReduceTime="1"/></object>)");
    const Trail& trail = *object.GetComponent<Trail>();
    Loop::Run(0.2);
    EXPECT_FLOAT_EQ(trail.width, 2);
    Loop::Run(0.4);
    EXPECT_NEAR(trail.width, 0.8f, 0.1f);
    Loop::Run(1);
    EXPECT_FLOAT_EQ(trail.width, 0);
}

// A Ref turns false once its object is destroyed, so the end at 0.5 s is pinned between 0.46 and
// 0.52. Without a lifeTime the object is still there after 3.5 s.
TEST_F(Parts, SomeObjectsEndOrHideByThemselves) {
    Ref<SceneObject> brief = &Make(R"(<object name="B"><LifeTimeObject lifeTime="0.5"/></object>)");
    Ref<SceneObject> lasting = &Make(R"(<object name="L"><LifeTimeObject/></object>)");
    SceneObject& note = Make(R"(<object name="N"><RectTransform/><Image/>
        <AutoFadeOutAndInactive/></object>)");
    Loop::Run(0.46);
    EXPECT_TRUE(brief);
    Loop::Run(0.06);
    EXPECT_FALSE(brief);
    Loop::Run(2);
    EXPECT_TRUE(note.ActiveSelf());
    EXPECT_LT(note.GetComponent<Image>()->color.a, 0.5f);
    // When the fade ends the object is hidden and its alpha is 1 again, so that it can be shown
    // anew in full.
    Loop::Run(1);
    EXPECT_FALSE(note.ActiveSelf());
    EXPECT_EQ(note.GetComponent<Image>()->color.a, 1);
    EXPECT_TRUE(lasting);
}

// The Mover is disabled so that the directions set by hand stay. Standing still comes after the
// walk to the left has made x -2: the expected +2 shows that the picture turns back and does not
// keep its last side.
TEST_F(Parts, AFlatPictureLooksTheWayItsUnitWalks) {
    SceneObject& unit = Make(R"(<object name="U"><Mover currentSpeed="1" enabled="false"/>
        <object name="P" scale="2 2 2"><Position2DHelper useRotate="false" useFlip="true"/></object>
        </object>)");
    for (auto [way, scale] :
         {std::pair{Vec3{1, 0, 0}, 2.0f}, {Vec3{-1, 0, 0}, -2.0f}, {{}, 2.0f}}) {
        unit.GetComponent<Mover>()->direction = way;
        Loop::Run(0.02);
        EXPECT_EQ(unit.Child(0)->LocalScale().x, scale) << way.x;
    }
}

TEST_F(Parts, AStripOfSceneryTakesTheColoursOfTheHour) {
    SceneObject& scenery = Make(R"(<object name="Scenery">
        <BackgroundScrollManager backgroundScrolls="wood, hill"/>
        <object name="wood" active="false"><BackgroundScroll customProp="Sign"/>
            <object name="0"><SpriteRenderer color="#804000"/></object>
            <object name="1"/><object name="2"/>
            <object name="Sign"><SpriteRenderer/></object>
        </object>
        <object name="hill" active="false"><BackgroundScroll/></object></object>)");
    auto& manager = *BackgroundScrollManager::Instance;
    manager.InitBackgound("wood");
    // A name that is not in the list must leave the wood in place.
    manager.InitBackgound("nowhere");
    SceneObject& wood = *scenery.Find("wood");
    EXPECT_TRUE(wood.ActiveSelf());
    EXPECT_FLOAT_EQ(scenery.Find("wood/2")->Position().x, 20.85f);
    const Color& color = scenery.Find("wood/0")->GetComponent<SpriteRenderer>()->color;
    // #804000 is about 0.5 red and 0.25 green; both shrink to 0.7 of that, giving 0.35 and 0.175.
    // The child named by customProp keeps its colour.
    manager.SetDarkColor(0, 0);
    EXPECT_NEAR(color.r, 0.35f, 0.01f);
    EXPECT_NEAR(color.g, 0.175f, 0.01f) << "its hue stays";
    EXPECT_EQ(scenery.Find("wood/Sign")->GetComponent<SpriteRenderer>()->color.r, 1);
    manager.SetNormalColor(0.2f, 0);
    Loop::Run(0.3);
    EXPECT_NEAR(color.r, 0.5f, 0.01f);
    Instantiate(*Templates::Get("sights/palettes"));
    // The picture has no blue of its own, so more blue than red cannot come from scaling its
    // colour as the dark hour does.
    manager.SetNightColor(0, 0);
    EXPECT_GT(color.b, color.r) << "the night is blue";
}

TEST_F(Parts, ACampFireBurnsUntilItIsPutOut) {
    Instantiate(*Templates::Get("sights/palettes"));
    SceneObject& scenery = Make(R"(<object name="Scenery">
        <BackgroundScrollManager backgroundScrolls="wood"/>
        <object name="wood" active="false"><BackgroundScroll/>
            <object name="0"><SpriteRenderer color="#804000"/></object>
        </object></object>)");
    auto& manager = *BackgroundScrollManager::Instance;
    manager.bonfirePool = VnObjectPool::CreateObjectPool(&Make(R"(<object name="Camp">
        <object name="bonfire"><EffectPlayer effect="whirl"/></object>
        <object name="Light" active="false"><EffectPlayer effect="whirl"/></object></object>)"));
    manager.fireflyPool = VnObjectPool::CreateObjectPool(&Make(R"(<object name="Flies"/>)"));
    manager.InitBackgound("wood");
    auto& wood = *scenery.Find("wood")->GetComponent<BackgroundScroll>();
    auto& picture = *scenery.Find("wood/0")->GetComponent<SpriteRenderer>();
    auto daylight = picture.SharedMaterial();
    manager.litSpriteMaterial = daylight->Clone();

    // Shown twice, the fire must still take just one object from each pool.
    for (int twice = 0; twice < 2; ++twice)
        wood.ShowBonFire({}, true, true);
    ASSERT_EQ(manager.bonfirePool->ActiveObjectCount(), 1);
    EXPECT_EQ(manager.fireflyPool->ActiveObjectCount(), 1);
    Ref<EffectPlayer> flame = scenery.GetComponentInChildren<EffectPlayer>();
    ASSERT_TRUE(flame);
    EXPECT_EQ(flame->alpha, 1);
    EXPECT_EQ(picture.SharedMaterial(), manager.litSpriteMaterial);
    EXPECT_GT(picture.color.b, picture.color.r) << "it is night";

    wood.ShowBonFire({}, false, false);
    // Putting out is a fade: at 0.15 s the flame is partly gone, and by 0.35 s both pools have
    // their objects back and the picture has its first material and its red of 0x80 / 255, about
    // 0.5.
    Loop::Run(0.15);
    EXPECT_TRUE(flame->alpha > 0 && flame->alpha < 1) << flame->alpha;
    Loop::Run(0.2);
    EXPECT_EQ(manager.bonfirePool->ActiveObjectCount(), 0);
    EXPECT_EQ(manager.fireflyPool->ActiveObjectCount(), 0);
    EXPECT_EQ(picture.SharedMaterial(), daylight);
    EXPECT_NEAR(picture.color.r, 0.5f, 0.01f);
}

// Both characters come from the same XML with their Eye inactive; the component on the picture has
// to switch the camera on, and the sprite shows the camera's target.
TEST_F(Parts, EachCharacterCameraSeesItsOwnCharacter) {
    constexpr const char* character = R"(<object name="Character">
        <object name="Body"><FigureRenderer figure="heroes/archer"/></object>
        <object name="Eye" active="false"><Camera/></object>
        <object name="Holder"><object name="Picture"><SpriteRenderer/>
            <SpriteFromRenderTexture/></object></object></object>)";
    SceneObject &one = Make(character), &two = Make(character);
    Camera& camera = *one.Find("Eye")->GetComponent<Camera>();
    EXPECT_TRUE(camera.IsActiveAndEnabled());
    EXPECT_EQ(one.Find("Holder/Picture")->GetComponent<SpriteRenderer>()->texture, camera.target);
    // The two events are raised by hand, as around a drawing. Whether the camera sees the other
    // character is asked between them.
    camera.eventBeforeRender();
    EXPECT_TRUE(camera.Sees(*one.Find("Body")));
    EXPECT_FALSE(camera.Sees(*two.Find("Body")));
    camera.eventAfterRender();
    EXPECT_TRUE(two.Find("Eye")->GetComponent<Camera>()->Sees(*two.Find("Body")));
    one.Find("Holder/Picture")->SetActive(false);
    EXPECT_EQ(one.Find("Body")->layer, 0);
    EXPECT_FALSE(camera.IsActiveAndEnabled());
}

// Five states are defined and five clips counted. After the death the start of a walk is raised on
// purpose: Dead must stay, both in the driver's own record and in the animator.
TEST(Bodies, OneOfFiveClipsKeepsLyingOnceDead) {
    BattleGround ground;
    AnimatorTable::Define("test/clips",
                          "state Wait clip idle\nstate Walk clip walk\n"
                          "state Attack clip attack\nstate Damage clip hit\n"
                          "state Dead clip death");
    AttributeContainer& unit = ground.Add(1, {});
    SceneObject& body = Instantiate(*Templates::Define("test/body", R"(<object name="Body">
        <FigureRenderer figure="monsters/goblin"/><Animator controller="test/clips"/>
        <CustomAnimator _animation="."/></object>)"),
                                    unit.object);
    auto& driver = *body.GetComponent<CustomAnimator>();
    EXPECT_EQ(driver.animationCount, 5);
    unit.forcer->eventStartStiff(*unit.forcer);
    EXPECT_EQ(driver.currentAniName, "Damage");
    unit.life->eventDie(*unit.life);
    unit.mover->eventStart(*unit.mover);
    EXPECT_EQ(driver.currentAniName, "Dead");
    EXPECT_EQ(driver._animation->State(), "Dead");
    // The dead unit has sunk by 4 after 8 s. Switching the body off lifts it again, or a unit used
    // anew would start below the ground.
    Loop::Run(8);
    EXPECT_NEAR(unit.Position().y, -4, 0.01f);
    body.SetActive(false);
    EXPECT_EQ(unit.Position().y, 0);
}

TEST(Bodies, OneThatGoesByNumbersKeepsItsWeapons) {
    BattleGround ground;
    AnimatorTable::Define("test/rig",
                          "int TriggerNumber Action Weapon WeaponSwitch LeftWeapon "
                          "RightWeapon Side\ntrigger Trigger\nbool Moving Stunned\n"
                          "float Speed\nstate Idle clip idle");
    AttributeContainer& unit = ground.Add(0, {});
    SceneObject& body = Instantiate(*Templates::Define("test/rigged", R"(<object name="Body">
        <FigureRenderer figure="heroes/archer"/><Animator controller="test/rig"/>
        <AnimatorControllerForSuper relax="true" animatorWeapon="4" rightWeapon="9"/></object>)"),
                                    unit.object);
    // With the skill user off, the unit casts nothing that could disturb the rig. Relaxed, it has
    // Weapon -1; the end of a stun brings out the numbers given in the XML, 4 and 9.
    unit.skillUser->enabled = false;
    Loop::Run(0.02);
    const Animator& rig = *body.GetComponent<Animator>();
    EXPECT_EQ(rig.GetInteger("Weapon"), -1);
    EXPECT_EQ(rig.GetInteger("TriggerNumber"), 25);
    unit.forcer->eventStartStun(*unit.forcer);
    EXPECT_TRUE(rig.GetBool("Stunned"));
    unit.forcer->eventEndStun(*unit.forcer);
    EXPECT_EQ(rig.GetInteger("Weapon"), 4);
    EXPECT_EQ(rig.GetInteger("RightWeapon"), 9);
    unit.life->eventDie(*unit.life);
    EXPECT_EQ(rig.GetInteger("TriggerNumber"), 20);
    // A walk that starts after death must not set Moving.
    unit.mover->eventStart(*unit.mover);
    EXPECT_FALSE(rig.GetBool("Moving"));
}
