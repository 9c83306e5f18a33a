/*
 * Opens and closes full screens and popups and watches what the back key, the HUD and the frame
 * counts make of it. The fixture shows a HUD, two full screens, two popups, the question whether
 * to quit and a toast. Frames opened with SetOn or by a popup's own setters land on the
 * BackButtonManager's stack, which Escape takes down from the top. Closing is animated, so most
 * tests run 0.3 seconds before they look at what is active. The last tests open and close at
 * random and check that nothing is left behind.
 */
#include <random>

#include "data/DataTables.h"
#include "engine/input/Input.h"
#include "engine/loop/Routine.h"
#include "engine/loop/Tween.h"
#include "engine/scene/Scene.h"
#include "grounds/InterfaceGround.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/BackButtonManager.h"
#include "ui/framework/PopupConfirm.h"
#include "ui/framework/PopupSimpleConfirm.h"

namespace {
class Frames : public InterfaceGround {
protected:
    // The manager is given the HUD and the quit question by name, so those names must match the
    // objects below. PopupConfirm and PopupTerminate share a template, but only the first is
    // marked as a singleton here; Question() reaches it through its instance.
    Frames() {
        Show(R"(
            <BackButtonManager inGameUI="Hud" popupTerminate="PopupTerminate"/>
            <TurnOffComponent objectsForInit="PopupTerminate, PopupConfirm, PopupNotice"/>
            <object name="Hud" place="stretch stretch 0 0 0 0"/>
            <object name="FrameGroup" place="stretch stretch 0 0 0 0"><SafeAreaPanelInstant/>
              <object name="Shop" template="ui/Frame"><BaseFrame buttonClose="Content/ButtonClose"/></object>
              <object name="Mail" template="ui/Frame"><BaseFrame buttonClose="Content/ButtonClose"/></object>
            </object>
            <object name="PopupConfirm" template="ui/Popup/Confirm"><PopupConfirm isSingleton="true"/></object>
            <object name="PopupNotice" template="ui/Popup/Notice"><PopupSimpleConfirm isSingleton="true"/></object>
            <object name="PopupTerminate" template="ui/Popup/Confirm"/>
            <object name="Alert" template="ui/Popup/Toast"/>)");
        Run(0.1);
    }
    BaseFrame& Shop() { return Get<BaseFrame>("FrameGroup/Shop"); }
    BaseFrame& Mail() { return Get<BaseFrame>("FrameGroup/Mail"); }
    BackButtonManager& Stack() { return *BackButtonManager::instance; }
    PopupConfirm& Question() { return *PopupConfirm::instance; }
    bool HudShows() { return At("Hud").ActiveSelf(); }
    // The true also finds inactive frames, which is needed because they start closed.
    static std::vector<BaseFrame*> ClosableFrames() {
        std::vector<BaseFrame*> frames;
        for (BaseFrame* frame : Scenes::FindComponents<BaseFrame>(true))
            if (frame->Name() != "PopupTerminate")  // its yes would end the game
                frames.push_back(frame);
        return frames;
    }
    void PlayAbout(const std::vector<BaseFrame*>& frames, int openings);
};
}  // namespace

TEST_F(Frames, TheLoneFullScreenHidesTheBattle) {
    Shop().SetOn();
    Run(0.3);
    EXPECT_FALSE(HudShows());
    Shop().SetOff();
    // The HUD returns with SetOff itself, while the screen's object stays active until its closing
    // animation has run.
    EXPECT_TRUE(HudShows()) << "back before the animation ends";
    EXPECT_TRUE(Shop().object->ActiveSelf());
    Run(0.3);
    EXPECT_FALSE(Shop().object->ActiveSelf());

    // Setting the title is enough to open the popup. With it open, the full screen is no longer
    // the only frame and the HUD stays.
    Question().SetTitle("?");
    Shop().SetOn();
    Run(0.3);
    EXPECT_TRUE(HudShows()) << "it isn't alone";
}

TEST_F(Frames, TheBattleIsBackWhileAPopupOutlastsTheFullScreen) {
    Shop().SetOn();
    Run(0.3);
    // Here the popup comes after the full screen and stays when that one goes.
    Question().SetTitle("?");
    Shop().SetOff();
    EXPECT_TRUE(HudShows());
}

TEST_F(Frames, BackKeyClosesWhatIsOnTopAndAsksAtLast) {
    Shop().SetOn();
    Mail().SetOn();
    Run(0.3);
    // A close button that can't be pressed holds the back key off, and the key isn't passed on to
    // the Shop below either: both stay on the stack.
    Mail().buttonClose->interactable = false;
    Press(Key::Escape);
    Run(0.3);
    EXPECT_EQ(Stack().GetStackCount(), 2) << "this one doesn't want to be closed now";
    Mail().buttonClose->interactable = true;
    Press(Key::Escape);
    Run(0.3);
    EXPECT_FALSE(Mail().object->ActiveSelf());
    EXPECT_TRUE(Shop().object->ActiveSelf());
    Press(Key::Escape);
    Run(0.3);
    EXPECT_TRUE(Stack().IsClear());

    // With nothing left to close, the key opens the question whether to quit. Cancel leaves
    // AppEvents::quitting alone; only the confirm button sets it.
    Press(Key::Escape);
    Run(0.3);
    ASSERT_TRUE(At("PopupTerminate").ActiveSelf());
    Tap("PopupTerminate/Board/ButtonCancel");
    Run(0.3);
    EXPECT_FALSE(At("PopupTerminate").ActiveSelf());
    EXPECT_FALSE(AppEvents::quitting);
    Press(Key::Escape);
    Run(0.3);
    Tap("PopupTerminate/Board/ButtonConfirm");
    EXPECT_TRUE(AppEvents::quitting);
}

TEST_F(Frames, BackKeyClosesWhatIsOpenWithinAScreenBeforeIt) {
    std::string closed;
    auto open = [&](const char* name, const char* within) {
        SceneObject& part = SceneObject::Create(name, &At(within));
        // A reference captured by reference leads to the object itself, so the closer may still
        // use part after open has returned.
        BackButtonManager::PartOpened(part, [&part, &closed] {
            closed += part.name + " ";
            part.SetActive(false);
        });
    };
    open("chat", "Hud");
    open("menu", "Hud");
    Shop().SetOn();
    open("card", "FrameGroup/Shop/Content");
    Question().SetTitle("?");
    Run(0.3);
    EXPECT_EQ(Stack().GetStackCount(), 2) << "parts are no screens";
    // The first press closes the question and so no part. Then go the card, the Shop it lay in,
    // the menu and last the chat. The Shop's turn is the second "card ", where nothing is added.
    for (const char* expected : {"", "card ", "card ", "card menu ", "card menu chat "}) {
        Press(Key::Escape);
        Run(0.3);
        EXPECT_EQ(closed, expected);
    }
    EXPECT_TRUE(Stack().IsClear());
    Press(Key::Escape);
    EXPECT_TRUE(At("PopupTerminate").ActiveSelf());
}

TEST_F(Frames, ThePopupThatOpenedLastLiesInFront) {
    BaseFrame& notice = Get<BaseFrame>("PopupNotice");
    notice.SetOn();
    Question().SetTitle("?");
    // A later sibling is drawn over an earlier one, and the back key follows the same order.
    EXPECT_GT(Question().object->SiblingIndex(), notice.object->SiblingIndex());
    Run(0.3);
    Press(Key::Escape);
    Run(0.3);
    EXPECT_FALSE(Question().object->ActiveSelf());
    EXPECT_TRUE(notice.object->ActiveSelf());
}

TEST_F(Frames, WhatOpensBehindTheQuestionWhetherToQuitOutlastsIt) {
    Press(Key::Escape);
    Run(0.3);
    Mail().SetOn();
    Run(0.3);
    // Mail opened later, yet the key closes the quit question and leaves Mail open.
    Press(Key::Escape);
    Run(0.3);
    EXPECT_FALSE(At("PopupTerminate").ActiveSelf());
    EXPECT_TRUE(Mail().object->ActiveSelf());
}

TEST_F(Frames, OpeningAgainStopsTheClosing) {
    Shop().SetOn();
    Run(0.3);
    Shop().SetOff();
    // Stops in the middle of the closing. The 0.5 seconds below would be enough for it to end and
    // switch the object off if SetOn hadn't stopped it.
    Run(0.04);
    Shop().SetOn();
    Run(0.5);
    EXPECT_TRUE(Shop().object->ActiveSelf());
    // Opened twice, but on the stack once.
    EXPECT_EQ(Stack().GetStackCount(), 1);
    Tap("FrameGroup/Shop/Content/ButtonClose");
    Run(0.3);
    EXPECT_FALSE(Shop().object->ActiveSelf());
}

TEST_F(Frames, CloseAllGoesFromTheTop) {
    std::string closed;
    int cleared = 0;
    Shop().SetOn();
    Mail().SetOn();
    Run(0.3);
    // CloseAll goes through the close buttons' own clicks, which is why these listeners hear it.
    // Mail opened last and closes first; eventClear comes once for the whole stack, not once for
    // each frame.
    Shop().buttonClose->eventClick.Add(&Stack(), [&] { closed += "shop "; });
    Mail().buttonClose->eventClick.Add(&Stack(), [&] { closed += "mail "; });
    Stack().eventClear.Add(&Stack(), [&] { ++cleared; });
    Stack().CloseAll();
    EXPECT_EQ(closed, "mail shop ");
    EXPECT_EQ(cleared, 1);
    Stack().MoveBackButtonStackToTopForFrameGroup(Shop().object);  // no longer there: no harm
    Run(0.3);
    EXPECT_FALSE(Shop().object->ActiveSelf());
    EXPECT_TRUE(HudShows());
}

TEST_F(Frames, AQuestionIsAnsweredOnce) {
    int yes = 0, no = 0, confirmed = 0;
    Question().eventOnConfirm.Add(&Question(), [&] { ++confirmed; });
    auto ask = [&](bool useCloseConfirm) {
        Question().SetTitleAndDesc("?", "text", useCloseConfirm, [&] { ++yes; }, [&] { ++no; });
        Run(0.3);
    };
    ask(false);
    Tap("PopupConfirm/Board/ButtonConfirm");
    // The popup is still fading, but its answer has been given, so yes stays at 1.
    Tap("PopupConfirm/Board/ButtonConfirm");  // on its way out
    Run(0.3);
    EXPECT_EQ(yes, 1);
    ask(false);
    // The back key counts as a no, and so does the tap beside the board further down.
    Press(Key::Escape);
    Run(0.3);
    EXPECT_EQ(no, 1);
    EXPECT_FALSE(Question().object->ActiveSelf());
    ask(false);
    TapAt({640, 400});  // the board takes it
    EXPECT_TRUE(Question().object->ActiveSelf());
    TapAt({20, 20});  // beside it
    Run(0.3);
    EXPECT_EQ(no, 2);

    // The answers above may have counted as well, so the last case starts from zero.
    confirmed = 0;
    ask(true);
    Question().SetOff();  // from outside: counts as confirming, but runs no answer
    Run(0.3);
    EXPECT_EQ(confirmed, 1);
    // One yes and two noes from before; SetOff has added none.
    EXPECT_EQ(yes + no, 3);
}

TEST_F(Frames, AFinalMessageStays) {
    Shop().SetOn();
    Run(0.3);
    int pressed = 0;
    Question().SetTitleAndDesc("!", "maintenance", false, [&] { ++pressed; });
    // After this the popup can't be left: the screens below are closed, and neither a tap beside
    // it nor the back key takes it away.
    Question().BanClose(true, true, false);
    Run(0.3);
    EXPECT_FALSE(Shop().object->ActiveSelf());
    TapAt({20, 20});
    Press(Key::Escape);
    Run(0.3);
    Press(Key::Escape);  // away with the question whether to quit
    Run(0.3);
    ASSERT_TRUE(Question().object->ActiveSelf());
    Tap("PopupConfirm/Board/ButtonConfirm");
    Run(0.3);
    Tap("PopupConfirm/Board/ButtonConfirm");
    // Unlike a common question it stays open, so its button runs the answer at each press.
    EXPECT_EQ(pressed, 2);
    EXPECT_TRUE(Question().object->ActiveSelf());
}

TEST_F(Frames, PricesMakeRoomForThemselves) {
    RectTransform& confirm = *At("PopupConfirm/Board/ButtonConfirm").rect;
    SceneObject& price = At("PopupConfirm/Board/ButtonConfirm/Price");
    Question().SetTitleAndDescAndPrice("?", "buy", "900", nullptr);
    EXPECT_EQ(confirm.Size().y, 88);
    EXPECT_TRUE(price.ActiveSelf());
    // The same popup serves both questions, so the plain one must take back the price and the
    // extra 8 of height that the one before left.
    Question().SetTitleAndDesc("?", "plain");
    EXPECT_EQ(confirm.Size().y, 80);
    EXPECT_FALSE(price.ActiveSelf());
}

TEST_F(Frames, ToastKeepsItsOwnTime) {
    SceneObject& toast = *AlertUI::instance->imageAlert->object;
    // A reference to the label's text, so it shows what is written there now.
    const std::string& text = AlertUI::instance->textAlert->text;
    AlertUI::instance->ShowAlert("first");
    Run(2);
    AlertUI::instance->ShowAlert("second", 3, Color{1, 0, 0, .3f});
    EXPECT_EQ(text, "<color=#FF0000>second</color>");
    // The second toast came at 2 seconds and lasts 3, so it ends at 5. It must still be there at 4
    // and be gone at 5.1.
    Run(2);
    EXPECT_TRUE(toast.ActiveSelf()) << "the first one's time doesn't end it";
    Run(1.1);
    EXPECT_FALSE(toast.ActiveSelf());

    // A time of 0 means it stays until CloseAlert. Text is cut at 1024 bytes, and an empty one is
    // replaced by a default.
    AlertUI::instance->ShowAlert(std::string(1025, 'x'), 0);
    EXPECT_EQ(text.size(), 1024u);
    AlertUI::instance->ShowAlert("", 0);
    EXPECT_EQ(text, "경고");
    Run(10);
    EXPECT_TRUE(toast.ActiveSelf());
    AlertUI::instance->CloseAlert();
    EXPECT_FALSE(toast.ActiveSelf());
}

// Whatever is opened and closed while the player taps about: at the end nothing is left over.
void Frames::PlayAbout(const std::vector<BaseFrame*>& frames, int openings) {
    // A fixed seed plays the same taps in each run, so a failure can be repeated.
    std::mt19937 random(5);
    std::vector<int> opened(frames.size());
    // Runs until even the least opened frame has had its openings. The list must not be empty,
    // because there would be no smallest count to read; both callers check its size first.
    while (*std::min_element(opened.begin(), opened.end()) < openings) {
        size_t which = random() % frames.size();
        switch (random() % 4) {
            case 0:
            case 1:
                // Asked before SetOn, so only an opening from hidden counts; it adds 1 or 0.
                opened[which] += frames[which]->IsHidden();
                frames[which]->SetOn();
                break;
            case 2:
                frames[which]->SetOff();
                break;
            default:
                TapAt({float(random() % 1280), float(random() % 720)});
        }
        // In about a third of the rounds time passes, from 0 to 0.22 seconds. Many calls thus fall
        // into the middle of an animation or into the same frame as the one before.
        if (random() % 3 == 0)
            Run(0.02 * double(random() % 12));
    }
    // Limited to ten rounds, so a stack that never empties fails the check below and doesn't hang
    // the test.
    for (int i = 0; i < 10 && !Stack().IsClear(); ++i) {
        Stack().CloseAll();
        Run(0.3);
    }
    // What has no button of its own is closed by whoever opened it.
    for (BaseFrame* frame : frames)
        frame->SetOff();
    // Long enough for the last animations to end before anything is counted.
    Run(4);
    EXPECT_TRUE(Stack().IsClear());
    EXPECT_EQ(BaseFrame::showCount, 0);
    for (BaseFrame* frame : frames)
        EXPECT_TRUE(frame->IsHidden()) << frame->Name();
}

TEST_F(Frames, TwoHundredRandomOpeningsLeaveNothing) {
    std::vector<BaseFrame*> frames = ClosableFrames();
    // Shop, Mail, PopupConfirm and PopupNotice.
    ASSERT_EQ(frames.size(), 4u);
    // Counted before the play and compared after it: an object, routine or tween that an opening
    // leaves behind would show here.
    int objects = Scenes::CountObjects(), routines = Routines::Count(), tweens = Tweens::Count();
    PlayAbout(frames, 200);
    EXPECT_TRUE(HudShows());
    EXPECT_EQ(Scenes::CountObjects(), objects);
    EXPECT_EQ(Routines::Count(), routines);
    EXPECT_EQ(Tweens::Count(), tweens);
}

TEST_F(Frames, SoDoThoseOfTheGallery) {
    DataTables::LoadAll();
    canvas->Destroy();
    Scenes::Load("gallery");
    Run(0.3);
    // The fixture's pointer still led to the destroyed canvas, so it is set to the gallery's
    // before anything uses it again.
    canvas = Scenes::Find("MasterCanvas");
    std::vector<BaseFrame*> frames = ClosableFrames();
    ASSERT_GE(frames.size(), 2u);
    PlayAbout(frames, 200);
}
