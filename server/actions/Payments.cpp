/*
 * Takes prices out of a player's counters or item stacks and keeps a record of each until a save
 * shows the game has paid it too. When a save is written, GiveBack restores the purses to what the
 * game knew, the keys are applied, and TakeUnheard drops the settled payments and takes the others
 * again. GiveBack leaves the list as it is, so TakeUnheard has to follow.
 */
#include "server/actions/Payments.h"

namespace server::payments {
namespace {

// A price of 80 against a purse of 50 takes 50. A negative price or purse takes nothing.
int64_t TakeFrom(int64_t& purse, int64_t price) {
    int64_t taken = std::clamp<int64_t>(price, 0, std::max<int64_t>(0, purse));
    purse -= taken;
    return taken;
}

// Without a stack of this id `change` is not run, so what it would set keeps its former value.
void ChangeStack(const Call& call, const std::string& id, auto change) {
    Possessions owned = call.PossessionsOf(call.player);
    auto stack = owned.FindStack(id);
    if (!stack)
        return;
    auto& [place, item] = *stack;
    int64_t count = item.count;
    change(count);
    // Giving back may pass the end of an int, so the sum is made in 64 bits and cut here.
    item.count = int(std::min<int64_t>(count, INT_MAX));
    owned.Put(place, item);
}

void Take(Call& call, Payment& payment) {
    OrderedMap<std::string, int64_t>& counters = call.player.counters;
    // Take runs again on kept payments. Were the old amounts to stay when the stack is gone, the
    // next GiveBack would return what was not taken.
    payment.taken = payment.takenCash = 0;
    if (payment.material.empty()) {
        payment.taken = TakeFrom(counters["dia"], payment.price);
        // With 30 in dia and a price of 50, cashDia is asked for the other 20.
        payment.takenCash = TakeFrom(counters["cashDia"], payment.price - payment.taken);
    } else if (IsSavedCounter(payment.material)) {
        payment.taken = TakeFrom(counters[payment.material], payment.price);
    } else {
        ChangeStack(call, payment.material,
                    [&](int64_t& count) { payment.taken = TakeFrom(count, payment.price); });
    }
}

void Add(Call& call, Payment payment) {
    payment.request = call.number;
    if (payment.price <= 0)
        return;
    Take(call, payment);
    call.player.payments.push_back(std::move(payment));
}

// The first save that the game writes after an answer has the purse from which it has paid.
bool HasPaid(const Call& call, const Payment& payment) {
    if (call.heard < payment.request)
        return false;
    if (payment.material.empty())
        return call.body.Has("dia") || call.body.Has("cashDia");
    if (IsSavedCounter(payment.material))
        return call.body.Has(payment.material);
    // Item keys carry the place, not the material: a stack at place 7 shows up as "eu_7" or
    // "ei_7".
    auto stack = call.PossessionsOf(call.player).FindStack(payment.material);
    std::string place = stack ? std::to_string(stack->first) : "";
    return call.body.Has("eu_" + place) || call.body.Has("ei_" + place);
}
}  // namespace

void TakeGems(Call& call, int price) { Add(call, {.price = price}); }

void TakeGuildCoins(Call& call, int price) { Add(call, {.material = "guildCoin", .price = price}); }

void TakeMaterial(Call& call, const std::string& id, int64_t price) {
    Add(call, {.material = id, .price = price});
}

void GiveBack(Call& call) {
    for (const Payment& payment : call.player.payments)
        if (payment.material.empty()) {
            call.player.counters["dia"] += payment.taken;
            call.player.counters["cashDia"] += payment.takenCash;
        } else if (IsSavedCounter(payment.material)) {
            call.player.counters[payment.material] += payment.taken;
        } else {
            ChangeStack(call, payment.material, [&](int64_t& count) { count += payment.taken; });
        }
}

void TakeUnheard(Call& call) {
    // Settled payments go first, or the loop would take them a second time.
    std::erase_if(call.player.payments,
                  [&](const Payment& payment) { return HasPaid(call, payment); });
    for (Payment& payment : call.player.payments)
        Take(call, payment);
}

}  // namespace server::payments
