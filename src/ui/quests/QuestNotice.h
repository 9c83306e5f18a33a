#pragma once

#include "ui/quests/QuestItem.h"

// The red dot of the quests' door: lit while any quest below `questParent` can be claimed.
class QuestNotice : public Component {
    COMPONENT(QuestNotice, Component, questParent, objectNotice)
    REQUIRED(questParent, objectNotice)

    Ref<SceneObject> questParent;
    Ref<NoticeChild> objectNotice;

    void OnCreated() override;

private:
    void OnChangeButton();

    std::vector<Ref<QuestItem>> quests;  // also hidden ones: a cleared stage may open them
};
