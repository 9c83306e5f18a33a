/*
 * Decides whether a hero may gain a level or a star, and takes the payment. Levels cost gold and
 * are bounded by the player's cap; stars cost fragments, which are kept as equipment under the
 * hero's own id. The Can... checks and price queries change nothing, while `LevelUp`, `RaiseStar`
 * and `ExchangeFragments` test their conditions again before they touch the player's data.
 */
#include "ui/heroes/HeroGrowth.h"

#include "data/GameConst.h"
#include "data/tables/EquipmentCsvData.h"
#include "engine/text/Format.h"
#include "engine/ui/Label.h"
#include "player/AttributeContainer.h"
#include "player/User.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/ProgressText.h"

namespace {
constexpr int starLesson = 6;

// Fragments leave by being picked up in a negative number; `at` throws for a hero without an
// equipment row.
void SpendFragments(const CharacterInfo& hero, int count) {
    User::instance->PickEquipment(*EquipmentCsvData::dict.at(hero.uniqueId), -count);
}
}  // namespace

bool HeroGrowth::CanLevelUp(const CharacterInfo& hero) {
    const User& user = *User::instance;
    return hero.level < user.GetMaxLevel() && user.userInfo->gold >= hero.GetNeedExp();
}

bool HeroGrowth::RefuseAtLevelCap(int level) {
    if (level < User::instance->GetMaxLevel())
        return false;
    // Below the game's highest level research can still raise the cap, so the text points there;
    // at the highest level nothing can.
    AlertUI::Show(level < GameConst::MaxHunterLevel
                      ? "더 이상 레벨을 올릴 수 없습니다.\n던전 연구로 회사 레벨을 올려야 합니다."
                      : "더 이상 강화할 수 없습니다.");
    return true;
}

void HeroGrowth::ShowLimit(const Component& owner, int level) {
    SceneObject* plate = owner.object->Find("Limit");
    if (!plate)
        return;
    int limit = User::instance->GetMaxLevel();
    plate->SetActive(level >= limit && limit < GameConst::MaxHunterLevel);
    plate->Find("Text")->GetComponent<Label>()->text =
        Format(LC("한계 {0}: 던전 연구로 올려요"), limit);
}

bool HeroGrowth::LevelUp(AttributeContainer& hero) {
    User& user = *User::instance;
    if (RefuseAtLevelCap(hero.Level()))
        return false;
    // Read before the level rises, so the sum compared with the gold is the very sum paid.
    int64_t price = hero.characterInfo->GetNeedExp();
    if (user.userInfo->gold < price) {
        AlertUI::Show("돈이 부족합니다.");
        return false;
    }
    hero.AddLevel(1);
    user.AddLong("gold", -price);
    user.AddQuestCount(QuestMission::levelUpHunter, 1);
    user.CompleteEndedQuests();
    return true;
}

int HeroGrowth::FragmentsOf(const CharacterInfo& hero) {
    return User::instance->GetNonEquipableEquipmentCount(hero.uniqueId);
}

bool HeroGrowth::HasAllStars(const CharacterInfo& hero) {
    return hero.grade >= GameConst::CharacterMaxGrade;
}

int HeroGrowth::StarPrice(const CharacterInfo& hero) {
    // The present grade picks the price: a hero of grade 3 pays entry 3. A grade outside the table
    // throws.
    return GameConst::CharacterUpgradeStarPrice.at(size_t(hero.grade));
}

bool HeroGrowth::CanRaiseStar(const CharacterInfo& hero) {
    // The test for all stars comes first, so no price is looked up for a hero at the highest
    // grade.
    return !HasAllStars(hero) && FragmentsOf(hero) >= StarPrice(hero);
}

std::string HeroGrowth::StarPriceText(const CharacterInfo& hero) {
    return ProgressText(FragmentsOf(hero), StarPrice(hero));
}

bool HeroGrowth::RaiseStar(AttributeContainer& hero) {
    const CharacterInfo& info = *hero.characterInfo;
    if (!CanRaiseStar(info))
        return false;
    // Must be taken before `AddGrade`, as the price depends on the grade; afterwards the next
    // star's price would be charged.
    int price = StarPrice(info);
    hero.AddGrade(1);
    SpendFragments(info, price);
    return true;
}

int HeroGrowth::ExchangeFragments(const CharacterInfo& hero) {
    int count = FragmentsOf(hero);
    if (count < 1 || !HasAllStars(hero))
        return 0;
    SpendFragments(hero, count);
    User::instance->AddInt("darkMatter", count);
    return count;
}

bool HeroGrowth::IsStarLocked(int playersLesson, int guidesLesson, int confirmedSpeech) {
    // At lesson 5 stars are locked, at 7 open. At 6 they open once the guide has reached 6 too and
    // one speech is confirmed.
    if (playersLesson != starLesson)
        return playersLesson < starLesson;
    return guidesLesson < starLesson || confirmedSpeech < 1;
}
