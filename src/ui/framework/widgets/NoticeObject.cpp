/*
 * Passes red dots up through groups and shows them. A NoticeObject listens to its children and
 * sets its own NoticeChild, whose event in turn reaches the group above. Its first full refresh
 * waits for the start of the game if the user is there but has not started. BurgerNoticeChecker
 * asks its dots at intervals instead.
 */
#include "ui/framework/widgets/NoticeObject.h"

#include <algorithm>

#include "engine/loop/Clock.h"
#include "player/User.h"

REGISTER_COMPONENT(NoticeObject)
REGISTER_COMPONENT(BurgerNoticeChecker)

void NoticeObject::Init() {
    // Init is public and also runs from OnCreated; a second run would add every listener again.
    if (std::exchange(init, true))
        return;
    for (const Ref<NoticeChild>& child : noticeChildren)
        if (child)
            child->eventChangeNotice.Add(this, &NoticeObject::EventChangeNotice);
    _tabItem = GetComponent<TabItem>();
    if (User::instance && !User::instance->started)
        User::instance->eventStartGame.Add(this, &NoticeObject::OnStartGame);
    else
        OnStartGame();
}

void NoticeObject::OnStartGame() {
    // The start is needed just once. When Init came here directly, there was no such listener to
    // remove.
    if (User::instance)
        User::instance->eventStartGame.Remove(this, &NoticeObject::OnStartGame);
    // A tab without a lock type raises no lock change that matters here, so it is not listened to.
    if (_tabItem && _tabItem->lockType != TabItem::LockType::None)
        _tabItem->eventChangeLock.Add(this, &NoticeObject::OnChangeLock);
    RefreshNotice();
}

bool NoticeObject::AnyChild() const {
    return std::any_of(noticeChildren.begin(), noticeChildren.end(),
                       [](const Ref<NoticeChild>& child) { return child && child->IsNotice(); });
}

void NoticeObject::Show(bool value) {
    if (noticeChildThis)
        noticeChildThis->SetNotice(value);
    if (iconNotice)
        iconNotice->SetActive(value);
}

void NoticeObject::RefreshNotice() { Show(!IsLocked() && AnyChild()); }

void NoticeObject::EventChangeNotice(bool value) {
    // One lit child is enough to light the group. A child that went dark says nothing about its
    // siblings, so then all are asked again.
    if (value && !IsLocked())
        Show(true);
    else
        RefreshNotice();
}

// Asks the children as well, so it can be true on a locked tab whose own dot is dark.
bool NoticeObject::IsNotice() const {
    return (noticeChildThis && noticeChildThis->IsNotice()) ||
           (iconNotice && iconNotice->ActiveSelf()) || AnyChild();
}

void NoticeObject::OnDestroyed() {
    for (const Ref<NoticeChild>& child : noticeChildren)
        if (child)
            child->eventChangeNotice.Remove(this, &NoticeObject::EventChangeNotice);
    _tabItem = nullptr;
}

void BurgerNoticeChecker::OnCreated() {
    if (User::instance)
        User::instance->eventStartGame.Add(this, &BurgerNoticeChecker::Check);
}

void BurgerNoticeChecker::OnLateFrame() {
    remainCheckTime -= Clock::GameDelta();
    if (remainCheckTime > 0)
        return;
    // Adding keeps the pace: a check that comes .02 late has the next one due after .08.
    remainCheckTime += .1f;
    Check();
}

void BurgerNoticeChecker::Check() {
    iconNotice->SetActive(
        std::any_of(iconNotices.begin(), iconNotices.end(),
                    [](const Ref<SceneObject>& icon) { return icon && icon->ActiveSelf(); }));
}
