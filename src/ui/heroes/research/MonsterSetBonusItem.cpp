/*
 * Shows one set of monsters with its bonus and lets the player raise the set's level. RefreshCards
 * compares the research of the monsters with that level, draws the cards and reports whether all
 * lie above it; RefreshInfo turns the answer into the state of button, effect and dot. SetSetBonus
 * has to come first, as it supplies the row and the cards.
 */
#include "ui/heroes/research/MonsterSetBonusItem.h"

#include <cmath>

#include "core/async/DelayCall.h"
#include "core/present/VnWidgetExtension.h"
#include "data/GameConst.h"
#include "data/tables/SetBonusCsvData.h"
#include "net/GameSaveDataManager.h"
#include "player/User.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/ListEntries.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/UiSound.h"
#include "ui/heroes/HeroWidgets.h"
#include "ui/items/sets/SetBonusLevels.h"

REGISTER_COMPONENT(MonsterSetBonusItem)

void MonsterSetBonusItem::OnCreated() {
    buttonGet->eventClick.Add(this, &MonsterSetBonusItem::OnClickGet);
}

bool MonsterSetBonusItem::IsMaxUpgrade(int level) {
    return level >= GameConst::MonsterUpgradeMaxLevel;
}

void MonsterSetBonusItem::SetSetBonus(const SetBonusCsvData& row) {
    csvData = &row;
    monsterItems = ListEntries::Of<MonsterItem>(*monsterItemParent);
    // The row's text is placed into the frame text first, and its own placeholder then takes the
    // value, so the order of the two Formats matters.
    textBaseDesc->text = Format(Format(LC("레벨당 {0}"), row.desc), row.stat1Value);
    RefreshInfo();
}

bool MonsterSetBonusItem::RefreshCards() {
    const SetBonusCsvData& row = *csvData;
    int setLevel = SetBonusLevels::get(row);
    bool allAbove = true;
    size_t next = 0;
    for (const std::string& id :
         {row.setId1, row.setId2, row.setId3, row.setId4, row.setId5, row.setId6}) {
        int level = User::instance->userInfo->GetUpgrade(id);
        // There must be a card for all six ids, or `at` throws. At set level 2, a monster at level
        // 3 counts as above and one at 2 is shown locked.
        monsterItems.at(next++)->SetMonster(id, level, level <= setLevel);
        // Only gathers the result and does not leave the loop, because the remaining cards still
        // have to be drawn.
        allAbove = allAbove && level > setLevel;
    }
    return allAbove;
}

void MonsterSetBonusItem::RefreshInfo() {
    bool isCollectAll = RefreshCards();
    int level = SetBonusLevels::get(*csvData);
    // Despite the method's name, true shows the button; it disappears once the set is at its
    // highest level.
    SetButtonComplete(!IsMaxUpgrade(level));
    SetButtonInteractables(isCollectAll);
    RefreshNotice(isCollectAll);
    textTitle->text = Format(level < 1 ? LC("{0} 몬스터 <color=#ff0000>Lv.{1}</color>")
                                       : "{0} <color=#00ff00>Lv.{1}</color>",
                             csvData->name, level);
    // The bonus multiplies per level: a value of 1.1 gives 1.21 at level 2, and 1 at level 0.
    textCurrentDesc->text = Format(level < 1 ? csvData->descRedColored : csvData->descGreenColored,
                                   ToStringLC(std::pow(csvData->stat1Value, level), "N2"));
}

void MonsterSetBonusItem::SetButtonInteractables(bool value) {
    VnWidgetExtension::SetInteractableExt(buttonGet, value);
    fxCollectAll->SetActive(value);
}

void MonsterSetBonusItem::RefreshNotice(bool isCollectAll) {
    HeroWidgets::ShowDot(*iconNotice, isCollectAll);
}

void MonsterSetBonusItem::OnClickGet() {
    // Compares the levels afresh instead of relying on the state the button was last given.
    if (!RefreshCards())
        return AlertUI::Show("몬스터 연구를 더 해야 합니다.");
    // Raises the bar for the next time: going from 2 to 3, a monster at 3 no longer lies above the
    // set.
    SetBonusLevels::raise(*csvData);
    ShowGetEffectAni();
    User::instance->AddQuestCount(QuestMission::setMonster, csvData->idx + 1, 1);
    GameSaveDataManager::instance->SaveToServerNow();
}

void MonsterSetBonusItem::ShowGetEffectAni() {
    for (size_t i = 0; i < monsterItems.size(); ++i) {
        // A card that has just been locked again flashes first.
        Ref<CanvasGroup> lock = monsterItems[i]->objectLock->GetComponent<CanvasGroup>();
        lock->alpha = 0;
        // Runs on unscaled time, so a paused game does not hold the lock invisible. The card may
        // be gone by then, hence the test.
        vn::delayCallIgnoreTimeScale(.3f, [lock] {
            if (lock)
                lock->alpha = 1;
        });
        HeroWidgets::Pop(monsterItems[i]->object, float(i) * .05f);
    }
    HeroWidgets::ShowPurchase(reward, {buttonGet->object}, fxComplete);
    UiSound::Play(&AudioClips::monsterSetBonusGetSound);
}
