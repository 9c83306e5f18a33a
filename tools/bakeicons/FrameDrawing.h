#pragma once

#include <string>
#include <vector>

#include "Glyphs.h"
#include "Palettes.h"
#include "Picture.h"

// Draws the pictures that widgets stand on. A recipe is "name: layer, layer, ..." from back to
// front, in canvas units; assets/frames/README.md lists the layers.
class FrameDrawing {
public:
    FrameDrawing(const Glyphs& glyphs, const Palettes& palettes, std::string folder)
        : glyphs(glyphs), palettes(palettes), folder(std::move(folder)) {}

    Picture Draw(const RecipeLine& line, const std::string& path, const std::string& layers);

private:
    struct Shape {
        double left = 0, top = 0, right = 0, bottom = 0, radius = 0;
        Shape Grown(double by) const {
            return {left - by, top - by, right + by, bottom + by, std::max(0., radius + by)};
        }
        Shape Moved(double dx, double dy) const {
            return {left + dx, top + dy, right + dx, bottom + dy, radius};
        }
        std::string Path() const;
    };

    void Layer(const RecipeLine& line, const std::vector<std::string>& words);
    void Reach(double left, double top, double right, double bottom);
    std::string Paint(const Palettes::Pair& colours, const Shape& over, bool round = false);
    std::string InsideShape();
    // Paints what lies inside the shape but outside a second one.
    void Crescent(const Shape& hole, const Palettes::Pair& colours, double opacity);
    void Blurred(const Shape& shape, double blur, const std::string& colour, double opacity);

    const Glyphs& glyphs;
    const Palettes& palettes;
    std::string folder;

    // The picture being drawn.
    Shape shape;
    bool sliced = false;
    double width = 0, height = 0, turn = 0, density = 2;
    double cutTop = 0, cutBottom = 0, soft = 0;
    double reach[4] = {};  // left, top, right, bottom
    int ids = 0;
    std::string defs, body;
};
