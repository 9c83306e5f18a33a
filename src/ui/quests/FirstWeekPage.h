#pragma once

#include "ui/framework/TabMenu.h"

// The quests of a player's first seven days, a tab for each day. Those of days to come can be
// looked at, and say when they open.
class FirstWeekPage : public Component {
    COMPONENT(FirstWeekPage, Component, tabMenu, objectAhead, textAhead, door)
    REQUIRED(tabMenu, objectAhead, textAhead)

    Ref<TabMenu> tabMenu;
    Ref<SceneObject> objectAhead;  // lies over the list of a day to come
    Ref<Label> textAhead;
    Ref<SceneObject> door;  // gone on the day after the last of its quests was rewarded

    void OnCreated() override;
    void OnEnabled() override;

private:
    void Refresh();
    void RefreshDoor();
};
