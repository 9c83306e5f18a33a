/*
 * Shows the party's running effects in a fixed set of cells collected at creation. A stage start
 * or a hero's buff event leads to TakeNewBuffs, which gives an effect that is not shown yet a
 * hidden cell. The frame pass counts the taken cells down and frees those whose effect is over.
 * Whether a cell's object is active tells whether it is taken, so the search, the count and the
 * frame pass all rely on it.
 */
#include "ui/battle/CombatBuffPanel.h"

#include <algorithm>

#include "battle/effects/SkillEffectDuration.h"
#include "battle/stage/StageSystem.h"
#include "battle/units/Life.h"
#include "engine/text/Format.h"
#include "player/AttributeContainer.h"

REGISTER_COMPONENT(CombatBuffItem)
REGISTER_COMPONENT(CombatBuffPanel)

void CombatBuffItem::StartBuff(SkillEffectDuration& effect, const std::string& icon) {
    skillEffectDuration = &effect;
    imageIcon->SetSprite(icon);
    // The seconds are never below 0, so -1 differs from any of them and the label is written even
    // if the cell last showed the same number.
    intRemainTime = -1;
    UpdateByCombatBuffPanel();
    object->SetActive(true);
}

void CombatBuffItem::EndBuff() {
    skillEffectDuration = nullptr;
    object->SetActive(false);
}

bool CombatBuffItem::IsOver() const {
    return !skillEffectDuration || !skillEffectDuration->IsRunning();
}

// Needs an effect to be set: StartBuff sets it first, and the panel asks IsOver before calling.
void CombatBuffItem::UpdateByCombatBuffPanel() {
    // Effects that last for the whole fight have no end to count to.
    constexpr float longest = 3600;
    float remain = skillEffectDuration->remainTime;
    // Fractions are cut off, so 4.9 shows as 4, and a negative rest counts as 0. From 3600 up the
    // value is held at 3600 and the label stays blank.
    int seconds = remain < longest ? int(std::max(remain, 0.f)) : int(longest);
    if (seconds == intRemainTime)
        return;
    intRemainTime = seconds;
    textRemainTime->text = remain < longest ? Format("{0:N0}", seconds) : "";
}

void CombatBuffPanel::OnCreated() {
    for (CombatBuffItem* item : buffItemParent->GetComponentsInChildren<CombatBuffItem>(true))
        buffItems.emplace_back(item);
    StageSystem::instance->eventStartStage.Add(this, &CombatBuffPanel::OnStartStage);
    RefreshCount();
}

void CombatBuffPanel::OnStartStage(const ChapterCsvData&) {
    for (const auto& hero : StageSystem::instance->battleCharacters[0]) {
        Event<>& started = hero->life->eventStartBuffIcon;
        // A hero may have fought in the stage before; removing first keeps it at one subscription.
        started.Remove(this, &CombatBuffPanel::TakeNewBuffs);
        started.Add(this, &CombatBuffPanel::TakeNewBuffs);
    }
    TakeNewBuffs();
}

void CombatBuffPanel::TakeNewBuffs() {
    for (const auto& hero : StageSystem::instance->battleCharacters[0])
        for (const Life::BuffIcon& icon : hero->life->buffIcons)
            if (icon.effect && std::ranges::none_of(buffItems, [&](const auto& item) {
                    // Effects are compared by identity, so this can run again at any time without
                    // showing one twice, while equal icons from two different effects get a cell
                    // each.
                    return item->skillEffectDuration.Get() == icon.effect.Get();
                }))
                OnStartPlayerBuffIcon(*icon.effect, icon.icon);
}

void CombatBuffPanel::OnStartPlayerBuffIcon(SkillEffectDuration& effect, const std::string& icon) {
    // If no cell is hidden the effect is passed over for now; the frame pass looks for it again
    // once a cell is freed.
    for (CombatBuffItem* item : buffItems)
        if (!item->object->ActiveSelf()) {
            item->StartBuff(effect, icon);
            break;
        }
    RefreshCount();
}

void CombatBuffPanel::OnEndPlayerBuffIcon(SkillEffectDuration& effect) {
    for (CombatBuffItem* item : buffItems)
        if (item->skillEffectDuration.Get() == &effect) {
            item->EndBuff();
            break;
        }
    RefreshCount();
}

void CombatBuffPanel::OnStartChapterOrBattle() {
    bool ended = false;
    for (CombatBuffItem* item : buffItems) {
        if (!item->object->ActiveSelf())
            continue;
        if (item->IsOver()) {
            item->EndBuff();
            ended = true;
        } else {
            item->UpdateByCombatBuffPanel();
        }
    }
    if (!ended)
        return;
    TakeNewBuffs();  // those that found no place
    RefreshCount();
}

void CombatBuffPanel::RefreshCount() {
    int count = int(
        std::ranges::count_if(buffItems, [](const auto& i) { return i->object->ActiveSelf(); }));
    textCount->object->Parent()->SetActive(count > 0);
    textCount->text = Format("{0:N0}", count);
    objectEmpty->SetActive(count == 0);
    // The grid grows with the effects up to 4: none gives 1, three give 3, six give 4.
    gridLayoutGroup->constraintCount = std::clamp(count, 1, 4);
}
