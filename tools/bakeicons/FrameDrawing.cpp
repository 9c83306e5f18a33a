/*
 * Turns the layers of a frame recipe into one SVG picture and the measurements that go with it.
 * Draw clears the state, hands the layers to Layer in their order and then puts the picture
 * together. A layer changes the current shape or adds markup to body, while the gradients, clips,
 * masks and filters for it go to defs. Layers work on the shape as earlier ones left it and paint
 * over them, so their order matters. Meanwhile reach, soft, cutTop and cutBottom gather what Draw
 * needs for overhang and border.
 */
#include "FrameDrawing.h"

#include <algorithm>
#include <cmath>
#include <fstream>
#include <sstream>

#include "IconDrawing.h"

// Runs clockwise from the end of the upper left corner. The radius is held to half the shorter
// side, or the straight parts would run backwards: 100 by 40 with radius 30 gets corners of 20, 60
// straight along the top and 0 down the sides.
std::string FrameDrawing::Shape::Path() const {
    double w = right - left, h = bottom - top, r = std::min({radius, w / 2, h / 2});
    std::string arc = "a" + Number(r) + " " + Number(r) + " 0 0 1 ";
    std::string R = Number(r), m = "-" + R;
    return "M" + Number(left + r) + " " + Number(top) + "h" + Number(w - 2 * r) + arc + R + " " +
           R + "v" + Number(h - 2 * r) + arc + m + " " + R + "h" + Number(2 * r - w) + arc + m +
           " " + m + "v" + Number(2 * r - h) + arc + R + " " + m + "z";
}

// Takes distances beyond the canvas and keeps the largest for each side. As reach starts at 0, a
// negative distance, from paint that ends inside, changes nothing.
void FrameDrawing::Reach(double left, double top, double right, double bottom) {
    double far[4] = {left, top, right, bottom};
    for (int i = 0; i < 4; i++)
        reach[i] = std::max(reach[i], far[i]);
}

// Gives back the value for a fill or stroke: the colour itself if both ends are equal, else a link
// to a new gradient in defs. The linear one spans the height of "over" in canvas units, whatever
// is painted with it, so a text gets its part of the shape's gradient.
std::string FrameDrawing::Paint(const Palettes::Pair& colours, const Shape& over, bool round) {
    if (colours.top == colours.bottom)
        return colours.top;
    std::string id = "p" + std::to_string(ids++);
    std::string stops = "<stop stop-color=\"" + colours.top +
                        "\"/><stop offset=\"1\" stop-color=\"" + colours.bottom + "\"/>";
    if (round)
        defs +=
            "<radialGradient id=\"" + id + "\" cy=\".42\" r=\".62\">" + stops + "</radialGradient>";
    else
        defs += "<linearGradient id=\"" + id +
                "\" gradientUnits=\"userSpaceOnUse\" x1=\"0\" x2=\"0\" y1=\"" + Number(over.top) +
                "\" y2=\"" + Number(over.bottom) + "\">" + stops + "</linearGradient>";
    return "url(#" + id + ")";
}

std::string FrameDrawing::InsideShape() {
    std::string id = "c" + std::to_string(ids++);
    defs += "<clipPath id=\"" + id + "\"><path d=\"" + shape.Path() + "\"/></clipPath>";
    return "clip-path=\"url(#" + id + ")\"";
}

// By the even-odd rule the path paints between the shape grown by 60 and the hole, and the clip
// takes away what is outside the shape. If the shape goes from 0 to 40 and the hole is moved down
// by 4, a strip 4 high remains at the top.
void FrameDrawing::Crescent(const Shape& hole, const Palettes::Pair& colours, double opacity) {
    body += "<path " + InsideShape() + " fill-rule=\"evenodd\" fill=\"" + Paint(colours, shape) +
            "\" fill-opacity=\"" + Number(opacity) + "\" d=\"" + shape.Grown(60).Path() +
            hole.Path() + "\"/>";
}

// The filter's area goes out by twice the blur, which is four deviations, so that its edge does
// not visibly cut the soft part.
void FrameDrawing::Blurred(const Shape& s, double blur, const std::string& colour, double opacity) {
    std::string id = "b" + std::to_string(ids++);
    // Half the blur's width is the deviation, as style sheets count it.
    defs += "<filter id=\"" + id + "\" filterUnits=\"userSpaceOnUse\" x=\"" +
            Number(s.left - blur * 2) + "\" y=\"" + Number(s.top - blur * 2) + "\" width=\"" +
            Number(s.right - s.left + blur * 4) + "\" height=\"" +
            Number(s.bottom - s.top + blur * 4) +
            "\" color-interpolation-filters=\"sRGB\"><feGaussianBlur stdDeviation=\"" +
            Number(blur / 2) + "\"/></filter>";
    body += "<path filter=\"url(#" + id + ")\" fill=\"" + colour + "\" fill-opacity=\"" +
            Number(opacity) + "\" d=\"" + s.Path() + "\"/>";
    // Room for one blur around s, counted from the canvas: "shadow 4 12" on a shape that fills it
    // needs 12 at the sides, 8 above and 16 below.
    Reach(blur - s.left, blur - s.top, s.right + blur - width, s.bottom + blur - height);
    // Draw adds this to the corners of the border. A blur of 16 adds 6, one of up to 10 adds
    // nothing.
    soft = std::max(soft, blur - 10);
}

void FrameDrawing::Layer(const RecipeLine& line, const std::vector<std::string>& words) {
    const std::string& what = words[0];
    // Arguments by place; an opacity may always stand last, as "45%".
    double opacity = 1;
    // The opacity is not counted, so it is never taken for an argument: "outline 2 45%" has a
    // count of 2 and gets the default colour.
    size_t count = words.size();
    if (words.back().ends_with('%')) {
        opacity = atof(words.back().c_str()) / 100;
        count--;
    }
    auto text = [&](size_t i) {
        if (i >= count)
            Fail(line, "\"" + what + "\" needs more than that");
        return words[i];
    };
    auto number = [&](size_t i) { return atof(text(i).c_str()); };
    auto colours = [&](size_t i) { return palettes.Get(line, text(i)); };
    auto fill = [&](const std::string& path, const std::string& paint) {
        body += "<path fill=\"" + paint + "\" fill-opacity=\"" + Number(opacity) + "\" d=\"" +
                path + "\"/>";
    };

    if (what == "box" || what == "cell") {
        sliced = what == "box";
        width = number(2);
        height = number(3);
        shape = {0, 0, width, height, number(1)};
    } else if (what == "disc") {
        width = height = number(1);
        shape = {0, 0, width, height, width / 2};
    } else if (what == "density") {
        density = number(1);
    } else if (what == "turn") {
        turn = number(1);
    } else if (what == "raise") {
        shape.bottom -= number(1);
        // Measured from the canvas, so that repeated steps add up. With a height of 80, "raise 6"
        // puts the bottom at 74 and cutBottom at 6; what was painted before still reaches down to
        // 80.
        cutBottom = height - shape.bottom;
    } else if (what == "press") {
        shape.top += number(1);
        cutTop = shape.top;
    } else if (what == "inset") {
        shape = shape.Grown(-number(1));
    } else if (what == "fill") {
        fill(shape.Path(), Paint(colours(1), shape));
    } else if (what == "tile") {
        fill(shape.Path(), Paint(colours(1), shape, true));
    } else if (what == "above") {
        Crescent(shape.Moved(0, number(1)), colours(2), opacity);
    } else if (what == "below") {
        Crescent(shape.Moved(0, -number(1)), colours(2), opacity);
    } else if (what == "rim") {
        Crescent(shape.Grown(-number(1)), colours(2), opacity);
    } else if (what == "gloss") {
        // The upper part in a paler tone: how much of the height, how pale.
        double high = (shape.bottom - shape.top) * number(1);
        body += "<rect " + InsideShape() + " fill=\"#FFFFFF\" fill-opacity=\"" + Number(opacity) +
                "\" x=\"0\" y=\"" + Number(shape.top) + "\" width=\"" + Number(width) +
                "\" height=\"" + Number(high) + "\"/>";
    } else if (what == "outline") {
        double by = number(1);
        // Fills the whole grown shape and not just a line, so it has to come before the layers
        // that fill the shape.
        fill(shape.Grown(by).Path(), count > 2 ? colours(2).top : "#12162F");
        Reach(by - shape.left, by - shape.top, shape.right + by - width,
              shape.bottom + by - height);
    } else if (what == "ring") {
        // A hoop of its own around the shape: distance, width, colour.
        double gap = number(1), wide = number(2);
        // A stroke lies half on each side of its path: with a gap of 3 and a width of 2 the path
        // is 4 out and the hoop covers 3 to 5.
        Shape middle = shape.Grown(gap + wide / 2);
        body += "<path fill=\"none\" stroke=\"" + Paint(colours(3), middle) + "\" stroke-width=\"" +
                Number(wide) + "\" stroke-opacity=\"" + Number(opacity) + "\" d=\"" +
                middle.Path() + "\"/>";
        double by = gap + wide;
        Reach(by, by, by, by);
    } else if (what == "halo") {
        // A soft light that only shows outside the shape.
        double wide = number(1);
        std::string id = "m" + std::to_string(ids++);
        // The mask is white around the shape and empty within it, which hides the light there. Its
        // area starts at -99 so that the shape grown by 90 fits in.
        defs += "<mask id=\"" + id +
                "\" maskUnits=\"userSpaceOnUse\" x=\"-99\" y=\"-99\" width=\"" +
                Number(width + 198) + "\" height=\"" + Number(height + 198) +
                "\"><path fill=\"#FFF\" fill-rule=\"evenodd\" d=\"" + shape.Grown(90).Path() +
                shape.Path() + "\"/></mask>";
        body += "<g mask=\"url(#" + id + ")\">";
        // A blurred edge has only about half its strength left, so the source is grown to be
        // brighter where the shape ends.
        Blurred(shape.Grown(wide / 3), wide, colours(2).top, opacity);
        body += "</g>";
    } else if (what == "shadow") {
        Blurred(shape.Moved(0, number(1)), number(2), "#08091A", opacity);
    } else if (what == "oval") {
        body += "<ellipse cx=\"" + text(1) + "\" cy=\"" + text(2) + "\" rx=\"" + text(3) +
                "\" ry=\"" + text(4) + "\" fill=\"" +
                Paint(colours(5), {0, number(2) - number(4), 0, number(2) + number(4), 0}) +
                "\" fill-opacity=\"" + Number(opacity) + "\"/>";
    } else if (what == "text") {
        // Words, size, colour; heavier than bold by a line of the same colour around it.
        double size = number(2);
        std::string words = text(1), paint = Paint(colours(3), shape);
        double middle = (shape.left + shape.right) / 2, base = (shape.top + shape.bottom) / 2;
        std::string place =
            "<text text-anchor=\"middle\" font-family=\"Noto Sans CJK KR\" "
            "font-weight=\"700\" stroke-linejoin=\"miter\" x=\"" +
            Number(middle) + "\" y=\"" + Number(base + size * .365) + "\" font-size=\"" +
            Number(size) + "\" ";
        // Half of a stroke lies outside the letters, hence the doubling. At size 50 an outline of
        // 2 makes a stroke of 6: 3 stand out, the stroke of the text in front covers 1, and 2 stay
        // visible.
        if (count > 4)
            body += place + "fill=\"#151933\" stroke=\"#151933\" stroke-width=\"" +
                    Number(number(4) * 2 + size * .04) + "\">" + words + "</text>";
        body += place + "fill=\"" + paint + "\" stroke=\"" + paint + "\" stroke-width=\"" +
                Number(size * .04) + "\">" + words + "</text>";
    } else if (what == "letter") {
        // A toy letter that fills the shape: on a thick cream plate with a lip and a dark outline.
        double size = (shape.bottom - shape.top) * .8;
        auto layer = [&](const std::string& paint, double stroke, double lower) {
            body +=
                "<text text-anchor=\"middle\" font-family=\"Noto Sans CJK KR\" "
                "font-weight=\"700\" stroke-linejoin=\"round\" x=\"" +
                Number((shape.left + shape.right) / 2) + "\" y=\"" +
                Number((shape.top + shape.bottom) / 2 + size * (.335 + lower)) + "\" font-size=\"" +
                Number(size) + "\" fill=\"" + paint + "\" stroke=\"" + paint +
                "\" stroke-width=\"" + Number(size * stroke) + "\">" + text(1) + "</text>";
        };
        // Both numbers are parts of the size. At size 80 the dark line shows (.27 - .15) / 2 * 80
        // = 4.8 around the plate, and the lip hangs 4.4 below it.
        layer("#171B38", .27, .06);
        layer("#171B38", .27, 0);
        layer("#CF9A55", .15, .055);
        layer("#FFF5DE", .15, 0);
        layer(Paint(colours(2), shape), .05, 0);
    } else if (what == "glyph" || what == "icon") {
        // In the middle of the shape: name, size, palette; an icon has its dark outline.
        double size = number(2), scale = size / 512;
        body += "<g transform=\"translate(" + Number((shape.left + shape.right - size) / 2) + " " +
                Number((shape.top + shape.bottom - size) / 2) + ") scale(" + Number(scale) +
                ")\">" +
                GlyphBody(glyphs.Get(line, text(1)), colours(3), what == "icon" ? 34 : 0,
                          "p" + std::to_string(ids++)) +
                "</g>";
    } else if (what == "put") {
        // Anywhere, flat, and no further than the shape: name, middle, size, colour.
        double size = number(4);
        // The clip sits on a group of its own, since on the inner one it would be moved and scaled
        // with the glyph.
        body += "<g " + InsideShape() + "><g fill-opacity=\"" + Number(opacity) +
                "\" transform=\"translate(" + Number(number(2) - size / 2) + " " +
                Number(number(3) - size / 2) + ") scale(" + Number(size / 512) + ")\">" +
                GlyphBody(glyphs.Get(line, text(1)), colours(5), 0, "p" + std::to_string(ids++)) +
                "</g></g>";
    } else if (what == "drawing") {
        // A drawing that is written by hand: file, width, height.
        std::ifstream in(folder + "/" + text(1));
        if (!in)
            Fail(line, "no file " + folder + "/" + text(1));
        std::stringstream all;
        all << in.rdbuf();
        width = number(2);
        height = number(3);
        shape = {0, 0, width, height, 0};
        body += all.str();
    } else {
        Fail(line, "no layer is called \"" + what + "\"");
    }
}

Picture FrameDrawing::Draw(const RecipeLine& line, const std::string& path,
                           const std::string& layers) {
    // One object can draw many pictures, so everything starts anew; markup or reach left from the
    // last one would end up in this one.
    shape = {};
    sliced = false;
    width = height = turn = cutTop = cutBottom = soft = 0;
    density = 2;
    std::fill(std::begin(reach), std::end(reach), 0);
    ids = 0;
    defs.clear();
    body.clear();
    for (const std::string& layer : Split(layers, ',')) {
        std::vector<std::string> words = Words(layer);
        if (words.empty())
            Fail(line, "an empty layer");
        Layer(line, words);
    }
    if (width <= 0 || height <= 0)
        Fail(line, "a frame begins with its shape: box, cell, disc or drawing");

    if (turn != 0) {
        // A turned badge needs room for its corners.
        double more = std::abs(std::sin(turn * M_PI / 180));
        // Turning moves a side out by at most half the other side times the sine: 100 by 40 turned
        // by 30 degrees gets 10 more left and right, 25 more above and below.
        Reach(reach[0] + more * height / 2, reach[1] + more * width / 2,
              reach[2] + more * height / 2, reach[3] + more * width / 2);
        body = "<g transform=\"rotate(" + Number(turn) + " " + Number(width / 2) + " " +
               Number(height / 2) + ")\">" + body + "</g>";
    }

    Picture picture;
    picture.path = path;
    picture.pixelsPerUnit = float(density);
    // Whole pixels on each side keep the canvas on the pixel grid: 3.3 at density 2 becomes 3.5,
    // which is 7 pixels.
    for (double& side : reach)
        side = std::ceil(side * density) / density;
    double w = width + reach[0] + reach[2], h = height + reach[1] + reach[3];
    picture.width = int(std::ceil(w * density));
    picture.height = int(std::ceil(h * density));
    Edges& o = picture.overhang;
    o = {float(reach[0] * density), float(reach[3] * density), float(reach[2] * density),
         float(reach[1] * density)};
    if (sliced) {
        // What lies further in has smaller corners, which end where those of the rim do.
        double corner = shape.left + shape.radius + soft, d = density;
        // One unit has to remain between the corners. With a height of 40 and a cutBottom of 6 the
        // corner is at most 16.5, so 22.5 below and 16.5 above leave 1.
        corner = std::min({corner, width / 2 - .5, height / 2 - .5 - (cutTop + cutBottom) / 2});
        picture.border = {o.left + float(corner * d), o.bottom + float((corner + cutBottom) * d),
                          o.right + float(corner * d), o.top + float((corner + cutTop) * d)};
    }
    // The view starts at minus the reach, so that 0, 0 stays the corner of the canvas. Its size
    // comes from the rounded pixels, so that one unit is exactly "density" pixels.
    picture.svg =
        "<svg xmlns=\"http://www.w3.org/2000/svg\" "
        "xmlns:xlink=\"http://www.w3.org/1999/xlink\" width=\"" +
        std::to_string(picture.width) + "\" height=\"" + std::to_string(picture.height) +
        "\" viewBox=\"" + Number(-reach[0]) + " " + Number(-reach[1]) + " " +
        Number(picture.width / density) + " " + Number(picture.height / density) + "\"><defs>" +
        defs + "</defs>" + body + "</svg>";
    return picture;
}
