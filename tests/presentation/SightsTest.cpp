/*
 * Tests what the player sees of a fight: bodies, gauges and the numbers over struck units. The
 * fixture builds a BattleGround and then the screens, camera and battle objects that show it; the
 * tests place heroes and monsters, raise events or set life on them, run the loop and compare what
 * is drawn. Many turn the skill users off, so that units do not fight on their own and the tested
 * change stands alone. The last test does without the fixture and compares whole fights with and
 * without the sights.
 */
#include <gmock/gmock.h>

#include <limits>
#include <map>
#include <utility>

#include "battle/BattleView.h"
#include "battle/skills/Skill.h"
#include "battle/units/BattleContext.h"
#include "battle/units/Forcer.h"
#include "battle/units/Life.h"
#include "battle/units/Mover.h"
#include "battle/units/SkillUser.h"
#include "core/present/EffectProperties.h"
#include "data/DataTables.h"
#include "engine/base/Log.h"
#include "engine/loop/Loop.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneFile.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/world/Camera.h"
#include "engine/world/FigureRenderer.h"
#include "grounds/BattleGround.h"
#include "player/AttributeContainer.h"
#include "presentation/BattleSights.h"
#include "presentation/numbers/NumberCover.h"
#include "presentation/numbers/TextMeshValue.h"
#include "presentation/units/GaugeBar.h"
#include "presentation/units/HeroFaces.h"
#include "presentation/units/VEKAnimatorTrigger.h"

using testing::IsEmpty;

namespace {
// A field with everything that shows it, as the game scene has it.
class Sights : public testing::Test {
protected:
    // The tables are loaded before the field is made, and the sights come last. The optional
    // allows this order, as a plain member would be built before SetUp runs.
    void SetUp() override {
        DataTables::LoadAll();
        ground.emplace(7);
        Show();
    }
    static void Show() {
        // The canvas comes first, as parent of the two screens. They get fixed names; the gauge
        // test, for one, expects its gauge under "InGame".
        SceneObject& canvas = SceneObject::Create("MasterCanvas");
        canvas.AddComponent<RectTransform>();
        canvas.AddComponent<Canvas>();
        for (auto [name, pref] : {std::pair{"InGame", "sights/screen/inGame"},
                                  std::pair{"TextMeshCamera", "sights/screen/numbers"}})
            Instantiate(*Templates::Get(pref), &canvas).name = name;
        Instantiate(*Templates::Get("sights/camera"));
        Instantiate(*Templates::Get("sights/sounds/sounds"));
        Instantiate(*Templates::Get("sights/battle"));
        Loop::Run(0.02);
    }
    VEKAnimatorTrigger& BodyOf(AttributeContainer& unit) {
        return *unit.object->Find("Body")->GetComponent<VEKAnimatorTrigger>();
    }
    static std::vector<std::string> NumbersShown() {
        std::vector<std::string> texts;
        for (const auto& text : TextMeshValue::spawnedObjects)
            texts.push_back(text->worldText->text);
        return texts;
    }
    std::optional<BattleGround> ground;
};
}  // namespace

TEST_F(Sights, ABodyWalksStrikesAndIsStunned) {
    // Skill and stun events are raised directly, so the body reacts without a real cast or blow. A
    // haste of 1.5 must become the animator's speed while the skill lasts and leave 1 behind.
    AttributeContainer& hero = ground->AddHero("WarriorR", 1, {});
    VEKAnimatorTrigger& body = BodyOf(hero);
    hero.skillUser->enabled = false;
    hero.mover->SetDestination({5, 0, 0});
    hero.mover->enabled = true;
    Loop::Run(0.06);
    EXPECT_EQ(body.animator->State(), "Walk");
    hero.mover->enabled = false;
    Loop::Run(0.06);
    EXPECT_EQ(body.animator->State(), "Idle");

    Skill& skill = *hero.skillUser->skillContainer.At(0);
    skill.skillUseInfo.haste = 1.5f;
    hero.skillUser->eventStartSkill(skill);
    Loop::Run(0.04);
    EXPECT_EQ(body.animator->State(), "Attack");
    EXPECT_FLOAT_EQ(body.animator->speed, 1.5f);
    hero.skillUser->eventCompleteSkill(skill);
    EXPECT_FLOAT_EQ(body.animator->speed, 1);

    hero.forcer->eventStartStun(*hero.forcer);
    EXPECT_EQ(body.animator->State(), "Stun");
    hero.forcer->eventEndStun(*hero.forcer);
    EXPECT_EQ(body.animator->State(), "Idle");
}

// Steps last 0.02 s; frames come whenever the screen wants one.
TEST_F(Sights, WhoWalksMovesInEveryFrameAndWhoIsPutSomewhereIsThereAtOnce) {
    AttributeContainer& hero = ground->AddHero("WarriorR", 1, {-8, 0, 0});
    hero.skillUser->enabled = false;
    // The switch is shared by all tests, so its value is kept here and given back at the end.
    bool simulated = std::exchange(Clock::simulated, false);
    for (double rate : {60.0, 120.0, 144.0}) {
        Clock::simulated = false;
        hero.mover->SetPosition({-8, 0, 0}, false);
        hero.mover->SetDestination({15, 0, 0});
        hero.mover->enabled = true;
        for (int i = 0; i < 20; ++i)
            Loop::Frame(1 / rate);
        // The way per frame if motion is even. At 144 frames a second a frame lasts about 0.007 s,
        // so most frames fall between two steps of 0.02 s; the drawn place has to move in these
        // too, to within 2 percent.
        float even = hero.mover->currentSpeed * hero.mover->baseMulSpeed / float(rate);
        float gauge = hero.life->GetLifeBarObject()->Position().x;
        for (int i = 0; i < 60; ++i) {
            float before = hero.object->DrawnPosition().x;
            Loop::Frame(1 / rate);
            ASSERT_NEAR(hero.object->DrawnPosition().x - before, even, even * 0.02f) << rate;
        }
        EXPECT_GT(hero.life->GetLifeBarObject()->Position().x, gauge + 10) << "it goes along";
        // Under the simulated clock the drawn place must be exactly the unit's own.
        Clock::simulated = true;
        Loop::Run(0.1);
        EXPECT_EQ(hero.object->DrawnPosition(), hero.Position());
    }
    Clock::simulated = false;
    // Infinite speed puts the hero at its goal at once: after a single frame of 0.03 s it must be
    // drawn at -10, without gliding there.
    hero.mover->currentSpeed = std::numeric_limits<float>::infinity();
    hero.mover->SetDestination({-10, 0, 0});
    Loop::Frame(0.03);
    EXPECT_EQ(hero.object->DrawnPosition().x, -10);
    Clock::simulated = simulated;
}

TEST_F(Sights, HeroesOnOneSpotAreDrawnBesideEachOther) {
    std::vector<AttributeContainer*> heroes;
    for (const char* id : {"WarriorR", "PriestR", "ArcherR"}) {
        heroes.push_back(&ground->AddHero(id, 1, {2, 0, 0}));
        heroes.back()->skillUser->enabled = false;
    }
    // For 50 steps of 0.02 s, one second, each hero is set back to the same point, so the distance
    // of 1.5 has to come from the drawing.
    for (int i = 0; i < 50; ++i) {
        for (AttributeContainer* hero : heroes)
            hero->mover->SetPosition({2, 0, 0}, false);  // or they would part by themselves
        Loop::Run(0.02);
    }
    for (AttributeContainer* one : heroes) {
        for (AttributeContainer* other : heroes)
            if (one != other)
                EXPECT_GT(Distance(one->object->DrawnPosition(), other->object->DrawnPosition()),
                          1.5f);
    }
}

TEST_F(Sights, ABlowStopsTheStruckBodyForAMoment) {
    AttributeContainer& hero = ground->AddHero("WarriorR", 1, {});
    VEKAnimatorTrigger& body = BodyOf(hero);
    hero.skillUser->enabled = false;
    // The same blow is sent twice, and only its range differs. The melee one halts the animator at
    // once; after 0.2 s it still hardly moves, and after 0.5 s it runs at 1 again.
    SkillUseInfo blow;
    blow.skillName = "Basic";
    blow.rangeType = RangeType::Range;
    hero.skillUser->eventHarmfulHittedSkill(hero.object, nullptr, blow);
    EXPECT_EQ(body.animator->speed, 1) << "only blows at arm's length stop it";
    blow.rangeType = RangeType::Melee;
    hero.skillUser->eventHarmfulHittedSkill(hero.object, nullptr, blow);
    EXPECT_EQ(body.animator->speed, 0);
    Loop::Run(0.2);
    EXPECT_LT(body.animator->speed, 0.1f);
    Loop::Run(0.3);
    EXPECT_EQ(body.animator->speed, 1);
}

TEST_F(Sights, DeadMonstersLieDarkThenSinkAndComeBackWhole) {
    AttributeContainer& monster = ground->AddMonster("Wolf", 1, {3, 0, 0});
    VEKAnimatorTrigger& body = BodyOf(monster);
    BattleContext::Get().stageState = StageState::End;  // nobody takes it away
    monster.life->SetLife(0);
    // Two looks at one death: at 5.5 s the body lies at height 0, darkened but visible; at 8.5 s
    // its alpha is 0 and it has sunk by 4.
    Loop::Run(5.5);
    EXPECT_EQ(body.animator->State(), "Death");
    EXPECT_NEAR(TweenVnExtension::GetMultiplyColorAmount(body.allRenderers[0]), 0.6f, 0.01f);
    EXPECT_GT(body.allRenderers[0]->Property("_AlphaAmount"), 0) << "it still lies there";
    EXPECT_GT(body.GetComponent<FigureRenderer>()->flatness, 0) << "and hides nobody";
    EXPECT_EQ(monster.Position().y, 0);
    Loop::Run(3);
    EXPECT_EQ(body.allRenderers[0]->Property("_AlphaAmount"), 0);
    EXPECT_NEAR(monster.Position().y, -4, 0.01f);

    // The reset alone must lift the unit; alpha, flatness and pose are checked after the
    // resurrection. Without both, a monster used again could appear sunk or invisible.
    monster.eventReset();
    EXPECT_EQ(monster.Position().y, 0);
    monster.life->eventResurrect(*monster.life);
    Loop::Run(0.1);
    EXPECT_EQ(body.allRenderers[0]->Property("_AlphaAmount"), 1);
    EXPECT_EQ(body.GetComponent<FigureRenderer>()->flatness, 0);
    EXPECT_EQ(body.animator->State(), "Idle");

    AttributeContainer& hero = ground->AddHero("WarriorR", 1, {});
    hero.life->SetLife(0);
    // Nine seconds are longer than the 8.5 in which the wolf went down, so height 0 means that
    // heroes do not sink.
    Loop::Run(9);
    EXPECT_EQ(hero.Position().y, 0) << "heroes lie until they come back";
}

TEST_F(Sights, TheGroundBurnsUnderABossWhileItLives) {
    AttributeContainer& boss = ground->AddMonster("Troll", 1, {3, 0, 0});
    BattleContext::Get().stageState = StageState::End;  // nobody takes it away
    auto* fire = boss.object->Find("Body/Menace")->GetComponent<Drawable>();
    Loop::Run(1);
    EXPECT_FALSE(fire->Outline().empty());
    boss.life->SetLife(0);
    Loop::Run(3);
    EXPECT_TRUE(fire->Outline().empty());
    boss.life->eventResurrect(*boss.life);
    Loop::Run(0.1);
    EXPECT_FALSE(fire->Outline().empty());
}

TEST_F(Sights, EveryBlowHasANumberThatStaysForItsWholeLife) {
    for (const char* id : {"WarriorR", "ArcherR", "MageR"})
        ground->AddHero(id, 5, {-4, 0, float(BattleContext::Get().battleCharacters[0].size())});
    // A grid of four by three: monster 5 is a Wolf at x 3 + 1 = 4 and z 1 - 2 = -1.
    for (int i = 0; i < 12; ++i)
        ground->AddMonster(i % 2 ? "Wolf" : "Goblin", 3, {3 + float(i % 4), 0, float(i / 4) - 2});
    struct Seen {
        Vec2 way;  // from its place in the world, in pixels
        int frames = 0;
        float lifeTime = 0;
    };
    // Texts are used again, so the pointer alone would merge two numbers into one; with the count
    // of uses each life has its own entry.
    std::map<std::pair<TextMeshValue*, int>, Seen> numbers;
    size_t asked = 0;
    // Counts the numbers asked for. Critical texts are passed over below and yet the totals must
    // agree, so such a text is no number of its own.
    BattleView::eventNumber.Add(Scenes::Find("MasterCanvas"), [&](auto&, auto&) { ++asked; });
    // The last 50 of the 400 frames, one second, bring no new numbers, so that those on show can
    // end and their frames be held against their lifeTime.
    for (int frame = 0; frame < 400; ++frame) {
        if (frame == 350)
            BattleView::numbersOn = false;  // the last ones may end
        Loop::Frame();
        for (const auto& text : TextMeshValue::spawnedObjects) {
            if (text->type == TextMeshValue::Type::Critical)
                continue;
            const Vec3 place = text->worldText->Position();
            // Measured from the projected world point, so that a moving camera does not count as a
            // jump. From one frame to the next it may change by less than 1.5 pixels.
            const Vec2 way =
                Vec2{place.x, place.y} - Camera::Main()->WorldToScreen(text->spawnedWorldPos);
            Seen& seen = numbers[{text.Get(), text->uses}];
            if (seen.frames++ > 0)
                EXPECT_LT(Distance(way, seen.way), 1.5f) << text->worldText->text << " jumps";
            seen.way = way;
            seen.lifeTime = text->lifeTime;
        }
    }
    EXPECT_GT(asked, 30u);
    EXPECT_EQ(numbers.size(), asked);
    // At 0.02 s a frame, a life of 0.8 s would need about 40 frames; 0.03 s leaves room for one
    // frame more or less.
    for (const auto& [text, seen] : numbers)
        EXPECT_NEAR(float(seen.frames) * 0.02f, seen.lifeTime, 0.03f);
}

TEST_F(Sights, ManyBlowsAtOnceCanAllBeReadAndLeaveTheFaceFree) {
    AttributeContainer& hero = ground->AddHero("WarriorR", 1, {});
    AttributeContainer& monster = ground->AddMonster("Wolf", 1, {0.8f, 0, 0.5f});
    for (AttributeContainer* unit : {&hero, &monster})
        unit->skillUser->enabled = false;
    Loop::Run(0.4);
    // Six numbers for two units that stand close together; with the area of the one hero's face
    // that makes the seven rectangles counted at the end.
    for (AttributeContainer* unit : {&monster, &hero, &monster, &hero, &monster, &monster})
        BattleView::eventNumber(*unit->object, {BattleView::Number::Damage, 34390, false, {}});
    Loop::Run(0.2);
    std::vector<Rect> taken{HeroFaces::Now()};
    for (const auto& text : TextMeshValue::spawnedObjects) {
        const Vec3 place = text->worldText->Position();
        // The length of the world x axis tells how many pixels one unit of the text covers, which
        // turns its size into pixels. The height counted is 0.6 of the font size.
        const float pixels = text->worldText->object->World().x.Length();
        const Vec2 size =
            Vec2{text->worldText->PreferredSize().x, text->worldText->size * 0.6f} * pixels;
        const Rect box{place.x - size.x / 2, place.y - size.y / 2, size.x, size.y};
        for (const Rect& other : taken)
            EXPECT_FALSE(box.Overlaps(other));
        taken.push_back(box);
        const Vec2 owner = Camera::Main()->WorldToScreen(hero.Position() + Vec3{0, 2, 0});
        EXPECT_LT(Distance(box.Center(), owner), 130) << "whose is it?";
    }
    EXPECT_EQ(taken.size(), 7u);
}

TEST_F(Sights, ANumberFadesWhileAFaceOrAPanelIsInItsPlace) {
    AttributeContainer& monster = ground->AddMonster("Wolf", 1, {3, 0, 0});
    AttributeContainer& hero = ground->AddHero("WarriorR", 1, {-6, 0, 0});
    for (AttributeContainer* unit : {&hero, &monster})
        unit->skillUser->enabled = false;
    SceneObject& panel = SceneObject::Create("Panel", Scenes::Find("MasterCanvas"));
    panel.AddComponent<RectTransform>().SetSize({200, 200});
    panel.AddComponent<NumberCover>();
    // Gives the alpha of a fresh number with the hero at heroAt and the panel open or not. The
    // second of waiting lets the former number end, so that front() is the new one. The panel can
    // be placed only after the spawn, when the number's position is known.
    auto alphaWith = [&](float heroAt, bool open) {
        panel.SetActive(false);
        hero.mover->SetPosition({-6, 0, 0}, false);
        Loop::Run(1);
        BattleView::eventNumber(*monster.object, {BattleView::Number::Damage, 100, true, {}});
        TextMeshValue& text = *TextMeshValue::spawnedObjects.front();
        Loop::Run(0.1);
        panel.SetPosition(text.worldText->Position());
        panel.SetActive(open);
        hero.mover->SetPosition({heroAt, 0, 0}, false);
        Loop::Run(0.2);
        return text.worldText->object->Parent()->GetComponent<CanvasGroup>()->alpha;
    };
    // First nothing is in the way, then the panel, then the hero's face at the wolf's own x of 3.
    EXPECT_EQ(alphaWith(-6, false), 1);
    EXPECT_LT(alphaWith(-6, true), 0.5f);
    EXPECT_LT(alphaWith(3, false), 0.5f);
}

TEST_F(Sights, NumbersAtOnePlaceStandAboveEachOther) {
    AttributeContainer& monster = ground->AddMonster("Wolf", 1, {3, 0, 0});
    std::vector<float> heights;
    for (int i = 0; i < 3; ++i) {
        // Each number spawned while the others live stands 1 higher. When all have ended, the next
        // starts at the first height again, even one of another type.
        TextMeshValue* text = TextMeshValue::Spawn(TextMeshValue::Type::Damage, monster.object);
        text->SetDamageForPro(1234, i == 2, 1);
        heights.push_back(text->spawnedWorldPos.y);
        EXPECT_EQ(text->object->LocalScale().x, i == 2 ? 1.5f : 1);
    }
    EXPECT_FLOAT_EQ(heights[1], heights[0] + 1);
    EXPECT_FLOAT_EQ(heights[2], heights[0] + 2);
    Loop::Run(1);
    EXPECT_THAT(NumbersShown(), IsEmpty());
    EXPECT_FLOAT_EQ(
        TextMeshValue::Spawn(TextMeshValue::Type::Heal, monster.object)->spawnedWorldPos.y,
        heights[0]);
}

TEST_F(Sights, AGaugeFollowsItsUnitAndShowsItsLife) {
    AttributeContainer& hero = ground->AddHero("WarriorR", 1, {});
    hero.skillUser->enabled = false;
    Loop::Run(0.04);
    ASSERT_TRUE(hero.life->lifeBar);
    GaugeBar& gauge = *hero.life->lifeBar->GetComponent<GaugeBar>();
    EXPECT_EQ(gauge.object->Parent()->name, "InGame");
    hero.life->SetLife(hero.life->maxLife / 4);
    EXPECT_FLOAT_EQ(gauge.imageFill->fillAmount, 0.25f);

    float before = gauge.object->Position().x;
    hero.mover->SetPosition({4, 0, 0}, true);
    Loop::Run(0.02);
    // About 30 pixels for each unit of the world: 4 units make 120, give or take 8.
    EXPECT_NEAR(gauge.object->Position().x - before, 4 * 30, 8);

    hero.life->SetLife(0);
    EXPECT_FALSE(gauge.object->ActiveSelf());
    // Far more life than the maximum must show as a full gauge, at 1 and not beyond.
    hero.life->Resurrect(*hero.object, 1e9);
    EXPECT_TRUE(gauge.object->ActiveSelf());
    EXPECT_FLOAT_EQ(gauge.imageFill->fillAmount, 1);
}

// Whoever watches changes nothing: the same seed gives the same fight to the last digit.
TEST(SightsAndRules, AFightEndsTheSameWaySeenOrNot) {
    DataTables::LoadAll();
    auto fight = [](bool seen) {
        BattleGround ground(11);
        if (seen) {
            SceneObject& canvas = SceneObject::Create("MasterCanvas");
            Instantiate(*Templates::Get("sights/screen/inGame"), &canvas).name = "InGame";
            Instantiate(*Templates::Get("sights/screen/numbers"), &canvas).name = "TextMeshCamera";
            Instantiate(*Templates::Get("sights/camera"));
            Instantiate(*Templates::Get("sights/battle"));
            Loop::Run(0.02);
        } else {
            // The unseen run spends the same 0.02 s, or the two fights would begin at different
            // times of the loop.
            Loop::Run(0.02);
        }
        for (const char* id : {"WarriorR", "ArcherR", "MageR"})
            ground.AddHero(id, 5, {-4, 0, float(BattleContext::Get().battleCharacters[0].size())});
        for (int i = 0; i < 8; ++i)
            ground.AddMonster(i % 2 ? "Wolf" : "Goblin", 3, {6 + float(i % 3), 0, float(i) - 4});
        double seconds = ground.Fight(40);
        EXPECT_GT(seconds, 2);
        // The length of the fight and each hero's life and x are compared without tolerance, so
        // one random draw more on the seen side could already show here.
        std::vector<double> result{seconds};
        for (const auto& unit : BattleContext::Get().battleCharacters[0]) {
            result.push_back(unit->life->life);
            result.push_back(unit->Position().x);
        }
        return result;
    };
    EXPECT_EQ(fight(false), fight(true));
}
