#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "core/objects/Singletons.h"
#include "engine/math/Color.h"

struct VnPalleteColor {
    FIELDS(VnPalleteColor, Name, Color)
    std::string Name;
    ::Color Color{1, 1, 1, 1};
};

// Colours by place or by name. What isn't there fails.
struct VnPallette {
    FIELDS(VnPallette, Name, Colors)
    std::string Name;
    std::vector<VnPalleteColor> Colors;

    Color GetColor(int colorIdx) const;
    Color GetColor(std::string_view colorName) const;
};

// The palettes of the game; lives from the first scene that has it to the end.
class VnPalletteManager : public SceneDontDestroyedSingleton<VnPalletteManager> {
    COMPONENT(VnPalletteManager, SceneDontDestroyedSingleton<VnPalletteManager>, pallettes)

    std::vector<VnPallette> pallettes;

    const VnPallette& GetPallette(int palletteIdx) const;
    const VnPallette& GetPallette(std::string_view palletteName) const;

    // Both the palette and the colour by place or by name.
    template <class Pallette, class ColorKey>
    Color GetColor(const Pallette& pallette, const ColorKey& color) const {
        return GetPallette(pallette).GetColor(color);
    }
};
