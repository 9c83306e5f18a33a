/*
 * Switches between pages by their buttons, and in TimeDisabler hides objects when a time has run
 * out.
 */
#include "ui/framework/TabView.h"

#include "engine/loop/Clock.h"

REGISTER_COMPONENT(TabView)
REGISTER_COMPONENT(TimeDisabler)

void TabView::OnCreated() {
    for (const Ref<SceneObject>& view : views) {
        view->SetActive(true);
        view->SetActive(false);
    }
    if (!views.empty())
        views[0]->Parent()->SetActive(false);
    for (size_t i = 0; i < buttons.size(); ++i)
        buttons[i]->eventClick.Add(this, [this, i] { SetCurrent(int(i)); });
}

void TabView::SetCurrent(int idx) {
    SceneObject& all = *views.at(size_t(idx))->Parent();
    // The open page goes off first. If it was its own button, the parent goes too and the index
    // returns to -1, so the next tap opens it again.
    if (currentIdx >= 0)
        views[size_t(currentIdx)]->SetActive(false);
    if (idx == currentIdx) {
        all.SetActive(false);
        currentIdx = -1;
        return;
    }
    all.SetActive(true);
    views[size_t(idx)]->SetActive(true);
    currentIdx = idx;
}

void TimeDisabler::OnFrame() {
    // Counts real time, from the value that OnEnabled refills.
    remainTime -= Clock::RealDelta();
    if (remainTime > 0)
        return;
    for (const Ref<SceneObject>& hidden : components)
        if (hidden)
            hidden->SetActive(false);
    object->SetActive(false);
}
