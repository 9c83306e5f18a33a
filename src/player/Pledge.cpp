/*
 * Keeps one running total of promised money per purse, which pledges raise when made and lower
 * when released. With a balance of 500 and 300 promised, Spare gives 200 and Take refuses 250.
 */
#include "player/Pledge.h"

#include <algorithm>
#include <cstdint>
#include <map>
#include <utility>

#include "player/User.h"

namespace {
int64_t& Promised(const std::string& purse) {
    static std::map<std::string, int64_t> promised;
    return promised[purse];
}
}  // namespace

Pledge::Pledge(const std::string& purse, int amount) : purse(purse), amount(std::max(0, amount)) {
    Promised(purse) += this->amount;
}

// The amount becomes 0 here, so the destructor takes nothing off a second time.
void Pledge::Release() { Promised(purse) -= std::exchange(amount, 0); }

int Pledge::Spare(const std::string& purse) {
    int balance = User::instance->userInfo->GetIntValue(purse);
    return int(std::max(int64_t(INT32_MIN), balance - Promised(purse)));
}

std::shared_ptr<Pledge> Pledge::Take(const std::string& purse, int amount) {
    if (amount > 0 && Spare(purse) < amount)
        return nullptr;
    return std::make_shared<Pledge>(purse, amount);
}
