/*
 * Shows one set of six pieces and lets the player claim its bonus. SetSetBonus fills what is fixed
 * for a row; RefreshInfo derives the rest from the pieces held and from the level in
 * SetBonusLevels. A click only asks SetBonusLevels to raise the level, and the new state appears
 * with the next RefreshInfo. _clikckedGet carries the click over to that refresh.
 */
#include "ui/items/sets/EquipmentSetBonusItem.h"

#include <algorithm>

#include "battle/units/CharacterIconSystem.h"
#include "core/present/EffectAnimations.h"
#include "core/present/VnWidgetExtension.h"
#include "data/tables/SetBonusCsvData.h"
#include "player/User.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/RankHelper.h"
#include "ui/framework/UiSound.h"
#include "ui/heroes/HeroWidgets.h"
#include "ui/items/sets/SetBonusLevels.h"

REGISTER_COMPONENT(EquipmentSetBonusItem)

namespace {
// Worn or not.
bool IsHeld(const EquipmentCsvData* row) {
    // Compares the addresses of table rows, not their ids. An entry whose count is 0 is not held.
    return std::ranges::any_of(User::instance->userInfo->equipments, [row](const auto& piece) {
        return piece->csvData == row && piece->count > 0;
    });
}
}  // namespace

void EquipmentSetBonusItem::OnCreated() {
    buttonGet->eventClick.Add(this, &EquipmentSetBonusItem::OnClickGet);
}

std::array<const EquipmentCsvData*, 6> EquipmentSetBonusItem::Pieces() const {
    return {csvData->equipmentCsvData1, csvData->equipmentCsvData2, csvData->equipmentCsvData3,
            csvData->equipmentCsvData4, csvData->equipmentCsvData5, csvData->equipmentCsvData6};
}

bool EquipmentSetBonusItem::IsCollectAll() const { return std::ranges::all_of(Pieces(), IsHeld); }

bool EquipmentSetBonusItem::IsComplete() const { return SetBonusLevels::get(*csvData) > 0; }

void EquipmentSetBonusItem::SetSetBonus(const SetBonusCsvData& row) {
    csvData = &row;
    for (size_t i = 0; i < Pieces().size(); ++i) {
        // The layout must supply six items: `at` throws if there are fewer, and the plain indexing
        // after it and in RefreshInfo relies on that.
        equipments.at(i)->SetEquipmentCsvData(Pieces()[i], 0);
        equipments[i]->imageFrame->sprite = CharacterIconSystem::GetRankFrame(int(row.rank));
    }
    reward->SetReward(row.reward);
    textTitle->text = Format(LC("{0}등급 세트 :"), row.subRank);
    textTitle->color = RankHelper::GetColor(row.rank);
    RefreshInfo();
}

void EquipmentSetBonusItem::RefreshInfo() {
    for (size_t i = 0; i < Pieces().size(); ++i) {
        bool held = IsHeld(Pieces()[i]);
        equipments[i]->imageLock->object->SetActive(!held);
        held ? equipments[i]->SetNormalColor() : equipments[i]->SetDisabledColor();
    }
    // Six pieces at level 0 are claimable and five are not. From level 1 on the set is complete,
    // even if a piece is no longer held.
    bool complete = IsComplete(), claimable = IsCollectAll() && !complete;
    SetButtonInteractables(IsCollectAll());
    textDesc->text =
        Format(complete ? csvData->descGreenColored : csvData->descRedColored, csvData->stat1Value);
    iconNotice->SetActive(claimable);
    fxCollectAll->SetActive(claimable);
    buttonGet->object->SetActive(!complete);
    objectComplete->SetActive(complete);
    fxComplete->SetActive(complete);
    // Reading the flag also clears it, so the effect plays on the first refresh after a click and
    // not on later ones.
    if (std::exchange(_clikckedGet, false))
        ShowGetEffectAni();
    ShowShine();
}

void EquipmentSetBonusItem::ShowShine() {
    // A refresh can come while the entry is hidden. Nothing starts then; OnEnabled calls this
    // again when the entry appears.
    if (!imageShine || !object->ActiveInHierarchy())
        return;
    imageShine->object->SetActive(iconNotice->ActiveSelf());
    if (iconNotice->ActiveSelf())
        TweenVnExtension::DOShineStart(imageShine, .5f, {}, 0, .166f, 2, true);
}

void EquipmentSetBonusItem::SetButtonInteractables(bool value) {
    VnWidgetExtension::SetInteractableExt(buttonGet, value);
}

void EquipmentSetBonusItem::OnClickGet() {
    if (IsComplete())
        return AlertUI::Show("이미 보상을 받았습니다.");
    ShowClickGetEffectAni(IsCollectAll());
    // Both this and the flag come before `raise`, because a store may announce the change within
    // that call. RefreshInfo would then run at once, needing the flag and setting the button anew.
    SetButtonInteractables(false);
    _clikckedGet = true;
    SetBonusLevels::raise(*csvData);
}

void EquipmentSetBonusItem::ShowClickGetEffectAni(bool success) {
    HeroWidgets::Flash(buttonGet->object);
    if (success)
        UiSound::Play(&AudioClips::upgradeSound);
}

void EquipmentSetBonusItem::ShowGetEffectAni() {
    for (Item* piece : equipments)
        HeroWidgets::Pop(piece->imgGroup);
    HeroWidgets::Flash(textDesc->object);
}
