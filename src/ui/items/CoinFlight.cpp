/*
 * Sends pooled coin images from a place in the world to the matching counter of the last header
 * found under the parent canvas. Launch takes inactive coins from the pool, activates them and
 * starts their flights one after another.
 */
#include "ui/items/CoinFlight.h"

#include <algorithm>

#include "core/async/VnBehaviourExtension.h"
#include "presentation/ViewSettings.h"
#include "presentation/view/VfxUtil.h"
#include "ui/framework/ResourceUI.h"
#include "ui/framework/TextReward.h"

REGISTER_COMPONENT(CoinFlight)

namespace {
constexpr int mostOfAKind = 8;
constexpr float interval = .04f;

// The one that is seen: an open screen lies over the battle's.
SceneObject* FindCounter(const SceneObject& canvas, RewardType kind) {
    auto headers = canvas.GetComponentsInChildren<ResourceUI>();
    return headers.empty() ? nullptr : headers.back()->IconOf(std::string(EnumName(kind)));
}
}  // namespace

bool CoinFlight::IsCounted(RewardType kind) {
    return kind == RewardType::gold || kind == RewardType::ingot || kind == RewardType::dia ||
           kind == RewardType::extraction;
}

void CoinFlight::Launch(const VEKReward& reward, Vec3 from) {
    if (!IsCounted(reward.type) || ViewSettings::IsPowerSaving())
        return;
    SceneObject* counter = FindCounter(*object->Parent(), reward.type);
    if (!counter)
        return;
    // An amount of 3 gives three coins, 1000 gives eight, and 0 still gives one.
    int count = int(
        std::clamp(std::max(double(reward.amount), reward.doubleAmount), 1., double(mostOfAKind)));
    for (Image* coin : coins) {
        if (coin->object->ActiveSelf())
            continue;
        coin->sprite = TextReward::Icon(reward.type);
        coin->color.a = 0;
        // Being active marks the coin as taken, so a later Launch passes over it while it waits.
        coin->object->SetActive(true);
        coin->object->SetPosition(from);
        // Three coins start after 0.08, 0.04 and 0 seconds. The counter may vanish during the
        // wait; the coin then goes back to the pool.
        DelayCallIgnoreTimeScale(this, float(--count) * interval, [coin, target = Ref(counter)] {
            if (target)
                VfxUtil::ShowFlyAni(target->Position(), coin->object, target);
            else
                coin->object->SetActive(false);
        });
        if (count == 0)
            return;
    }
}
