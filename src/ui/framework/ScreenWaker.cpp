/*
 * Switches each closed screen under the groups on and off again when the start event fires, going
 * down through its tabs to the pages they link.
 */
#include "ui/framework/ScreenWaker.h"

#include "player/User.h"
#include "ui/framework/TabItem.h"
#include "ui/framework/UiSound.h"

REGISTER_COMPONENT(ScreenWaker)

void ScreenWaker::OnCreated() {
    if (User::instance)
        User::instance->eventStartGame.Add(this, &ScreenWaker::WakeAll);
}

void ScreenWaker::WakeAll() {
    // The children are copied first, so the loop holds even if a waking screen changes the group.
    for (const Ref<SceneObject>& group : groups)
        for (SceneObject* screen : std::vector(group->Children()))
            Wake(*screen);
}

void ScreenWaker::Wake(SceneObject& screen) {
    // An open screen is passed over with its tabs. This also ends the recursion when a tab links
    // back to a screen that is being woken.
    if (screen.ActiveSelf())
        return;
    // The former value is put back at the end, so a nested call leaves the sound muted for its
    // caller.
    bool muted = std::exchange(UiSound::muted, true);
    screen.SetActive(true);
    for (TabItem* tab : screen.GetComponentsInChildren<TabItem>(true)) {
        if (tab->linkedObject)
            Wake(*tab->linkedObject);
        for (const Ref<SceneObject>& page : tab->linkedObjects)
            if (page)
                Wake(*page);
    }
    screen.SetActive(false);
    UiSound::muted = muted;
}
