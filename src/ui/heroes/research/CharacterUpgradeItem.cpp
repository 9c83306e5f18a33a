/*
 * Shows one row of research and sells its levels for gold, several at a press. SetCharacterUpgrade
 * has to be called before anything that reads the level or the price, because the row pointer
 * starts out null. RefreshInfo just sets a flag, and OnLateFrame does the drawing, so many changes
 * in one frame cost a single redraw. GetUpgradePrice settles how many levels a press buys and what
 * they cost; the labels, the notice dot and the purchase all use it and so agree.
 */
#include "ui/heroes/research/CharacterUpgradeItem.h"

#include <algorithm>

#include "battle/units/CharacterIconSystem.h"
#include "data/GameConst.h"
#include "data/tables/CharacterUpgradeCsvData.h"
#include "data/text/NumberHelper.h"
#include "net/GameSaveDataManager.h"
#include "net/HttpNetworkManager.h"
#include "player/User.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/UiSound.h"
#include "ui/heroes/HeroWidgets.h"
#include "ui/heroes/research/ResearchTexts.h"

REGISTER_COMPONENT(CharacterUpgradeItem)

using Row = CharacterUpgradeCsvData;

void CharacterUpgradeItem::OnCreated() {
    buttonUpgrade->eventClick.Add(this, &CharacterUpgradeItem::OnClickUpgrade);
    User::instance->eventChangeUpgrade.Add(this, &CharacterUpgradeItem::OnChangeUpgrade);
}

void CharacterUpgradeItem::SetCharacterUpgrade(const Row& row) {
    // Keeps the address and no copy, so the row must outlive the item.
    csvData = &row;
    icon->sprite = CharacterIconSystem::GetUpgrade(row.uniqueId);
    RefreshInfo();
}

// The texts follow at the end of the frame, but the dot is set at once: a larger step can cost
// more gold than the player has.
void CharacterUpgradeItem::SetUpgradeLevel(int step) {
    upgradeLevel = step;
    RefreshInfo();
    RefreshNotice();
}

int CharacterUpgradeItem::Level() const {
    return User::instance->userInfo->GetUpgrade(csvData->uniqueId);
}

bool CharacterUpgradeItem::IsMaxUpgrade(int level) const { return csvData->IsMaxUpgrade(level); }

std::pair<int, int64_t> CharacterUpgradeItem::GetUpgradePrice() const {
    // The step is cut to the room below the user's cap. At level 45 with a cap of 50, a step of 10
    // becomes 5; at or above the cap it becomes 0, not a negative number.
    return csvData->GetBatchPrice(
        Level(), std::clamp(User::instance->GetMaxLevel() - Level(), 0, upgradeLevel));
}

bool CharacterUpgradeItem::IsNotice() const {
    auto [count, total] = GetUpgradePrice();
    // The count is tested because at the cap a press buys nothing, whatever gold is there.
    return count > 0 && User::instance->userInfo->gold >= total;
}

void CharacterUpgradeItem::RefreshNotice() {
    if (iconNotice)
        HeroWidgets::ShowDot(*iconNotice, IsNotice());
}

// Research of the dungeons moves the level cap, and with it what a press buys.
void CharacterUpgradeItem::OnChangeUpgrade(const std::string& uniqueId, int) {
    // The handler is registered in OnCreated, when no row may have been given yet, hence the test
    // for null.
    if (csvData && (uniqueId == csvData->uniqueId || Row::IsOfType(uniqueId, Row::Type::dungeon)))
        RefreshInfo();
}

void CharacterUpgradeItem::OnLateFrame() {
    // The flag is cleared before the drawing starts, so a request made meanwhile is kept for the
    // next frame.
    if (std::exchange(_reserveRefreshInfo, false))
        _RefreshInfo();
}

void CharacterUpgradeItem::_RefreshInfo() {
    int level = Level();
    bool isMax = IsMaxUpgrade(level);
    textTitle->text = Format(csvData->name, csvData->GetUpgradeAddValue(level));
    textDesc->text =
        Format(csvData->ColoredDesc(level), ResearchTexts::Amount(csvData->GetUpgradeValue(level)));
    textLevel->text = Format("Lv.{0}", level);
    // The price of the next level alone. It has to be set before `textTotal`, which repeats this
    // text when a press buys no more than one level.
    textPrice->text = isMax ? "-" : NumberHelper::GetNumString(double(csvData->GetPrice(0)), 0);
    textPriceTitle->text = LC(isMax ? "연구 완료" : "연구");
    // Two limits end the research, the row's own and MaxHunterLevel, whichever is reached first.
    // OnClickUpgrade tests the same pair.
    HeroWidgets::ShowMax(*buttonUpgrade, isMax || level >= GameConst::MaxHunterLevel);
    auto [count, total] = GetUpgradePrice();
    if (textTotal)
        textTotal->text =
            count > 1 ? NumberHelper::GetNumString(double(total), 0) : textPrice->text;
    if (textBatch) {
        textBatch->object->Parent()->SetActive(count > 1);
        textBatch->text = Format(LC("x{0} · 다음 레벨"), count);
    }
}

void CharacterUpgradeItem::OnClickUpgrade() {
    User& user = *User::instance;
    // Final limits are tested before the user's cap, because the second message sends the player
    // to dungeon research, which would not help here.
    if (IsMaxUpgrade(Level()) || Level() >= GameConst::MaxHunterLevel)
        return AlertUI::Show("더 이상 연구할 수 없습니다.");
    if (Level() >= user.GetMaxLevel())
        return AlertUI::Show("더 이상 연구할 수 없습니다.\n던전 연구로 회사 레벨을 올려야 합니다.");
    // Taken before AddUpgrade: once the level has risen, the same call would describe the next
    // batch.
    auto [count, total] = GetUpgradePrice();
    if (user.userInfo->gold < total)
        return AlertUI::Show("돈이 부족합니다.");

    user.AddUpgrade(csvData->uniqueId, count);
    user.AddLong("gold", -total);
    // Level and gold are those after the purchase: buying 5 levels at level 45 logs level 50 and a
    // count of 5.
    HttpNetworkManager::instance->ReqInfoUserLog({.eventName = "성장",
                                                  .type = "성장",
                                                  .detail = Format(csvData->name, csvData->value),
                                                  .resourceType = "돈",
                                                  .resource = double(user.userInfo->gold),
                                                  .resourceDelta = -double(total),
                                                  .level = Level(),
                                                  .count = count,
                                                  .result = std::to_string(count)});
    if (csvData->type == Row::Type::normal)
        CountQuests(count);
    HeroWidgets::ShowPurchase(
        icon->object, {itemFrame->object, textDesc->object, buttonUpgrade->object}, fxUpgrade);
    UiSound::Play(&AudioClips::upgradeSound);
    eventUpgrade(*this);
    GameSaveDataManager::instance->SetRemainSaveTime(1);
}

// Takes the number of levels bought, not presses. Ten levels of attack add 10 to the attack,
// upgradeAny and researchNormal missions and recalculate mainStat; ten of criticalValue do the
// same for their own mission but leave mainStat alone.
void CharacterUpgradeItem::CountQuests(int count) const {
    struct Counted {
        AttributeType stat;
        QuestMission mission;
        bool isMain;
    };
    static constexpr Counted counted[] = {
        {AttributeType::attack, QuestMission::attack, true},
        {AttributeType::life, QuestMission::life, true},
        {AttributeType::armor, QuestMission::armor, true},
        {AttributeType::ep, QuestMission::ep, true},
        {AttributeType::regenEp, QuestMission::regenEp, true},
        {AttributeType::regenLife, QuestMission::regenLife, true},
        {AttributeType::drainLife, QuestMission::regenLife, true},  // what that research gives
        {AttributeType::criticalRatePoint, QuestMission::criticalRatePoint, false},
        {AttributeType::criticalValue, QuestMission::criticalValue, false},
        {AttributeType::criticalResist, QuestMission::criticalResist, false},
    };
    User& user = *User::instance;
    // A stat that is not in the table still counts for researchNormal below.
    auto found = std::ranges::find(counted, csvData->stat, &Counted::stat);
    if (found != std::end(counted)) {
        user.AddQuestCount(found->mission, count);
        user.AddQuestCount(QuestMission::upgradeAny, count);
        if (found->isMain)
            user.CalcQuestCount(QuestMission::mainStat, false);
    }
    user.AddQuestCount(QuestMission::researchNormal, count);
}
