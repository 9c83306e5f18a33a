/*
 * Finds the place below "Backgrounds" and reports the ground that units can use; the stored
 * corners serve when the child "Walkable" or its BoxCollider is missing.
 */
#include "battle/stage/BackgroundItem.h"

#include "battle/units/BoxCollider.h"
#include "engine/scene/Scene.h"

REGISTER_COMPONENT(BackgroundItem)

BackgroundItem::Bounds BackgroundItem::Ground() const {
    if (SceneObject* walkable = object->Find("Walkable"))
        if (auto* box = walkable->GetComponent<BoxCollider>())
            return {box->Min(), box->Max()};
    return {min, max};
}

BackgroundItem* BackgroundItem::Active() {
    SceneObject* backgrounds = Scenes::Find("Backgrounds");
    return backgrounds ? backgrounds->GetComponentInChildren<BackgroundItem>() : nullptr;
}
