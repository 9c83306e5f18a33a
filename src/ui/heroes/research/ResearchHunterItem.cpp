/*
 * Shows one research and raises it by a level when enough heroes meet its condition. The level and
 * the number of fitting heroes are read anew from the player's data on each use; only the row is
 * kept, so SetResearchHunter has to come before the other methods that read it. Texts and gauge
 * are redrawn late, through a flag that OnLateFrame takes up, while the dot is refreshed at once.
 */
#include "ui/heroes/research/ResearchHunterItem.h"

#include <algorithm>

#include "battle/units/CharacterIconSystem.h"
#include "data/tables/CharacterUpgradeCsvData.h"
#include "engine/gfx/SpriteLibrary.h"
#include "net/GameSaveDataManager.h"
#include "player/User.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/ProgressText.h"
#include "ui/framework/UiSound.h"
#include "ui/framework/widgets/SlicedProgressBar.h"
#include "ui/heroes/HeroWidgets.h"
#include "ui/heroes/research/ResearchTexts.h"

REGISTER_COMPONENT(ResearchHunterItem)

using Condition = CharacterUpgradeCsvData::ConditionType;

void ResearchHunterItem::OnCreated() {
    buttonResearch->eventClick.Add(this, &ResearchHunterItem::OnClickResearch);
}

void ResearchHunterItem::SetResearchHunter(const CharacterUpgradeCsvData& row) {
    constexpr uint32_t cloths[] = {0x8FC21E, 0x37A0F2, 0xA04EE8, 0xF58A2B, 0xEF4F59};
    csvData = &row;
    object->name = row.uniqueId;
    icon->sprite = CharacterIconSystem::GetBanner(row.uniqueId);
    // The colour goes by the place among the siblings and starts over after the five: index 5
    // gives 5 % 5 = 0, the first colour again.
    imagePennant->color = Color::Rgb(cloths[size_t(object->SiblingIndex()) % std::size(cloths)]);
    textPennant->text = std::to_string(row.conditionValue);
    objectStar->SetActive(row.conditionType == Condition::hunterStar);
    textBaseDesc->text = ResearchTexts::PerLevel(row);
    RefreshInfo();
}

int ResearchHunterItem::Level() const {
    return User::instance->userInfo->GetUpgrade(csvData->uniqueId);
}

int ResearchHunterItem::GetConditionCount() const {
    bool byLevel = csvData->conditionType == Condition::hunterLevel;
    return int(std::ranges::count_if(User::instance->userInfo->myCharacters, [&](const auto& hero) {
        // A condition that isn't on the level is compared with the grade. Heroes above the value
        // count as well as those right at it.
        return (byLevel ? hero->level : hero->grade) >= csvData->conditionValue;
    }));
}

bool ResearchHunterItem::IsMaxUpgrade(int level) const { return csvData->IsMaxUpgrade(level); }

bool ResearchHunterItem::IsNotice() const {
    // The need grows with the level: with a base count of 5, level 0 needs 5 heroes and level 2
    // needs 15. At the highest level the dot stays off, however many heroes there are.
    return !IsMaxUpgrade(Level()) && GetConditionCount() >= NeededCount();
}

void ResearchHunterItem::RefreshNotice() {
    bool ready = IsNotice();
    HeroWidgets::ShowDot(*iconNotice, ready);
    objectReady->SetActive(ready);
}

void ResearchHunterItem::OnLateFrame() {
    // The flag is cleared before the redraw, so several requests in a frame cost one redraw, and a
    // request made during it is kept for the next frame.
    if (std::exchange(_reserveRefreshInfo, false))
        _RefreshInfo();
}

void ResearchHunterItem::_RefreshInfo() {
    int level = Level(), count = GetConditionCount(), need = NeededCount();
    bool isMax = IsMaxUpgrade(level);
    textTitle->text = Format(csvData->name, csvData->conditionValue);
    textDesc->text = ResearchTexts::AtLevel(*csvData, level);
    textLevel->text = HeroWidgets::LevelText(level, isMax);
    textContidionTitle->text = isMax ? LC("연구 완료")
                                     : Format(LC("연구 필요 조건 : {0}"),
                                              Format(LC(csvData->conditionDesc), need,
                                                     csvData->descParam, csvData->conditionValue));
    textConditionCount->text = ProgressText(count, need);
    // Both counts are whole numbers; without the casts, 7 of 10 heroes would give 0 instead of
    // 0.7.
    imageGauge->fillAmount = float(count) / float(need);
    imageGauge->sprite = SpriteLibrary::Shared().Get(count >= need ? "bar_mint" : "bar_amber");
    textConditionCount->object->SetActive(!isMax);
    imageGauge->object->Parent()->SetActive(!isMax);
    objectDone->SetActive(isMax);
    HeroWidgets::ShowMax(*buttonResearch, isMax);
}

void ResearchHunterItem::OnClickResearch() {
    // Both conditions are tested on the player's present data, because what is drawn may still
    // wait for its redraw.
    if (IsMaxUpgrade(Level()))
        return AlertUI::Show("더 이상 연구할 수 없습니다.");
    if (GetConditionCount() < NeededCount())
        return AlertUI::Show("연구 조건이 부족합니다.");
    // The level goes up before the event and RefreshNotice, since both lead to it being read
    // again. From level 0 to 1 the need doubles from 5 to 10 heroes, so the dot can go out right
    // here.
    User::instance->AddUpgrade(csvData->uniqueId, 1);
    eventUpgrade(*this);
    RefreshInfo();
    RefreshNotice();
    User::instance->AddQuestCount(QuestMission::researchHunter, 1);
    GameSaveDataManager::instance->SetRemainSaveTime(1);
    ShowUpgradeEffectAni();
}

void ResearchHunterItem::ShowUpgradeEffectAni() {
    HeroWidgets::ShowPurchase(imagePennant->object,
                              {itemFrame, textDesc->object, buttonResearch->object}, fxUpgrade);
    UiSound::Play(&AudioClips::upgradeSound);
}
