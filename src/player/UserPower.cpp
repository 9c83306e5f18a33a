/*
 * Rates each hero with a single number, ranks the heroes by it, and uses the sums for teams and
 * for choosing a chapter. InitAttr ties a hero of the record to its scene object, enters it in the
 * lists and sets needCalcPower. GetCharacterPowers then sorts and sums once and keeps the totals
 * in userInfo until that flag is set again. The chapter choice reads the stored power5 as it
 * stands, so the totals have to be brought up to date first.
 */
#include <algorithm>
#include <cmath>

#include "battle/Prefabs.h"
#include "battle/skills/SectorEntity.h"
#include "battle/skills/Skill.h"
#include "battle/units/BattleContext.h"
#include "battle/units/SkillUser.h"
#include "core/collections/ListExtensions.h"
#include "data/rules/PowerRules.h"
#include "data/tables/ChapterCsvData.h"
#include "data/tables/CharacterCsvData.h"
#include "player/AttributeContainer.h"
#include "player/User.h"

double AttributeContainer::GetPower() const {
    using enum AttributeType;
    auto base = [&](AttributeType attribute) { return GetStatBaseValue(attribute); };
    bool isPhysical = csvData->attackType == AttackType::physical;
    double attackValue = base(isPhysical ? physicalAttack : magicalAttack);
    // The square root dampens the damage multiplier: a value of 4 only doubles the factor.
    double factor = std::sqrt(base(isPhysical ? physicalDamage : magicalDamage));
    // The first skill decides between the melee and the range bonus, and only for physical
    // attackers. Without a first skill neither bonus applies.
    Skill* basic = skillUser->skillContainer.At(0);
    if (isPhysical && basic && basic->rangeType == RangeType::Melee)
        factor *= base(meleeDamage);
    else if (isPhysical && basic && basic->rangeType == RangeType::Range)
        factor *= base(rangeDamage);
    // A healer gets a third of the bonus above 1: a healBonus of 1.6 gives a factor of 1.2.
    if (csvData->rule == CharacterCsvData::Rule::healer)
        factor *= (base(healBonus) - 1) / 3 + 1;
    // Armor is divided by the share of damage received, so a share of 0.5 doubles its worth. Life
    // counts a tenth: 1000 life adds 100.
    double defence =
        (base(physicalArmor) / base(receivedPhysicalDamage) + base(AttributeType::life) * 0.1 +
         base(magicalArmor) / base(receivedMagicalDamage)) *
        PowerRules::CriticalDefence(base(criticalResist));
    double offence =
        base(haste) * (attackValue * factor *
                       PowerRules::CriticalAttack(base(criticalRatePoint), base(criticalValue)));
    // Each point of base cost adds five percent on top of the last, so a cost of 3 multiplies the
    // sum by about 1.158.
    return (defence + offence) * std::pow(1.05, skillUser->GetTotalBaseCost());
}

// Tries the piece on without equipping it. The worn piece of the same slot is taken out of the
// stats first, or both would count, and the saved copy of the stats is put back at the end.
double AttributeContainer::GetPowerWith(EquipmentInfo& piece) {
    const auto sheet = stats;
    if (const auto& worn = equippedEquipments[size_t(piece.csvData->slot)])
        SetEquipmentStats(*worn, false, false);
    SetEquipmentStats(piece, true, false);
    double power = GetPower();
    stats = sheet;
    return power;
}

User::Powers User::GetCharacterPowers() {
    if (!needCalcPower)
        return {userInfo->powerAll, userInfo->power5, userInfo->power1};
    // Scores are worked out once before sorting, because the comparison runs many times and
    // GetPower isn't cheap to repeat.
    std::map<AttributeContainer*, double> scores;
    for (const auto& attr : attrsForPowerSort)
        scores[attr] = attr->GetPower();
    std::stable_sort(attrsForPowerSort.begin(), attrsForPowerSort.end(),
                     [&](const auto& a, const auto& b) { return scores[a] > scores[b]; });
    Powers powers;
    for (size_t i = 0; i < attrsForPowerSort.size(); ++i) {
        if (attrsForPowerSort[i]->myCharacterIdx < 0)
            continue;
        double score = scores[attrsForPowerSort[i]];
        if (i == 0)
            powers.best1 = score;
        // With own heroes at 50, 40, 30, 20, 10 and 5, best1 is 50, best5 is 150 and all is 155.
        if (i < 5)
            powers.best5 += score;
        powers.all += score;
    }
    // The flag and the stored totals are settled before the event, so a listener that asks for the
    // powers gets them without a new calculation.
    needCalcPower = false;
    userInfo->powerAll = powers.all;
    userInfo->power5 = powers.best5;
    userInfo->power1 = powers.best1;
    eventChangePower(powers.all, powers.best5, powers.best1);
    return powers;
}

// Brings the order up to date, then returns the live list itself, which a later InitAttr extends.
const std::vector<Ref<AttributeContainer>>& User::GetAttrsForPowerSort() {
    GetCharacterPowers();
    return attrsForPowerSort;
}

double User::SumPowers(const std::vector<std::string>& heroIds) {
    GetCharacterPowers();
    double power = 0;
    // An id without a hero adds nothing to the sum.
    for (const std::string& id : heroIds)
        if (AttributeContainer* attr = GetAttrByUniqueId(id))
            power += attr->GetPower();
    return power;
}

double User::GetTeamPower(const std::string& team) {
    return SumPowers(ListExtensions::CopyRange(userInfo->GetTeamCharacters(team), 0, 5));
}

double User::GetAdventurePower(int chapterNum) {
    const UserInfo::Team* team = userInfo->GetAdventure(chapterNum);
    return team ? SumPowers(ListExtensions::CopyRange(*team, 0, 5)) : 0;
}

double User::GetTempTeamPower(const std::vector<std::string>& heroIds) {
    return SumPowers(heroIds);
}

AttributeContainer* User::GetAttrByUniqueId(const std::string& uniqueId) const {
    auto attr = myAttrs.find(uniqueId);
    return attr == myAttrs.end() ? nullptr : attr->second.Get();
}

// An index of 0 stands for no hero and finds nothing.
AttributeContainer* User::GetAttrByCharacterIdx(int64_t characterIdx) const {
    if (characterIdx != 0)
        for (const auto& attr : attrList)
            if (attr && attr->characterInfo && attr->characterInfo->characterIdx == characterIdx)
                return attr;
    return nullptr;
}

AttributeContainer* User::GetAttrByUniqueIdForLevelItems(const std::string& uniqueId) {
    if (SceneObject* items = BattleContext::Get().levelItems)
        for (SceneObject* child : items->Children())
            if (child->name == uniqueId)
                return child->GetComponent<AttributeContainer>();
    return nullptr;
}

namespace {
// A scene need not hold all heroes that anybody might ever own.
AttributeContainer* PutOnLevelItems(const std::string& uniqueId) {
    SceneObject* pref = Prefabs::Load("Prefab/Character/" + uniqueId);
    SceneObject* items = BattleContext::Get().levelItems;
    if (!pref || !items)
        return nullptr;
    SceneObject& hero = Instantiate(*pref, items);
    // GetAttrByUniqueIdForLevelItems searches by object name, so the copy needs the plain id to be
    // found next time.
    hero.name = uniqueId;
    hero.SetActive(false);
    return hero.GetComponent<AttributeContainer>();
}
}  // namespace

void User::InitAttr(int idx) {
    const std::shared_ptr<CharacterInfo>& hero = userInfo->myCharacters.at(idx);
    const CharacterCsvData& row = *CharacterCsvData::dict.at(hero->uniqueId);
    AttributeContainer* attr = GetAttrByUniqueIdForLevelItems(row.uniqueId);
    if (!attr)
        attr = PutOnLevelItems(row.uniqueId);
    // A hero without a prefab or a place to put it enters none of the lists, so it has no share in
    // the powers.
    if (!attr)
        return;
    // Awake for a moment, so that its parts find each other, but without a place on the field.
    auto* sector = attr->GetComponent<SectorEntity>();
    sector->enabled = false;
    attr->object->SetActive(true);
    attr->teamIdx = 0;
    attr->SetUserInfo(userInfo);
    attr->myCharacterIdx = idx;
    attr->SetCharacterInfo(hero);
    attr->SetCsvData(row, false);
    attr->skillUser->SetSkillIdx();
    attrList.push_back(attr);
    attrsForPowerSort.push_back(attr);
    needCalcPower = true;
    myAttrs[hero->uniqueId] = attr;
    attr->object->SetActive(false);
    sector->enabled = true;
}

// With nothing cleared the target is the very first chapter. After the last chapter nextData is
// null, which callers have to expect.
const ChapterCsvData* User::GetTargetChapterDataWithoutPower() const {
    if (userInfo->clearedChapterNum == 0)
        return ChapterCsvData::dictList.at(1).at(0);
    return ChapterCsvData::chapterNumDict.at(userInfo->clearedChapterNum)->nextData;
}

const ChapterCsvData* User::GetTargetChapterDataWithPower(bool recommendPower) const {
    const ChapterCsvData* chapter = GetTargetChapterDataWithoutPower();
    if (!chapter)
        return ChapterCsvData::dictList.at(18).at(40);
    // Steps back until power5 suffices: with 900, and chapters asking for 1000, 950 and 880, it
    // stops at 880. The first chapter ends the walk even when it asks for more.
    while (chapter->prevData &&
           (recommendPower ? chapter->recommendPower : chapter->needPower) > userInfo->power5)
        chapter = chapter->prevData;
    return chapter;
}
