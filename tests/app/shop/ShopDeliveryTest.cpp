/*
 * Checks that a purchase changes the player's record by exactly what the card or exchange offer
 * displays. Two maps from a good's name to an amount are compared: Told or AddTold reads one from
 * the widget, and Bought gets the other as the difference between two snapshots by Owned. Both
 * sides must name goods alike, and the display is read before the purchase. Prices count as
 * negative amounts, so cost and gain are checked in one comparison.
 */
#include <map>
#include <set>

#include "app/net/NetworkGround.h"
#include "data/Currencies.h"
#include "data/tables/EquipmentCsvData.h"
#include "ui/items/PopupReward.h"
#include "ui/shop/ChangeEventItem.h"
#include "ui/shop/ShopItem.h"

namespace {
using Goods = std::map<std::string, int64_t>;

// A player who can afford everything, and whose bonuses raise gold and upgrade stones.
class ShopDelivery : public NetworkGround {
protected:
    ShopDelivery() : NetworkGround("finished") {
        for (const char* coin : {"dia", "mileage", "guildCoin", "darkMatter", "extraction"})
            Record().IntField(coin) = 1'000'000;
        // Uneven bonuses make a display that leaves them out differ from the gain.
        Player().goldBonus = 37;
        Player().ingotBonus = 13;
    }

    static Goods Owned() {
        Goods owned;
        for (const Currency& currency : Currency::All())
            if (const std::string name = EnumName(currency.type);
                currency.purse == Currency::Purse::wide)
                owned[name] = Record().LongField(name);
            else if (currency.purse == Currency::Purse::counted)
                owned[name] = Record().IntField(name);
        // An equipable piece counts under its subRank, other pieces under their uniqueId. AddTold
        // uses the same keys, as a card may promise just a rank such as AA.
        for (const auto& piece : Record().equipments)
            if (piece->count > 0)
                owned[piece->csvData->IsEquipable() ? piece->csvData->subRank : piece->uniqueId] +=
                    piece->count;
        return owned;
    }
    // Drops everything but digits, so "1,200" gives 1200 and a minus sign is lost. A text with no
    // digit counts as one piece.
    static int64_t Digits(std::string text) {
        std::erase_if(text, [](char sign) { return sign < '0' || sign > '9'; });
        return text.empty() ? 1 : std::stoll(text);
    }
    static void AddTold(Goods& told, const Item& cell) {
        if (const auto& reward = cell.vekReward)
            told[EnumName(reward->type)] +=
                reward->amount > 0 ? reward->amount : int64_t(reward->doubleAmount);
        else if (cell.equipmentCsvData)
            told[cell.equipmentCsvData->uniqueId] += Digits(cell.textCount->text);
        else  // "AA급 장비"
            told[cell.tooltipStr.substr(0, cell.tooltipStr.find("급"))] +=
                Digits(cell.textCount->text);
    }
    // What lies on the card, less its price.
    static Goods Told(const ShopItem& card) {
        Goods told;
        for (const auto& cell : card.items)
            if (cell->object->ActiveSelf())
                AddTold(told, *cell);
        // A card with 5 keys for 40 dia gives 5 keys and -40 dia; ad cards subtract nothing.
        if (card.csvData->priceType != ShopCsvData::PriceType::ad)
            told[EnumName(card.csvData->priceType)] -= Digits(card.textPrice->text);
        return told;
    }
    // What the record has more and less after a purchase.
    template <class Buy>
    Goods Bought(Buy buy) {
        Goods before = Owned(), got;
        server.Script("/buyProduct", {Json::Parse(R"({"success": true})")});
        buy();
        Run(0.3);
        // Currencies are listed even at 0, so one spent to the last unit still appears. Unchanged
        // goods are left out, because an entry of 0 would make the maps differ.
        for (const auto& [name, count] : Owned())
            if (count != before[name])
                got[name] = count - before[name];
        PopupReward::instance->SetOff();
        return got;
    }
};
}  // namespace

TEST_F(ShopDelivery, EveryCardBringsWhatLiesOnItForThePriceItNames) {
    std::set<std::string> bought;
    for (ShopItem* card : At("FrameGroup").GetComponentsInChildren<ShopItem>(true)) {
        if (!card->csvData || card->csvData->priceType == ShopCsvData::PriceType::cash)
            continue;
        card->OnEnabled();
        card->RefreshItemIcons();
        // told is set first, so the purchase can't alter the texts it is read from.
        Goods told = Told(*card),
              got = Bought([&] { ShopItem::PurchaseProduct(card->csvData->productId); });
        // "A random key" is one of five.
        if (told.erase("ticket"))
            EXPECT_EQ(std::erase_if(got,
                                    [](const auto& gain) {
                                        return gain.first.ends_with("Ticket") && gain.second == 1;
                                    }),
                      1u);
        EXPECT_EQ(got, told) << card->csvData->productId;
        EXPECT_EQ(card->csvData->intPrices.size(), 1u)
            << card->csvData->productId << " would be cheaper bought at once than one by one";
        bought.insert(card->csvData->productId);
    }
    // Fails if the skip above leaves too few cards tested.
    EXPECT_GT(bought.size(), 30u);
}

TEST_F(ShopDelivery, TwoMoneySacksHoldTwiceTheGoldOfOne) {
    auto goldOf = [&](int sacks) {
        return Bought([&] { ShopItem::PurchaseProduct("hot_sack5", {}, {}, sacks); })["gold"];
    };
    const int64_t one = goldOf(1);
    // Without this, a purchase that gives no gold would pass the next check as 0 = 2 * 0.
    EXPECT_GT(one, 0);
    EXPECT_EQ(goldOf(2), 2 * one);
}

TEST_F(ShopDelivery, EveryExchangeGivesWhatItShowsForTheCoinsItNames) {
    Record().eventCoin = 10'000;
    auto& offer = *canvas->GetComponentInChildren<ChangeEventItem>(true);
    for (const ChangeEventCsvData* row : ChangeEventCsvData::list) {
        offer.SetCsvData(*row, row->needEvent);
        Goods told;
        AddTold(told, *offer.item);
        told["eventCoin"] -= Digits(offer.textPrice->text);
        EXPECT_EQ(Bought([&] { offer.ChangeByEventCoin(1); }), told) << row->linkedShopId;
    }
    offer.SetCsvData(*ChangeEventCsvData::list.at(0), ChangeEventCsvData::list.at(0)->needEvent);
}
