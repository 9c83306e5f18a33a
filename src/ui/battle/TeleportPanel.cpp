/*
 * Lets the player browse chapters and stages and start the chosen one. A tab sets chapterIdx, and
 * a card, an arrow or a swipe sets the index kept in teleportDrag; both ways pass through
 * SetTeleportCurrentIdx and then RefreshInfo, which redraws the strip, the marker and the large
 * card from the tables and the player's progress. SelectedStage turns the two indices back into a
 * table row, for the card as for the start button. Arrows and swipes also slide the large card,
 * while a second one shows what was there before.
 */
#include "ui/battle/TeleportPanel.h"

#include <algorithm>

#include "battle/stage/StageSystem.h"
#include "battle/units/CharacterIconSystem.h"
#include "battle/units/InputSystem.h"
#include "core/async/DelayCall.h"
#include "core/async/VnBehaviourExtension.h"
#include "core/objects/Lookup.h"
#include "core/present/ScrollRectEnsureVisible.h"
#include "core/present/Sparkle.h"
#include "core/present/TweenShortcuts.h"
#include "data/tables/ChapterCsvData.h"
#include "data/text/NumberHelper.h"
#include "player/User.h"
#include "ui/battle/BattleMode.h"
#include "ui/battle/PopupBattleStart.h"
#include "ui/battle/StageInfoUI.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/StageLock.h"
#include "ui/framework/UiSound.h"
#include "ui/heroes/PopupOrganizeTeam.h"
#include "ui/items/Item.h"
#include "ui/navigation/GotoUtil.h"

REGISTER_COMPONENT(TeleportPanel)

namespace {
void SetX(const CanvasGroup& card, float x) {
    RectTransform& rect = *card.object->rect;
    rect.SetAnchoredPosition({x, rect.AnchoredPosition().y});
}

// The card is put at `from` at once, so it is not seen elsewhere before the tween's first step.
// Real time keeps the slide going whatever the game's time scale.
Tween Slide(const Ref<CanvasGroup>& card, float from, float to, float seconds) {
    SetX(*card, from);
    return Tween::To([from] { return from; }, [card](float x) { SetX(*card, x); }, to, seconds,
                     ClockKind::real)
        .SetTarget(card.Get());
}

// Fills the items that already lie under `parent`: with five items and three rewards the last two
// are hidden, and rewards beyond the number of items are not shown. Inactive items are searched
// too, so that one hidden for a short list comes back for a longer one.
void ShowRewards(const SceneObject& parent, const std::vector<VEKReward>& rewards, bool taken) {
    size_t index = 0;
    for (Item* item : parent.GetComponentsInChildren<Item>(true)) {
        item->object->SetActive(index < rewards.size());
        if (index < rewards.size()) {
            item->SetReward(rewards[index], "");
            item->imageLock->object->SetActive(taken);
        }
        ++index;
    }
}

void ShowPowers(const TeleportPanel& panel, double best5) {
    panel.textMyPower->text = Format(LC("<color=#3fc6f7>최강5인 전투력 :</color> {0}"),
                                     NumberHelper::GetNumString(best5, 0));
    PowerLimits::Of(*panel.chapterData, 1)
        .Show(*panel.textNeedPower, *panel.textRecommendPower, best5);
}
}  // namespace

// The panel is left hidden after the waking, and the result is null when none is found.
TeleportPanel* TeleportPanel::Instance() {
    if (!_instance && (_instance = vn::FindComponentOfType<TeleportPanel>())) {
        _instance->object->SetActive(true);
        _instance->object->SetActive(false);
    }
    return _instance;
}

void TeleportPanel::OnCreated() {
    _instance = this;
    buttonStart->eventClick.Add(this, &TeleportPanel::OnClickStart);
    buttonTown->eventClick.Add(this, &TeleportPanel::OnClickTown);
    buttonAdventure->eventClick.Add(this, &TeleportPanel::OnClickAdventure);
    buttonPrev->eventClick.Add(this, &TeleportPanel::OnClickPrev);
    buttonNext->eventClick.Add(this, &TeleportPanel::OnClickNext);
    swipeDetector->OnSwipe.Add(this, &TeleportPanel::OnSwipe);
    teleportDrag->Init();
    for (int i = 0; i < teleportDrag->SlotCount(); ++i)
        teleportDrag->buttonChapters[size_t(i)]->eventClick.Add(this,
                                                                [this, i] { OnClickChapter(i); });
    tabMenu->Init();
    tabMenu->eventActivate.Add(this, &TeleportPanel::OnActivateTab);
    int chapter = 0;
    for (const Ref<TabItem>& tab : tabMenu->tabItems)
        tab->object->Find("TabButtonLabel")->GetComponent<Label>()->text =
            Format("{0} {1}", LC("챕터"), ++chapter);
    User::instance->eventClearedChapter.Add(this, [this] { RefreshInfo(false); });
    // A hidden panel can skip this, as OnEnabled refreshes it anyway.
    StageSystem::instance->eventStartStage.Add(this, [this](const ChapterCsvData&) {
        if (object->ActiveInHierarchy())
            RefreshInfo(false);
    });
    // A buff of the guild may end meanwhile.
    User::instance->eventChangePower.Add(this, [this](double, double best5, double) {
        if (chapterData)
            ShowPowers(*this, best5);
    });
    // The resting place of the large card, from which the slides of both cards are measured.
    cardOriX = cardCur->object->rect->AnchoredPosition().x;
}

void TeleportPanel::OnEnabled() {
    imageCharacterProfile->sprite =
        CharacterIconSystem::GetChracterIcon(StageInfoUI::ProfileFace());
    RefreshInfo(true);
}

// Opens the tab of the current stage, or in a village that of the next target. When there is no
// target, the last tab is opened.
void TeleportPanel::OnFirstRun() {
    int current = User::CurrentChapterNum();
    const ChapterCsvData* stage = ChapterCsvData::IsChapterVillage(current)
                                      ? User::instance->GetTargetChapterDataWithoutPower()
                                      : ChapterCsvData::chapterNumDict.at(current);
    (stage ? tabMenu->tabItems.at(size_t(stage->chapter - 1)) : tabMenu->tabItems.back())
        ->Activate(false);
}

// An impossible chapter still leaves the panel open, and an impossible num still opens the
// chapter's tab.
void TeleportPanel::GotoUI(int chapter, int num) {
    object->SetActive(true);
    // The numbers may come from a navigation code.
    if (chapter < 1 || chapter > int(tabMenu->tabItems.size()))
        return;
    // The choice waits a frame after the panel is switched on. OnFirstRun activates a tab as well,
    // and the activation that comes last decides.
    DONextFrame(this, [this, chapter, num] {
        tabMenu->tabItems[size_t(chapter - 1)]->Activate(false);
        if (num < 1 || num > int(Stages().size()))
            return;
        TweenVnExtension::DOSparkleColorAdd(teleportDrag->Slot(num - 1).Find("ImageNumFrame"),
                                            {.duration = .5f, .scale = 1});
        OnClickChapter(num - 1);
        // Set last, because RefreshInfo sets it to the chosen or the running stage, and the
        // delayed scroll reads it only when it runs.
        targetScrollIdx = num - 1;
    });
}

void TeleportPanel::GotoUI(const std::vector<std::pair<int, int>>& stages) {
    auto [chapter, num] = stages.empty() ? std::pair(0, 0) : stages[0];
    GotoUI(chapter, num);
}

const std::vector<ChapterCsvData*>& TeleportPanel::Stages() const {
    return ChapterCsvData::dictList.at(chapterIdx + 1);
}

// With 10 stages an index of 12 gives the last one, index 9.
const ChapterCsvData& TeleportPanel::SelectedStage() const {
    return *Stages()[std::min(Stages().size() - 1, size_t(teleportDrag->currentIdx))];
}

void TeleportPanel::OnActivateTab(TabItem& tab) {
    // The tab's place among its siblings is the chapter, whereas GotoUI and the labels go by
    // tabItems, so both orders must agree.
    chapterIdx = tab.object->SiblingIndex();
    // In the chapter that the player has come to, the stage after the last cleared one is chosen.
    ChapterCsvData** cleared =
        ChapterCsvData::chapterNumDict.Find(User::instance->userInfo->clearedChapterNum);
    // num counts from 1 and the index from 0, so the cleared stage's num is already the index of
    // the next: after the 4th, index 4 is the 5th. Other chapters begin at their first stage.
    SetTeleportCurrentIdx(cleared && (*cleared)->chapter == chapterIdx + 1 ? (*cleared)->num : 0);
    RefreshInfo(true);
}

// Changes only the choice, the frame and the arrows; the callers run RefreshInfo afterwards to
// bring the large card and the strip in line.
void TeleportPanel::SetTeleportCurrentIdx(int idx) {
    // An index from 0, so the hell frame begins with chapter 10.
    constexpr int firstHellIdx = 9;
    idx = std::min(idx, int(Stages().size()) - 1);  // none follows the last one
    teleportDrag->Select(idx, chapterIdx >= firstHellIdx);
    buttonPrev->interactable = idx >= 1;
    buttonNext->interactable = idx < 1 || idx < int(Stages().size()) - 1;
}

void TeleportPanel::OnClickChapter(int idx) {
    if (idx == teleportDrag->currentIdx)
        return;
    SetTeleportCurrentIdx(idx);
    RefreshInfo(false);
    UiSound::Play(&AudioClips::tabButtonSound);
}

void TeleportPanel::OnSwipe(DraggedDirection direction) {
    if (direction == DraggedDirection::Right)
        OnClickPrev();
    else if (direction == DraggedDirection::Left)
        OnClickNext();
}

// A step past either end is clamped back, so the card does not slide, though the sound still
// plays.
void TeleportPanel::Step(int by) {
    int before = teleportDrag->currentIdx;
    SetTeleportCurrentIdx(std::clamp(before + by, 0, teleportDrag->SlotCount() - 1));
    // Must come before the slide: it hands the old contents to cardPrev and puts both cards at
    // rest, which would disturb a slide already begun.
    RefreshInfo(false);
    if (teleportDrag->currentIdx != before) {
        DragCardAni(by > 0, .25f);
        ScrollTo(teleportDrag->currentIdx);
    }
    UiSound::Play(&AudioClips::costumeSelectSound);
}

// Slots beyond the chapter's stages are hidden. A stage is `next` when it is the very table row
// that the user's target points to, so rows are compared by address.
void TeleportPanel::RefreshInfo(bool scrollToTarget) {
    using enum TeleportDrag::Progress;
    User& user = *User::instance;
    SetChapterData(SelectedStage());
    targetScrollIdx = teleportDrag->currentIdx;
    SceneObject* runningSlot = nullptr;
    for (int i = 0; i < teleportDrag->SlotCount(); ++i) {
        const ChapterCsvData* stage = i < int(Stages().size()) ? Stages()[size_t(i)] : nullptr;
        teleportDrag->Slot(i).SetActive(stage != nullptr);
        if (!stage)
            continue;
        teleportDrag->ShowStage(i, Format("{0}-{1}", chapterIdx + 1, i + 1),
                                user.IsClearedChapter(*stage)                      ? cleared
                                : stage == user.GetTargetChapterDataWithoutPower() ? next
                                                                                   : locked);
        if (stage == StageSystem::instance->currentChapterData) {
            // The running stage takes the scroll from the chosen one.
            targetScrollIdx = i;
            runningSlot = &teleportDrag->Slot(i);
        }
    }
    teleportDrag->Align(int(Stages().size()));
    PlaceMarker(runningSlot);
    ResetCardAni();
    if (!scrollToTarget)
        return;
    // By then the cards have been laid out.
    vn::delayCallIgnoreTimeScale(0, [self = Ref(this)] {
        // The panel may have been destroyed or hidden before the call comes.
        if (!self || !self->object->ActiveInHierarchy())
            return;
        self->ScrollTo(self->targetScrollIdx);
        TweenVnExtension::DOScrollToItem(self->tabScrollRect, self->tabMenu->currentItem->object,
                                         true, .15f);
    });
}

void TeleportPanel::ScrollTo(int idx) {
    SceneObject& slot = teleportDrag->Slot(std::min(idx, int(Stages().size()) - 1));
    TweenVnExtension::DOScrollToItem(teleportScrollRect, &slot, true, .15f);
}

// The marker goes onto the running stage's card, or beside the town button in a village. A running
// stage of another chapter hides it, as none of the cards shown is its own.
void TeleportPanel::PlaceMarker(SceneObject* slot) {
    const ChapterCsvData* running = StageSystem::instance->currentChapterData;
    bool shown = slot || (running && running->IsChapterVillage());
    characterWhere->object->SetActive(shown);
    if (!shown)
        return;
    characterWhere->object->SetParent(slot ? slot : buttonTown->object, false);
    characterWhere->SetAnchoredPosition({slot ? 0.f : -114.f, 0});
}

void TeleportPanel::SetChapterData(const ChapterCsvData& stage) {
    chapterData = &stage;
    // The card that slides out takes over the old texts and sprites before the new ones overwrite
    // them.
    textTitle_prev->text = textTitle->text;
    textNeedPower_prev->text = textNeedPower->text;
    textRecommendPower_prev->text = textRecommendPower->text;
    imageBackground_prev->sprite = imageBackground->sprite;
    imageCleared_prev->object->SetActive(imageCleared->object->ActiveSelf());

    User& user = *User::instance;
    bool cleared = user.IsClearedChapter(stage);
    textTitle->text = stage.name;
    ShowPowers(*this, user.GetCharacterPowers().best5);
    imageBackground->sprite = CharacterIconSystem::GetBanner(stage.prefab);
    imageCleared->object->SetActive(cleared);
    objectClearRewards->SetActive(true);
    ShowRewards(*itemParent, stage.dropDataLists, false);
    ShowRewards(*clearItemParent, stage.rewards, cleared);
}

void TeleportPanel::DragCardAni(bool toNext, float dur) {
    // An earlier slide is ended first, since its tweens write the same positions and alphas.
    for (Tween& tween : cardTweens)
        tween.Kill(true);
    // To the next stage `way` is negative: with a width of 600 and a rest at 0, cardPrev goes from
    // 0 to -600 and cardCur from 600 to 0. To the previous one the signs turn round.
    float way = cardPrev->object->rect->Size().x * (toNext ? -1 : 1);
    cardPrev->alpha = 1;
    cardCur->alpha = 0;
    cardTweens = {
        Slide(cardPrev, cardOriX, cardOriX + way, dur).SetEase(Ease::OutCubic),
        Slide(cardCur, cardOriX - way, cardOriX, dur)
            .SetEase(toNext ? Ease::OutCubic : Ease::OutQuad)
            .OnComplete([this] { ResetCardAni(); }),
        TweenVnExtension::DOFade(cardPrev.Get(), 0, dur, ClockKind::real).SetEase(Ease::OutCubic),
        TweenVnExtension::DOFade(cardCur.Get(), 1, dur, ClockKind::real).SetEase(Ease::InCubic)};
}

void TeleportPanel::ResetCardAni() {
    SetX(*cardCur, cardOriX);
    cardCur->alpha = 1;
    SetX(*cardPrev, cardOriX - cardPrev->object->rect->Size().x);
    cardPrev->alpha = 0;
}

void TeleportPanel::OnClickStart() {
    constexpr int chapterLesson = 11;
    if (!BattleEntry::CheckGuide({chapterLesson}))
        return;
    User& user = *User::instance;
    const ChapterCsvData& stage = SelectedStage();
    // A stage can be started when it is cleared or the next target, and best5 has to pass the
    // check against needPower. ignoreTabNeedChapterNum lifts both conditions, but not the guide's.
    if (!InputSystem::instance->ignoreTabNeedChapterNum) {
        if (!user.IsClearedChapter(stage) && &stage != user.GetTargetChapterDataWithoutPower())
            return AlertUI::Show("이전 챕터를 클리어 해야합니다.");
        if (!BattleEntry::CheckPower(user.GetCharacterPowers().best5, stage.needPower))
            return;
    }
    popupBattleStart->SetBattleInfo(BattleType::chapter, stage.chapterNum);
}

void TeleportPanel::OnClickTown() {
    if (StageLock::Check(needChapterNum))
        GotoUtil::Instance->CloseAllframes();
}

void TeleportPanel::OnClickAdventure() {
    PopupOrganizeTeam::instance->SetAdventureDep(*chapterData);
}
