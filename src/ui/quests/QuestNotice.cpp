/*
 * Collects the quest rows once at creation and recomputes the dot from all of them at each button
 * change, since one row going dark says nothing of the others.
 */
#include "ui/quests/QuestNotice.h"

#include <algorithm>

#include "ui/framework/ListEntries.h"

REGISTER_COMPONENT(QuestNotice)

void QuestNotice::OnCreated() {
    quests = ListEntries::Of<QuestItem>(*questParent);
    for (QuestItem* quest : quests)
        quest->eventChangeButtonInteractable.Add(this, [this](QuestItem&) { OnChangeButton(); });
    OnChangeButton();
}

void QuestNotice::OnChangeButton() {
    objectNotice->SetNotice(std::ranges::any_of(
        quests, [](const QuestItem* quest) { return quest->_buttonGet_Interactable; }));
}
