/*
 * Keeps an in-battle panel in step with one hero and turns taps into level-ups, star raises,
 * enchants, breakthroughs and reforges. SetAttributeContainer chooses the hero; RefreshInfo then
 * redraws the buttons and slots from it, also on enabling and on the user events subscribed to in
 * OnCreated. The item buttons and their handlers share the selection and read it through
 * SelectedPiece, so the slots must be filled before those buttons are drawn. Click handlers leave
 * the growth itself to HeroGrowth and EquipmentGrowth and play effects only after these report
 * success. OnLateFrame separately holds the panel beside the chosen portrait.
 */
#include "ui/heroes/SimpleUpgradePanel.h"

#include "battle/units/CharacterIconSystem.h"
#include "data/GameConst.h"
#include "data/tables/EquipmentCsvData.h"
#include "data/text/NumberHelper.h"
#include "presentation/view/VfxUtil.h"
#include "ui/battle/StageInfoUI.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/Tooltips.h"
#include "ui/framework/UiSound.h"
#include "ui/framework/effects/FxUiEnchant.h"
#include "ui/guide/GuideManager.h"
#include "ui/heroes/CharacterPanel.h"
#include "ui/heroes/HeroGrowth.h"
#include "ui/heroes/HeroWidgets.h"
#include "ui/items/EquipmentGrowth.h"
#include "ui/items/Item.h"

REGISTER_COMPONENT(SimpleUpgradePanel)

namespace {
std::string Amount(int64_t value) { return NumberHelper::GetNumString(double(value), 0); }

// Gives null unless the battle UI exists, has a current portrait, and that portrait's selection
// mark is showing. Callers must check, since effects and placement have no target otherwise.
const CharacterButton* ChosenPortrait() {
    const CharacterButton* button =
        StageInfoUI::Instnace ? StageInfoUI::Instnace->currentCharacterButton : nullptr;
    return button && button->imageSelected->ActiveSelf() ? button : nullptr;
}
}  // namespace

void SimpleUpgradePanel::OnCreated() {
    buttonUpgradeStar->eventClick.Add(this, &SimpleUpgradePanel::OnClickUpgradeStar);
    buttonLevelUp->eventClick.Add(this, &SimpleUpgradePanel::OnClickLevelUp);
    // Both level buttons share one handler, which works out from the hero's level which of them
    // was showing.
    buttonLevelUp2->eventClick.Add(this, &SimpleUpgradePanel::OnClickLevelUp);
    buttonUpgradeEquipment->eventClick.Add(this, &SimpleUpgradePanel::OnClickUpgradeEquipment);
    buttonModifyEquipment->eventClick.Add(this, &SimpleUpgradePanel::OnClickModifyEquipment);
    buttonBreakthroughEquipment->eventClick.Add(this,
                                                &SimpleUpgradePanel::OnClickBreakthroughEquipment);
    for (Item* item : equippedItems)
        item->eventSelectItem.Add(this, &SimpleUpgradePanel::OnSelectItem);

    User& user = *User::instance;
    // Events can arrive while no hero is set, so the container is tested before it is read.
    auto isMine = [this](int64_t characterIdx) {
        return attributeContainer &&
               attributeContainer->characterInfo->characterIdx == characterIdx;
    };
    user.eventChangeEquipment.Add(this, [this, isMine](EquipmentInfo& item) {
        RefreshIf(isMine(item.characterIdx) ||
                  (attributeContainer && item.uniqueId == attributeContainer->UniqueId()));
    });
    user.eventChangeEquipOrUnEquip.Add(
        this, [this, isMine](EquipmentInfo&, int64_t hero, bool) { RefreshIf(isMine(hero)); });
    // Only the currencies named here cause a redraw; a new price or notice that depends on another
    // one needs its key added.
    user.EventUpdateUserInfoLong.Add(this, [this](const std::string& key, int64_t) {
        RefreshIf(key == "gold" || key == "ingot");
    });
    user.EventUpdateUserInfoInt.Add(
        this, [this](const std::string& key, int) { RefreshIf(key == "extraction"); });
    // Heroes are compared by address, so a change to another unit leaves the panel alone.
    for (auto* event : {&user.eventChangeCharacterGrade, &user.eventChangeCharacterLevel})
        event->Add(this, [this](AttributeContainer& hero) {
            RefreshIf(&hero == attributeContainer.Get());
        });
    // Goes straight to RefreshInfo without the visibility test of RefreshIf. That works while the
    // panel is closed too, because RefreshInfo copes with having no hero.
    user.eventChangeUpgrade.Add(this, [this](const std::string&, int) { RefreshInfo(); });
    if (GuideManager::instance)
        GuideManager::instance->eventChangeConfirmedSpeechItemIdx.Add(
            this, [this](int) { RefreshIf(true); });
}

// Skips the work while the panel is hidden. Nothing is lost by that, as OnEnabled redraws it when
// it shows again.
void SimpleUpgradePanel::RefreshIf(bool concerned) {
    if (concerned && object->ActiveInHierarchy())
        RefreshInfo();
}

void SimpleUpgradePanel::SetAttributeContainer(AttributeContainer* attr) {
    if (selectedItem)
        selectedItem->imageSelected->SetActive(false);
    // Clearing the item but not selectedSlot makes ShowSlots pick the item anew, so the next hero
    // opens on the remembered slot.
    selectedItem = nullptr;
    // Must be set before the object is activated, because activation can run OnEnabled, and its
    // RefreshInfo reads the hero from here.
    attributeContainer = attr;
    object->SetActive(attr != nullptr);
    Tooltips::ClearChangeStat();
    RefreshInfo();
}

// The panel stays within the height of the column of portraits, so it moves less than its tail.
void SimpleUpgradePanel::OnLateFrame() {
    const CharacterButton* portrait = ChosenPortrait();
    if (!portrait)
        return;
    Rect column = portrait->object->Parent()->rect->WorldBox();
    Rect own = object->rect->WorldBox();
    float target = portrait->object->rect->WorldBox().Center().y;
    // Centres the panel on the portrait, then clamps it to the column. With a column from 0 to 600
    // and a panel 200 high, a portrait at 300 gives 200, one at 550 gives 400 instead of 450, and
    // one at 50 gives 0 instead of -50. The outer max wins if the panel is higher than the column,
    // which then aligns their lower edges.
    float bottom =
        std::max(column.y, std::min(target - own.height / 2, column.Max().y - own.height));
    SetPosition(Position() + Vec3{0, bottom - own.y, 0});
    // The tail takes the portrait's unclamped height, so it still points at the portrait when the
    // panel has stopped at an end of the column.
    tail->SetPosition({tail->Position().x, target, 0});
}

// --- what is shown

std::array<Button*, 6> SimpleUpgradePanel::Buttons() const {
    return {buttonUpgradeStar,      buttonLevelUp,         buttonLevelUp2,
            buttonUpgradeEquipment, buttonModifyEquipment, buttonBreakthroughEquipment};
}

// Locks or frees all six buttons together, hidden ones included, so a redraw that swaps buttons
// during a reforge cannot bring up one that still reacts.
void SimpleUpgradePanel::SetButtonInteractables(bool value) {
    for (Button* button : Buttons())
        button->interactable = value;
}

void SimpleUpgradePanel::RefreshInfo() {
    // With no hero there is nothing to read prices or pieces from, so the buttons are hidden, the
    // slots emptied, and the rest is skipped.
    if (!attributeContainer) {
        for (Button* button : Buttons())
            button->object->SetActive(false);
        for (Item* item : equippedItems)
            item->SetNull(true);
        return;
    }
    ShowHeroButtons(*attributeContainer->characterInfo);
    // Has to come before RefreshItemButtons: it chooses an item if none is selected and hands each
    // item its piece, which SelectedPiece then reads.
    ShowSlots();
    RefreshItemButtons();
    imageFrame->enabled = true;  // one of the level buttons always shows
}

// Exactly one of the two level buttons shows, chosen by the hero's level. Both get the same price
// and maximum state, so either is correct when they swap.
void SimpleUpgradePanel::ShowHeroButtons(const CharacterInfo& hero) {
    bool second = HeroGrowth::UsesSecondButton(hero.level);
    bool affordable = HeroGrowth::CanLevelUp(hero);
    buttonLevelUp->object->SetActive(!second);
    buttonLevelUp2->object->SetActive(second);
    textLevelUpPrice->text = textLevelUpPrice2->text = Amount(hero.GetNeedExp());
    for (Button* button : {buttonLevelUp, buttonLevelUp2})
        HeroWidgets::ShowMax(*button, hero.level >= GameConst::MaxHunterLevel);
    HeroGrowth::ShowLimit(*this, hero.level);
    // The notices follow the same choice as the buttons, so only the visible one can be lit.
    noticeLevelUp->SetActive(affordable && !second);
    noticeLevelUp2->SetActive(affordable && second);

    bool star = HeroGrowth::CanRaiseStar(hero) && !CharacterPanel::IsLockUpgradeStar();
    buttonUpgradeStar->object->SetActive(star);
    // The icon and price keep their former content while the star button is hidden; they are
    // written again before it matters, on the next redraw that shows it.
    if (!star)
        return;
    buttonUpgradeStar->object->rect->SetAnchoredPosition(
        (second ? buttonLevelUp : buttonLevelUp2)->object->rect->AnchoredPosition());
    imageUpgradeStarPriceIcon->sprite = CharacterIconSystem::GetChracterIcon(hero.uniqueId);
    textUpgradeStarPrice->text = HeroGrowth::StarPriceText(hero);
}

void SimpleUpgradePanel::ShowSlots() {
    // Happens after a change of hero or on the first drawing. The lookup is checked, so
    // selectedSlot must be a valid index into equippedItems.
    if (!selectedItem) {
        selectedItem = equippedItems.at(size_t(selectedSlot));
        selectedItem->imageSelected->SetActive(true);
    }
    for (size_t slot = 0; slot < equippedItems.size(); ++slot) {
        // Slot numbers index the hero's equipment and equippedItems alike, so both must have the
        // same order and the hero needs an entry, possibly null, for each item.
        EquipmentInfo* piece = attributeContainer->equippedEquipments.at(slot).get();
        Item& item = *equippedItems[slot];
        item.SetEquipmentInfo(piece, false);
        bool canGrow = piece && (EquipmentGrowth::CanEnchant(*piece) ||
                                 EquipmentGrowth::CanBreakThrough(*piece));
        item.imageNotice->object->SetActive(canGrow);
        // The notice on the shared upgrade button belongs to the selected slot alone; the other
        // slots only light their own mark.
        if (&item == selectedItem.Get())
            noticeUpgradeEquipment->SetActive(canGrow);
    }
}

// Null means either that no item is selected or that the selected slot is empty. Callers that must
// tell these apart also look at selectedItem.
EquipmentInfo* SimpleUpgradePanel::SelectedPiece() const {
    return selectedItem ? selectedItem->equipmentInfo : nullptr;
}

// A piece above the user's maximum level does not count as being at this step, even if
// EquipmentGrowth says so, and therefore keeps the upgrade button.
bool SimpleUpgradePanel::IsBreakthroughStep() const {
    const EquipmentInfo* piece = SelectedPiece();
    return piece && EquipmentGrowth::IsBreakthroughStep(*piece) &&
           piece->level <= User::instance->GetMaxLevel();
}

void SimpleUpgradePanel::RefreshItemButtons() {
    const EquipmentInfo* piece = SelectedPiece();
    bool breaksThrough = IsBreakthroughStep();
    // Upgrade and breakthrough exclude each other. An empty slot still shows the upgrade button,
    // whose handler then asks for a piece to be equipped; with no selection both are hidden.
    buttonUpgradeEquipment->object->SetActive(selectedItem && !breaksThrough);
    buttonBreakthroughEquipment->object->SetActive(breaksThrough);
    // An empty slot hides the reforge button, while having no selection at all leaves it as it
    // was.
    if (piece || !selectedItem)
        buttonModifyEquipment->object->SetActive(piece != nullptr);
    textPriceUpgrade->text = piece ? Amount(piece->GetUpgradePrice()) : "-";
    HeroWidgets::ShowMax(*buttonUpgradeEquipment,
                         piece && piece->level >= GameConst::MaxHunterLevel);
    textPriceModify->text = piece ? Amount(piece->GetModifyPrice()) : "-";
    // This flag is true only with a piece present, so dereferencing it below needs no further
    // test.
    if (breaksThrough) {
        textPriceBreakthroughExtraction->text =
            NumberText(EquipmentGrowth::BreakthroughPrice(*piece), "N0");
        noticeBreakthroughEquipment->SetActive(EquipmentGrowth::CanBreakThrough(*piece));
    }
}

// The effect needs a chosen portrait, but the redraw happens either way, so the new numbers appear
// even without one.
void SimpleUpgradePanel::ShowGrown(void (*heroEffect)(Image*)) {
    if (const CharacterButton* portrait = ChosenPortrait())
        heroEffect(portrait->characterSimple->iconUI->icon);
    RefreshInfo();
}

// Plays one effect on the slot, if the panel is visible, and leaves the portrait's effect and the
// redraw to ShowGrown.
void SimpleUpgradePanel::ShowPieceGrown(void (*heroEffect)(Image*), FxUiEnchantType effect) {
    if (selectedItem && object->ActiveInHierarchy())
        FxUiEnchant::PlayAt(*selectedItem->object, effect, fxScale);
    ShowGrown(heroEffect);
}

// --- what the player does

void SimpleUpgradePanel::OnSelectItem(Item& item) {
    // The old mark goes off before the new one goes on. In the opposite order, tapping the
    // selected item again would leave it unmarked.
    if (selectedItem)
        selectedItem->imageSelected->SetActive(false);
    selectedItem = &item;
    item.imageSelected->SetActive(true);
    const EquipmentInfo* piece = item.equipmentInfo;
    // The slot is taken from the piece's table row, so its numeric values must match the order of
    // equippedItems. An empty slot has no row and is remembered as 0.
    selectedSlot = piece ? int(piece->csvData->slot) : 0;
    noticeUpgradeEquipment->SetActive(piece && EquipmentGrowth::CanEnchant(*piece));
    RefreshItemButtons();
    UiSound::Play(&AudioClips::tabButtonSound);
}

void SimpleUpgradePanel::OnClickLevelUp() {
    if (!attributeContainer)
        return;
    // Noted before the level changes, since afterwards there is no telling which button was
    // tapped.
    bool second = HeroGrowth::UsesSecondButton(attributeContainer->Level());
    if (!HeroGrowth::LevelUp(*attributeContainer))
        return;
    // Crossing this boundary swaps the level buttons, and the star button may now lie where the
    // player was just tapping. Reporting it to levelToStar lets OnClickUpgradeStar turn down a tap
    // meant for the level button.
    if (HeroGrowth::UsesSecondButton(attributeContainer->Level()) != second)
        levelToStar.Happened();
    ShowGrown(VfxUtil::ShowLevelUpEffect);
}

void SimpleUpgradePanel::OnClickUpgradeStar() {
    // The order of the tests matters: RaiseStar acts on the hero, so it is reached only once the
    // tap has passed the levelToStar check.
    if (attributeContainer && !levelToStar.IsTappedOn() &&
        HeroGrowth::RaiseStar(*attributeContainer))
        ShowGrown(VfxUtil::ShowUpgradeStarEffect);
}

void SimpleUpgradePanel::OnClickUpgradeEquipment() {
    EquipmentInfo* piece = SelectedPiece();
    if (!piece)
        return AlertUI::Show("장비를 장착해야 합니다.");
    if (!EquipmentGrowth::Enchant(*piece))
        return;
    // Asked after the enchant, which may have brought the piece to its breakthrough step. The
    // redraw then replaces the upgrade button, so the swap is reported for
    // OnClickBreakthroughEquipment to check.
    if (IsBreakthroughStep())
        enchantToBreakthrough.Happened();
    ShowPieceGrown(VfxUtil::ShowUpgradeEquipmentEffect, FxUiEnchantType::EquipmentEnchant);
}

void SimpleUpgradePanel::OnClickBreakthroughEquipment() {
    // The step is tested again at the tap, which also ensures that SelectedPiece is not null when
    // it is dereferenced.
    if (IsBreakthroughStep() && !enchantToBreakthrough.IsTappedOn() &&
        EquipmentGrowth::BreakThrough(*SelectedPiece()))
        ShowPieceGrown(VfxUtil::ShowBreakthroughEquipmentEffect,
                       FxUiEnchantType::EquipmentBreakthrough);
}

void SimpleUpgradePanel::OnClickModifyEquipment() {
    EquipmentInfo* piece = SelectedPiece();
    if (!piece)
        return AlertUI::Show("장비를 장착해야 합니다.");
    // Holds the piece's address merely to compare it with the current selection and does not read
    // through it, as the answer may come after the selection has changed.
    auto done = [this, piece](bool reforged) {
        // Unlocks whatever the outcome, before the test below, so a failed reforge or a changed
        // selection cannot leave the panel locked.
        SetButtonInteractables(true);
        // The player may have turned to another piece or hero meanwhile.
        if (reforged && piece == SelectedPiece())
            ShowPieceGrown(VfxUtil::ShowModifyEquipmentEffect, FxUiEnchantType::EquipmentReforging);
    };
    // Locks before the call, so that an answer arriving during it would still have the last word
    // and unlock.
    SetButtonInteractables(false);
    // A false result means the request was not taken up, so the buttons are freed here instead of
    // waiting for the callback.
    if (!EquipmentGrowth::Reforge(this, *piece, done, "재련 재설정 실패."))
        SetButtonInteractables(true);
}
