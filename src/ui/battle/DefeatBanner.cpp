#include "ui/battle/DefeatBanner.h"

#include <algorithm>

#include "battle/stage/AutoSwitch.h"
#include "battle/stage/StageSystem.h"
#include "battle/stage/StageView.h"
#include "core/present/TweenShortcuts.h"
#include "data/tables/ChapterCsvData.h"
#include "player/AttributeContainer.h"
#include "player/User.h"
#include "ui/heroes/HeroGrowth.h"

REGISTER_COMPONENT(DefeatBanner)

namespace {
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
}

void DefeatBanner::OnFirstClear(const ChapterCsvData&) { lost = false; }

void DefeatBanner::OnDefeat() {
    // A dungeon has its own result.
    if (!StageSystem::instance->currentChapterData->IsChapterField())
        return;
    lost = true;
    constexpr float appearing = 0.4f, reading = 5;
    objectRepeats->SetActive(!AutoSwitch::next.IsOn() && !AutoSwitch::next.IsLocked());
    frame->SetActive(false);
    frame->SetActive(true);
    CanvasGroup& group = *frame->GetComponent<CanvasGroup>();
    Tweens::Kill(frame.Get());
    group.alpha = 0;
    TweenVnExtension::DOFade(&group, 1, appearing, ClockKind::real).SetTarget(frame.Get());
    TweenVnExtension::DOFade(&group, 0, appearing, ClockKind::real)
        .SetDelay(reading)
        .SetTarget(frame.Get())
        .OnComplete([banner = frame] {
            if (banner)
                banner->SetActive(false);
        });
}

void DefeatBanner::OnFrame() {
    constexpr double interval = 1;
    if (!lost || Clock::RealTime() < lookedAt + interval)
        return;
    lookedAt = Clock::RealTime();
    if (heroes && CanRaiseTeam())
        heroes->Call(float(2 * interval));
}
