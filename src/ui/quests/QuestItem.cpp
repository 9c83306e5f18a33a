/*
 * Shows one quest row and turns clicks into a claim, a claim for an advertisement or a jump to the
 * quest's screen. SetQuest and the user's events lead to RefreshText, which copies the record's
 * level and count into the row and lets RefreshNotice work out at once what can be claimed. The
 * drawing itself waits for OnLateFrame, so many changes in a frame cost one _RefreshText. Clicks
 * go by the flags that RefreshNotice left, and Claim reads the record again before it pays. The
 * extra for an advertisement is paid later, in RewardAdResultCallback.
 */
#include "ui/quests/QuestItem.h"

#include <algorithm>
#include <map>

#include "engine/loop/Clock.h"
#include "net/GameSaveDataManager.h"
#include "player/User.h"
#include "services/Analytics.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/PopupSimpleConfirm.h"
#include "ui/framework/PopupWaitPanel.h"
#include "ui/navigation/GotoUtil.h"
#include "ui/quests/QuestDestination.h"
#include "ui/quests/QuestRules.h"
#include "ui/quests/QuestWidgets.h"
#include "ui/store/RewardAdManager.h"

REGISTER_COMPONENT(QuestItem)

namespace {
constexpr const char* doneText = "<color=#FFFEC3>완료됨</color>";

void Dim(Label* label, bool dimmed) {
    if (label)
        label->color.a = dimmed ? .3f : 1;
}

void ReportAdClaim(const std::string& uniqueId) {
    static const std::map<std::string, std::string> tokens{
        {"daily_playTime", "b5xw7r"},    {"daily_clearDefense", "h2kz3v"},
        {"daily_clearVr", "e9rb4m"},     {"daily_clearChapter", "y6tp1f"},
        {"daily_clearArcade", "q3mx8w"}, {"daily_clearLabyrinth", "d7hv2k"},
        {"daily_killMonster", "r1cf6z"}, {"daily_completeDaily", "g8sm3p"},
        {"daily_clearBoss", "v5dy7e"}};
    // A quest missing from the table is paid all the same, but not reported.
    if (auto token = tokens.find(uniqueId); token != tokens.end())
        Attribution::TrackEvent(token->second);
}
}  // namespace

void QuestItem::OnCreated() {
    buttonGet->eventClick.Add(this, &QuestItem::OnClickGet);
    if (buttonGoto)
        buttonGoto->eventClick.Add(this, &QuestItem::OnClickGoto);
    Listen();
}

void QuestItem::Listen() {
    // The order matters: without a User the flag stays unset, so that the next SetQuest tries
    // again; once it is set, no handler is added twice.
    if (!User::instance || std::exchange(addEvent, true))
        return;
    User::instance->EventChangeMyQuest.Add(this, &QuestItem::OnChangeMyQuest);
    User::instance->EventUpdateUserInfoInt.Add(this, [this](const std::string& key, int) {
        if (key == "mainQuestIdx" && (!csvData || csvData->type == QuestType::main))
            RefreshText();
    });
    // Only the server's list of events tells that a pass is complete, and it may come late.
    User::instance->eventServerEvents.Add(this, [this] {
        if (csvData && csvData->type == QuestType::battlePass)
            RefreshText();
    });
    LocalizeManager::eventChangeLanguage.Add(this, [this] { _reserveRefreshText = true; });
}

void QuestItem::OnChangeMyQuest(QuestType type, int typeIdx) {
    if (!csvData)
        return;
    // The pass's quests end with its last level.
    if ((type == csvData->type && typeIdx == csvData->typeIdx) ||
        (type == QuestType::missionPass && csvData->type == QuestType::battlePass))
        RefreshText();
}

void QuestItem::OnEnabled() {
    showed = false;
    showedThresholdTime = .2f;
    QuestWidgets::Shine(*rewardItem, _buttonGet_Interactable);
}

void QuestItem::OnLateFrame() {
    // The flag is cleared before the drawing, so a request made while drawing is kept for the next
    // frame.
    if (std::exchange(_reserveRefreshText, false))
        _RefreshText();
    if (showedThresholdTime > 0) {
        showedThresholdTime -= Clock::RealDelta();
        showed = showedThresholdTime <= 0;
    }
}

void QuestItem::SetQuest(const QuestCsvData* row) {
    csvData = row;
    rewardItem->SetReward(row && row->type != QuestType::title ? &row->reward : nullptr);
    RefreshText();
    Listen();
}

void QuestItem::RefreshText() {
    QuestInfo quest = csvData ? QuestWidgets::Record(csvData->uniqueIdStr) : QuestInfo();
    RefreshText(quest.level, quest.count);
    RefreshNotice();
}

// Stores the numbers and asks for a redraw, but leaves the claim flags alone; a caller with
// numbers of its own needs RefreshNotice as well for the buttons to follow.
void QuestItem::RefreshText(int level, int count) {
    currentLevel = level;
    currentCount = count;
    _reserveRefreshText = true;
}

void QuestItem::SetOffCount(int value) {
    offCountForDailyComplete = value;
    RefreshText();
}

int QuestItem::NextLevel() const {
    return csvData ? QuestRules::NextLevel(*csvData, currentLevel) : 0;
}

// The offset lowers the target of each level: a count of 10 with an offset of 3 is reached at 7.
int QuestItem::GetTargetCount(int nextLevel) const {
    return csvData ? csvData->GetCount(nextLevel) - offCountForDailyComplete : 0;
}

bool QuestItem::IsPassComplete() const {
    return csvData && csvData->type == QuestType::battlePass &&
           User::instance->IsCompleteBattlePass(csvData->needEvent);
}

bool QuestItem::HasItsDayCome() const {
    if (!csvData || csvData->needRewardDay < 1)
        return true;
    // Without a hundredDay record the day counts as 1: a quest for day 1 can be claimed then, one
    // for day 2 cannot.
    std::optional<QuestInfo> days = User::instance->GetQuestInfo("hundredDay");
    return (days ? days->count : 1) >= csvData->needRewardDay;
}

void QuestItem::RefreshNotice() {
    const bool wasNotice = _isNotice, couldGet = _buttonGet_Interactable;
    const bool isOver = IsPassComplete();
    const int next = NextLevel();
    // `reached` is false without a row, which guards the uses of csvData after it. With next at 1
    // and the target met, level 0 can wait for the reward, level 1 of a daily quest for the extra,
    // and level 2 for nothing.
    const bool reached = csvData && !isOver && currentCount >= GetTargetCount(next);
    _isNotice = reached && currentLevel < next && HasItsDayCome() &&
                (csvData->needEvent == ServerEventType::none ||
                 User::instance->IsServerEvent(csvData->needEvent));
    _isAdNotice = reached && csvData->type == QuestType::daily && currentLevel == next;
    _buttonGet_Interactable = _isNotice || _isAdNotice;
    // Listeners hear of the button on each change, in either direction, but of the notice only
    // when it appears. The flags are already set by then, while the buttons are redrawn after this
    // first event.
    if (_buttonGet_Interactable != couldGet)
        eventChangeButtonInteractable(*this);
    ShowButtons(_buttonGet_Interactable, isOver);
    noticeChild->SetNotice(_buttonGet_Interactable);
    if (_isNotice && !wasNotice)
        eventChangeNotice(true);
}

void QuestItem::ShowButtons(bool canGet, bool isOver) {
    // Without a go button this one must also take the clicks that lead to the quest's screen, so
    // it stays live unless the pass is complete.
    const bool takesClicks = canGet || (!buttonGoto && !isOver);
    buttonGet->interactable = takesClicks;
    Dim(buttonGetTextTitle, !takesClicks);
    Dim(buttonGetTextConfirm, !takesClicks);
    if (Image* face = buttonGet->GetComponent<Image>()) {
        face->raycastTarget = takesClicks;
        if (readyFace && idleFace)
            face->sprite = canGet ? readyFace : idleFace;
    }
    // Read once, before the line below first overwrites it; read later, it could be the 0 of an
    // idle button.
    if (!pressDepth)
        pressDepth = buttonGet->pressDepth;
    buttonGet->pressDepth = canGet ? *pressDepth : 0;
    if (buttonGoto) {
        // While a reward waits, the go button stays in view but dimmed and dead; it goes once
        // nothing is left to claim.
        buttonGoto->object->SetActive(csvData && HasDestination(*csvData) && !isOver &&
                                      (canGet || currentLevel < NextLevel()));
        buttonGoto->interactable = !canGet;
        Dim(buttonGotoText, canGet);
    }
    if (objectReady)
        objectReady->SetActive(canGet);
}

void QuestItem::_RefreshText() {
    const bool isOver = IsPassComplete();
    slicedProgressBar->object->Parent()->SetActive(csvData && !isOver);
    QuestWidgets::Shine(*rewardItem, _buttonGet_Interactable);
    if (textTitle)
        textTitle->text =
            csvData ? Format(LC("메인 퀘스트 {0}"), csvData->typeIdx + 1) : LC("메인 퀘스트 완료");
    ShowAllDone();
    if (!csvData || isOver) {
        ShowState(doneText, 1);
        textProgress->text = "-";
        textDesc->text = csvData ? QuestRules::Description(*csvData, csvData->count) : "";
        return;
    }
    const QuestInfo quest{currentLevel, currentCount};
    const int next = NextLevel(), target = GetTargetCount(next);
    // With a target of 0 and a count of 0 this is false, so the division below is not reached. At
    // 30 of 60 the bar stands at .5; at or past the target it is full.
    const bool underWay = currentLevel < next && currentCount < target;
    ShowState(QuestRules::StateText(*csvData, quest, target), underWay ? .5f : 1);
    ShowBar(underWay ? float(currentCount) / float(target) : 1);
    textProgress->color = Color::Rgb(underWay ? 0xA9B3DF : 0x8AF3BD);
    textProgress->text = QuestRules::ProgressText(*csvData, quest, target);
    textDesc->text = QuestRules::Description(*csvData, target);
}

// Where the main quest stands, a plate takes the place of an empty row after the last one.
void QuestItem::ShowAllDone() {
    SceneObject* plate = object->Find("AllDone");
    if (!plate)
        return;
    plate->SetActive(!csvData);
    // A part that sits on the row's own object is passed over, since switching that off would hide
    // the whole row and the plate with it.
    for (Component* part : std::initializer_list<Component*>{textTitle, textDesc, textProgress,
                                                             textGet, rewardItem, buttonGet})
        if (part && part->object != object)
            part->object->SetActive(csvData);
}

void QuestItem::ShowState(const char* text, float alpha) {
    if (!textGet)
        return;
    textGet->text = LC(text);
    textGet->color = (_buttonGet_Interactable ? readyInk : idleInk).WithAlpha(alpha);
}

void QuestItem::ShowBar(float share) {
    if (growingBar && fullBar)
        slicedProgressBar->sprite = share < 1 ? growingBar : fullBar;
    // A tween still running would go on writing its own fill over the new one.
    filling.Kill();
    if (showed)
        filling = slicedProgressBar->DOFillAmount(share, .3f).SetEase(Ease::InOutCubic);
    else
        slicedProgressBar->fillAmount = share;
}

void QuestItem::OnClickGet() {
    if (!HasItsDayCome())
        AlertUI::Show("시간이 더 지나야 합니다.");
    else if (_buttonGet_Interactable)
        Claim();
    else if (csvData && currentLevel < NextLevel())
        GoToMission(*csvData);
}

void QuestItem::Claim() {
    std::optional<QuestInfo> quest = User::instance->GetQuestInfo(csvData->uniqueIdStr);
    if (!quest)
        return;
    currentCount = quest->count;
    const int next = NextLevel();
    if (currentCount >= GetTargetCount(next)) {
        // A level below next is paid now. At next the reward has been taken, so only the
        // advertisement's extra is left, and that is paid in the callback.
        if (quest->level < next)
            User::instance->GetQuestReward(csvData->uniqueIdStr);
        else if (quest->level == next && !AskForAd())
            return;
    }
    QuestWidgets::Shine(*rewardItem, false);
    GameSaveDataManager::instance->SaveToServerNow();
    eventGetReward();
}

// Nobody has to watch one whose purchase of a game without them only waits to be collected.
bool QuestItem::AskForAd() {
    if (User::instance->HasAdRemovalInMail()) {
        PopupSimpleConfirm::instance->SetTitleAndDesc(
            LC("알림"), LC("우편함에 수령하지 않은 상품이 있습니다."), true,
            [] { GotoUtil::Instance->Goto_MailFrame(); });
        return false;
    }
    levelBeforeAd = User::instance->GetQuestLevel(csvData->uniqueIdStr);
    PopupWaitPanel::instance->SetOn();
    RewardAdManager::instance->ShowRewardAd([row = Ref<QuestItem>(this)](bool result) {
        if (row)
            row->RewardAdResultCallback(result);
    });
    return true;
}

void QuestItem::RewardAdResultCallback(bool result) {
    // A result that comes when the wait panel is already gone is ignored, so a second one pays
    // nothing.
    if (!PopupWaitPanel::instance->object->ActiveSelf())
        return;
    PopupWaitPanel::instance->SetOff();
    if (!result)
        return AlertUI::Show("광고 보기에 실패하였습니다.");
    // Over midnight the quest has begun anew. What was earned is paid, and it stays as it is.
    int level = User::instance->GetQuestLevel(csvData->uniqueIdStr);
    // A level of 1 before the advertisement and of 0 after midnight makes the second argument
    // false.
    User::instance->GetQuestReward(csvData->uniqueIdStr, levelBeforeAd.value_or(level) == level);
    QuestWidgets::Shine(*rewardItem, false);
    ReportAdClaim(csvData->uniqueIdStr);
}
