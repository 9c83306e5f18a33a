#include "ui/framework/widgets/ReturnKey.h"

#include "engine/input/Input.h"
#include "engine/loop/Clock.h"
#include "engine/ui/Canvas.h"
#include "presentation/ViewSettings.h"

void ReturnKey::Watch(Button& button) {
    constexpr double glance = .3;
    const SceneObject* seen = Canvas::Hit(button.object->rect->WorldBox().Center());
    if (!seen || !seen->IsChildOf(*button.object) || Input::textActive ||
        ViewSettings::IsPowerSaving())
        LookAgain();
    else if (Input::KeyPressed(Key::Return) && Clock::RealTime() > seenSince + glance)
        button.Click();
}

void ReturnKey::LookAgain() { seenSince = Clock::RealTime(); }
