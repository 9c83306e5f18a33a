/*
 * Shows one piece of equipment and lets the player enchant, break through or reforge it.
 * SetEquipment keeps a pointer to the piece, fills every text and opens the window; the click
 * handlers leave the work to EquipmentGrowth and, when it succeeds, ShowGrown runs SetEquipment
 * again so that nothing on screen stays old. Changes to the user's data refresh only ShowMeans.
 * The piece is not owned, so it must outlive its time in the window, and the handlers need it to
 * be set.
 */
#include "ui/items/PopupUpgradeEquipment.h"

#include "battle/units/CharacterIconSystem.h"
#include "core/present/Sparkle.h"
#include "data/GameConst.h"
#include "data/tables/EquipmentCsvData.h"
#include "data/text/NumberHelper.h"
#include "player/User.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/ResourceUI.h"
#include "ui/framework/UiSound.h"
#include "ui/heroes/HeroGrowth.h"
#include "ui/heroes/HeroWidgets.h"
#include "ui/items/EquipmentGrowth.h"

REGISTER_COMPONENT(PopupUpgradeEquipment)

using namespace EquipmentGrowth;

namespace {
// What a breakthrough gives; in red where the player's level cap holds the piece back sooner.
std::string LimitLine(int limit, int cap) {
    // With a limit of 50, a cap of 80 shows 60 in white. A cap of 60 shows 60 in red with the cap
    // in brackets, since a new limit equal to the cap takes that branch too.
    return Format(limit + 10 < cap
                      ? "{0} <color=#ffffff>{1:N0}</color> → <color=#ffffff>{2:N0}</color>"
                      : "{0} <color=#ffffff>{1:N0}</color> → <color=#994444>{2}</color>"
                        "<color=#ffffff>({3:N0})</color>",
                  LC("최대 레벨"), limit, limit + 10, cap);
}

void AddLine(std::string& text, const std::string& line) {
    text += (text.empty() ? "" : "\n") + line;
}
}  // namespace

void PopupUpgradeEquipment::OnCreated() {
    using Popup = PopupUpgradeEquipment;
    buttonUpgrade->eventClick.Add(this, &Popup::OnClickUpgrade);
    buttonModify->eventClick.Add(this, &Popup::OnClickModify);
    buttonBreakthroughExtraction->eventClick.Add(this, &Popup::OnClickBreakthroughExtraction);
    // The layout may lack this button; the other three are required.
    if (buttonBreakthroughEquipment)
        buttonBreakthroughEquipment->eventClick.Add(this, &Popup::OnClickBreakthroughEquipment);
    // The fight and the research go on behind it.
    auto refresh = [this](const std::string&, int64_t) {
        // These events can come before a first piece is set, and ShowMeans would then follow a
        // null pointer. A hidden window can skip them, as SetEquipment draws everything anew.
        if (equipmentInfo && !IsHidden())
            ShowMeans();
    };
    User& user = *User::instance;
    // One handler serves all three events because it ignores what they pass. The user must exist
    // before this window is created.
    user.EventUpdateUserInfoLong.Add(this, refresh);
    user.EventUpdateUserInfoInt.Add(this, refresh);
    user.eventChangeUpgrade.Add(this, refresh);
}

bool PopupUpgradeEquipment::IsBreakthroughStep() const {
    return EquipmentGrowth::IsBreakthroughStep(*equipmentInfo);
}

void PopupUpgradeEquipment::SetEquipment(EquipmentInfo& piece) {
    equipmentInfo = &piece;
    const EquipmentCsvData& row = *piece.csvData;
    item->SetEquipmentInfo(&piece);
    // Only the colour follows the rank; the alpha set in the layout is kept.
    imageGlow->color =
        GameConst::EquipmentRankColors.at(size_t(row.subRankIdx)).WithAlpha(imageGlow->color.a);
    textName->text = row.name;
    textLevel->text = Format("<size=80%>Lv.</size>{0}<size=80%><color=#999999>/{1}</color></size>",
                             piece.level, piece.GetBreakthroughMaxLevel());
    imageMyEquipment->sprite = imageBreathroughEquipment->sprite =
        CharacterIconSystem::GetEquipmentIcon(row.uniqueId);
    tooltipMyEquipment->uniqueId = row.uniqueId;
    objectLevelUp->SetActive(!IsBreakthroughStep());
    objectBreakthrough->SetActive(IsBreakthroughStep());
    ShowStats();
    ShowPrices();
    SetOn(false);
}

void PopupUpgradeEquipment::ShowStats() {
    const EquipmentInfo& piece = *equipmentInfo;
    std::string stats, enchant, reforge;
    size_t slot = 0;
    for (const auto& [stat, rowValue] : piece.csvData->valueDict) {
        std::string name = EquipmentCsvData::GetAttributeTypeStr(stat);
        double full = piece.GetEquipmentValue(stat, piece.level, true);
        // A multiplier has no extra, so it is left out of the enchanting and reforging texts. It
        // also skips `++slot`: for attack, a multiplier and health, attack reads `modifies[0]` and
        // health `modifies[1]`. Counting it would shift every later extra by one.
        if (EquipmentCsvData::IsEquipmentMultiplyValue(stat)) {
            AddLine(stats, Format("{0} x{1:F2}", name, full));
            continue;
        }
        double base = piece.GetEquipmentValue(stat, piece.level, false);
        double next = piece.GetEquipmentValue(stat, piece.level + 1, false);
        // A piece with fewer extras than stats shows 0 for the rest.
        std::string extra = GetNumberStr(slot < piece.modifies.size() ? piece.modifies[slot] : 0);
        ++slot;
        AddLine(stats, Format("{0} +{1} (<color=#00aeff>{2}</color> + <color=#90ff00>{3}</color>)",
                              name, GetNumberStr(full), GetNumberStr(base), extra));
        AddLine(enchant, Format("{0} <color=#00aeff>+{1}</color> → <color=#00aeff>+{2}</color>",
                                name, GetNumberStr(base), GetNumberStr(next)));
        // The range is a share of the base value at the present level and does not depend on the
        // extra the piece has now.
        AddLine(reforge,
                Format("{0} <color=#90ff00>+{1}</color> → [<color=#90ff00>+{2}~{3}</color>]", name,
                       extra, GetNumberStr(base * leastExtra), GetNumberStr(base * mostExtra)));
    }
    textStat->text = stats;
    textStatModify->text = reforge;
    // At the level limit the next step raises the limit and not the stats, so the enchanting lines
    // give way to it.
    textStatUpgrade->text = IsBreakthroughStep() ? LimitLine(piece.GetBreakthroughMaxLevel(),
                                                             User::instance->GetMaxLevel())
                                                 : enchant;
}

void PopupUpgradeEquipment::ShowPrices() {
    const EquipmentInfo& piece = *equipmentInfo;
    auto price = double(piece.GetUpgradePrice());
    // A price below 1 is shown as a dash and not as a number.
    textPriceUpgrade->text = price < 1 ? "-" : NumberHelper::GetNumString(price);
    textPriceModify->text = NumberHelper::GetNumString(double(piece.GetModifyPrice()));
    textPriceBreakthroughExtraction->text = ToStringLC(BreakthroughPrice(piece), "N0");
    textPriceBreakthroughEquipment->text = "1";
    textMyEquipment->text = ToStringLC(User::instance->GetNonEquippedEquipmentCount(piece), "N0");
    // This is the game's highest level, not the piece's present limit; that one is handled by
    // swapping the two objects in SetEquipment.
    buttonUpgrade->interactable = piece.level < GameConst::MaxHunterLevel;
    HeroWidgets::ShowMax(*buttonUpgrade, !buttonUpgrade->interactable);
    // The level limit beside it may lie higher.
    buttonUpgrade->object->Find("Max/Label")->GetComponent<Label>()->text =
        Format("{0} {1}", LC("최대 레벨"), GameConst::MaxHunterLevel);
    ShowMeans();
}

// Holds just what can change while the piece stays the same, so the user's events can call it
// often without rebuilding the stats. ShowPrices calls it last, after it has set the state of the
// upgrade button.
void PopupUpgradeEquipment::ShowMeans() {
    const EquipmentInfo& piece = *equipmentInfo;
    textMyExtraction->text = ToStringLC(User::instance->userInfo->extraction, "N0");
    HeroGrowth::ShowLimit(*buttonUpgrade, piece.level);
    noticeUpgradeEquipment->SetActive(CanEnchant(piece));
    noticeBreakthrough->SetActive(CanBreakThrough(piece));
}

void PopupUpgradeEquipment::SetButtonInteractables(bool value) {
    for (Button* button : {buttonUpgrade, buttonModify, buttonBreakthroughExtraction})
        button->interactable = value;
}

void PopupUpgradeEquipment::ShowGrown(FxUiEnchantType effect) {
    // Comes first so that the labels hold the new values and the window is open when the effects
    // start. Reforge may answer after it was closed.
    SetEquipment(*equipmentInfo);
    UiSound::Play(&AudioClips::levelUpSound);
    FxUiEnchant::PlayAt(*item->object, effect, fxScale);
    Label* changed = effect == FxUiEnchantType::EquipmentReforging ? textStatModify : textLevel;
    for (SceneObject* popping : {item->object, changed->object})
        TweenVnExtension::DOSparkle(
            popping, {.duration = .2f, .scale = 1.08f, .ignoreTimeScale = true, .maxScale = 1.12f});
}

void PopupUpgradeEquipment::OnClickUpgrade() {
    if (!Enchant(*equipmentInfo))
        return;
    // Asked after the enchant, so it is true when this very click brought the piece to its limit.
    // The breakthrough button then takes over, and OnClickBreakthroughExtraction has to know that
    // the swap has just happened.
    if (IsBreakthroughStep())
        enchantToBreakthrough.Happened();
    ShowGrown(FxUiEnchantType::EquipmentEnchant);
}

void PopupUpgradeEquipment::OnClickBreakthroughExtraction() {
    // The swap is tested first, so a tap still meant for enchanting does not even try the
    // breakthrough.
    if (!enchantToBreakthrough.IsTappedOn() && BreakThrough(*equipmentInfo))
        ShowGrown(FxUiEnchantType::EquipmentBreakthrough);
}

void PopupUpgradeEquipment::OnClickBreakthroughEquipment() {
    if (User::instance->GetNonEquippedEquipmentCount(*equipmentInfo) == 0)
        return AlertUI::Show("돌파에 쓰일 장비가 부족합니다.");
    SetEquipment(*equipmentInfo);
    UiSound::Play(&AudioClips::levelUpSound);
}

void PopupUpgradeEquipment::OnClickModify() {
    // Locked before Reforge is called, because its answer may come later and a second click must
    // not start another one.
    SetButtonInteractables(false);
    // The piece is captured as it was at the click, since SetEquipment may change `equipmentInfo`
    // before the answer comes.
    auto done = [this, piece = equipmentInfo](bool reforged) {
        SetButtonInteractables(true);
        if (!reforged)
            return;
        // A closed window opens again; one that shows another piece by now stays with it.
        if (piece != equipmentInfo && !IsHidden())
            return ShowPrices();
        // ShowGrown draws `equipmentInfo`, so the reforged piece is put back in case the closed
        // window last held another.
        equipmentInfo = piece;
        ShowGrown(FxUiEnchantType::EquipmentReforging);
    };
    // Where Reforge returns false, the buttons are unlocked here instead of in `done`.
    if (!Reforge(this, *equipmentInfo, done))
        SetButtonInteractables(true);
}
