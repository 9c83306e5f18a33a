/*
 * Runs the summon screen for one kind at a time: it draws level, boxes, prices and gauges, and
 * checks a tap before passing it to ReqSummon. Changes of the user's numbers only mark the panel,
 * and OnLateFrame then redraws it. Nearly everything reads the current type, which the equipment
 * sub tabs switch. For heroes, the banner tabs are bound to the user's records, and the selected
 * tab decides which banner is shown.
 */
#include "ui/summon/SummonPanel.h"

#include "core/present/EffectAnimations.h"
#include "data/GameConst.h"
#include "data/tables/CharacterCsvData.h"
#include "player/Pledge.h"
#include "player/User.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/TabMenu.h"
#include "ui/framework/TextReward.h"
#include "ui/framework/UiSound.h"
#include "ui/framework/widgets/NoticeChild.h"
#include "ui/items/AlchemistInfoPanel.h"
#include "ui/summon/PopupSummonOneRateInfo.h"
#include "ui/summon/PopupSummonResult.h"
#include "ui/summon/PopupSummonReward.h"
#include "ui/summon/SummonGauge.h"

REGISTER_COMPONENT(SummonPanel)

namespace {
std::string HeroName(const std::string& uniqueId) {
    auto* row = CharacterCsvData::dict.Find(uniqueId);
    return row ? (*row)->name : "?";
}
}  // namespace

void SummonPanel::OnCreated() {
    prices = Kind().Prices();
    for (int idx = 0; idx < 3; ++idx)
        if (Button* button = SummonButton(idx))
            button->eventClick.Add(this, [this, idx] { OnClickSummon(idx); });
    // Banner and type are read at the click, so the popup gets what is selected then.
    buttonSummonRate->eventClick.Add(
        this, [this] { popupSummonOneRateInfo->SetPickupInfo(CurrentPickUp(), type); });
    buttonRewardInfo->eventClick.Add(this, [this] { popupSummonReward->SetType(type); });
    if (buttonSellEquipment)
        buttonSellEquipment->eventClick.Add(this, [this] { alchemistInfoPanel->Open(); });
    if (equipmentSubTabMenu)
        equipmentSubTabMenu->eventActivate.Add(this, &SummonPanel::OnActivateSubTab);
    // All marks go off before BindPickUps selects a tab; the other way round its mark would be
    // lost.
    for (SummonTabButton* tab : summonTabButtons) {
        tab->eventClick.Add(this, &SummonPanel::OnClickPickUpTab);
        tab->objectSelected->SetActive(false);
    }
    BindPickUps();
    popupSummonReward->SetOff();
    User::instance->EventUpdateUserInfoInt.Add(this, &SummonPanel::OnUpdateUserInfoInt);
    User::instance->eventAttendance.Add(this, &SummonPanel::BindPickUps);
    RefreshInfo();
    RefreshNotice();
}

void SummonPanel::OnEnabled() {
    BindPickUps();  // a banner may have ended meanwhile
    // OnDisabled stopped the shine, but the icon has kept whether there is a reward, so the shine
    // resumes from it.
    ShowShine(iconNoticeForRewardButton->ActiveSelf());
    ShowGauges(0);
}

void SummonPanel::OnDisabled() { ShowShine(false); }

// Several changes in one frame cost a single redraw. The flag is cleared first, so a refresh asked
// for during the redraw is kept for the next run.
void SummonPanel::OnLateFrame() {
    if (std::exchange(needRefresh, false))
        _RefreshInfo();
}

// The button for 50 is not a required field, so the result may be null.
Button* SummonPanel::SummonButton(int summonIdx) const {
    return summonIdx == 0 ? buttonSummon1 : summonIdx == 1 ? buttonSummon11 : buttonSummon34;
}

// Single summons have no box, so index 0 gives 0 and is paid with gems.
int SummonPanel::GetSummonBox(int summonIdx) const {
    return summonIdx == 0 ? 0 : User::instance->userInfo->IntField(EnumName(Kind().Box(summonIdx)));
}

bool SummonPanel::IsFirstHunterScout(int level, int exp) const {
    return type == Type::character && level == 1 && exp == 0;
}

// Only ten heroes at once can be free, and only at level 1 with no experience; the first
// experience gained ends it.
bool SummonPanel::IsFree(int summonIdx) const {
    const User& user = *User::instance;
    return summonIdx == 1 && IsFirstHunterScout(user.GetSummonLevel(type), user.GetSummonExp(type));
}

// Being free goes before the box, so a player who owns boxes still sees a price of 0 for the free
// summon.
bool SummonPanel::PaysWithBox(int summonIdx) const {
    return !IsFree(summonIdx) && GetSummonBox(summonIdx) > 0;
}

bool SummonPanel::CheckPrice(int summonIdx) const {
    if (Pledge::Spare("allDia") >= GemPrice(summonIdx))
        return true;
    AlertUI::Show("보석이 부족합니다.");
    return false;
}

// One box is enough whatever the count. It is asked first, so the alert about missing gems doesn't
// come up for a player who has one.
bool SummonPanel::CheckBoxOrPrice(int summonIdx) const {
    return GetSummonBox(summonIdx) > 0 || CheckPrice(summonIdx);
}

bool SummonPanel::CheckInventory(int addCount) const {
    if (type != Type::weapon ||
        User::instance->userInfo->GetUnequippedEquipmentCount() + addCount <=
            GameConst::MaxEquipmentCount)
        return true;
    AlertUI::Show("장비 보관함에 빈칸이 부족합니다.\n빈칸이 있어야 소환할 수 있습니다.");
    return false;
}

// Compares hero ids, not records, so a banner that was loaded again with the same heroes still
// passes. No banner both times passes too; a banner on one side only does not.
bool SummonPanel::CheckBanner() const {
    auto heroes = [](const PickUpInfo& banner) {
        return std::pair(banner.uniqueId1, banner.uniqueId2);
    };
    const PickUpInfo* now = CurrentPickUp();
    if (now && lastPickUp ? heroes(*now) == heroes(*lastPickUp) : !now && !lastPickUp)
        return true;
    AlertUI::Show("확률이 오르는 영웅이 바뀌었습니다.");
    return false;
}

void SummonPanel::OnClickSummon(int summonIdx) {
    if (type == Type::drone)
        return AlertUI::Show("준비중입니다.");
    // The second check is skipped when the first fails, so the player gets one alert at most.
    if (!CheckInventory(summonCounts[size_t(summonIdx)]) || !CheckBoxOrPrice(summonIdx))
        return;
    popupSummonReward->SetOff();
    ReqSummon(summonIdx);
}

void SummonPanel::SetButtonInteractables(bool value) {
    for (Button* button :
         {buttonSummonRate, buttonSummon1, buttonSummon11, buttonSummon34, buttonRewardInfo})
        if (button)
            button->interactable = value;
}

void SummonPanel::OnActivateSubTab(TabItem& tab) {
    type = Type(tab.object->SiblingIndex());
    RefreshInfo();
    UiSound::Play(&AudioClips::tabButtonSound);
}

// A claimed reward changes only the notices, so it needs no full redraw. Gems are not listened
// for, since nothing drawn here depends on how many the player has.
void SummonPanel::OnUpdateUserInfoInt(const std::string& key, int) {
    const SummonKind& kind = Kind();
    if (key == kind.RewardedKey())
        RefreshNotice();
    else if (key.starts_with("summonBox") || key == "ceilingCount" || key == kind.LevelKey() ||
             key == kind.ExpKey())
        RefreshInfo();
}

void SummonPanel::_RefreshInfo() {
    int level = User::instance->GetSummonLevel(type), shown = Kind().ShownLevel(level);
    // If level 53 has a shown level of 50, this reads Lv.50 with a small (+3).
    textLevel->text = level > shown ? Format("Lv.{0}<size=80%>(+{1})</size>", shown, level - shown)
                                    : Format("Lv.{0}", level);
    bool hasLargeBox = type != Type::drone;
    textMyBox11->text = ToStringLC(GetSummonBox(1), "N0");
    textMyBox34->text = ToStringLC(hasLargeBox ? GetSummonBox(2) : 0, "N0");
    const std::array mileages{textMileage1, textMileage11, textMileage34};
    for (size_t i = 0; i < mileages.size(); ++i)
        if (mileages[i])
            mileages[i]->text =
                Format(LC("<color=#00e1fb>마일리지</color> {0}지급"), Kind().Mileages()[i]);
    // Index 0 is neither free nor paid with a box, so its price needs no ShowPrice.
    textPrice1->text = ToStringLC(prices[0], "N0");
    ShowPrice(1, *textPrice11, *imagePriceIcon11);
    // A panel that sets textPrice34 must set imagePriceIcon34 as well, because only the text is
    // checked.
    if (textPrice34)
        ShowPrice(2, *textPrice34, *imagePriceIcon34);
    if (objectCostsGems)
        objectCostsGems->SetActive(!IsFree(1) && !PaysWithBox(1));
    ShowGauges(.3f);
    RefreshNotice();
}

// With a box the price is 1 beside the box's icon, otherwise the gem price beside the gem icon.
// The drones' large box is left out and shows gems.
void SummonPanel::ShowPrice(int summonIdx, Label& text, Image& icon) const {
    bool box = PaysWithBox(summonIdx) && Kind().Box(summonIdx) != RewardType::summonBox34Drone;
    text.text = ToStringLC(box ? 1 : GemPrice(summonIdx), "N0");
    icon.sprite = TextReward::Icon(box ? Kind().Box(summonIdx) : RewardType::dia);
}

void SummonPanel::ShowGauges(float seconds) {
    const User& user = *User::instance;
    ShowSummonGauge(*imageGauge, *textExp, user.GetSummonExp(type),
                    Kind().NeedExp(user.GetSummonLevel(type)), seconds);
    if (!imageGaugeCeiling)
        return;
    imageGaugeCeiling->object->Parent()->SetActive(type == Type::character);
    ShowSummonGauge(*imageGaugeCeiling, *textCeilingCount, user.userInfo->ceilingCount,
                    GameConst::MaxCeilingCount, seconds);
}

void SummonPanel::RefreshNotice() {
    bool any = PopupSummonReward::CanClaim(type);
    iconNoticeForRewardButton->SetActive(any);
    // An inactive panel doesn't start the shine; OnEnabled does that later from the icon set
    // above.
    ShowShine(any && IsActiveAndEnabled());
    // The heroes' rewards are claimed on another screen, so their place stays dark here.
    for (size_t i = 1; i < equipmentSubTabNoticeChildren.size(); ++i) {
        NoticeChild& dot = *equipmentSubTabNoticeChildren[i];
        if (Type(i) <= Type::accessory)
            dot.SetNotice(PopupSummonReward::CanClaim(Type(i)));
        // Dots after accessory are not set here, but their notice still counts for the panel's
        // own.
        any = any || dot.IsNotice();
    }
    if (noticeChild)
        noticeChild->SetNotice(any);
    if (equipmentSubTabMenu)
        RefreshSubTabs();
}

// All equipment comes out of every tab, at the odds of the tab's own level. So the others stay only
// for who still gains by them.
void SummonPanel::RefreshSubTabs() {
    constexpr float room = 296;
    const User& user = *User::instance;
    TabItem* first = equipmentSubTabMenu->tabItems.front();
    bool isAlone = true;
    for (TabItem* tab : equipmentSubTabMenu->tabItems) {
        Type kind = Type(tab->object->SiblingIndex());
        if (kind != Type::armor && kind != Type::accessory)
            continue;
        // With no reward waiting, armor at level 8 keeps its tab while weapons are at 7, and at
        // level 7 it loses it.
        bool gains = PopupSummonReward::CanClaim(kind) ||
                     user.GetSummonLevel(kind) > user.GetSummonLevel(Type::weapon);
        tab->object->SetActive(gains);
        // The panel must not stay on a tab that has just been hidden.
        if (!gains && tab->IsActivated())
            first->Activate(true);
        isAlone = isAlone && !gains;
    }
    // The shifts below are added to the present layout, so they may run only when the state
    // changes. It starts as false: the first hiding adds -296, and showing the tabs again adds 296
    // and restores the layout.
    if (std::exchange(hasOneSubTab, isAlone) == isAlone)
        return;
    equipmentSubTabMenu->object->SetActive(!isAlone);
    const Vec2 shift{isAlone ? -room : room, 0};
    RectTransform &stage = *objectStage->rect, &level = *objectLevel->rect;
    stage.SetOffsetMin(stage.OffsetMin() + shift);
    level.SetAnchoredPosition(level.AnchoredPosition() + shift);
}

// RefreshNotice calls this at every refresh, so a call that changes nothing must not start the
// shine again.
void SummonPanel::ShowShine(bool shown) {
    if (std::exchange(shining, shown) == shown || !buttonRewardInfo)
        return;
    Image* image = buttonRewardInfo->GetComponent<Image>();
    if (shown)
        TweenVnExtension::DOShineStart(image);
    else
        TweenVnExtension::DOShineStop(image);
}

// Don't keep the pointer past the next BindPickUps, which sets the tabs' banners anew; lastPickUp
// holds a copy for that reason.
const PickUpInfo* SummonPanel::CurrentPickUp() const {
    return currentTabButton && currentTabButton->pickUpInfo ? &*currentTabButton->pickUpInfo
                                                            : nullptr;
}

// Other kinds return here, so they have no current tab and CurrentPickUp gives null for them.
void SummonPanel::BindPickUps() {
    if (type != Type::character)
        return;
    const std::vector<PickUpInfo>& records = User::instance->userInfo->pickUpInfos;
    SummonTabButton* firstShown = nullptr;
    for (size_t i = 0; i < summonTabButtons.size(); ++i) {
        SummonTabButton& tab = *summonTabButtons[i];
        // The last tab is the regular one and never takes a record. With three tabs and one
        // record, tab 0 gets it, tab 1 gets null and tab 2 is regular.
        bool regular = i + 1 == summonTabButtons.size();
        tab.SetPickupInfo(!regular && i < records.size() ? &records[i] : nullptr, regular);
        if (!firstShown && tab.object->ActiveSelf())
            firstShown = &tab;
    }
    // The player's tab is kept while it still shows, else the first shown one is taken, so at
    // least one must show. Selecting it again also renews the texts, without the click sound.
    bool stays = currentTabButton && currentTabButton->object->ActiveSelf();
    _OnClickPickUpTab(stays ? *currentTabButton : *firstShown);
}

void SummonPanel::OnClickPickUpTab(SummonTabButton& tab) {
    _OnClickPickUpTab(tab);
    UiSound::Play(&AudioClips::tabButtonSound);
}

void SummonPanel::_OnClickPickUpTab(SummonTabButton& tab) {
    // Unmarking comes before marking, so that selecting the same tab again leaves it marked.
    if (currentTabButton)
        currentTabButton->objectSelected->SetActive(false);
    currentTabButton = &tab;
    tab.objectSelected->SetActive(true);
    for (auto [large, small] :
         {std::pair{imageIllust1, tab.imageIllust1}, {imageIllust2, tab.imageIllust2}}) {
        large->object->SetActive(small->object->ActiveSelf());
        large->sprite = small->sprite;
    }
    const PickUpInfo* banner = CurrentPickUp();
    textTitle->object->SetActive(banner);
    if (objectRegular)
        objectRegular->SetActive(!banner);
    if (!banner)
        return;
    // Title and remaining time are copied from the tab, so it must have its banner before it is
    // selected.
    textTitle->text = LC(tab.textTitle->text);
    textRemainDay->text = tab.textRemainTime->text;
    textRateCharacter->text =
        Format("<color=#B53EFF>{0}</color> {1}", LC("A급"),
               Format(LC("{0} / {1} 영입 확률 증가!"), HeroName(banner->uniqueId1),
                      HeroName(banner->uniqueId2)));
}
