/*
 * Lists the chance of each hero or each piece at one summon level and lets the player step through
 * the levels. SetPickupInfo takes the banner and the kind of summon and chooses the level to start
 * at; the two arrows change that level through StepLevel. Both ways end in RefreshInfo, which
 * fills the list, the note and the arrows from currentLevel, summon and pickUpInfo.
 */
#include "ui/summon/PopupSummonOneRateInfo.h"

#include <algorithm>
#include <ranges>

#include "data/GameConst.h"
#include "data/tables/CharacterCsvData.h"
#include "player/User.h"
#include "ui/framework/ListEntries.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/RankHelper.h"
#include "ui/framework/UiSound.h"
#include "ui/summon/SummonRules.h"

REGISTER_COMPONENT(SummonOneRateItem)
REGISTER_COMPONENT(PopupSummonOneRateInfo)

namespace {
using List = SummonRateCsvData::Type;

// The best first.
std::vector<const CharacterCsvData*> ListedHeroes() {
    std::vector<const CharacterCsvData*> heroes;
    for (const auto& [id, row] : CharacterCsvData::dict)
        if (!row->isMonster && row->subRank != "N" && row->subRank != "F")
            heroes.push_back(row);
    // The sort is stable, so heroes of equal rank keep the order they have in the table.
    std::ranges::stable_sort(heroes, std::greater(), &CharacterCsvData::rank);
    return heroes;
}
}  // namespace

void SummonOneRateItem::SetCharacter(const CharacterCsvData& hero, float rate) {
    item->SetEquipmentCsvData(hero.uniqueId, 0);
    textName->text = item->tooltipStr = hero.name;
    // The colours are shifted by one against the ranks: a rank of value 2 takes entry 3.
    textName->color = GameConst::SimpleRankColors.at(size_t(hero.rank) + 1);
    textRate->text = SummonRateText(rate);
}

void SummonOneRateItem::SetEquipment(const EquipmentCsvData& piece, float rate) {
    item->SetEquipmentCsvData(&piece, 0);
    item->textLevel->object->SetActive(false);
    textName->text = piece.name;
    textName->color = RankHelper::GetColor(piece.rank);
    textRate->text = SummonRateText(rate);
}

void PopupSummonOneRateInfo::OnCreated() {
    buttonPrev->eventClick.Add(this, [this] { StepLevel(-1); });
    buttonNext->eventClick.Add(this, [this] { StepLevel(1); });
    // Making so many cells takes longer than a frame may, so it happens while the game loads.
    if (type == List::equipment)
        ListEntries::At<SummonOneRateItem>(
            *itemParent, std::max(0, int(EquipmentCsvData::subRankEquipmentList.size()) - 1));
}

void PopupSummonOneRateInfo::SetPickupInfo(const PickUpInfo* banner, SummonType newSummon) {
    SetOn(false);
    summon = newSummon;
    int level = SummonKind::Of(summon).ShownLevel(User::instance->GetSummonLevel(summon));
    // The level last looked at survives only while the player's own stays the same. Own level 3,
    // stepped to 5: the next opening shows 5 again; once the own level is 4, it shows 4. As
    // ownLevel starts at 0, the first opening takes the player's level.
    if (std::exchange(ownLevel, level) != level)
        currentLevel = level;
    // A copy is kept, because each later step of the level needs the banner again.
    pickUpInfo = banner ? std::optional(*banner) : std::nullopt;
    RefreshInfo();
}

void PopupSummonOneRateInfo::StepLevel(int step) {
    currentLevel += step;
    RefreshInfo();
    UiSound::Play(&AudioClips::costumeSelectSound);
}

void PopupSummonOneRateInfo::RefreshInfo() {
    // Cells are taken by number from 0, so a refresh writes over those of the one before.
    int used = 0;
    auto next = [&]() -> SummonOneRateItem& {
        return ListEntries::At<SummonOneRateItem>(*itemParent, used++);
    };
    if (type == List::character)
        for (const CharacterCsvData* hero : ListedHeroes())
            next().SetCharacter(
                *hero, PublishedRate(*hero, currentLevel, pickUpInfo ? &*pickUpInfo : nullptr));
    else if (type == List::equipment)
        for (const EquipmentCsvData* piece :
             std::views::reverse(EquipmentCsvData::subRankEquipmentList))
            next().SetEquipment(*piece, PublishedRate(*piece, currentLevel));
    textHeroNote->object->SetActive(type == List::character);
    textHeroNote->text = Format(LC("천장 포함 A급 합계: {0}\n목록에 없는 F급 합계: {1}"),
                                SummonRateText(RateOfAWithCeiling(currentLevel)),
                                SummonRateText(HeroLetterRate("F", currentLevel)));
    // StepLevel checks no bounds itself; these two lines keep its steps between 1 and the highest
    // level.
    buttonPrev->interactable = currentLevel > 1;
    buttonNext->interactable = currentLevel < SummonKind::Of(summon).MaxLevel();
    textLevelTitle->text = Format(LC("Lv.{0} 확률"), currentLevel);
    textLevelButton->text = Format("Lv.{0}", currentLevel);
}
