#pragma once

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/gfx/EffectBatch.h"
#include "engine/gfx/GroundPicture.h"
#include "engine/gfx/Setting.h"
#include "engine/gfx/Texture.h"

struct WorldView;

// A place that can be fought in: its painted ground and all its scenery, ready to draw.
//
//   view.place = Place::Load("assets/settings", "build/assets/settings", "forest", figures);
//   view.light = view.place->Light();
class Place {
public:
    // Takes the ground that the build painted; paints it here and now when there is none. Throws a
    // RecipeError that names file and line. Its scenery is as smooth as portraits unless told
    // otherwise.
    static std::shared_ptr<const Place> Load(const std::string& recipes, const std::string& baked,
                                             const std::string& name, FigureLibrary& figures,
                                             FigureQuality quality = FigureQuality::portrait);

    Place(Setting setting, const GroundPicture& ground, FigureLibrary& figures,
          FigureQuality quality);
    ~Place();
    Place(const Place&) = delete;
    Place& operator=(const Place&) = delete;

    const PlaceLight& Light() const { return setting.light; }
    float Height() const { return height; }  // of its scenery over the ground

    // ---- for the renderer
    unsigned GroundTexture() const { return ground->Id(); }
    const Rect& GroundRect() const { return Setting::groundRect; }
    bool HasWater() const { return water; }
    unsigned Scenery() const { return scenery; }
    // First index and count of all that stands between two places from left to right.
    std::pair<int, int> SceneryBetween(float left, float right) const;
    void AddAir(EffectBatch& batch, const WorldView& view) const;  // light shafts and motes

private:
    void BuildScenery(FigureLibrary& figures, FigureQuality quality);

    Setting setting;
    std::shared_ptr<Texture> ground;
    bool water = false;
    unsigned scenery = 0;
    float height = 0;
    int session = 0;

    // Scenery from left to right: where each piece stands and where its triangles begin.
    struct Piece {
        float x;
        int firstIndex;
    };
    std::vector<Piece> pieces;
    int sceneryIndices = 0;
};
