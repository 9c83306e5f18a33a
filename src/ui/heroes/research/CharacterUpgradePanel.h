#pragma once

#include "engine/scene/SceneObject.h"

class CharacterUpgradeItem;
class NoticeChild;
class TabItem;
class TabMenu;

// The research for gold: an item for each line, and tabs for buying 1, 10 or 100 levels a press.
class CharacterUpgradePanel : public Component {
    COMPONENT(CharacterUpgradePanel, Component, noticeChild, characterUpgradeParent,
              upgradeLevelTabMenu)
    REQUIRED(noticeChild, characterUpgradeParent, upgradeLevelTabMenu)

    Ref<NoticeChild> noticeChild;
    Ref<SceneObject> characterUpgradeParent;  // holds an item for every row
    Ref<TabMenu> upgradeLevelTabMenu;
    std::vector<Ref<CharacterUpgradeItem>> characterUpgradeItems;

    void RefreshNotice();

    void OnCreated() override;

private:
    void OnActiveUpgradeTab(TabItem& tabItem);
    void OnChangeGold(const std::string& key, int64_t value);
};
