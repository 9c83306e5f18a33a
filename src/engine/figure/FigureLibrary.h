#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/figure/Figure.h"

// Heroes and bosses of a fight are "large" in a window where corners would show.
enum class FigureQuality { battle, large, portrait };

// All figures by name ("heroes/archer"), each read when it is first asked for and kept from then
// on. Takes what the build has baked; a recipe that was not baked yet is built on the spot.
class FigureLibrary {
public:
    // "recipes" is assets/figures, "baked" the folder of the same name below the build folder.
    FigureLibrary(std::string recipes, std::string baked);

    // An unknown or faulty figure is reported once and shown as a pink box.
    const Figure& Get(std::string_view name, FigureQuality quality = FigureQuality::battle);

    // The figures of a folder ("heroes"), in order.
    std::vector<std::string> Names(const std::string& folder) const;

    // Scenery has no large form.
    static bool Has(std::string_view name, FigureQuality quality);
    static float Roundness(std::string_view name, FigureQuality quality);
    static std::string BakedPath(const std::string& folder, std::string_view name,
                                 FigureQuality quality);

private:
    Figure Read(const std::string& name, FigureQuality quality) const;

    std::string recipes, baked;
    std::map<std::string, Figure, std::less<>> figures[3];  // by quality
};
