/*
 * Plays battle calls through BattleView::eventSpeechBubble and reads what the bubbles on the
 * screen then say. The fixture builds a canvas, the battle's sights and a BattleGround, and each
 * test adds units, fires calls and lets the loop run until they are typed out. Read turns the
 * visible bubbles into a map from text to box, from which the tests judge which calls are shown
 * and where they lie.
 */
#include <gmock/gmock.h>

#include "battle/BattleView.h"
#include "battle/units/BattleContext.h"
#include "battle/units/Life.h"
#include "battle/units/SkillUser.h"
#include "data/DataTables.h"
#include "engine/loop/Loop.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneFile.h"
#include "engine/ui/Canvas.h"
#include "grounds/BattleGround.h"
#include "player/AttributeContainer.h"
#include "ui/framework/SpeechBubbleUI.h"

namespace {
class Calls : public testing::Test {
protected:
    // The canvas must be there before the screen and the bubbles, which are hung below it, and
    // Read finds it by the name "MasterCanvas".
    void SetUp() override {
        DataTables::LoadAll();
        ground.emplace(7);
        SceneObject& canvas = SceneObject::Create("MasterCanvas");
        canvas.AddComponent<RectTransform>();
        canvas.AddComponent<Canvas>();
        Instantiate(*Templates::Get("sights/screen/inGame"), &canvas).name = "InGame";
        Instantiate(*Templates::Get("ui/Bubble/Bubbles"), &canvas);
        Instantiate(*Templates::Get("sights/camera"));
        Instantiate(*Templates::Get("sights/battle"));
        Loop::Run(0.02);
        BattleView::fxOn = true;
    }
    // Keeps the unit from using skills on its own while the test watches. It hands back the same
    // unit, so it can be wrapped around AddHero or AddMonster.
    AttributeContainer& Still(AttributeContainer& unit) {
        unit.skillUser->enabled = false;
        return unit;
    }
    // What can be read, with the place of each.
    static std::map<std::string, Rect> Read() {
        // Keyed by text: bubbles with the same words share one entry, and the last one found gives
        // the place.
        std::map<std::string, Rect> read;
        for (auto* bubble : Scenes::Find("MasterCanvas")->GetComponentsInChildren<SpeechBubbleUI>())
            if (bubble->bubbleText->enabled)
                read[bubble->bubbleText->text] = bubble->bubbleText->object->rect->WorldBox();
        return read;
    }
    // Optional because it may only be built in SetUp, after the tables are loaded.
    std::optional<BattleGround> ground;
};
}  // namespace

TEST_F(Calls, OfAFighterTheNewestAndOfAPackOneAreReadAndNoneLiesOnAnother) {
    AttributeContainer& first = Still(ground->AddHero("WarriorR", 1, {0, 0, 0}));
    AttributeContainer& second = Still(ground->AddHero("PriestR", 1, {1, 0, 1}));
    for (float x : {4.0f, 5.0f, 6.0f})
        BattleView::eventSpeechBubble(Still(ground->AddMonster("Wolf", 1, {x, 0, 0})), "Howl!");
    BattleView::eventSpeechBubble(first, "An old call!");
    BattleView::eventSpeechBubble(first, "A new call!");
    BattleView::eventSpeechBubble(second, "Another call!");
    Loop::Run(1.5);  // typed to their ends
    std::map<std::string, Rect> read = Read();
    std::vector<std::string> texts;
    for (const auto& [text, box] : read) {
        texts.push_back(text);
        EXPECT_GT(box.width, 20) << text;
        for (const auto& [other, otherBox] : read)
            EXPECT_TRUE(text == other || !box.Overlaps(otherBox)) << text << " on " << other;
    }
    // The map sorts by text, so this order is the alphabet's and not that of the calls. "An old
    // call!" has given way to the newer one of the same fighter.
    EXPECT_THAT(texts, testing::ElementsAre("A new call!", "Another call!", "Howl!"));
}

TEST_F(Calls, StayWithTheirFighterAndOffABannerAcrossTheScreen) {
    AttributeContainer& hero = Still(ground->AddHero("WarriorR", 1, {0, 0, 0}));
    Loop::Run(0.1);
    // Measured anew at each use, since the bar may move while the loop runs.
    auto bar = [&] { return hero.life->GetLifeBarObject()->rect->WorldBox(); };
    SceneObject& banner =
        Instantiate(*Templates::Get("sights/screen/battleBanner"), Scenes::Find("MasterCanvas"));
    banner.SetActive(true);
    // Raised by half its own height above the bar's top: with the top at 300 and a height of 100
    // it is put at 350.
    banner.SetPosition(
        {banner.Position().x, bar().Max().y + banner.rect->WorldBox().height / 2, 0});
    BattleView::eventSpeechBubble(hero, "My call!");
    Loop::Run(1.5);
    Rect call = Read().at("My call!");
    EXPECT_FALSE(call.Overlaps(banner.rect->WorldBox()));
    // The call may be pushed aside by the banner, but by no more than both widths together.
    EXPECT_NEAR(call.Center().x, bar().Center().x, call.width + bar().width);
}

TEST_F(Calls, AreNotReadFarFromTheirFighter) {
    AttributeContainer& hero = Still(ground->AddHero("WarriorR", 1, {0, 0, 0}));
    Loop::Run(0.1);
    SceneObject& banner =
        Instantiate(*Templates::Get("sights/screen/battleBanner"), Scenes::Find("MasterCanvas"));
    // With both anchors on one point, the size delta below is the banner's whole size.
    banner.rect->SetAnchors({.5f, .5f}, {.5f, .5f});
    Vec3 bar = hero.life->GetLifeBarObject()->Position();
    // Beside the narrow banner there is still room near the fighter. The wide one leaves none, and
    // then the call must not be read at all.
    for (float width : {100.0f, 550.0f}) {
        banner.rect->SetSizeDelta({width, 300});
        banner.SetPosition(bar);
        banner.SetActive(true);
        BattleView::eventSpeechBubble(hero, "My call!");
        Loop::Run(1.5);
        EXPECT_EQ(Read().contains("My call!"), width < 200) << width;
    }
}

TEST_F(Calls, EndWithTheirFighterAndWithTheFight) {
    AttributeContainer& falls = Still(ground->AddHero("WarriorR", 1, {0, 0, 0}));
    BattleView::eventSpeechBubble(falls, "My last call!");
    BattleView::eventSpeechBubble(Still(ground->AddHero("PriestR", 1, {4, 0, 0})), "Another!");
    Loop::Run(1.5);
    EXPECT_EQ(Read().size(), 2u);
    // The death takes away only the fallen one's call; the end of the stage below takes the other,
    // whose fighter still lives.
    falls.life->SetLife(0);
    Loop::Run(0.1);
    EXPECT_THAT(Read(), testing::ElementsAre(testing::Key("Another!")));
    BattleContext::Get().stageState = StageState::PreEnd;
    Loop::Run(0.1);
    EXPECT_THAT(Read(), testing::IsEmpty());
}
