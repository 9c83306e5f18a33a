/*
 * Draws the sheet of the chosen hero and answers the clicks for levels, stars and the exchange of
 * fragments. The redraws of the sheet and of the fragment part clear their flag and work from
 * currentAttr, doing nothing while no hero is chosen. A redraw of the sheet asks for the fragment
 * part as well, but fills in the level buttons at once. The click handlers leave the change itself
 * to HeroGrowth and go on to effects, saving or a popup if it succeeded. shownPower carries the
 * last power from one redraw to the next, so that a rise can be told from a first showing.
 */
#include <algorithm>
#include <array>

#include "battle/effects/HitRules.h"
#include "battle/units/CharacterIconSystem.h"
#include "battle/units/SkillUser.h"
#include "core/async/DelayCall.h"
#include "core/present/Sparkle.h"
#include "data/GameConst.h"
#include "data/tables/CharacterCsvData.h"
#include "data/text/NumberHelper.h"
#include "net/GameSaveDataManager.h"
#include "player/AdBuff.h"
#include "player/AttributeContainer.h"
#include "presentation/view/VfxUtil.h"
#include "ui/battle/StageInfoUI.h"
#include "ui/framework/BackButtonManager.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/Tooltips.h"
#include "ui/guide/GuideManager.h"
#include "ui/heroes/CharacterPanel.h"
#include "ui/heroes/HeroGrowth.h"
#include "ui/heroes/HeroWidgets.h"
#include "ui/heroes/LivingHero.h"
#include "ui/items/PopupReward.h"

namespace {
constexpr float starEffectSeconds = 4;

std::string GradeTitle(int grade) {
    static constexpr std::array<std::pair<const char*, const char*>, 10> titles{{
        {"등급외 Brannic", "#FFFFFF"},
        {"F급 Brannic", "#BBBBBB"},
        {"D급 Brannic", "#FFFFFF"},
        {"C급 Brannic", "#AADB00"},
        {"B급 Brannic", "#3EA8FF"},
        {"A급 Brannic", "#B53EFF"},
        {"S급 Brannic", "#E09225"},
        {"SS급 Brannic", "#FA5959"},
        {"SSS급 Brannic", "#FA5959"},
        {"SSS+급 Brannic", "#FA5959"},
    }};
    // Grades 1 to 9 pick their own row; anything else, such as 0, -1 or 10, falls back to the
    // first row instead of reading outside the table.
    auto [title, color] = titles[grade > 0 && grade < int(titles.size()) ? size_t(grade) : 0];
    return Format("<color={0}>{1}</color>", color, LC(title));
}

std::string Decimals(double value, int count) {
    return NumberText(value, "N" + std::to_string(count));
}

// One more decimal for each power of ten that the value lies below a tenth.
std::string FactorText(double value, int mostDecimals) {
    // Entry decimals - 1 is the bound at or below which one more decimal is added. Eight bounds
    // allow for nine decimals at the most, so a larger mostDecimals would need more entries here.
    static constexpr std::array limits{99.9999,        0.0999999,      0.00999999,
                                       0.000999999,    0.0000999999,   0.00000999999,
                                       0.000000999999, 0.0000000999999};
    if (value > 999.999)
        return NumberHelper::GetNumString(value, 0);
    // With mostDecimals at 9, 150 keeps one decimal, 0.5 passes the first bound and gets two, and
    // 0.05 passes the second as well and gets three. With mostDecimals at 3, 0.0005 stops at three
    // too. The test of decimals comes first and so guards the index.
    int decimals = 1;
    while (decimals < mostDecimals && value <= limits[size_t(decimals - 1)])
        ++decimals;
    return Decimals(value, decimals);
}
}  // namespace

std::string CharacterPanel::ToStringForMultiply(double value) { return FactorText(value, 3); }

std::string CharacterPanel::ToStringForMultiplySmall(double value) { return FactorText(value, 9); }

std::string CharacterPanel::ToStringForMultiplyForSummonInfo(double value) {
    // From about one upwards two decimals are enough: 1.5 gets two, 0.5 gets three. The bound lies
    // a little under 1 so that a factor a rounding error short of it is still written like 1.
    return Decimals(value, value > 0.999999 ? 2 : 3);
}

// --- the sheet

void CharacterPanel::_RefreshCharaterInfo() {
    // Cleared before the test for a hero, so a request made while none is chosen is dropped and
    // not tried again each frame.
    _reserveCharacterInfo = false;
    if (!currentAttr)
        return;
    const AttributeContainer& hero = *currentAttr;
    const CharacterCsvData& row = *hero.csvData;
    textName->text =
        Format("{0} {1} <size=80%>Lv.</size>{2}", GradeTitle(hero.Grade()), row.name, hero.Level());
    ShowPower(hero);
    ShowStats(hero);
    imageElement->sprite = CharacterIconSystem::GetElementSmallIcon(EnumName(row.element));
    imageIllust->sprite = CharacterIconSystem::GetIllust(row.uniqueId);
    livingHero->Show(hero);
    imageUpgradeStarPriceIcon->sprite = imageChangeFragmentIcon->sprite =
        CharacterIconSystem::GetEquipmentIcon(row.uniqueId);
    // This only sets a flag; the stars and fragments are drawn by _RefreshFragment later, so other
    // requests made until then cost nothing more.
    RefreshFragment();
    ShowLevelUp(*hero.characterInfo);
}

// Whatever made the hero stronger, be it a level, a sword or an ability, it is glad of it.
void CharacterPanel::ShowPower(const AttributeContainer& hero) {
    double power = hero.GetPower();
    textPower->text = Format(LC("전투력 : {0}"), NumberHelper::GetNumString(power, 0));
    // A shownPower of 0 means that nothing has been shown to compare with, so the first showing
    // stays quiet. From 1000 to 1200 the text sparkles and the hero cheers; from 1200 to 1100
    // nothing happens, but 1100 becomes the new mark, and a later 1150 counts as a rise again.
    if (shownPower > 0 && power > shownPower) {
        TweenVnExtension::DOSparkle(textPower->object,
                                    {.ignoreTimeScale = true, .maxScale = 1.15f});
        livingHero->Cheer();
    }
    shownPower = power;
}

// The attack type of the hero's row decides between the physical and the magical stats, and the
// range type of its first skill between melee and ranged. The list of skills must therefore not be
// empty.
void CharacterPanel::ShowStats(const AttributeContainer& hero) {
    using enum AttributeType;
    auto stat = [&](AttributeType type) { return hero.GetStatBaseValue(type); };
    auto amount = [&](AttributeType type) { return NumberHelper::GetNumString(stat(type), 0); };
    auto percent = [](double value) { return Format("{0:F1}%", value); };
    auto factor = [](double value) { return Format("x{0:F2}", value); };
    bool physical = hero.csvData->attackType == AttackType::physical;
    bool melee = hero.skillUser->skillContainer.skills.at(0)->rangeType == RangeType::Melee;

    textLife->text = amount(life);
    textAttackTitle->text =
        physical ? Format("{0}<size=75%> ({1})</size>", LC("<color=#ff8888>물리</color> 공격력"),
                          LC(melee ? "근접" : "원거리"))
                 : LC("<color=#8888ff>마법</color> 공격력");
    imageAttackType->sprite = CharacterIconSystem::GetEquipmentIcon(
        physical ? "ui_icon_physical_attack" : "ui_icon_magical_attack");
    textAttack->text = amount(physical ? physicalAttack : magicalAttack);
    textPhysicalArmor->text = amount(physicalArmor);
    textMagicalArmor->text = amount(magicalArmor);
    // The rate is printed as it stands, so 25 reads 25.0%, while the critical value below goes
    // through HitRules and is a factor: 1.5 becomes 150.0%.
    textCriticalRate->text = percent(stat(criticalRatePoint));
    textCriticalValue->text = percent(HitRules::CriticalValue(stat(criticalValue)) * 100);
    textCriticalResist->text = percent(stat(criticalResist));
    textHealBonus->text = factor(stat(healBonus));
    textCoolBonus->text = factor(stat(coolBonusRate));
    textDamageTitle->text =
        Format("<color={0}>{1}</color>", physical ? "#ff8888" : "#8888ff", LC("주는 피해"));
    // The buff has no part in these two, since the power counts them and leaves buffs out.
    double dealt = AdBuff::attack.Factor() * stat(physical ? physicalDamage : magicalDamage);
    // The damage factors multiply. With a buff of 2, physical damage of 1.5 and melee damage of
    // 1.2 the label reads x3.60. A magical hero has no factor for range, hence the 1 in its place.
    textDamage->text = factor(dealt * (physical ? stat(melee ? meleeDamage : rangeDamage) : 1));
    textReceiveDamage->text = factor(stat(receivedDamage));
    textHaste->text = factor(stat(haste));
    textMoveSpeedRate->text = factor(stat(moveSpeedRate));
}

void CharacterPanel::OnChangeStat(const StatChanges& changes, AttributeContainer* container,
                                  const std::vector<std::string>* skills) {
    // Heroes are matched by their id, not by the container's address; changes to other heroes are
    // passed over.
    if (currentAttr && container && container->UniqueId() == currentAttr->UniqueId())
        Tooltips::ShowChangeStatTooltipBubble(StageInfoUI::GetStringForChage(changes, skills),
                                              PlaceOfChanges().Position(), 3, nullptr);
}

const SceneObject& CharacterPanel::PlaceOfChanges() const {
    const BackButtonElement* top = BackButtonManager::instance
                                       ? BackButtonManager::instance->GetLastElementNonOffing()
                                       : nullptr;
    // An element whose frame contains this panel does not cover it, so the changes stay beside the
    // hero. A top element elsewhere counts as a popup over the page, provided that a place beside
    // it has been set.
    bool covered = top && !object->IsChildOf(*top->frame);
    return covered && changesBesidePopup ? *changesBesidePopup : *changeStatShowPosObj;
}

// --- levels

void CharacterPanel::ShowLevelUp(const CharacterInfo& hero) {
    bool belowTop = hero.level < GameConst::MaxHunterLevel;
    bool second = HeroGrowth::UsesSecondButton(hero.level);
    bool affordable = HeroGrowth::CanLevelUp(hero);
    // Both buttons get the same price, state and limit; which of the two is seen is settled
    // afterwards by the level alone.
    textLevelUpPrice->text = textLevelUpPrice2->text =
        belowTop ? NumberHelper::GetNumString(double(hero.GetNeedExp()), 0) : "MAX";
    buttonLevelUp->interactable = buttonLevelUp2->interactable = belowTop;
    for (Button* button : {buttonLevelUp, buttonLevelUp2}) {
        HeroWidgets::ShowMax(*button, !belowTop);
        HeroGrowth::ShowLimit(*button, hero.level);
    }
    buttonLevelUp->object->SetActive(!second);
    buttonLevelUp2->object->SetActive(second);
    iconNoticeLevelUp->SetActive(affordable && !second);
    iconNoticeLevelUp2->SetActive(affordable && second);
}

void CharacterPanel::OnChangeUserInfoLong(const std::string& key, int64_t) {
    // Other values of the user have no bearing on the notices handled here.
    if (key != "gold" && key != "ingot")
        return;
    if (currentAttr) {
        bool affordable = HeroGrowth::CanLevelUp(*currentAttr->characterInfo);
        iconNoticeLevelUp->SetActive(affordable);
        iconNoticeLevelUp2->SetActive(affordable);
    }
    // Asked for even with no hero chosen, as it does not depend on currentAttr being set.
    RefreshNotice();
}

void CharacterPanel::OnClickLevelUp() {
    if (!currentAttr || !HeroGrowth::LevelUp(*currentAttr))
        return;
    VfxUtil::ShowLevelUpEffect(imageIllust);
    HeroWidgets::Restart(levelUpEffect);
}

// --- stars

bool CharacterPanel::IsLockUpgradeStar() {
    const GuideManager* guide = GuideManager::instance;
    // Without a guide manager, zeros stand in for its quest and speech positions, and the user's
    // own quest index is still taken into account.
    return HeroGrowth::IsStarLocked(User::instance->userInfo->guideQuestIdx,
                                    guide ? guide->guideQuestIdx : 0,
                                    guide ? guide->confirmedSpeechItemIdx : 0);
}

void CharacterPanel::_RefreshFragment() {
    _reserveFragment = false;
    if (!currentAttr)
        return;
    const CharacterInfo& hero = *currentAttr->characterInfo;
    bool exchanges = HeroGrowth::HasAllStars(hero);
    bool locked = IsLockUpgradeStar();
    // Having what a star costs is not enough: while the lock holds, the notice stays off and the
    // button cannot be pressed.
    bool ready = HeroGrowth::CanRaiseStar(hero) && !locked;
    buttonUpgradeStar->object->SetActive(!exchanges);
    buttonChangeFragment->object->SetActive(exchanges);
    iconNoticeUpgradeStar->SetActive(ready);
    // A hero with all stars trades its fragments instead. The price and the lock belong to the
    // star button, which is hidden by now, so they are left as they were.
    if (exchanges) {
        int fragments = HeroGrowth::FragmentsOf(hero);
        buttonChangeFragment->interactable = fragments > 0;
        textChangeFragment->text = NumberText(fragments, "N0");
        return;
    }
    textUpgradeStarPrice->text = HeroGrowth::StarPriceText(hero);
    buttonUpgradeStar->interactable = ready;
    objectLockUpgradeStar->SetActive(locked);
}

void CharacterPanel::OnClickUpgradeStar() {
    if (!currentAttr || !HeroGrowth::RaiseStar(*currentAttr))
        return;
    // The quest is counted before the save is asked for, so that one request follows both the new
    // star and the count.
    User::instance->AddQuestCount(QuestMission::upgradeStar, 1);
    GameSaveDataManager::instance->SaveToServerNow(false);
    ShowUpgradeStarEffect();
    VfxUtil::ShowUpgradeStarEffect(imageIllust);
}

void CharacterPanel::ShowUpgradeStarEffect() {
    HeroWidgets::Restart(upgradeStarEffect);
    // A timer still running from an earlier star would cut the new effect short: with stars at 0
    // and 3 seconds, the first timer would hide the second effect after one second.
    if (upgradeStarEffect_iid != -1)
        vn::cancelCall(upgradeStarEffect_iid);
    // Runs on unscaled time, so a paused or slowed game does not keep the effect on. The panel may
    // be gone when the call comes, hence the test of self.
    upgradeStarEffect_iid = vn::delayCallIgnoreTimeScale(starEffectSeconds, [self = Ref(this)] {
        if (!self)
            return;
        // The call has run, so its id is forgotten and the next star does not try to cancel it.
        self->upgradeStarEffect_iid = -1;
        self->upgradeStarEffect->SetActive(false);
    });
}

void CharacterPanel::OnClickChangeFragment() {
    int count = currentAttr ? HeroGrowth::ExchangeFragments(*currentAttr->characterInfo) : 0;
    // No hero, or nothing exchanged, ends here without a save or a popup.
    if (count == 0)
        return;
    tempRewards = {VEKReward(VEKReward::Type::darkMatter, count)};
    GameSaveDataManager::instance->SaveToServerNow(false);
    PopupReward::instance->SetRewards(tempRewards, "", LC("교환"));
}
