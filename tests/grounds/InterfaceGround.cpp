/*
 * Lets a test build a small interface from XML and work it with simulated pointer and key events.
 * Paths are resolved from `canvas`, which Show sets, so Show or a derived class has to fill it
 * before At, Get or Tap. Input is fed as events, and Run then lets the loop take them up.
 * Constructor and destructor both reset the loop, input and screen size, which tests share.
 */
#include "grounds/InterfaceGround.h"

#include "core/log/Vn.h"
#include "data/text/LocalizeManager.h"
#include "engine/app/Screen.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/input/Input.h"
#include "engine/loop/Loop.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneFile.h"
#include "engine/ui/Layout.h"

InterfaceGround::InterfaceGround() {
    Random::SeedAll(1);  // the same luck after other tests as alone
    Loop::Restart();
    Input::Reset();
    AppEvents::quitting = false;
    Screen::SetSize({1280, 720});
    // Drops problems left from before, so that the destructor reports just those of this test.
    SceneFile::TakeProblems();
    errorsBefore = Log::ErrorCount();
    vn::init();
}

InterfaceGround::~InterfaceGround() {
    EXPECT_EQ(Log::ErrorCount(), errorsBefore) << "something was reported as an error";
    for (const std::string& problem : SceneFile::TakeProblems())
        ADD_FAILURE() << problem;
    Loop::Restart();
    Input::Reset();
    AppEvents::quitting = false;
    Screen::SetSize({1280, 720});
}

SceneObject& InterfaceGround::Show(const std::string& xml) {
    static int count = 0;
    // The counter gives each call its own template name, so a second Show does not define the
    // first one again.
    SceneObject* made =
        Templates::Define("test/interface" + std::to_string(count++),
                          "<object name=\"MasterCanvas\"><RectTransform/><Canvas/><CanvasScaler/>" +
                              xml + "</object>");
    canvas = &Instantiate(*made);
    canvas->name = "MasterCanvas";
    Layout::RebuildAll();
    return *canvas;
}

SceneObject& InterfaceGround::At(const std::string& path) {
    SceneObject* found = canvas->Find(path);
    if (!found)
        throw std::runtime_error("nothing at " + path);
    return *found;
}

void InterfaceGround::Run(double seconds) {
    Input::NextFrame();
    Loop::Run(seconds);
}

void InterfaceGround::Hold(Vec2 pixel, bool down) {
    InputEvent event{};
    event.kind = down ? InputEvent::Kind::pointerDown : InputEvent::Kind::pointerUp;
    event.pointer = 0;
    event.position = pixel;
    // Press and release each get their own stretch of loop time; fed together, they would reach
    // the game in the same frame.
    Input::Feed(event);
    Run(0.02);
}

void InterfaceGround::TapAt(Vec2 pixel) {
    Hold(pixel, true);
    Hold(pixel, false);
}

void InterfaceGround::Tap(const std::string& path) {
    Rect box = At(path).rect->WorldBox();
    // The middle of the box: a minimum of (100, 40) and a size of (60, 20) give (130, 50).
    TapAt(box.Min() + box.Size() * .5f);
}

void InterfaceGround::Press(int key) {
    for (auto kind : {InputEvent::Kind::keyDown, InputEvent::Kind::keyUp}) {
        InputEvent event{};
        event.kind = kind;
        event.key = key;
        Input::Feed(event);
        Run(0.02);
    }
}
