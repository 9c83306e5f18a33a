/*
 * Takes the direction of the nearest Mover, looked up once at creation, and turns it into a
 * rotation, a mirrored x scale or both. This happens on enabling and again late in each frame.
 */
#include "presentation/parts/Position2DHelper.h"

#include "battle/units/Mover.h"
#include "engine/scene/SceneObject.h"

REGISTER_COMPONENT(Position2DHelper)

void Position2DHelper::OnCreated() {
    SceneObject* parent = object->Parent();
    mover = parent->GetComponent<Mover>();
    if (!mover && parent->Parent())
        mover = parent->Parent()->GetComponent<Mover>();
    baseLocalScaleX = object->LocalScale().x;
}

void Position2DHelper::Turn() {
    Vec3 way = mover->direction;
    // Depth counts a quarter towards up and down: a way of (1, 0, 1) gives a facing of (1, 0.25,
    // 0).
    Vec3 facing{way.x, way.y + way.z * 0.25f, 0};
    bool stands = facing.SquaredLength() < 1e-10f;
    Quat look = stands ? Quat() : Quat::Look(facing);
    if (useFlip) {
        float angle = stands ? 0 : look.Euler().y;
        Vec3 scale = object->LocalScale();
        // Starts from the stored scale, not the current one, or a mirrored picture would flip back
        // at the next turn.
        scale.x = angle < 180 ? baseLocalScaleX : -baseLocalScaleX;
        object->SetLocalScale(scale);
    }
    if (useRotate)
        object->SetRotation(look);
}
