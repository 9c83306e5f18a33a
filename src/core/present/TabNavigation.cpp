/*
 * Moves the selection to a neighbouring control. Move settles on a starting control and tries four
 * directions in a fixed order; Neighbour scores the controls in one direction, and the first
 * direction that has one wins. When none has, the selection stays.
 */
#include "core/present/TabNavigation.h"

#include "engine/scene/Scene.h"
#include "engine/ui/EventSystem.h"

namespace TabNavigation {

static Vec2 MiddleOf(const Selectable& control) {
    Vec3 low = control.object->rect->WorldCorner(0), high = control.object->rect->WorldCorner(2);
    return {(low.x + high.x) / 2, (low.y + high.y) / 2};
}

Selectable* Neighbour(const Selectable& from, Vec2 direction) {
    Selectable* best = nullptr;
    float bestScore = 0;
    for (Selectable* control : Scenes::FindComponents<Selectable>()) {
        if (control == &from || !control->IsInteractable() || !control->object->rect)
            continue;
        // Near ones before far ones, straight ones before those to the side.
        Vec2 way = MiddleOf(*control) - MiddleOf(from);
        float ahead = Dot(way, direction);
        // This is the cosine of the angle divided by the distance. To the right, a control at
        // (100, 0) scores 0.01 and one at (100, 100) 0.005. Those behind, or at the same middle,
        // score 0 and are never taken; the check also avoids dividing by zero.
        float score = ahead > 0 ? ahead / Dot(way, way) : 0;
        if (score > bestScore) {
            bestScore = score;
            best = control;
        }
    }
    return best;
}

void Move(bool backwards, bool findFirstSelectable) {
    SceneObject* start = EventSystem::Selected();
    if (!start && findFirstSelectable)
        if (Selectable* first = Scenes::FindComponent<Selectable>())
            start = first->object;
    Selectable* from = start ? start->GetComponent<Selectable>() : nullptr;
    // The rect is needed because MiddleOf reads the corners of the starting control.
    if (!from || !start->rect)
        return;
    constexpr Vec2 down{0, -1}, up{0, 1}, right{1, 0}, left{-1, 0};
    // The order outranks nearness: forwards, a control anywhere below is taken before a close one
    // to the right. Backwards is the same list reversed.
    const Vec2 forwards[] = {down, right, up, left}, back[] = {left, up, right, down};
    for (Vec2 direction : backwards ? back : forwards)
        if (Selectable* next = Neighbour(*from, direction))
            return EventSystem::Select(next->object);
}

}  // namespace TabNavigation
