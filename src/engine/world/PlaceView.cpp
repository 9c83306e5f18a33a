/*
 * Loads the place named by `setting` when it is first needed or the name has changed, and hands it
 * to the view together with its light. Drawing and outline both go through Shown(), which keeps
 * the result.
 */
#include "engine/world/PlaceView.h"

#include <map>

#include "engine/base/Log.h"
#include "engine/gfx/Place.h"
#include "engine/gfx/WorldView.h"
#include "engine/res/Resources.h"
#include "engine/world/FigureRenderer.h"

REGISTER_COMPONENT(PlaceView)

std::shared_ptr<const Place> PlaceView::Load(const std::string& setting) {
    const auto& roots = Resources::Roots();
    // A recipe that throws ends up as a line in the log, and the callers take null as no place.
    try {
        return Place::Load((roots.back() / "settings").string(),
                           (roots.front() / "settings").string(), setting, Figures(),
                           RoundFiguresPay() ? FigureQuality::portrait : FigureQuality::battle);
    } catch (const std::exception& error) {
        Log::Error(error.what());
        return nullptr;
    }
}

const std::shared_ptr<const Place>& PlaceView::Shown() {
    if (loaded != setting) {
        // Noted before loading, so a faulty setting is tried and logged once, not on every frame.
        loaded = setting;
        place = Load(setting);
    }
    return place;
}

std::vector<Vec3> PlaceView::Outline() {
    if (!Shown())
        return {};
    Rect ground = place->GroundRect();
    // Two opposite corners are enough to span the box, from the ground up to the height of the
    // place.
    return {{ground.x, 0, ground.y}, {ground.Max().x, place->Height(), ground.Max().y}};
}

void PlaceView::Draw(WorldView& view, const Camera&) {
    if (!Shown())
        return;
    view.place = place;
    view.light = place->Light();
}
