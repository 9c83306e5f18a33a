#pragma once

#include "ui/framework/TabItem.h"

// Lies over the content of a tab whose chapter is not cleared yet.
class ChapterLockPanel : public Component {
    COMPONENT(ChapterLockPanel, Component, textChapter)
    REQUIRED(textChapter)

    Ref<Label> textChapter;

    void SetVisible(bool value, const std::string& str);
};

// Tabs of which one is always open.
class TabMenu : public Component {
    COMPONENT(TabMenu, Component, chapterLockPanel, tabItems, isActivateItemSetAsLastSibling)
    REQUIRED(tabItems)

    Ref<ChapterLockPanel> chapterLockPanel;
    std::vector<Ref<TabItem>> tabItems;
    bool isActivateItemSetAsLastSibling = false;
    Event<TabItem&> eventActivate;
    Ref<TabItem> currentItem;

    void Init();
    void Init(std::vector<Ref<TabItem>> otherItems);
    virtual void OnActivate(TabItem& item);

    void OnCreated() override { Init(); }

private:
    void RefreshLockPanel();
};
