/*
 * Leads the player through the lessons of the table: takes the lesson of the saved guideQuestIdx,
 * finds its first step that is neither confirmed nor done, and hands that step to ShowGuideItem.
 * Game events reach RefreshGuideQuest as an OpenEvent, and it starts a lesson once the conditions
 * of its first row hold. Taps and keys confirm steps and end in RefreshGuide, which schedules
 * Walk. Walk decides afresh from confirmedSpeechItemIdx and the open screens whether to show a
 * step, wait for it or finish the lesson. RefreshGuideQuest turns down events until BuildGuides
 * has run.
 */
#include "ui/guide/GuideManager.h"

#include <algorithm>
#include <functional>

#include "battle/stage/StageSystem.h"
#include "battle/units/InputSystem.h"
#include "core/async/VnBehaviourExtension.h"
#include "core/log/Trace.h"
#include "data/GameConst.h"
#include "data/tables/ChapterCsvData.h"
#include "engine/input/Input.h"
#include "engine/res/Preferences.h"
#include "engine/ui/InputField.h"
#include "net/GameSaveDataManager.h"
#include "player/EquipmentInfo.h"
#include "player/GuidePort.h"
#include "player/User.h"
#include "presentation/ViewSettings.h"
#include "services/Analytics.h"
#include "ui/framework/BackButtonManager.h"
#include "ui/framework/PopupConfirm.h"
#include "ui/framework/TabItem.h"
#include "ui/framework/widgets/PointerEventDetector.h"
#include "ui/framework/widgets/SafeAreaPanel.h"
#include "ui/guide/GuideCharacterSpeechFrame.h"
#include "ui/items/Item.h"

REGISTER_COMPONENT(GuideManager)

namespace {
using OpenEvent = GuideCsvData::OpenEvent;
using OpenCondition = GuideCsvData::OpenCondition;

// holdsFight asks for this very reason, so the guide's pause has to be set and lifted under it.
constexpr const char* pauseReason = "guide";
constexpr std::string_view stickLesson = "0", skillLesson = "1", nameLesson = "9",
                           researchLesson = "13";
constexpr int dungeonLesson = 7;
constexpr const char* dungeonTriedFrom = "_firstDungeonTriedFrom_";  // the stage before it

UserInfo& Player() { return *User::instance->userInfo; }

bool HasBegunResearch() {
    const std::string first = "arcade";
    return Player().GetUpgrade(first) > 0 || User::instance->IsResearchDungeonRunning(first);
}

// A lesson that waits for a clear also answers to a start, where Opens then compares the cleared
// number; a lesson that waits for a start does not answer to a clear.
bool Answers(OpenEvent wanted, OpenEvent offered) {
    if (wanted == OpenEvent::startChapterOrNext)
        return offered == OpenEvent::startChapter || offered == OpenEvent::next;
    return offered == wanted ||
           (wanted == OpenEvent::clearChapter && offered == OpenEvent::startChapter);
}

// Never past a stage that has not been cleared.
void MoveToNextStage() {
    StageSystem& stage = *StageSystem::instance;
    const ChapterCsvData& current = *stage.currentChapterData;
    // On stage 12 with 11 cleared the same stage starts again; with 12 cleared the next one does,
    // if there is a next.
    bool goesOn = current.nextData && current.chapterNum <= Player().clearedChapterNum;
    StageSystem::reservedId = (goesOn ? *current.nextData : current).uniqueId;
    stage.RestartStage();
}

void FillPort() {
    static const Ref<GuideManager>& guide = GuideManager::instance;
    GuidePort::addGuideQuestIdx = [](OpenEvent next) {
        if (guide)
            guide->AddGuideQuestIdx(false, next);
    };
    GuidePort::refreshGuideQuest = [](OpenEvent event) {
        if (guide)
            guide->RefreshGuideQuest(event);
    };
    // Without a guide the lessons count as all passed, and the numbers below as 0.
    GuidePort::isCompleteAll = [] { return !guide || guide->IsCompleteAll(); };
    GuidePort::confirmedSpeechItemIdx = [] { return guide ? guide->confirmedSpeechItemIdx : 0; };
    GuidePort::guideQuestIdx = [] { return guide ? guide->guideQuestIdx : 0; };
    GuidePort::holdsFight = [] { return Clock::IsPaused(pauseReason); };
}
}  // namespace

void GuideManager::OnCreated() {
    instance = this;
    FillPort();
    SafeAreaPanel::eventChangedSafeArea.Add(this, &GuideManager::OnResizeScreen);
}

// The pause is held by Clock and would outlast this object.
void GuideManager::OnDestroyed() { SetBattlePaused(false); }

void GuideManager::OnFrame() {
    // A frame that took long, as the first ones do, was not looked at for longer.
    constexpr float longestLook = 0.1f;
    // A frame of two seconds adds 0.1, so the glance that HasBeenSeen asks for takes at least
    // eight frames.
    seenFor += std::min(Clock::RealDelta(), longestLook);
    // Tried each frame until the table has rows. Until then _started is false and
    // RefreshGuideQuest does nothing.
    if (!_started && !GameConst::cheatUseTestChar && !GuideCsvData::dictList.empty())
        BuildGuides();
    // While a step is awaited its appearance matters, otherwise the disappearance of the step
    // shown; either way Walk chooses anew.
    if (awaited ? CanBeSeen(*awaited)
                : IsIng() && currentGuideItem && !CanBeSeen(*currentGuideItem))
        RefreshGuide();
    if (IsIng())
        AnswerByKeys();
}

// Who plays with the keys needs no pointer for a pull at the stick, for the next word or for the
// one thing that the arrow points at.
void GuideManager::AnswerByKeys() {
    // Neither a message that is being written nor a key pressed in the dark is an answer.
    if (Input::textActive || ViewSettings::IsPowerSaving())
        return;
    if (IsPadGuide() && std::ranges::any_of(InputSystem::moveKeyDowns, std::identity()))
        OnPadPressed();
    else if (!Input::KeyPressed(Key::Space) && !Input::KeyPressed(Key::Return))
        return;
    else if (currentGuideItem && currentGuideItem->IsSpeech())
        GoOn();
    else if (!IsPadGuide())
        PressPointed();
}

void GuideManager::PressPointed() {
    if (!HasBeenSeen() || !currentGuideItem)
        return;
    // Asked first, because Reveal lights imageHighlight for such a step as well.
    if (currentGuideItem->inputField)
        OnClickButtonInputFieldHighlight();  // where the keys write from now on
    else if (imageHighlight->object->ActiveInHierarchy())
        OnClickButtonHighlight();
    else if (imageHighlightCircle->object->ActiveInHierarchy())
        OnClickButtonHighlightCircle();
}

// A speech only wants to be read.
void GuideManager::GoOn() {
    // Serves the keys and a tap on the dark alike. Show switches the highlight off and Reveal
    // switches it on, so a speech still on its way cannot be passed.
    if (currentGuideItem && currentGuideItem->IsSpeech() && imageHighlight->object->ActiveSelf() &&
        HasBeenSeen())
        OnClickButtonHighlight();
}

// What was meant for the fight that the guide interrupts is no answer.
bool GuideManager::HasBeenSeen() const {
    constexpr float glance = 0.8f;
    return seenFor > glance;
}

void GuideManager::BuildGuides() {
    _started = true;
    for (const Ref<RectTransform>& rect : targetRects)
        if (!targetRectDict.emplace(rect->object->name, rect).second)
            vn::traceError("The guide knows two targets named " + rect->object->name);
    for (const auto& [key, rows] : GuideCsvData::dictList) {
        GuideComponent& guide = guideDict[key];
        guide.uniqueId = key;
        guide.guideQuestIdx = rows.front()->guideIdx;
        // The number given is the step's place in the list, and confirmedSpeechItemIdx is compared
        // with it.
        for (const GuideCsvData* row : rows)
            guide.guideItems.push_back(MakeGuideItem(*row, int(guide.guideItems.size())));
        // IsFinished looks for the notice dot on that button.
        if (!guide.guideItems.back().buttonTarget)
            vn::traceError("Guide " + key + ": the last step has no button");
    }
    auto listen = [this](RectTransform* highlight, void (GuideManager::*handler)()) {
        highlight->object->GetComponent<Button>()->eventClick.Add(this, handler);
    };
    listen(imageHighlight, &GuideManager::OnClickButtonHighlight);
    listen(imageHighlightCircle, &GuideManager::OnClickButtonHighlightCircle);
    listen(imageInputFieldHighLight, &GuideManager::OnClickButtonInputFieldHighlight);
    darkPanel->GetComponent<Button>()->eventClick.Add(this, &GuideManager::GoOn);
    BackButtonManager::instance->eventChangeStack.Add(this, &GuideManager::OnChangeStack);
    StageSystem::instance->eventTeleportStart_FadeStart.Add(this, &GuideManager::OnStartTeleport);
    StageSystem::instance->eventTeleportEnd_FadeEnd.Add(this, &GuideManager::OnEndTeleport);
    StageSystem::instance->eventChangeStageLevel.Add(this, &GuideManager::OnChangeStageLevel);
}

RectTransform* GuideManager::FindTarget(const std::string& name) const {
    // An empty cell is normal and gives null silently; an unknown name gives null too but is
    // logged.
    if (name.empty())
        return nullptr;
    auto found = targetRectDict.find(name);
    if (found != targetRectDict.end())
        return found->second;
    vn::traceError("The table Guide names \"" + name + "\", which is none of the guide's targets");
    return nullptr;
}

GuideItem GuideManager::MakeGuideItem(const GuideCsvData& row, int idx) const {
    GuideItem step;
    step.idx = idx;
    step.csvData = row;
    step.textType = GuideItem::TextTypeOf(row.type);
    step.maskTarget = FindTarget(row.maskTarget);
    step.buttonTarget = FindTarget(row.buttonTarget);
    step.inputField = FindTarget(row.inputField);
    step.maskPading = step.buttonPading = row.maskPaddingRect;
    if (const RectTransform* opened = FindTarget(row.checkOpenedObject))
        step.checkOpenedObject = opened->object;
    FindTarget(row.openObject);  // only to tell a slip now
    // A speech that lacks a target is ended with the bubble's own button. If the row names no
    // maskTarget, mask and button become the same, and CanBeSeen, Reveal and OnResizeScreen take
    // that equality to mean that nothing else on the screen is lit.
    if (step.IsSpeech() && (!step.maskTarget || !step.buttonTarget)) {
        bool isLong = step.textType == GuideItem::TextType::CharacterSpeechLong;
        step.buttonTarget =
            (isLong ? characterSpeechLong : characterSpeechShort)->buttonNext->object->rect;
        step.buttonPading = {2, 2, 18, 10};
        // A speech may be about something on the screen, which then is lit.
        if (!step.maskTarget) {
            step.maskTarget = step.buttonTarget;
            step.maskPading = step.buttonPading;
        }
    }
    return step;
}

bool GuideManager::IsCompleteAll() const {
    return GuideCsvData::IsPastLast(Player().guideQuestIdx);
}

bool GuideManager::CanPay(int64_t balance, int conditionValue) const {
    constexpr int anyUpgrade = 9999;
    // This value is no amount: each equipped piece is compared with the balance by itself. With
    // 100 in hand, prices of 80 and 90 pass, although their sum does not; with nothing equipped
    // the answer is yes.
    if (conditionValue != anyUpgrade)
        return balance >= conditionValue;
    return std::ranges::all_of(
        GuideItem::EquippedItems(*targetRectDict.at("ImageIconEquipped")->object),
        [&](const Item* item) { return balance >= item->equipmentInfo->GetUpgradePrice(); });
}

bool GuideManager::Opens(const GuideCsvData& first, OpenEvent openEvent) const {
    const UserInfo& player = Player();
    if (!Answers(first.openEvent, openEvent))
        return false;
    int reached = first.openEvent == OpenEvent::startChapter
                      ? StageSystem::instance->currentChapterData->chapterNum
                      : player.clearedChapterNum;
    // Zero sets no bar; with 5, a player who has reached 4 is refused.
    if (first.eventValue != 0 && reached < first.eventValue)
        return false;
    // Whoever comes back from the first dungeon without a win grows before he is sent there again.
    if (first.guideIdx == dungeonLesson && reached <= Preferences::GetInt(dungeonTriedFrom))
        return false;
    switch (first.openCondition) {
        case OpenCondition::none:
            break;
        case OpenCondition::clearArcade:
            return player.arcadeNum >= first.conditionValue;
        case OpenCondition::gold:
            return CanPay(player.gold, first.conditionValue);
        case OpenCondition::ingot:
            return CanPay(player.ingot, first.conditionValue);
        case OpenCondition::priceSummonEquipment11:
            return player.dia >= GameConst::SummonEquipmentPrices[1] ||
                   player.summonBox11Equipment > 0;
    }
    return true;
}

// Compares the saved number with the one already taken up. If they agree the running lesson is
// refreshed; if not, the new one, when the table has it, must pass Opens before it replaces the
// old. Finish and OnEndTeleport act on a result of false.
bool GuideManager::RefreshGuideQuest(OpenEvent openEvent) {
    if (!_started || IsCompleteAll())
        return false;
    int number = Player().guideQuestIdx;
    if (number == guideQuestIdx) {
        if (number != -1)
            RefreshGuide();
        return number != -1;
    }
    auto found = guideDict.find(std::to_string(number));
    if (found != guideDict.end() && !Opens(found->second.guideItems.front().csvData, openEvent))
        return false;
    guideQuestIdx = number;
    SetConfirmedSpeechItemIdx(-1);
    RefreshGuide();
    if (found == guideDict.end())
        return false;
    currentGuide = &found->second;
    return true;
}

void GuideManager::AddGuideQuestIdx(bool needRefresh, OpenEvent openEvent) {
    User::instance->InvokeEventUpdateUserInfoInt("guideQuestIdx", ++Player().guideQuestIdx, true);
    // Without a refresh only the saved number moves: guideQuestIdx and currentGuide keep the
    // running lesson, so its remaining steps can still be shown.
    if (needRefresh)
        RefreshGuideQuest(openEvent);
    GameSaveDataManager::instance->SetRemainSaveTime(0.01f);
}

void GuideManager::SetConfirmedSpeechItemIdx(int idx) {
    confirmedSpeechItemIdx = idx;
    eventChangeConfirmedSpeechItemIdx(idx);
}

void GuideManager::RefreshGuide() {
    // One Walk per frame is enough, as several listeners may ask for it after a single click.
    if ((IsCompleteAll() && !currentGuide) || refreshFrameCount == int64_t(Clock::Frame()))
        return;
    refreshFrameCount = int64_t(Clock::Frame());
    float delay = 0;
    if (reservedPostDelay > 0) {
        HideOverlay();
        delay = std::exchange(reservedPostDelay, 0) + 0.03f;
    }
    // Ignores the time scale, since the guide itself may be holding the battle.
    VnDelayCallIgnoreTimescale(this, delay, [this] { Walk(); });
}

bool GuideManager::IsForeignFrameOpen() const {
    const BackButtonManager& screens = *BackButtonManager::instance;
    // Only the question whether to quit lies over that lesson's own popup.
    if (currentGuide->uniqueId == nameLesson)
        return screens.popupTerminate && screens.popupTerminate->object->ActiveSelf();
    // A screen belongs to the lesson if a single step names it as the object that shows it done.
    for (const auto& [frame, element] : screens.backButtonDict)
        if (std::ranges::none_of(currentGuide->guideItems, [&](const GuideItem& step) {
                return step.GetCheckOpenedObject() == element.frame.Get();
            }))
            return true;
    return false;
}

bool GuideManager::IsFinished() const {
    const std::vector<GuideItem>& steps = currentGuide->guideItems;
    const RectTransform* last = steps.back().buttonTarget;
    const SceneObject* dot = last ? last->object->Find("IconNotice") : nullptr;
    // Three steps are over when 2 is confirmed. A notice dot that has gone out ends the lesson
    // too, as there is nothing left to do behind that button; without a dot the confirmation alone
    // decides.
    return confirmedSpeechItemIdx + 1 >= int(steps.size()) || (dot && !dot->ActiveSelf());
}

// The battle's own keys are gone while a full screen is open, and pages while another is shown.
bool GuideManager::CanBeSeen(const GuideItem& step) const {
    // Show itself activates openObject, so such a step needs no waiting for.
    if (!step.csvData.openObject.empty() || !step.buttonTarget)
        return true;
    // The same goes for the bubble's own button, which is hidden until RefreshText shows it.
    if (step.IsSpeech() && step.maskTarget == step.buttonTarget)
        return true;
    const SceneObject* entry = step.GetTargetButtonById();
    return (entry ? entry : step.maskTarget->object)->ActiveInHierarchy();
}

// The player may have left the screen on another page.
void GuideManager::TurnTo(const GuideItem& step) const {
    if (!step.maskTarget)
        return;
    // The target may lie on a page of an open screen that is not turned up; clicking the page's
    // tab brings it. Locked tabs are left alone.
    for (const auto& [frame, element] : BackButtonManager::instance->backButtonDict)
        for (TabItem* tab : element.frame->GetComponentsInChildren<TabItem>())
            if (tab->linkedObject && tab->button && !tab->IsActivated() && !tab->IsLocked() &&
                step.maskTarget->object->IsChildOf(*tab->linkedObject))
                tab->button->Click();
    eventNeeds(*step.maskTarget->object);
}

// The game goes on until then.
void GuideManager::WaitFor(const GuideItem* step) {
    // The step is remembered for OnFrame, which refreshes once it can be seen; null waits for
    // nothing.
    awaited = step;
    HideOverlay();
    SetBattlePaused(false);
}

void GuideManager::Forget() {
    StopListening();
    // guideQuestIdx is kept, so the same lesson is not begun again unless the caller resets it, as
    // OnEndTeleport does.
    currentGuide = nullptr;
    currentGuideItem = nullptr;
    textBox->object->SetActive(false);
    WaitFor(nullptr);
}

void GuideManager::Walk() {
    awaited = nullptr;
    if (travelling)
        return WaitFor(nullptr);
    if (currentGuide && IsForeignFrameOpen()) {
        HideOverlay();
        // The first clear counts as a lesson passed, so it must not overtake these two.
        SetBattlePaused(currentGuide->uniqueId == stickLesson ||
                        currentGuide->uniqueId == skillLesson);
        return;
    }
    // Who has begun to research needs neither the way there nor the word to start.
    constexpr int startStep = 1;
    // With 1 taken as confirmed, the walk below begins at step 2.
    if (currentGuide && currentGuide->uniqueId == researchLesson &&
        confirmedSpeechItemIdx < startStep && HasBegunResearch())
        SetConfirmedSpeechItemIdx(startStep);
    if (currentGuide && IsFinished())
        Finish();
    else if (currentGuide)
        for (GuideItem& step : currentGuide->guideItems)
            if (step.idx > confirmedSpeechItemIdx && !step.IsDone()) {
                // Pages are turned before CanBeSeen asks, or a target on a hidden page would be
                // waited for. The first step open ends the walk, so a later one cannot overtake
                // it.
                TurnTo(step);
                return CanBeSeen(step) ? ShowGuideItem(step, step.idx) : WaitFor(&step);
            }
    // Reached without a lesson, after Finish, or when all remaining steps are done already.
    if (!currentGuideItem)
        darkPanel->SetActive(false);
    mask->enabled = false;
    mask2->enabled = false;
}

void GuideManager::Finish() {
    // Read before Forget lets go of the lesson.
    OpenEvent openedBy = currentGuide->guideItems.front().csvData.openEvent;
    Forget();
    if (openedBy == OpenEvent::clearChapter)
        MoveToNextStage();
    else if (!RefreshGuideQuest(OpenEvent::next))
        RefreshGuideQuest(OpenEvent::clearChapter);  // the stage was cleared during this lesson
}

void GuideManager::SetBattlePaused(bool paused) {
    if (paused)
        Clock::Pause(pauseReason);
    else
        Clock::Resume(pauseReason);
}

void GuideManager::OnClickButtonHighlight() {
    if (!currentGuideItem || !currentGuide)
        return;
    // Step, last place and delay are taken before Click: its listeners may change currentGuideItem
    // and currentGuide, and OnClickButton, called by the same click, may already use the delay.
    const GuideItem& step = *currentGuideItem;
    bool isLast = &step == &currentGuide->guideItems.back();
    reservedPostDelay = step.csvData.postDelay;
    if (auto* button = step.buttonTarget->object->GetComponent<Button>()) {
        if (!button->interactable)
            return;
        button->Click();
    }
    imageHighlight->object->SetActive(false);
    imageInputFieldHighLight->object->SetActive(false);
    pointer->SetActive(false);
    if (step.csvData.confirm > 0)
        AddGuideQuestIdx(false, OpenEvent::next);
    // Other steps stay unconfirmed here, and IsDone decides about them in the next Walk.
    if (step.csvData.confirm > 0 || isLast)
        SetConfirmedSpeechItemIdx(step.idx);
    RefreshGuide();
    // Comes last and catches its own errors, so that a failed report cannot stop the lesson.
    try {
        if (!step.csvData.adjustToken.empty())
            Attribution::TrackEvent(step.csvData.adjustToken);
    } catch (const std::exception& error) {
        vn::traceError(error.what());
    }
}

void GuideManager::OnClickButtonHighlightCircle() {
    if (!currentGuideItem)
        return;
    const GuideItem& step = *currentGuideItem;
    auto* detector = step.buttonTarget->object->GetComponent<PointerEventDetector>();
    auto* button = step.buttonTarget->object->GetComponent<Button>();
    if (!detector && !button)
        return;
    // A second tap before the next step would count the lesson twice.
    imageHighlightCircle->object->SetActive(false);
    if (detector) {
        PointerEvent click;
        detector->OnPointerClick(click);
    }
    if (button)
        button->Click();
    if (step.csvData.confirm > 0) {
        AddGuideQuestIdx(false, OpenEvent::next);
        SetConfirmedSpeechItemIdx(step.idx);
    }
    RefreshGuide();
}

void GuideManager::OnClickButtonInputFieldHighlight() {
    auto* input = currentGuideItem->inputField->object->GetComponent<InputField>();
    if (input && input->interactable)
        input->Activate();
}

void GuideManager::ListenTo(const GuideItem& guideItem) {
    // The same step may be listened to twice, by ShowGuideItem and again by Reveal or ShowCircle;
    // without this a click would be handled twice.
    StopListening();
    if (!guideItem.buttonTarget)
        return;
    if ((currentTabItem = guideItem.buttonTarget->object->GetComponent<TabItem>()))
        currentTabItem->eventActivate.Add(this, &GuideManager::OnActivateTabItem);
    if ((currentButton = guideItem.buttonTarget->object->GetComponent<Button>()))
        currentButton->eventClick.Add(this, &GuideManager::OnClickButton);
}

void GuideManager::StopListening() {
    if (TabItem* tab = std::exchange(currentTabItem, nullptr))
        tab->eventActivate.RemoveAll(this);
    if (Button* button = std::exchange(currentButton, nullptr))
        button->eventClick.RemoveAll(this);
}

void GuideManager::OnClickButton() {
    if (IsPadGuide())
        return;
    std::exchange(currentButton, nullptr)->eventClick.RemoveAll(this);
    if (!currentGuideItem)
        return;
    // For a speech or a round highlight the click itself is the answer. A text box step is left to
    // IsDone or to OnClickButtonHighlight.
    if (currentGuideItem->textType != GuideItem::TextType::CenterTop) {
        SetConfirmedSpeechItemIdx(currentGuideItem->idx);
        // Lifts the limit of one Walk per frame, which could otherwise swallow the refresh after
        // this confirmation.
        refreshFrameCount = -1;
    }
    RefreshGuide();
}

void GuideManager::OnActivateTabItem(TabItem& tab) {
    tab.eventActivate.RemoveAll(this);
    currentTabItem = nullptr;
    if (currentGuideItem)
        RefreshGuide();
}

void GuideManager::OnStartTeleport() {
    travelling = true;
    WaitFor(nullptr);
}

void GuideManager::OnEndTeleport() {
    travelling = false;
    // Nothing that a lesson points at is there; it is offered again back in the fields.
    const ChapterCsvData& place = *StageSystem::instance->currentChapterData;
    if (!place.IsChapterField()) {
        // Noted for Opens: tried from stage 12, the lesson does not come back before the number
        // reached is 13.
        if (place.IsChapterArcade() && Player().guideQuestIdx == dungeonLesson)
            Preferences::SetInt(dungeonTriedFrom, Player().currentChapterNum);
        // With -1 the saved number counts as new in the fields, and the lesson begins again at its
        // first step.
        guideQuestIdx = -1;
        return Forget();
    }
    // The game may have ended between the server's taking the name and the next save.
    if (std::to_string(Player().guideQuestIdx) == nameLesson && Player().nickChangeCount > 0)
        AddGuideQuestIdx(false, OpenEvent::next);
    // Behind the lesson about skills only the first clear leads on, and that comes once.
    constexpr int waitsForFirstClear = 2;
    if (Player().guideQuestIdx == waitsForFirstClear &&
        Player().clearedChapterNum >= ChapterCsvData::firstFieldNum)
        AddGuideQuestIdx(false, OpenEvent::next);
    if (!RefreshGuideQuest(OpenEvent::startChapter) && WasLeftBehind())
        MoveToNextStage();
}

// The game ended after a lesson's last word and before the move to the next stage that follows it.
bool GuideManager::WasLeftBehind() const {
    auto before = guideDict.find(std::to_string(Player().guideQuestIdx - 1));
    if (before == guideDict.end())
        return false;
    const GuideCsvData& first = before->second.guideItems.front().csvData;
    return first.openEvent == OpenEvent::clearChapter &&
           first.eventValue == StageSystem::instance->currentChapterData->chapterNum;
}

void GuideManager::OnChangeStageLevel(int level, bool) {
    if (level > 1)
        RefreshGuideQuest(OpenEvent::levelUpRandomSkill);
}

void GuideManager::OnChangeStack() {
    // The stack can change before the player and the stage are loaded.
    if (!User::instance || !User::instance->started || !StageSystem::instance ||
        !StageSystem::instance->currentChapterData)
        return;
    // With no step shown, a new lesson may open here only when all screens are closed.
    if (currentGuideItem)
        RefreshGuide();
    else if (BackButtonManager::instance->IsClear())
        RefreshGuideQuest(OpenEvent::next);
}

void GuideManager::OnPadPressed() {
    // A pull counts only after the step numbered 1 has been confirmed.
    if (!IsIng() || !IsPadGuide() || confirmedSpeechItemIdx <= 0)
        return;
    ReturnPad();
    PassLastStep();
}

void GuideManager::PassLastStep() {
    SetConfirmedSpeechItemIdx(confirmedSpeechItemIdx + 1);
    // Comes before the saved number rises: both numbers still agree here, and the running lesson
    // is refreshed. The other way round the next lesson would be tried before this one has
    // finished.
    RefreshGuideQuest(OpenEvent::next);
    AddGuideQuestIdx(false, OpenEvent::next);
}

void GuideManager::OnSkillPicked() {
    // Taken in the moment before its lesson shows, a card is all that this would have asked for.
    if (!IsIng() && currentGuide && currentGuide->uniqueId == skillLesson &&
        currentGuide->guideQuestIdx == Player().guideQuestIdx) {
        // Takes the last step as confirmed, which is what IsFinished asks for.
        SetConfirmedSpeechItemIdx(int(currentGuide->guideItems.size()) - 1);
        AddGuideQuestIdx(false, OpenEvent::next);
        return RefreshGuide();
    }
    if (!IsIng() || !IsSkillButtonGuide())
        return;
    SetConfirmedSpeechItemIdx(confirmedSpeechItemIdx + 1);
    RefreshGuideQuest(OpenEvent::next);
}

void GuideManager::OnNameRefused() {
    // OnClickButtonHighlight switched both off; they return so that another name can be entered.
    imageHighlight->object->SetActive(true);
    imageInputFieldHighLight->object->SetActive(true);
}

void GuideManager::OnNameChosen() {
    AddGuideQuestIdx(false, OpenEvent::next);
    // The step shown counts as confirmed, so the Walk that follows goes past it.
    SetConfirmedSpeechItemIdx(currentShowGuideItemIdx);
    RefreshGuide();
}
