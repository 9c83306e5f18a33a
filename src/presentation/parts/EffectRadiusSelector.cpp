/*
 * Each enabling shows the first look in the list whose minRadius reaches the radius of the capsule
 * three levels up and hides the others.
 */
#include "presentation/parts/EffectRadiusSelector.h"

#include "battle/units/CapsuleCollider.h"
#include "engine/scene/SceneObject.h"

REGISTER_COMPONENT(EffectRadiusSelector)

void EffectRadiusSelector::OnEnabled() {
    float radius = object->Parent()->Parent()->Parent()->GetComponent<CapsuleCollider>()->radius;
    bool found = false;
    for (const RadiusElement& element : radiusElements) {
        // The first match wins, so the list should run from small to large. With 1, 2 and 3, a
        // radius of 1.5 shows the second look, and a radius of 4 shows none.
        bool fits = !found && element.minRadius >= radius;
        found |= fits;
        element.gameObject->SetActive(fits);
    }
}
