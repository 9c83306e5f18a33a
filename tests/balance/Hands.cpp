/*
 * Turns wishes such as "press this" or "go back" into clicks and input events, with a pause after
 * each so that the game can answer. Frames on the back button's stack are the measure of where the
 * player stands: Take counts them before its press and returns to that number, and Enter starts
 * from none. Waiting is bounded by real time, and what still can't be pressed or left after that
 * throws.
 */
#include "balance/Hands.h"

#include <algorithm>
#include <set>

#include "engine/base/Log.h"
#include "engine/input/Input.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "ui/framework/BackButtonManager.h"
#include "ui/framework/BaseFrame.h"
#include "ui/framework/PopupConfirm.h"
#include "ui/navigation/Door.h"
#include "ui/shop/PopupShopConfirm.h"

namespace Hands {
namespace {
constexpr double patience = 10;

int OpenFrames() { return BackButtonManager::instance->GetStackCount(); }

// Ends without an error when the time is up, so callers must test the condition again.
RoutineWait Awhile(std::function<bool()> ready) {
    return Until(
        [ready, end = Clock::RealTime() + patience] { return ready() || Clock::RealTime() > end; });
}

Ref<Button> ButtonAt(const std::string& path) {
    SceneObject* object = PlayerSight::FindPath(path);
    return object ? object->GetComponentInChildren<Button>() : nullptr;
}

void Feed(InputEvent::Kind kind, Vec2 position = {}, const std::string& text = {}) {
    InputEvent event{};
    event.kind = kind;
    event.key = Key::Escape;
    event.position = position;
    event.text = text;
    Input::Feed(event);
}

// A question is confirmed only if a frame was added since the count, so one that was open before
// is left alone. What remains above the count is then closed.
Routine Finish(int framesBefore) {
    auto* question = TopFrame().GetComponent<BaseFrame>();
    if (OpenFrames() > framesBefore &&
        (question->GetComponent<PopupConfirm>() || question->GetComponent<PopupShopConfirm>()))
        co_await Press(question->buttonConfirm);
    co_await BackTo(framesBefore);
}
}  // namespace

RoutineWait Wait(double seconds) { return Seconds(seconds, ClockKind::real); }

bool Sees(const std::string& path) { return PlayerSight::FindPath(path); }

SceneObject& TopFrame() {
    const BackButtonElement* top = BackButtonManager::instance->GetLastElementNonOffing();
    return top ? *top->frame : *Scenes::Find("/MasterCanvas");
}

Routine Press(Ref<Button> button, double pause) {
    auto usable = [button] {
        return PlayerSight::Shown(*button->object) && button->IsInteractable();
    };
    if (!usable())
        co_await Awhile(usable);
    if (!usable())
        throw std::runtime_error(button->object->Path() + " cannot be pressed");
    button->Click();
    co_await Wait(pause);
}

Routine Press(std::string path, double pause) {
    if (!ButtonAt(path))
        co_await Awhile([path] { return bool(ButtonAt(path)); });
    if (!ButtonAt(path))
        throw std::runtime_error("no button at " + path + " on " + TopFrame().Path());
    co_await Press(ButtonAt(path), pause);
}

Routine Touch(std::string path, Vec2 pull) {
    using enum InputEvent::Kind;
    // Unlike Press, this passes over a missing object in silence.
    SceneObject* object = PlayerSight::FindPath(path);
    if (!object)
        co_return;
    Vec2 place = PlayerSight::Middle(*object);
    Feed(pointerMove, place);
    Feed(pointerDown, place);
    co_await Wait(held);
    Feed(pointerMove, place + pull);
    co_await Wait(held);
    Feed(pointerUp, place + pull);
    co_await Wait(glance);
}

void Type(const std::string& text) { Feed(InputEvent::Kind::text, {}, text); }

Routine BackTo(int frames) {
    // A wheel that turns or dice that roll keep their screen open for a while.
    for (double end = Clock::RealTime() + 60; OpenFrames() > frames;) {
        if (Clock::RealTime() > end)
            throw std::runtime_error(TopFrame().Path() + " cannot be left");
        Feed(InputEvent::Kind::keyDown);
        Feed(InputEvent::Kind::keyUp);
        co_await Wait(glance);
    }
}

Routine Take(Ref<Button> button) {
    int frames = OpenFrames();
    co_await Press(button);
    co_await Finish(frames);
}

Routine Take(std::string path) {
    int frames = OpenFrames();
    co_await Press(path);
    co_await Finish(frames);
}

Routine Enter(std::string door) {
    co_await BackTo(0);
    if (door.starts_with("Menu/") && !Sees("//" + door))
        co_await Press("//Side/Menu");
    co_await Press("//" + door);
    // A door has to put at least one frame on the stack, or the caller would go on working on the
    // battle screen.
    if (OpenFrames() == 0)
        throw std::runtime_error("the door " + door + " stays shut");
}

Routine ForEachTab(Ref<SceneObject> place, std::function<Routine()> visit) {
    std::set<TabItem*> seen;
    while (true) {
        // Tabs within a page come before the next page.
        Ref<TabItem> next;
        // Depth is the number of slashes in the path, so a tab at "A/B/C" goes before one at
        // "A/B", and the first of equals wins. The tabs are listed anew after each visit, as
        // opening one can reveal others; `seen` makes the loop end.
        auto depth = [](TabItem* tab) { return std::ranges::count(tab->object->Path(), '/'); };
        for (TabItem* tab : AllShown<TabItem>(*place))
            if (!seen.contains(tab) && !tab->IsLocked() && !tab->GetComponent<Door>() &&
                (!next || depth(tab) > depth(next)))
                next = tab;
        if (!next)
            co_return;
        seen.insert(next);
        if (!next->IsActivated())
            co_await Take(next->button);
        co_await visit();
    }
}
}  // namespace Hands
