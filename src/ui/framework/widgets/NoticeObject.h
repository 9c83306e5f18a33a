#pragma once

#include "ui/framework/TabItem.h"
#include "ui/framework/widgets/NoticeChild.h"

// Shows a dot while any of its children does, and hands it on to the group above: from an item to
// its list, its tab, its door. On a locked tab it stays dark.
class NoticeObject : public Component {
    COMPONENT(NoticeObject, Component, noticeChildren, noticeChildThis, iconNotice)

    std::vector<Ref<NoticeChild>> noticeChildren;
    Ref<NoticeChild> noticeChildThis;  // what the group above listens to
    Ref<SceneObject> iconNotice;

    void Init();
    bool IsNotice() const;
    void RefreshNotice();

    void OnCreated() override { Init(); }
    void OnDestroyed() override;

private:
    void OnStartGame();
    void EventChangeNotice(bool value);
    void OnChangeLock(bool) { RefreshNotice(); }
    void Show(bool value);
    bool IsLocked() const { return _tabItem && _tabItem->IsLocked(); }
    bool AnyChild() const;

    Ref<TabItem> _tabItem;
    bool init = false;
};

// Shows its own red dot while any of the watched dots is visible. It asks them, because they raise
// no event.
class BurgerNoticeChecker : public Component {
    COMPONENT(BurgerNoticeChecker, Component, iconNotices, iconNotice)
    REQUIRED(iconNotice)

    std::vector<Ref<SceneObject>> iconNotices;
    Ref<SceneObject> iconNotice;
    float remainCheckTime = .1f;  // game time

    void Check();

    void OnCreated() override;
    void OnLateFrame() override;
};
