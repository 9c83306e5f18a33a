#pragma once

#include <memory>
#include <string>

#include "engine/world/Drawable.h"

class Place;

// Puts the ground, the scenery and the light of a place under everything that the cameras see. The
// last one that works counts.
class PlaceView : public Drawable {
    COMPONENT(PlaceView, Drawable, setting)
    REQUIRED(setting)

    std::string setting;  // "forest"

    // None, and an error in the log, when its recipe is at fault.
    static std::shared_ptr<const Place> Load(const std::string& setting);

    void Draw(WorldView& view, const Camera& camera) override;
    std::vector<Vec3> Outline() override;

private:
    const std::shared_ptr<const Place>& Shown();

    std::shared_ptr<const Place> place;
    std::string loaded;
};
