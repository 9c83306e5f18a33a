#pragma once

#include "ui/framework/TabMenu.h"
#include "ui/framework/widgets/NoticeChild.h"

// Shows the tabs of the events that run. Only those light the frame's red dot, and without any the
// door to the frame is gone too.
class ServerEventManager : public Component {
    COMPONENT(ServerEventManager, Component, tabMenu, noticeChild, door)
    REQUIRED(tabMenu, noticeChild)

    Ref<TabMenu> tabMenu;
    Ref<NoticeChild> noticeChild;
    Ref<SceneObject> door;

    void OnServerEvents();

    void OnCreated() override;

private:
    void RefreshNotice();
};
