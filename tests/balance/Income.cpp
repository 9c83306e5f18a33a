// Claiming, buying and summoning.

#include "balance/Errands.h"
#include "balance/Hands.h"
#include "data/GameConst.h"
#include "data/tables/QuestCsvData.h"
#include "data/tables/ShopCsvData.h"
#include "engine/ui/Button.h"
#include "player/User.h"
#include "ui/luck/EventGamePanel.h"
#include "ui/luck/PopupVillageReward.h"
#include "ui/quests/QuestAttendancePanel.h"
#include "ui/quests/QuestItem.h"
#include "ui/quests/QuestPanel.h"
#include "ui/shop/ChangeEventItem.h"
#include "ui/shop/ShopItem.h"
#include "ui/summon/PopupSummonReward.h"
#include "ui/summon/SummonPanel.h"

using namespace Hands;

namespace Errands {
namespace {
// Panels are emptied with their common button first, then rows that still have a notice one by
// one. A row is asked again after each claim, as it may have more to give.
Routine ClaimQuests() {
    for (Ref<QuestPanel> panel : AllShown<QuestPanel>())
        if (panel->noticeGetAll && PlayerSight::Shown(*panel->noticeGetAll))
            co_await Take(panel->buttonGetAll);
    // A title is worn, not claimed.
    for (Ref<QuestItem> row : AllShown<QuestItem>())
        while (row->_isNotice && PlayerSight::Shown(*row->object) &&
               row->csvData->type != QuestType::title)
            co_await Take(row->buttonGet);
}

Routine PlayEventGame(Ref<EventGamePanel> game) {
    while (Record().dice + Record().rouletteTicket > 0) {
        // The last start button with a dot is taken, or the first button if none has one.
        Ref<Button> most;
        for (Button* start : game->startButtons)
            if (start->object->Find("Dot")->ActiveSelf())
                most = start;
        if (!most)
            most = game->startButtons.front();
        // Dice and tickets are counted together, though a press may use just one kind. A round
        // that spends neither ends the game, or a leftover would keep the loop running.
        int before = Record().dice + Record().rouletteTicket;
        co_await Press(most);
        co_await Until([most] { return most->IsInteractable(); });
        co_await Wait(glance);
        co_await BackTo(1);
        if (Record().dice + Record().rouletteTicket == before)
            co_return;
    }
}

// One of each offer in turn, so that the coins go into a bit of everything.
Routine Exchange() {
    // The -1 lets the first round run, and a round that spends nothing is the last. With three
    // offers at 100, 500 coins fall to 200 in the first round and to 100 in the second, where the
    // rest is below 200 and stays.
    for (int before = -1; before != Record().eventCoin;) {
        before = Record().eventCoin;
        for (Ref<ChangeEventItem> offer : AllShown<ChangeEventItem>())
            if (!offer->IsSoldOut() && Record().eventCoin >= 200)
                co_await Take(offer->buttonGet);
    }
}

// Runs on every tab that ForEachTab opens. Each step looks for its own part of the screen and does
// nothing where that isn't shown.
Routine ClaimPage() {
    co_await ClaimQuests();
    for (Ref<QuestAttendancePanel> calendar : AllShown<QuestAttendancePanel>())
        co_await Take(calendar->buttonGet);
    // The days of the first week and the two halves of the pass have tabs of their own.
    for (std::string tab :
         {"SevenDays/Tabs/Day1", "SevenDays/Tabs/Day2", "SevenDays/Tabs/Day3",
          "SevenDays/Tabs/Day4", "SevenDays/Tabs/Day5", "SevenDays/Tabs/Day6",
          "SevenDays/Tabs/Day7", "BattlePass/Tabs/Quests", "BattlePass/Tabs/Track"})
        if (Sees("//" + tab + "/Dot")) {
            co_await Press("//" + tab);
            co_await ClaimQuests();
        }
    if (Sees("//BattlePass/Track/GetAll"))
        co_await Take("//BattlePass/Track/GetAll");
    for (Ref<EventGamePanel> game : AllShown<EventGamePanel>())
        co_await PlayEventGame(game);
    co_await Exchange();
}

bool HasBoxes() {
    return std::ranges::any_of(Record().equipments, [](const auto& item) {
        return item->count > 0 && item->csvData->type == EquipmentCsvData::Type::treasureBox;
    });
}

// The first time each is free.
Routine TakeBuffs() {
    co_await Enter("Buffs/Attack");
    for (std::string buff : {"Attack", "LifeArmor", "EpRegen", "Reward"})
        co_await Press("//PopupBuffs/Board/" + buff + "/Watch", 1);
}

// Gems go into one key a day of each dungeon, and else into summons. Dark matter and breakthrough
// stones make heroes stronger, and only what is left over buys anything.
bool Wants(const ShopCsvData& product) {
    using enum ShopCsvData::PriceType;
    const UserInfo& record = Record();
    // A negative answer counts as nothing bought, which keeps the index into the prices valid.
    int bought = std::max(0, User::instance->GetPeriodProduct(product.productId));
    int limit = std::max({product.dayLimit, product.weeklyLimit});
    if (product.intPrices.empty() || (limit > 0 && bought >= limit))
        return false;
    // Later purchases stay at the last price: with prices of 100 and 200, the first costs 100, the
    // second and all after it 200.
    int price = product.intPrices[std::min(size_t(bought), product.intPrices.size() - 1)];
    switch (product.priceType) {
        case dia:
            return product.productId.ends_with("Ticket") && bought == 0 && record.dia >= price;
        case mileage:
            return record.mileage >= price;
        case guildCoin:
            return record.guildCoin >= price;
        case extraction:
            // At a price of 20 this needs 100, so at least 80 stay for breakthroughs.
            return record.extraction >= 5 * price;
        default:
            return false;
    }
}

Routine BuyOnPage() {
    // Cards are tried from the last to the first, so the later ones have first call on the purse.
    // Wants is asked right before each purchase and sees what is left.
    auto cards = AllShown<ShopItem>();
    std::ranges::reverse(cards);
    for (Ref<ShopItem> card : cards)
        if (card->csvData && !card->IsChapterLocked() && Wants(*card->csvData))
            co_await Take(card->buttonBuy);
    if (Sees("//Slot0/Buy") && !Sees("//Slot0/Sold"))
        co_await Take("//Slot0/Buy");
}

bool HasRoomFor(int pieces) {
    return Record().GetUnequippedEquipmentCount() + pieces <= GameConst::MaxEquipmentCount;
}

// Boxes first; then tens for gems, as many as were set aside.
Routine Pull(int tens) {
    Ref<SummonPanel> panel = &Shown<SummonPanel>();
    // Only equipment takes up room in the bag; heroes always fit.
    auto fits = [&](int count) {
        return panel->type == SummonType::character || HasRoomFor(count);
    };
    while (panel->GetSummonBox(2) > 0 && fits(50))
        co_await Take(panel->buttonSummon34);
    // The count of tens goes down only when no box is left, so boxes don't use it up. Two boxes
    // and three tens make five pulls, if there is room.
    while ((panel->GetSummonBox(1) > 0 || tens-- > 0) && fits(10))
        co_await Take(panel->buttonSummon11);
    if (!PopupSummonReward::CanClaim(panel->type))
        co_return;
    co_await Press(panel->buttonRewardInfo);
    while (PopupSummonReward::CanClaim(panel->type))
        co_await Take(panel->popupSummonReward->buttonGetReward);
}
}  // namespace

Routine ClaimMainQuests() {
    // With no frame open, the search for quests covers the main canvas instead of some screen on
    // top of it.
    co_await BackTo(0);
    co_await ClaimQuests();
}

Routine ClaimGifts() {
    if (Sees("//Side/Mail/Dot")) {
        co_await Enter("Side/Mail");
        co_await Take("//MailFrame/Content/Column/ButtonConfirmAll");
    }
    for (std::string door : {"Side/Quests", "Side/Events"}) {
        // The dots are looked for from the battle, so the screen of the door before has to be
        // closed first.
        co_await BackTo(0);
        if (!Sees("//" + door + "/Dot"))
            continue;
        co_await Enter(door);
        co_await ForEachTab(&TopFrame(), ClaimPage);
    }
    if (HasCleared(10300) && PopupVillageReward::GetRemainCount() > 0) {
        co_await Enter("Menu/Village");
        co_await Press(Shown<PopupVillageReward>().buttonStart);
    }
    if (HasBoxes()) {
        co_await Enter("Menu/Bag");
        co_await Take("//Chosen/UseAll");
    }
    // The record of the attack buff stands for all four, which are taken together.
    if (HasCleared(10500) && !Record().myDateTimes.contains("attack"))
        co_await TakeBuffs();
}

Routine JoinGuild() {
    if (!HasCleared(11100) || Record().guildIdx > 0)
        co_return;
    co_await Enter("Main/Row/Guild");
    co_await Take("//Now/List/View/Content/Guild/Action");
}

Routine Shop() {
    co_await Enter("Main/Row/Shop");
    co_await ForEachTab(&TopFrame(), BuyOnPage);
    // Without a guild or its coins, the way to the guild's shop is spared.
    if (Record().guildIdx <= 0 || Record().guildCoin == 0)
        co_return;
    co_await Enter("Main/Row/Guild");
    co_await Press("//GuildFrame/Content/TabButtons/Shop");
    co_await BuyOnPage();
}

// For every ten heroes, thirty pieces of equipment; or what the main quest asks for.
Routine Summon() {
    constexpr int piecesPerHero = 3, scoutLesson = 12, summonLesson = 8;
    constexpr int heroPrice = GameConst::SummonCharacterPrices[1];
    constexpr int piecePrice = GameConst::SummonEquipmentPrices[1];
    const UserInfo& record = Record();
    // Up to the scout lesson gems count as none, so only boxes can be opened, and those for
    // equipment as soon as the summon lesson has passed.
    int gems = record.guideQuestIdx > scoutLesson ? record.AllDia() : 0;
    // Both numbers count tens. If ten heroes cost 1000 and ten pieces 500, a set costs 2500, so
    // 6000 gems give 2 tens of heroes and 6 of pieces, with 1000 left over.
    int heroes = gems / (heroPrice + piecesPerHero * piecePrice), pieces = piecesPerHero * heroes;
    // When no full set can be paid, a main quest may still get a single ten of what it asks for.
    if (heroes == 0) {
        heroes = MainQuestAsksFor(QuestMission::summonCharacter) && gems >= heroPrice;
        pieces = MainQuestAsksFor(QuestMission::summonEquipment) && gems >= piecePrice;
    }
    // Boxes alone are reason enough to go; Pull then gets 0 tens and spends no gems.
    if (record.guideQuestIdx > scoutLesson &&
        heroes + record.summonBox11Character + record.summonBox34Character > 0) {
        co_await Enter("Main/Row/Scout");
        co_await Pull(heroes);
    }
    if (record.guideQuestIdx > summonLesson &&
        pieces + record.summonBox11Equipment + record.summonBox34Equipment > 0) {
        co_await Enter("Main/Row/Summon");
        co_await Pull(pieces);
    }
}
}  // namespace Errands
