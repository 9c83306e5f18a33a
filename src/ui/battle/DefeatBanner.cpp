#include "ui/battle/DefeatBanner.h"

#include <algorithm>
#include <utility>

#include "battle/stage/AutoSwitch.h"
#include "battle/stage/StageSystem.h"
#include "battle/stage/StageView.h"
#include "data/tables/ChapterCsvData.h"
#include "player/AttributeContainer.h"
#include "player/User.h"
#include "presentation/ViewSettings.h"
#include "ui/framework/BackButtonManager.h"
#include "ui/heroes/HeroGrowth.h"

REGISTER_COMPONENT(DefeatBanner)

namespace {
constexpr float shownTime = 5.4f;

// Neither behind a full screen, nor in the dark, nor while the party is in a dungeon.
bool IsFieldSeen() {
    const ChapterCsvData* stage = StageSystem::instance->currentChapterData;
    return !ViewSettings::IsPowerSaving() && !BackButtonManager::IsBattleCovered() && stage &&
           stage->IsChapterField();
}

bool CanRaiseTeam() {
    const User& user = *User::instance;
    return std::ranges::any_of(
        user.userInfo->GetTeamCharacters("chapter"), [&](const std::string& id) {
            const AttributeContainer* hero = user.GetAttrByUniqueId(id);
            return hero && hero->characterInfo && HeroGrowth::CanLevelUp(*hero->characterInfo);
        });
}
}  // namespace

void DefeatBanner::OnCreated() {
    StageSystem::instance->eventPreDefeat.Add(this, &DefeatBanner::OnDefeat);
    StageView::eventFirstClear.Add(this, &DefeatBanner::OnFirstClear);
    StageSystem::instance->eventClearStage.Add(this, &DefeatBanner::OnClear);
    StageSystem::instance->eventStartStage.Add(this, &DefeatBanner::OnStartStage);
}

// Whoever has begun to read it and went to a dungeon has read it.
void DefeatBanner::OnStartStage(const ChapterCsvData& stage) {
    if (!stage.IsChapterField() && frame->ActiveSelf())
        Hide();
}

void DefeatBanner::Hide() {
    remainTime = 0;
    frame->SetActive(false);
}

void DefeatBanner::OnClear(const ChapterCsvData& stage) {
    if (stage.IsChapterField() && !User::instance->GetTargetChapterDataWithoutPower())
        lost = false;
}

void DefeatBanner::OnFirstClear(const ChapterCsvData&) {
    lost = false;
    Hide();
}

void DefeatBanner::OnDefeat() {
    // A dungeon has its own result.
    if (!StageSystem::instance->currentChapterData->IsChapterField())
        return;
    lost = true;
    remainTime = shownTime;
    frame->SetActive(false);
}

void DefeatBanner::OnFrame() {
    CallNext();
    if (remainTime > 0 && IsFieldSeen())
        Show();
    constexpr double interval = 1;
    if (!lost || Clock::RealTime() < lookedAt + interval)
        return;
    lookedAt = Clock::RealTime();
    if (heroes && CanRaiseTeam())
        heroes->Call(float(2 * interval));
}

// Whoever comes back may find the news of the night over the fight, and looks at that first.
// Whoever raises the heroes beside the fight has it in view all the while.
void DefeatBanner::CallNext() {
    constexpr float aWhile = 6;
    bool canAsk = next && IsFieldSeen() && BackButtonManager::instance->IsClear() &&
                  AutoSwitch::HasOutgrownDefeat();
    if (!std::exchange(couldAsk, canAsk) && canAsk)
        next->Call(aWhile);
}

void DefeatBanner::Show() {
    constexpr float fading = 0.4f;
    // Who has sent the party on again knows what there is to say.
    if (AutoSwitch::IsAutoNextOn())
        remainTime = frame->ActiveSelf() ? std::min(remainTime, fading) : 0;
    remainTime -= Clock::RealDelta();
    objectRepeats->SetActive(!AutoSwitch::next.IsLocked());
    frame->SetActive(remainTime > 0);
    frame->GetComponent<CanvasGroup>()->alpha =
        std::clamp(std::min(remainTime, shownTime - remainTime) / fading, 0.f, 1.f);
}
