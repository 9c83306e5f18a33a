/*
 * Lets a played session ask how well the battle's pictures match the fight. OfferStates registers
 * three named callbacks that count afresh at each call: two run IsRight over the units of all
 * teams, the third takes the length of the list of spawned texts.
 */
#include <cmath>

#include "battle/units/BattleContext.h"
#include "battle/units/Life.h"
#include "battle/units/Mover.h"
#include "engine/app/PlayedSession.h"
#include "engine/ui/Image.h"
#include "engine/world/Camera.h"
#include "player/AttributeContainer.h"
#include "presentation/BattleSights.h"
#include "presentation/numbers/TextMeshValue.h"
#include "presentation/units/GaugeBar.h"

namespace {
// Shown for the living only, over their heads, with the life they have.
bool IsRight(const AttributeContainer& unit) {
    SceneObject* bar = unit.life->GetLifeBarObject();
    if (!bar)
        return false;
    // A dead unit's bar must itself be switched off; hiding it through a parent does not count.
    if (unit.life->IsDead())
        return !bar->ActiveSelf();
    const GaugeBar& gauge = *bar->GetComponent<GaugeBar>();
    Vec2 head = Camera::Main()->WorldToScreen(unit.object->DrawnPosition() + gauge.offSet);
    Vec3 place = bar->Position();
    // One pixel of play each way; a unit with 50 of 200 life needs a fill within 0.001 of 0.25.
    return bar->ActiveInHierarchy() && std::abs(place.x - head.x) <= 1 &&
           std::abs(place.y - head.y) <= 1 &&
           std::abs(gauge.imageFill->fillAmount - unit.life->life / unit.life->maxLife) < 0.001;
}

std::string CountGauges(bool right) {
    int count = 0;
    // Empty slots count on neither side; a unit without a bar counts as wrong.
    for (const auto& team : BattleContext::Get().battleCharacters)
        for (const auto& unit : team)
            count += unit && IsRight(*unit) == right;
    return std::to_string(count);
}
}  // namespace

void BattleSights::OfferStates() {
    PlayedSession::Offer("gauges.right", [] { return CountGauges(true); });
    PlayedSession::Offer("gauges.wrong", [] { return CountGauges(false); });
    PlayedSession::Offer("numbers.shown",
                         [] { return std::to_string(TextMeshValue::spawnedObjects.size()); });
}
