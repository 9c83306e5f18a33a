#include "engine/world/PlaceView.h"

#include <map>

#include "engine/base/Log.h"
#include "engine/gfx/Place.h"
#include "engine/gfx/WorldView.h"
#include "engine/res/Resources.h"
#include "engine/world/FigureRenderer.h"

REGISTER_COMPONENT(PlaceView)

void PlaceView::Draw(WorldView& view, const Camera&) {
    if (loaded != setting) {
        loaded = setting;
        const auto& roots = Resources::Roots();
        try {
            place = Place::Load((roots.back() / "settings").string(),
                                (roots.front() / "settings").string(), setting, Figures());
        } catch (const std::exception& error) {
            Log::Error(error.what());
        }
    }
    if (!place)
        return;
    view.place = place;
    view.light = place->Light();
}
