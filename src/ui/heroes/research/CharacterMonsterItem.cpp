/*
 * Shows one monster's research and carries out its purchase. SetMaterialData must come first,
 * since the other methods read the three rows that it looks up. Level and material count are not
 * kept here but read from User each time, so a redraw follows whatever changed them. Redraws are
 * reserved by flags and done in OnLateFrame, while the notice dot is set at once because the panel
 * reads it. Upgrade checks, pays, raises the level, reports and then plays the effect.
 */
#include "ui/heroes/research/CharacterMonsterItem.h"

#include <cmath>

#include "battle/units/CharacterIconSystem.h"
#include "core/present/VnEngineUtil.h"
#include "data/GameConst.h"
#include "data/tables/ChapterCsvData.h"
#include "data/tables/CharacterCsvData.h"
#include "data/tables/CharacterUpgradeCsvData.h"
#include "data/text/KoreanUtil.h"
#include "net/HttpNetworkManager.h"
#include "player/User.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/Tooltips.h"
#include "ui/framework/UiSound.h"
#include "ui/heroes/HeroWidgets.h"
#include "ui/heroes/research/ResearchTexts.h"
#include "ui/items/Item.h"
#include "ui/navigation/GotoUtil.h"

REGISTER_COMPONENT(CharacterMonsterItem)

int CharacterMonsterItem::GetPrice(int level) {
    constexpr auto& first = GameConst::MonsterUpgradePrices;
    if (level < int(first.size()))
        return first[size_t(level)];
    // Past the table the price is 1000 per level beyond it, raised by the factor 1.187 at every
    // fifth one. The first level beyond costs 1000, the fourth 4000, and the fifth about 1.187 *
    // 5000 = 5935, with the fraction cut off.
    int beyond = level - int(first.size()) + 1, steps = beyond / 5;
    return int(std::pow(1.187, steps) * 1000 * beyond);
}

bool CharacterMonsterItem::IsMaxUpgrade(int level) {
    return level >= GameConst::MonsterUpgradeMaxLevel;
}

CharacterMonsterItem::Purchase CharacterMonsterItem::Affordable(int level, int material, int most) {
    Purchase purchase;
    // Buys level by level, since each has its own price. With 2500 material and prices of 1000 and
    // 2000 it stops after one level, as the remaining 1500 is too little. At the highest level, or
    // without enough material, both results stay 0.
    for (; purchase.levels < most && !IsMaxUpgrade(level); ++purchase.levels, ++level) {
        if (material - purchase.price < GetPrice(level))
            break;
        purchase.price += GetPrice(level);
    }
    return purchase;
}

void CharacterMonsterItem::OnCreated() {
    using Entry = CharacterMonsterItem;
    buttonUpgrade->eventClick.Add(this, &Entry::OnClickUpgrade);
    auto clickOf = [](Image* image) -> Event<>& {
        return image->object->Parent()->GetComponent<Button>()->eventClick;
    };
    clickOf(imageMonster).Add(this, &Entry::OnClickMonsterIcon);
    clickOf(imageResourceIcon).Add(this, &Entry::OnClickResourceIcon);
}

void CharacterMonsterItem::SetMaterialData(const EquipmentCsvData& row) {
    materialData = &row;
    // Both lookups throw if the id has no row, so the caller must pass a material that belongs to
    // a monster.
    upgradeData = CharacterUpgradeCsvData::dict.at(row.uniqueId);
    monsterData = CharacterCsvData::dict.at(row.uniqueId);
    object->name = row.uniqueId;
    imageMonster->sprite = CharacterIconSystem::GetMonster(row.uniqueId);
    imagePriceIcon->sprite = imageResourceIcon->sprite =
        CharacterIconSystem::GetEquipmentIcon(row.uniqueId);
    if (imageBand)
        imageBand->SetSprite("hero_stage_" + std::string(EnumName(monsterData->element)));
    // The inner Format sets the description into the sentence with its own placeholders intact.
    // The outer one fills those: {0} is the value, {4} the monster bonus, and the zeros keep the
    // places between.
    textBaseDesc->text = Format(Format(LC("레벨당 {0}"), upgradeData->desc), upgradeData->value, 0,
                                0, 0, upgradeData->monsterBonus);
    RefreshInfo();
}

int CharacterMonsterItem::Level() const {
    return User::instance->userInfo->GetUpgrade(materialData->uniqueId);
}

int CharacterMonsterItem::MaterialCount() const {
    return User::instance->GetNonEquipableEquipmentCount(materialData->uniqueId);
}

bool CharacterMonsterItem::IsChapterMissing() const {
    // Having cleared exactly the needed chapter is enough.
    return User::instance->userInfo->clearedChapterNum < upgradeData->needChapter;
}

void CharacterMonsterItem::OnLateFrame() {
    // Info comes before material because _RefreshInfo reserves the material redraw too, which is
    // then done in the same frame. Each flag is cleared before its work starts.
    if (std::exchange(reserveRefreshInfo, false))
        _RefreshInfo();
    if (std::exchange(reserveRefreshMaterial, false)) {
        textResource->text = ToStringLC(MaterialCount(), "N0");
        RefreshNotice();
    }
}

void CharacterMonsterItem::_RefreshInfo() {
    int level = Level();
    std::string levelText = IsMaxUpgrade(level) ? "Max" : ToStringLC(level, "N0");
    if (textLevel)
        textLevel->text = "Lv." + levelText;
    // The level is red while nothing has been researched and green from level 1 on.
    textTitle->text = Format(
        level < 1 ? "{0} <color=#ff0000>Lv.{1}</color>" : "{0} <color=#00ff00>Lv.{1}</color>",
        monsterData->name, levelText);
    textCurrentDesc->text = ResearchTexts::AtLevel(*upgradeData, level);
    if (material)
        material->SetEquipmentCsvData(materialData, 0);
    textPrice->text = IsMaxUpgrade(level) ? "-" : ToStringLC(GetPrice(level), "N0");
    HeroWidgets::ShowMax(*buttonUpgrade, IsMaxUpgrade(level));
    RefreshMaterial();
}

bool CharacterMonsterItem::RefreshNotice() {
    // Asking for a single level is enough to know whether a purchase is possible. At the highest
    // level Affordable gives 0, so the dot goes out there as well.
    bool possible = !IsChapterMissing() && Affordable(Level(), MaterialCount(), 1).levels > 0;
    HeroWidgets::ShowDot(*iconNotice, possible);
    return possible;
}

void CharacterMonsterItem::OnClickUpgrade() {
    Upgrade(VnEngineUtil::IsButtonRealClick(buttonUpgrade));
}

void CharacterMonsterItem::Upgrade(bool isRealTouched) {
    if (IsMaxUpgrade(Level()))
        return AlertUI::Show("더 이상 연구할 수 없습니다.");
    if (IsChapterMissing())
        return AlertUI::instance->ShowAlert(KoreanUtil::MustClearFirst(
            ChapterCsvData::chapterNumDict.at(upgradeData->needChapter)->name));
    // The highest level serves as a limit that is never reached too early, for Affordable stops
    // there by itself.
    auto [levels, price] =
        Affordable(Level(), MaterialCount(), isRealTouched ? 1 : GameConst::MonsterUpgradeMaxLevel);
    if (levels == 0)
        return AlertUI::Show("재료가 부족합니다.");

    User& user = *User::instance;
    // The count is written directly, so the change has to be announced by hand. That happens after
    // the level is raised too, so that listeners work out the dot from the new count and the new
    // level.
    user.GetEquipmentInfo(*materialData)->count -= price;
    user.AddUpgrade(materialData->uniqueId, levels);
    user.EventChangeEquipment(*materialData);
    user.AddQuestCount(QuestMission::researchMonster, levels);
    // Count and level are read again after the purchase: the log gets what is left and the level
    // reached, with the price as a negative delta.
    HttpNetworkManager::instance->ReqInfoUserLog({.eventName = "성장",
                                                  .type = "몬스터 연구",
                                                  .detail = monsterData->name,
                                                  .resourceType = materialData->name,
                                                  .resource = double(MaterialCount()),
                                                  .resourceDelta = -double(price),
                                                  .level = Level(),
                                                  .result = std::to_string(levels)});
    ShowUpgradeEffectAni(isRealTouched);
    eventUpgrade(*this);
}

void CharacterMonsterItem::ShowUpgradeEffectAni(bool isRealTouched) {
    HeroWidgets::ShowPurchase(imageMonster->object->Parent(),
                              {imageFrame->object, textCurrentDesc->object, buttonUpgrade->object},
                              fxUpgrade);
    if (isRealTouched)
        UiSound::Play(&AudioClips::upgradeSound);
}

void CharacterMonsterItem::OnClickMonsterIcon() {
    std::vector<std::pair<int, int>> stages;
    // Two passes put the stages where it is the common monster before those where it is the boss.
    // If no chapter field has it, the list goes on empty.
    for (std::string ChapterCsvData::* place :
         {&ChapterCsvData::mobId1, &ChapterCsvData::bossMobId})
        for (const auto& [id, stage] : ChapterCsvData::dict)
            if (stage->*place == monsterData->uniqueId && stage->IsChapterField())
                stages.emplace_back(stage->chapter, stage->num);
    GotoUtil::Instance->Goto_TeleportPanel(stages);
}

void CharacterMonsterItem::OnClickResourceIcon() {
    Tooltips::ShowFor(*imageResourceIcon->object, materialData->GetTooltipString());
}
