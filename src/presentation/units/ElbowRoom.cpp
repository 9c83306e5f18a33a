#include "presentation/units/ElbowRoom.h"

#include <cmath>

#include "battle/units/BattleContext.h"
#include "battle/units/Life.h"
#include "engine/loop/Clock.h"
#include "player/AttributeContainer.h"

namespace {
// The room that one of them needs: that of a face, and below it the life bar of whoever stands
// before.
constexpr float width = 2.5f, depth = 4.6f;
constexpr float farthest = 2.8f;  // from its true place
constexpr float seconds = 0.15f;  // in which it takes most of a step aside

struct Fighter {
    SceneObject* object;
    Vec3 place, aside;
};

void Part(Fighter& left, Fighter& right) {
    Vec3 way = right.place + right.aside - left.place - left.aside;
    float x = way.x / width, z = way.z / depth;
    float distance = std::pow(x * x * x * x + z * z * z * z, 0.25f);
    if (distance >= 1)
        return;
    // Rather beside each other than behind; on the very same spot by their order.
    x += std::copysign(0.25f, x);
    float push = (1 - distance) / 2 / std::hypot(x, z);
    Vec3 step{x * push * width, 0, z * push * depth};
    left.aside -= step;
    right.aside += step;
}
}  // namespace

void ElbowRoom::Make() {
    constexpr int rounds = 8;
    constexpr float staying = 0.7f;  // so that two who pass each other don't swap at once
    std::vector<Fighter> fighters;
    for (const auto& hero : BattleContext::Get().battleCharacters[0]) {
        if (!hero)
            continue;
        if (hero->life->IsDead())
            hero->object->aside = {};
        else
            fighters.push_back({hero->object, hero->Position(), hero->object->aside * staying});
    }
    for (int round = 0; round < rounds; ++round)
        for (size_t i = 0; i < fighters.size(); ++i)
            for (size_t k = i + 1; k < fighters.size(); ++k)
                Part(fighters[i], fighters[k]);
    float taken = 1 - std::exp(-Clock::GameDelta() / seconds);
    for (Fighter& fighter : fighters) {
        if (float length = fighter.aside.Length(); length > farthest)
            fighter.aside = fighter.aside * (farthest / length);
        fighter.object->aside += (fighter.aside - fighter.object->aside) * taken;
    }
}
