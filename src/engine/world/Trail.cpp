/*
 * Notes where its object is whenever it is drawn, and lays a ribbon through the places that are
 * still young enough, oldest first. Enabling clears them, so no band reaches back to where it was
 * switched off.
 */
#include "engine/world/Trail.h"

#include "engine/gfx/WorldView.h"
#include "engine/loop/Clock.h"

REGISTER_COMPONENT(Trail)

void Trail::OnEnabled() {
    Drawable::OnEnabled();
    Clear();
}

void Trail::Draw(WorldView& view, const Camera&) {
    double now = Clock::GameTime();
    Vec3 here = object->DrawnPosition();
    // Moves of .05 units or less add nothing, so a second camera in the same frame does not double
    // the point.
    if (points.empty() || Distance(points.back().place, here) > 0.05f)
        points.push_back({here, now});
    while (!points.empty() && now - points.front().time > seconds)
        points.pop_front();
    if (points.size() < 2)
        return;
    std::vector<Vec3> places;
    std::vector<float> widths;
    for (size_t i = 0; i < points.size(); ++i) {
        places.push_back(points[i].place);
        // Widens towards the head: four points at a width of .4 get .1, .2, .3 and .4.
        widths.push_back(width * float(i + 1) / float(points.size()));
    }
    auto end = [](Color c) { return EffectBatch::RibbonEnd{{c.r, c.g, c.b}, c.a}; };
    view.effects.Ribbon(places, widths, end(tailColor), end(headColor), EffectShape::streak, glow);
}
