/*
 * Closes the other tabs whenever one opens: the eventActivate of each tab reaches OnActivate,
 * which also notes the current tab and refreshes the lock panel. Init() wires up the tabs and
 * opens the first; the other Init swaps in a new list and opens none.
 */
#include "ui/framework/TabMenu.h"

#include "player/User.h"
#include "ui/framework/StageLock.h"

REGISTER_COMPONENT(ChapterLockPanel)
REGISTER_COMPONENT(TabMenu)

void ChapterLockPanel::SetVisible(bool value, const std::string& str) {
    object->SetActive(value);
    if (value)
        textChapter->text = str;
}

void TabMenu::Init() {
    // currentItem also marks the work as done, so a second call doesn't add the handlers twice.
    if (currentItem || tabItems.empty())
        return;
    for (const Ref<TabItem>& item : tabItems) {
        // Must precede Activate, since a tab's first Init sets its open state anew from the
        // sprite.
        item->Init();
        item->eventActivate.Add(this, &TabMenu::OnActivate);
    }
    if (chapterLockPanel) {
        chapterLockPanel->SetVisible(false, "");
        if (User::instance)
            User::instance->eventClearedChapter.Add(this, &TabMenu::RefreshLockPanel);
    }
    currentItem = tabItems[0];
    currentItem->Activate(true);
}

void TabMenu::Init(std::vector<Ref<TabItem>> otherItems) {
    for (const Ref<TabItem>& item : tabItems)
        if (item)
            item->eventActivate.Remove(this, &TabMenu::OnActivate);
    tabItems = std::move(otherItems);
    for (const Ref<TabItem>& item : tabItems)
        item->eventActivate.Add(this, &TabMenu::OnActivate);
}

void TabMenu::OnActivate(TabItem& item) {
    // A panel that both tabs share stays up.
    for (const Ref<TabItem>& other : tabItems)
        if (other && other.Get() != &item)
            other->Deactivate(item.linkedObject);
    // Raised before currentItem changes, so listeners can still read the previous tab there.
    eventActivate(item);
    currentItem = &item;
    if (isActivateItemSetAsLastSibling)
        item.object->SetAsLastSibling();
    RefreshLockPanel();
}

void TabMenu::RefreshLockPanel() {
    if (!chapterLockPanel)
        return;
    int needed = currentItem ? currentItem->needChapterNum : 0;
    bool locked = StageLock::IsLocked(needed);
    chapterLockPanel->SetVisible(locked, locked ? StageLock::Caption(needed) : "");
}
