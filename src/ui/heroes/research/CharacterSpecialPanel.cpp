/*
 * Sells the special abilities of one hero for dark matter and takes them all back for gems.
 * SetCurrentAttr has to come first: it builds the entries on first use, selects the first of them
 * and draws the panel. The price hangs on the sum of the hero's special levels, so one purchase
 * changes what the next level of any ability costs. Buy and Reset both change the levels, store
 * them, recalculate the hero's stats and redraw through RefreshInfo, which goes on to
 * ShowCurrentItem and RefreshNotice. Changes of dark matter or upgrades made elsewhere arrive
 * through the user's events.
 */
#include "ui/heroes/research/CharacterSpecialPanel.h"

#include "core/io/FJson.h"
#include "data/GameConst.h"
#include "data/tables/CharacterUpgradeCsvData.h"
#include "data/text/NumberHelper.h"
#include "net/GameSaveDataManager.h"
#include "net/HttpNetworkManager.h"
#include "player/AttributeContainer.h"
#include "player/Pledge.h"
#include "player/User.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/ListEntries.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/PopupConfirm.h"
#include "ui/framework/TextReward.h"
#include "ui/framework/UiSound.h"
#include "ui/framework/widgets/NoticeChild.h"
#include "ui/heroes/HeroWidgets.h"
#include "ui/heroes/research/CharacterSpecialItem.h"
#include "ui/heroes/research/SpecialPrices.h"

REGISTER_COMPONENT(CharacterSpecialPanel)

namespace {
using Row = CharacterUpgradeCsvData;

// Stores all upgrades of the hero as one JSON text under a key of its own, so it has to run after
// the change to `hero.upgrades`, not before.
void SaveUpgrades(const CharacterInfo& hero) {
    GameSaveDataManager::instance->SetString(Format("cu_{0}_upgrades", hero.uniqueId),
                                             FJson::Serialize(hero.upgrades));
}

// One quest counts the first level ever bought, the other the most that one hero has had.
void CountQuests(int totalLevel) {
    User& user = *User::instance;
    for (auto [quest, reached] : {std::pair{"main_special", 1}, {"normal_special", totalLevel}}) {
        // A quest without a record counts as behind. With a record of 5, a second hero reaching a
        // total of 3 adds nothing, and neither does buying levels again after a reset; a total of
        // 6 adds one.
        auto record = user.GetQuestInfo(quest);
        if (!record || record->count < reached)
            user.AddQuestCount(quest, 1);
    }
}
}  // namespace

// Must run once: a second run would register the handlers twice and double `allMaxTotalLevel`.
// SetCurrentAttr sees to that by calling it while the list of entries is empty.
void CharacterSpecialPanel::Init() {
    const std::vector<Row*>& rows = Row::typeListDict[Row::Type::special];
    characterSpecialItems =
        ListEntries::For<CharacterSpecialItem>(*characterUpgradeParent, rows.size());
    for (size_t i = 0; i < rows.size(); ++i) {
        CharacterSpecialItem& item = *characterSpecialItems[i];
        // The sum of the caps of all rows: caps of 10 and 20 give 30, the total at which nothing
        // is left to buy.
        allMaxTotalLevel += rows[i]->maxUpgrade;
        item.SetCharacterUpgrade(*rows[i]);
        // The index is captured by value and is the entry's place in `characterSpecialItems`,
        // where OnClickItem looks it up.
        item.button->eventClick.Add(this, [this, i] { OnClickItem(int(i)); });
    }
    buttonUpgrade->eventClick.Add(this, &CharacterSpecialPanel::OnClickUpgrade);
    buttonReset->eventClick.Add(this, &CharacterSpecialPanel::OnClickReset);
    User::instance->EventUpdateUserInfoInt.Add(this, &CharacterSpecialPanel::OnChangeDarkMatter);
    User::instance->eventChangeUpgrade.Add(this, &CharacterSpecialPanel::OnChangeUpgrade);
}

void CharacterSpecialPanel::SetCurrentAttr(AttributeContainer* attr) {
    if (characterSpecialItems.empty())
        Init();
    // Has to be set before the two calls below, which return at once without a hero. Given null,
    // the panel therefore keeps what it last showed.
    currentAttr = attr;
    // Goes through the click handler, so `currentItem` is set before RefreshInfo needs it. The
    // selection sound plays here too.
    OnClickItem(0);
    RefreshInfo();
}

void CharacterSpecialPanel::OnClickItem(int idx) {
    if (!currentAttr)
        return;
    // Nothing is selected before the first call, hence the test.
    if (currentItem)
        currentItem->SetSelected(false);
    currentItem = characterSpecialItems.at(size_t(idx));
    currentItem->SetSelected(true);
    ShowCurrentItem();
    UiSound::Play(&AudioClips::costumeSelectSound);
}

// Needs both a hero and a selected entry and tests neither; its callers make sure of them.
void CharacterSpecialPanel::ShowCurrentItem() {
    const Row& row = *currentItem->csvData;
    // The inner Format puts the row's value into its name, the outer one adds the level: a name
    // "Power {0}" with value 5 at level 3 reads "Power 5 Lv.3".
    textCurrentItem->text = Format("{0} Lv.{1}", Format(row.name, row.value),
                                   currentAttr->characterInfo->GetUpgrade(row.uniqueId));
    textCurrentItemDesc->text = CharacterSpecialItem::GetDesc(*currentAttr, row);
    imageCurrentItem->sprite = currentItem->icon->sprite;
    HeroWidgets::ShowMax(*buttonUpgrade,
                         currentAttr->characterInfo->GetUpgrade(row.uniqueId) >= row.maxUpgrade);
    RefreshNotice();
}

void CharacterSpecialPanel::RefreshInfo() {
    if (!currentAttr)
        return;
    int total = currentAttr->characterInfo->GetTotalSpecialLevel();
    // With caps that add up to 30, a total of 29 still shows a price, while 30 shows "-" and
    // disables the button.
    bool hasRoom = total < allMaxTotalLevel;
    textPrice->text = hasRoom ? NumberHelper::GetNumString(SpecialPrices::Next(total), 0) : "-";
    buttonUpgrade->interactable = hasRoom;
    for (CharacterSpecialItem* item : characterSpecialItems) {
        // Reaching the unlock level exactly is enough to open the entry.
        item->SetLocked(currentAttr->Level() < item->csvData->unlockLevel);
        item->RefreshInfo(*currentAttr);
    }
    ShowCurrentItem();
}

void CharacterSpecialPanel::RefreshNotice() {
    if (!currentAttr)
        return;
    const CharacterInfo& hero = *currentAttr->characterInfo;
    const Row& row = *currentItem->csvData;
    int total = hero.GetTotalSpecialLevel();
    // Tests the lock of the selected entry, but the price and the cap by the hero's total. The
    // icon on the button asks in addition that the selected entry itself still has room.
    bool affordable = hero.level >= row.unlockLevel &&
                      User::instance->userInfo->darkMatter >= SpecialPrices::Next(total) &&
                      total < GameConst::CharacterSpecialTotalMaxLevel;
    noticeChild->SetNotice(affordable);
    iconNoticeButton->SetActive(affordable && hero.GetUpgrade(row.uniqueId) < row.maxUpgrade);
}

void CharacterSpecialPanel::OnChangeDarkMatter(const std::string& key, int) {
    // The event reports other numbers of the user as well, so the key is compared first.
    if (key == "darkMatter")
        RefreshNotice();
}

void CharacterSpecialPanel::OnChangeUpgrade(const std::string& uniqueId, int) {
    if (Row::IsOfType(uniqueId, Row::Type::special))
        RefreshInfo();
}

void CharacterSpecialPanel::OnClickUpgrade() {
    if (!currentAttr)
        return;
    const CharacterInfo& hero = *currentAttr->characterInfo;
    const Row& row = *currentItem->csvData;
    // The checks run from lock to price to cap, and the first that fails is the one the player is
    // told about.
    if (hero.level < row.unlockLevel)
        return AlertUI::instance->ShowAlert(Format(
            LC("먼저 Brannic의 레벨을 {0}까지 올려서 잠금을 풀어야 합니다."), row.unlockLevel));
    // Levels of all abilities count: with 3 in one and 2 in another, the next level of either
    // costs Next(5).
    double price = SpecialPrices::Next(hero.GetTotalSpecialLevel());
    if (Pledge::Spare("darkMatter") < price)
        return AlertUI::Show("암흑물질이 부족합니다.");
    if (hero.GetUpgrade(row.uniqueId) >= row.maxUpgrade)
        return AlertUI::Show("더 이상 강화할 수 없습니다.");
    Buy(int(price));
    HeroWidgets::ShowPurchase(currentItem->icon->object,
                              {currentItem->imageFrame->object, buttonUpgrade->object},
                              currentItem->fxUpgrade);
    HeroWidgets::Pop(imageCurrentItem->object);
    UiSound::Play(&AudioClips::upgradeSound);
    eventChangeLevels();
    GameSaveDataManager::instance->SetRemainSaveTime(0.01f);
}

// Checks nothing itself: OnClickUpgrade has already tested lock, price and cap for the selected
// entry.
void CharacterSpecialPanel::Buy(int price) {
    User& user = *User::instance;
    CharacterInfo& hero = *currentAttr->characterInfo;
    const Row& row = *currentItem->csvData;
    // The level is raised before it is stored and before the stats are recalculated, as both read
    // the new upgrades. The redraw waits until the dark matter is paid, so that it shows the new
    // level and the new balance together.
    hero.AddUpgrade(row.uniqueId, 1);
    SaveUpgrades(hero);
    currentAttr->RecalcStatWithUpgradeEvent();
    user.AddInt("darkMatter", -price);
    RefreshInfo();
    CountQuests(hero.GetTotalSpecialLevel());
    // Logged after the payment: 500 dark matter less a price of 120 goes in as 380 with a change
    // of -120.
    HttpNetworkManager::instance->ReqInfoUserLog({.eventName = "성장",
                                                  .type = "특수능력",
                                                  .detail = row.name,
                                                  .resourceType = "암흑물질",
                                                  .resource = double(user.userInfo->darkMatter),
                                                  .resourceDelta = -double(price),
                                                  .level = hero.GetUpgrade(row.uniqueId),
                                                  .result = std::to_string(hero.level)});
}

bool CharacterSpecialPanel::CanReset(int totalLevel) const {
    bool paid = Pledge::Spare("allDia") >= GameConst::CharacterSpecialResetPrice;
    // Refund gives no value when the dark matter returned would be too much on top of what the
    // player holds.
    bool fits = SpecialPrices::Refund(User::instance->userInfo->darkMatter, totalLevel).has_value();
    // When both conditions fail, the lack of gems is the one told.
    if (!paid || !fits)
        AlertUI::Show(paid ? "돌려받을 암흑물질이 너무 많아 초기화할 수 없습니다."
                           : "보석이 부족합니다.");
    return paid && fits;
}

void CharacterSpecialPanel::OnClickReset() {
    if (!currentAttr)
        return;
    int total = currentAttr->characterInfo->GetTotalSpecialLevel();
    if (total < 1)
        return AlertUI::Show("초기화할 능력이 없습니다.");
    if (!CanReset(total))
        return;
    // The answer comes later, so the callback keeps the hero and the total for which the question
    // was asked, not whatever is shown by then. Panel and hero may both be gone, hence the test of
    // the two references.
    PopupConfirm::instance->SetTitleAndDescAndPrice(
        LC("초기화"), LC("보석을 소모하여\n모든 특수능력을 초기화 하시겠습니까?"),
        NumberText(GameConst::CharacterSpecialResetPrice, "N0"),
        TextReward::Icon(TextReward::Type::dia), false,
        [self = Ref(this), hero = currentAttr, total] {
            if (self && hero)
                self->Reset(*hero, total);
        });
}

void CharacterSpecialPanel::Reset(AttributeContainer& hero, int totalLevel) {
    User& user = *User::instance;
    UserInfo& player = *user.userInfo;
    // The question may have stood open while gems went and dark matter came.
    if (!CanReset(totalLevel))
        return;
    // Worked out before the dark matter is added, because it depends on the present balance.
    // CanReset has just made sure that there is a value.
    int refund = *SpecialPrices::Refund(player.darkMatter, totalLevel);
    // Goes over all entries, not just the selected one, and the hero is stored once after the
    // loop.
    for (const CharacterSpecialItem* item : characterSpecialItems)
        hero.characterInfo->ResetUpgrade(item->csvData->uniqueId);
    SaveUpgrades(*hero.characterInfo);
    user.AddInt("darkMatter", refund);
    // `rate` and `time` carry other figures here: the dark matter after the refund, and the
    // refund. With 100 held and 250 returned they are 350 and 250.
    player.SubtractDia(GameConst::CharacterSpecialResetPrice, {.eventName = "성장",
                                                               .type = "특수능력",
                                                               .detail = "초기화",
                                                               .rate = double(player.darkMatter),
                                                               .time = double(refund)});
    hero.RecalcStatWithUpgradeEvent();
    RefreshInfo();
    // The entries start .05 apart, so the third one gets .1.
    for (size_t i = 0; i < characterSpecialItems.size(); ++i)
        characterSpecialItems[i]->Blink(float(i) * .05f);
    eventChangeLevels();
    UiSound::Play(&AudioClips::liberationCompletetSound);
}
