/*
 * Opens and closes frames by a button, and keeps several such buttons from being on together. A
 * tap toggles the frames first and then raises eventOnClickToggle, on which ToggleSyncor turns the
 * other buttons off and closes the open tabs. It does so through Toggle, which raises no event, so
 * the handlers don't set each other off in a circle. Whether a button is on isn't stored, but read
 * from its first frame each time.
 */
#include "ui/framework/ToggleFrameButton.h"

#include "battle/stage/BattleSystem.h"
#include "player/User.h"
#include "ui/framework/BaseFrame.h"
#include "ui/framework/StageLock.h"

REGISTER_COMPONENT(ToggleFrameButton)
REGISTER_COMPONENT(ToggleSyncor)

namespace {
void Show(SceneObject& frame, bool value) {
    // A BaseFrame is asked first, so one that also has a CanvasGroup still opens through SetOn and
    // closes through SetOff.
    if (BaseFrame* base = frame.GetComponent<BaseFrame>()) {
        if (value)
            base->SetOn();
        else
            base->SetOff();
    } else if (CanvasGroup* group = frame.GetComponent<CanvasGroup>()) {
        group->alpha = value ? 1 : 0;
        group->blocksRaycasts = value;
    } else {
        frame.SetActive(value);
    }
}
}  // namespace

void ToggleFrameButton::OnCreated() {
    button->eventClick.Add(this, &ToggleFrameButton::OnClickToggle);
    if (needChapterNum <= 0 || !textNeedChapterNum || !User::instance)
        return;
    if (User::instance->started)
        OnStartGame();
    else
        User::instance->eventStartGame.Add(this, &ToggleFrameButton::OnStartGame);
}

void ToggleFrameButton::OnStartGame() {
    // Heard once, or a second start would add RefreshLock again.
    User::instance->eventStartGame.Remove(this, &ToggleFrameButton::OnStartGame);
    textNeedChapterNum->text = StageLock::Caption(needChapterNum);
    User::instance->eventClearedChapter.Add(this, &ToggleFrameButton::RefreshLock);
    RefreshLock();
}

void ToggleFrameButton::RefreshLock() {
    textNeedChapterNum->object->Parent()->SetActive(StageLock::IsLocked(needChapterNum));
}

void ToggleFrameButton::OnClickToggle() {
    Toggle();
    eventOnClickToggle(*this);
}

bool ToggleFrameButton::IsToggleOn() const {
    if (frames.empty() || !frames[0])
        return false;
    const CanvasGroup* group = frames[0]->GetComponent<CanvasGroup>();
    // Has to read what Show writes: blocksRaycasts where there is a CanvasGroup, else the active
    // state.
    return group ? group->blocksRaycasts : frames[0]->ActiveSelf();
}

void ToggleFrameButton::Toggle() {
    if (frames.empty())
        return;
    // Taken before anything is shown or hidden, since that changes what IsToggleOn reads.
    bool open = !IsToggleOn();
    // Opening hides these; closing brings them back only with disableFrameToggle. They go before
    // the frames, so an object in both lists ends up as the frames do.
    for (const Ref<SceneObject>& frame : disableFrames)
        if (frame)
            Show(*frame, !open && disableFrameToggle);
    for (const Ref<SceneObject>& frame : frames)
        if (frame)
            Show(*frame, open);
}

void ToggleFrameButton::OnDestroyed() {
    if (button)
        button->eventClick.Clear();
}

void ToggleSyncor::OnCreated() {
    for (const Ref<ToggleFrameButton>& button : buttons)
        button->eventOnClickToggle.Add(this, &ToggleSyncor::OnToggle);
    if (BattleSystem* battle = BattleSystem::instance) {
        battle->eventStartBattle.Add(this,
                                     [this](const BattleUserInfo&) { ToggleInteractables(false); });
        battle->eventEndBattle.Add(this, [this](const auto&...) { ToggleInteractables(true); });
    }
}

void ToggleSyncor::AddTabItems(const std::vector<Ref<TabItem>>& tabItems) {
    for (const Ref<TabItem>& item : tabItems) {
        tabButtons.push_back(item);
        item->eventActivate.Add(this, &ToggleSyncor::OnActivateTab);
    }
}

void ToggleSyncor::TurnOff(const ToggleFrameButton* except) {
    // Toggle would open a button that is off, hence the question first.
    for (const Ref<ToggleFrameButton>& button : buttons)
        if (button && button.Get() != except && button->IsToggleOn())
            button->Toggle();
}

void ToggleSyncor::OnToggle(ToggleFrameButton& button) {
    // The tapped button has already toggled itself, so it is spared.
    TurnOff(&button);
    for (const Ref<TabItem>& item : tabButtons)
        if (item && item->IsActivated())
            item->Deactivate(nullptr);
}

// Other tabs aren't closed here; that is left to whoever else hears the tab's event.
void ToggleSyncor::OnActivateTab(TabItem&) { TurnOff(nullptr); }

void ToggleSyncor::ToggleInteractables(bool value) {
    // What was open before a battle stays open during it and closes with it.
    if (value)
        TurnOff(nullptr);
    for (const Ref<ToggleFrameButton>& button : buttons)
        if (button)
            button->button->interactable = value;
    for (const Ref<TabItem>& item : tabButtons) {
        if (!item)
            continue;
        if (value && item->IsActivated())
            item->Deactivate(nullptr);
        // Needs the tab's button to be set; TabItem::Init looks it up on the object if the field
        // is empty.
        item->button->interactable = value;
    }
}
