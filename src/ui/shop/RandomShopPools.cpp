/*
 * Builds the table of offers for the random shop and draws one offer per slot by weight. The table
 * is built on first use and does not change afterwards; a pool's position in it is the slot
 * number. A draw is a list of positions within the pools, so it has meaning only together with the
 * order given here.
 */
#include "ui/shop/RandomShopPools.h"

#include "engine/base/Random.h"
#include "engine/text/Format.h"

namespace RandomShopPools {

namespace {

struct Goods {
    RewardType type;
    int amount;
    float rate;
};

// The id is made from the positions of pool and offer, read before the offer is added: the second
// offer of the first pool becomes random0_1. Moving or inserting offers therefore changes which
// product row counts them, and what a stored draw points to. At least one pool must exist.
void AddToLast(std::vector<Pool>& pools, VEKReward reward, float rate, int price) {
    std::string productId =
        Format("random{0}_{1}", int(pools.size()) - 1, int(pools.back().size()));
    pools.back().push_back({productId, std::move(reward), rate, price});
}

void Add(std::vector<Pool>& pools, int price, std::initializer_list<Goods> offers) {
    pools.emplace_back();
    for (const Goods& goods : offers)
        AddToLast(pools, {goods.type, goods.amount}, goods.rate, price);
}

void AddSkills(std::vector<Pool>& pools, int price, int amount, float rate,
               std::initializer_list<const char*> ids) {
    for (const char* id : ids)
        AddToLast(pools, {RewardType::skill, amount, id}, rate, price);
}

std::vector<Pool> Build() {
    using enum RewardType;
    std::vector<Pool> pools;
    Add(pools, 0,
        {{arcadeTicket, 1, 0.3f},
         {vrTicket, 1, 0.3f},
         {summonBox34Equipment, 1, 0.19f},
         {summonBox34Drone, 1, 0.19f},
         {dia, 300, 0.02f}});
    Add(pools, 300,
        {{arcadeTicket, 1, 0.3f},
         {vrTicket, 1, 0.3f},
         {summonBox11Equipment, 4, 0.095f},
         {summonBox11Equipment, 5, 0.095f},
         {summonBox11Drone, 4, 0.095f},
         {summonBox11Drone, 5, 0.095f},
         {summonBox11Equipment, 6, 0.006667f},
         {summonBox11Equipment, 6, 0.013334f},
         {summonBox11Drone, 6, 0.006666f}});
    Add(pools, 500,
        {{dungeonTicket, 1, 0.3f},
         {defenseTicket, 1, 0.3f},
         {summonBox11Equipment, 6, 0.095f},
         {summonBox11Equipment, 7, 0.095f},
         {summonBox11Drone, 6, 0.095f},
         {summonBox11Drone, 7, 0.095f},
         {summonBox11Character, 4, 0.006667f},
         {summonBox11Character, 5, 0.006667f},
         {summonBox11Character, 5, 0.006666f}});
    Add(pools, 1000,
        {{dungeonTicket, 2, 0.3f},
         {defenseTicket, 2, 0.3f},
         {summonBox34Equipment, 4, 0.095f},
         {summonBox34Equipment, 4, 0.095f},
         {summonBox34Drone, 4, 0.095f},
         {summonBox34Character, 2, 0.095f},
         {summonBox11Character, 7, 0.005f},
         {summonBox11Character, 7, 0.005f},
         {summonBox34Character, 3, 0.005f},
         {summonBox34Character, 3, 0.005f}});
    Add(pools, 3000,
        {{defenseTicket, 7, 0.3f},
         {bossTicket, 5, 0.3f},
         {summonBox11Equipment, 32, 0.095f},
         {summonBox34Equipment, 12, 0.095f},
         {summonBox11Character, 16, 0.095f},
         {summonBox34Character, 6, 0.095f},
         {summonBox34Equipment, 12, 0.005f},
         {summonBox34Drone, 12, 0.005f},
         {summonBox34Character, 7, 0.005f},
         {summonBox34Character, 7, 0.005f}});
    // Opened by hand because AddSkills appends to the last pool. The rate holds for each skill,
    // not for the group: the groups weigh 0.34, 0.30, 0.20, 0.10, 0.05 and 0.01, together 1.
    pools.emplace_back();
    AddSkills(pools, 10000, 133, 0.0425f,
              {"FireBall", "Fighting", "Blink", "MultiHeal", "Lightning", "Blizzard", "Reinforce",
               "Critical"});
    AddSkills(pools, 10000, 117, 0.0375f,
              {"Telekinesis", "Thunder", "Pull", "Push", "FireGround", "BlackHall", "LifeRegen",
               "EpRegen"});
    AddSkills(pools, 10000, 83, 0.05f, {"Bomb", "Slow", "ThunderGround", "Reflection"});
    AddSkills(pools, 10000, 10, 0.025f, {"Ice", "TimeStop", "ChainBomb", "Concentration"});
    AddSkills(pools, 10000, 1, 0.0125f, {"Laser", "Causation", "MultiLaser", "Shield"});
    AddSkills(pools, 25000, 1, 0.0025f, {"Chain", "TimeDistortion", "Meteor", "Ultimate"});
    return pools;
}

}  // namespace

const std::vector<Pool>& All() {
    static const std::vector<Pool> pools = Build();
    return pools;
}

bool IsValidDraw(std::span<const int> idxs) {
    // Surplus entries are ignored. A negative index becomes huge through the cast and fails the
    // same comparison as one that is too large.
    for (size_t slot = 0; slot < All().size(); ++slot)
        if (slot >= idxs.size() || size_t(idxs[slot]) >= All()[slot].size())
            return false;
    return true;
}

int Pick(const Pool& pool, float roll, int previous) {
    float sum = 0;
    // The weights are added up until the sum passes the roll. In the free pool a roll of 0.65
    // passes by 0.3 and 0.6 and stops at 0.79, which is index 2.
    for (size_t i = 0; i < pool.size(); ++i)
        if (roll < (sum += pool[i].rate))
            return int(i);
    return previous;
}

void Draw(std::vector<int>& idxs, Random& random) {
    if (!IsValidDraw(idxs))
        idxs.assign(9, 0);
    // The old index is the fallback if rounding leaves the sum below the roll, so it must be valid
    // before this loop.
    for (size_t slot = 0; slot < All().size(); ++slot)
        idxs[slot] = Pick(All()[slot], random.Value(), idxs[slot]);
}

}  // namespace RandomShopPools
