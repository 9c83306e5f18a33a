/*
 * Carries a tab between open and closed and shows its lock. A tap goes through OnClickButton,
 * which turns away a locked tab, to Activate; that raises eventActivate, on which a listener such
 * as TabMenu closes the other tabs, and then shows the linked objects, the label and the size.
 * RefreshLock first runs once the game has started, and again when a chapter is cleared or the
 * nickname changes. Activate itself doesn't ask about the lock, so code can open a locked tab.
 */
#include "ui/framework/TabItem.h"

#include "core/log/Trace.h"
#include "core/present/TweenShortcuts.h"
#include "player/User.h"
#include "services/Analytics.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/StageLock.h"
#include "ui/framework/UiSound.h"

REGISTER_COMPONENT(TabItem)

namespace {
void SetVisible(SceneObject* shown, bool value) {
    if (!shown)
        return;
    // An object with a CanvasGroup stays active and only becomes transparent and untouchable; one
    // without is switched off whole.
    if (CanvasGroup* group = shown->GetComponent<CanvasGroup>()) {
        group->alpha = value ? 1 : 0;
        group->interactable = group->blocksRaycasts = value;
    } else {
        shown->SetActive(value);
    }
}
}  // namespace

void TabItem::Init() {
    if (init)
        return;
    init = true;
    // A tab that already bears the open sprite counts as open from the start, without
    // eventActivate being raised.
    activated = image && spriteActivate && image->sprite == spriteActivate;
    if (!button)
        button = GetComponent<Button>();
    if (button)
        button->eventClick.Add(this, &TabItem::OnClickButton);
    if (lockType == LockType::None || !User::instance)
        return;
    // The start may have passed already; then the lock is set up at once instead of waiting for
    // the event.
    if (User::instance->started)
        OnStartGame();
    else
        User::instance->eventStartGame.Add(this, &TabItem::OnStartGame);
}

void TabItem::OnStartGame() {
    User& user = *User::instance;
    // Heard once: a second start would add the handlers below again.
    user.eventStartGame.Remove(this, &TabItem::OnStartGame);
    if (lockType == LockType::ChangeNick)
        user.EventChangeNickName.Add(this, &TabItem::OnChangeNickName);
    if (lockType == LockType::ClearChapter && needChapterNum > 0) {
        if (textNeedChapterNum)
            textNeedChapterNum->text = StageLock::Caption(needChapterNum);
        user.eventClearedChapter.Add(this, &TabItem::RefreshLock);
    }
    RefreshLock();
}

bool TabItem::IsLocked() const {
    const UserInfo* info = User::instance ? User::instance->userInfo.get() : nullptr;
    if (!info)
        return false;
    if (lockType == LockType::ChangeNick)
        return info->nickChangeCount < 1;
    return lockType == LockType::ClearChapter && StageLock::IsLocked(needChapterNum);
}

void TabItem::RefreshLock() {
    lockShown = IsLocked();
    if (textNeedChapterNum)
        textNeedChapterNum->object->SetActive(lockShown);
    // The cover's own state serves as memory of the last lock, so eventChangeLock is raised here
    // only on a change, just before the cover switches, and not at all without a cover.
    if (objectLocked && objectLocked->ActiveSelf() != lockShown) {
        eventChangeLock(lockShown);
        objectLocked->SetActive(lockShown);
    }
    PaintLabel();
}

void TabItem::PaintLabel() {
    if (textForLockedColor)
        textForLockedColor->color = lockShown ? Color{.5f, .5f, .5f, 1} : Color{1, 1, 1, 1};
    // On a closed tab that is locked this label keeps the colour it has.
    if (activateEffectTextMeshPro && (activated || !lockShown))
        activateEffectTextMeshPro->color = Color::Rgb(activated ? 0x3D2B3F : 0xFFF6E6);
}

void TabItem::OnClickButton() {
    if (lockType == LockType::ChangeNick && IsLocked())
        return AlertUI::Show("아직 사용할 수 없습니다.");
    // Check shows the toast itself, and lets a chapter number of 0 through.
    if (lockType == LockType::ClearChapter && !StageLock::Check(needChapterNum))
        return;
    Activate(false);
    // A tap that has toggled the tab off ends here, so only opening is reported.
    if (!activated || adjustToken.empty())
        return;
    try {
        Attribution::TrackEvent(adjustToken);
    } catch (const std::exception& error) {
        // The tab is open by now; a failed report is just logged.
        vn::traceError(error.what());
    }
}

void TabItem::Activate(bool silent) {
    if (canToggle && activated) {
        Deactivate(nullptr);
        if (toggleOffSound && !silent)
            UiSound::Play(&AudioClips::closeSound);
        return;
    }
    // Set before the event, so that listeners already find IsActivated true.
    activated = true;
    eventActivate(*this);  // the menu closes the other tabs before this one's panels appear
    // The sound hangs on the change of sprite: another tap on an open tab that can't toggle is
    // silent.
    if (image && spriteActivate && image->sprite != spriteActivate) {
        image->sprite = spriteActivate;
        if (!silent)
            UiSound::Play(&AudioClips::tabButtonSound);
    }
    ShowLinked(nullptr, true);
    PaintLabel();
    ShowGrown(silent);
}

void TabItem::Deactivate(SceneObject* exceptLinkedObject) {
    if (image && spriteDeactivate)
        image->sprite = spriteDeactivate;
    activated = false;
    PaintLabel();
    ShowLinked(exceptLinkedObject, false);
    ShowGrown(!object->ActiveInHierarchy());
}

void TabItem::ShowLinked(SceneObject* except, bool value) {
    if (linkedObject && linkedObject.Get() != except)
        SetVisible(linkedObject, value);
    for (const Ref<SceneObject>& linked : linkedObjects)
        if (linked && linked.Get() != except)
            SetVisible(linked, value);
}

void TabItem::ShowGrown(bool atOnce) {
    float goal = activated ? 1 : 0;
    if (growBy == Vec2{} || grown == goal)
        return;
    // Each step adds only the difference from the last one, so a tween that is turned round midway
    // goes on from the size it has. With growBy {0, 20}, going from .25 to .5 raises the upper
    // edge by 5.
    Ref<TabItem> self = this;
    auto set = [self](float value) {
        RectTransform& rect = *self->object->rect;
        rect.SetOffsetMax(rect.OffsetMax() + self->growBy * (value - self->grown));
        self->grown = value;
    };
    Tweens::Kill(this);
    if (atOnce || !object->ActiveInHierarchy())
        return set(goal);
    // Runs on real time, so a paused game doesn't hold it up, and jumps to its goal if the tab is
    // disabled on the way.
    Tween::To([self] { return self->grown; }, set, goal, .12f, ClockKind::real)
        .SetEase(Ease::OutCubic)
        .SetTarget(this)
        .Link(object, TweenLink::completeOnDisable);
}

void TabItem::ShowActiveIconNotice(bool show) {
    if (!tabIconNotice)
        return;
    tabIconNotice->object->SetActive(false);
    if (!show)
        return;
    tabIconNotice->object->SetActive(true);
    TweenVnExtension::DOFadeComplete(tabIconNotice.Get(), 1);
    if (!activated)
        return;
    Ref<Image> notice = tabIconNotice;
    // The callback holds a Ref and checks it, as the image may be gone when the fade ends.
    TweenVnExtension::DOFade(notice.Get(), 0, 1, ClockKind::real).OnComplete([notice] {
        if (notice)
            notice->object->SetActive(false);
    });
}

void TabItem::OnDestroyed() {
    // Clear drops every handler of the button, also those that others have added.
    if (button)
        button->eventClick.Clear();
}
