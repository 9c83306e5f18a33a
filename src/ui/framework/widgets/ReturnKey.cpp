/*
 * Clicks a button by the Return key.
 */
#include "ui/framework/widgets/ReturnKey.h"

#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"
#include "presentation/ViewSettings.h"

void ReturnKey::Watch(Button& button) {
    // If the button's centre is covered, the glance starts over, and Return does nothing until it
    // has ended.
    const SceneObject* seen = Canvas::Hit(button.object->rect->WorldBox().Center());
    if (!seen || !seen->IsChildOf(*button.object) || ViewSettings::IsPowerSaving())
        LookAgain();
    else if (Input::KeyPressed(Key::Return) && glance.IsOver())
        button.Click();
}
