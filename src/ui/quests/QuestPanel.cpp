/*
 * Fills the fixed rows of a quest list from the quest table and keeps them in step with the
 * player's events. Creation collects rows and table entries, subscribes by list type and then does
 * a first fill. The main line puts one quest on the first row by its index; the other lists are
 * filtered by season and chapter in SetQuestItems. Rows report reward changes back, which switch
 * the dot on the button that claims all.
 */
#include "ui/quests/QuestPanel.h"

#include <algorithm>

#include "core/collections/DictionaryExtensions.h"
#include "player/User.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/ListEntries.h"
#include "ui/framework/ListOpening.h"
#include "ui/quests/CalledQuestItem.h"
#include "ui/quests/QuestRules.h"
#include "ui/quests/QuestWidgets.h"

REGISTER_COMPONENT(QuestPanel)

void QuestPanel::OnCreated() {
    if (!User::instance)
        return;
    questItems = ListEntries::Of<QuestItem>(*questParent);
    if (noticeObjectChild)
        QuestWidgets::WatchDots(*noticeObjectChild, *questParent);
    for (QuestItem* item : questItems) {
        // A daily quest keeps its dot from its reward to its extra and back.
        item->noticeChild->eventChangeNotice.Add(this, &QuestPanel::EventChangeNotice);
        item->eventChangeNotice.Add(this, &QuestPanel::EventChangeNotice);
        item->eventGetReward.Add(this, [this] { EventChangeNotice(); });
    }
    // The entries keep their table order, which matters for the main line: its quest index counts
    // into this list.
    for (const QuestCsvData* row :
         DictionaryExtensions::FindOrEmpty(QuestCsvData::typeListDict, type))
        if (subType == QuestSubType::none || row->subType == subType)
            csvDataList.push_back(row);
    if (buttonGetAll)
        buttonGetAll->eventClick.Add(this, &QuestPanel::OnClickGetAll);
    ListenToPlayer();
    // The main line waits for a started game before it reads its index; until then the first fill
    // is left to eventStartGame.
    if (type != QuestType::main)
        OnServerEvents();
    else if (User::instance->started)
        OnChangeMyQuest(type, -1);
}

// Titles are won from the first chapter to the last; all other lists begin anew again and again.
void QuestPanel::OnEnabled() {
    if (type != QuestType::title)
        return;
    // Opens at the first title with a reward waiting, else at the first whose level is still 0,
    // else at no particular row.
    ListOpening::At(*object, [this]() -> SceneObject* {
        auto next = std::ranges::find_if(questItems, &QuestItem::_isNotice);
        if (next == questItems.end())
            next = std::ranges::find(questItems, 0, &QuestItem::currentLevel);
        return next == questItems.end() ? nullptr : (*next)->object;
    });
}

void QuestPanel::ListenToPlayer() {
    User& user = *User::instance;
    if (type == QuestType::main) {
        user.EventChangeMyQuest.Add(this, &QuestPanel::OnChangeMyQuest);
        user.eventStartGame.Add(this, [this] { OnChangeMyQuest(type, -1); });
        user.EventUpdateUserInfoInt.Add(this, [this](const std::string& key, int) {
            if (key == "mainQuestIdx")
                OnChangeMyQuest(type, 0);
        });
    }
    if (type != QuestType::main)
        user.eventClearedChapter.Add(this, &QuestPanel::SetQuestItems);
    if (type == QuestType::title)
        user.eventChangeCalledTitleKey.Add(this, &QuestPanel::OnChangeCalledTitleKey);
    if (eventType == ServerEventType::hundred)
        user.eventAttendance.Add(this, &QuestPanel::OnAttendance);
    if (type == QuestType::missionEvent || eventType == ServerEventType::hundred)
        user.eventChangeServerEvent.Add(this, &QuestPanel::OnServerEvents);
}

// The second argument is ignored and the index read from the player. The type is compared first,
// so news of another type leaves `mainQuestIdx` alone; then std::exchange stores the new index and
// yields the old one. Going from -1 to 0 fills the row, and a second event with 0 does nothing.
void QuestPanel::OnChangeMyQuest(QuestType changed, int) {
    int current = User::instance->GetMainQuestCurrentIdx();
    if (changed != type || std::exchange(mainQuestIdx, current) == current)
        return;
    questItems.front()->SetQuest(size_t(current) < csvDataList.size() ? csvDataList[size_t(current)]
                                                                      : nullptr);
}

void QuestPanel::OnServerEvents() {
    const User& user = *User::instance;
    // One list serves the missions of odd and of even seasons.
    bool runs =
        user.IsServerEvent(eventType) ||
        (type == QuestType::missionEvent && user.IsServerEvent(ServerEventType::missionEvent2));
    if (textDate && runs)
        textDate->text = QuestRules::DateRange(user.userInfo->serverEvent);
    SetQuestItems();
}

void QuestPanel::SetQuestItems() {
    const UserInfo& info = *User::instance->userInfo;
    // Filters a copy, so that `csvDataList` stays whole for the next season.
    std::vector<const QuestCsvData*> listed = csvDataList;
    std::erase_if(listed, [&](const QuestCsvData* row) {
        return !QuestRules::IsListed(*row, type, eventType, info.serverEvent.season);
    });
    // No rows are added here, so a table that outgrows the template stops with an error instead of
    // dropping quests silently.
    if (listed.size() > questItems.size())
        throw std::out_of_range(questParent->Path() + " has fewer rows than it has quests");
    int locked = 0;
    for (size_t i = 0; i < questItems.size(); ++i) {
        const QuestCsvData* row = i < listed.size() ? listed[i] : nullptr;
        // A quest whose chapter is still to be cleared hides its row but keeps its place, so the
        // others don't move up: with needChapterNum 10 and 9 chapters cleared it is hidden and
        // counted in `locked`.
        if (row && info.clearedChapterNum < row->needChapterNum) {
            row = nullptr;
            ++locked;
        }
        questItems[i]->object->SetActive(row != nullptr);
        questItems[i]->SetQuest(row);
    }
    // The last daily quest asks for all the others that are open.
    if (type == QuestType::daily && !listed.empty())
        questItems[listed.size() - 1]->SetOffCount(locked);
    EventChangeNotice();
}

void QuestPanel::OnAttendance() {
    for (QuestItem* item : questItems)
        item->RefreshNotice();
}

void QuestPanel::OnChangeCalledTitleKey(const std::string&) {
    for (QuestItem* item : questItems)
        item->GetComponent<CalledQuestItem>()->RefreshEquip();
}

bool QuestPanel::AnyReward() const {
    return std::ranges::any_of(questItems, [](const QuestItem* item) { return item->_isNotice; });
}

// The argument goes unused: one row's dot going out does not mean that the others have none.
void QuestPanel::EventChangeNotice(bool) {
    if (noticeGetAll)
        noticeGetAll->SetActive(AnyReward());
}

void QuestPanel::OnClickGetAll() {
    if (!AnyReward())
        return AlertUI::Show("받을 수 있는 보상이 없습니다.");
    User& user = *User::instance;
    user.GetQuestRewardStart();
    // The claims belong between Start and End. `_isNotice` is read at each row's turn, so what an
    // earlier claim changes counts for the rows after it.
    for (QuestItem* item : questItems)
        if (item->_isNotice) {
            user.GetQuestRewardIng(*item->csvData, item->offCountForDailyComplete);
            QuestWidgets::Shine(*item->rewardItem, false);
        }
    user.GetQuestRewardEnd();
    EventChangeNotice();
}
