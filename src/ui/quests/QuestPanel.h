#pragma once

#include "ui/framework/widgets/NoticeObject.h"
#include "ui/quests/QuestItem.h"

// The quests of one type, on the rows that its template has. Of the main line it shows only the
// one whose turn it is.
class QuestPanel : public Component {
    COMPONENT(QuestPanel, Component, type, subType, questParent, noticeObjectChild, buttonGetAll,
              noticeGetAll, textDate, eventType)
    REQUIRED(questParent)

    QuestType type = QuestType::main;
    QuestSubType subType = QuestSubType::none;  // none: all of the type
    Ref<SceneObject> questParent;
    Ref<NoticeObject> noticeObjectChild;
    Ref<Button> buttonGetAll;
    Ref<SceneObject> noticeGetAll;
    Ref<Label> textDate;
    ServerEventType eventType = ServerEventType::none;

    std::vector<Ref<QuestItem>> questItems;
    std::vector<const QuestCsvData*> csvDataList;

    void SetQuestItems();
    void OnClickGetAll();

    void OnCreated() override;
    void OnEnabled() override;

private:
    void ListenToPlayer();
    void OnChangeMyQuest(QuestType changed, int typeIdx);
    void OnServerEvents();
    void OnAttendance();
    void OnChangeCalledTitleKey(const std::string& key);
    void EventChangeNotice(bool = false);
    bool AnyReward() const;  // extras for advertisements don't count

    int mainQuestIdx = -1;  // as last shown
};
