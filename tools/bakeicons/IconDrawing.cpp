/*
 * Draws an icon as a square SVG from a recipe line. Draw first reads all the words, noting manner,
 * size, turn and scale and collecting emblems and badges in "over"; then it makes the main glyph
 * on the ground its manner asks for and lays "over" on top. GlyphBody makes the markup of a single
 * glyph in its square of 512, for frames too, and Sized scales such markup around the middle.
 */
#include "IconDrawing.h"

#include <cmath>

// A colour on its way to another one.
static std::string Towards(const std::string& from, const std::string& to, double way) {
    std::string mixed = "#";
    for (size_t at : {1, 3, 5}) {
        double start = std::stoi(from.substr(at, 2), nullptr, 16);
        double end = std::stoi(to.substr(at, 2), nullptr, 16);
        // Two hex digits and the closing zero. From 00 to FF with a way of .6 gives 153, written
        // as 99.
        char digits[3];
        snprintf(digits, sizeof digits, "%02X", unsigned(std::lround(start + (end - start) * way)));
        mixed += digits;
    }
    return mixed;
}

// The outline is defined once and used again for every coat. The ids of form, gradient and clip
// all begin with "id", so it must differ between glyphs that share a picture.
std::string GlyphBody(const std::string& path, const Palettes::Pair& colours, double outline,
                      const std::string& id, double turn) {
    // Light and shadow come from above, however the glyph lies.
    std::string turned = turn != 0 ? "rotate(" + Number(turn) + " 256 256)" : "";
    auto glyph = [&](const std::string& look, double x = 0, double y = 0) {
        std::string moved =
            x != 0 || y != 0 ? "translate(" + Number(x) + " " + Number(y) + ") " : "";
        // SVG applies the last transform first: the glyph is turned and then moved, so the shift
        // keeps its direction on the picture whatever the turn.
        return "<use href=\"#" + id + "form\" " + look + " transform=\"" + moved + turned + "\"/>";
    };
    std::string svg = "<defs><path id=\"" + id + "form\" d=\"" + path + "\"/></defs>";
    if (outline > 0) {
        // What lies inside the line is covered by the glyph.
        std::string behind =
            "fill=\"none\" stroke=\"#171B38\" stroke-linejoin=\"round\" stroke-width=\"" +
            Number(outline) + "\"";
        // Half of the line shows outside the glyph, 17 of 34; the copy 8 lower makes it 25 at the
        // bottom.
        svg += glyph(behind, 0, 8) + glyph(behind);
    }
    if (colours.top == colours.bottom)
        return svg + glyph("fill=\"" + colours.top + "\"");

    // The gradient would turn with the glyph, so it is turned back by the same angle and stays
    // upright.
    svg += "<linearGradient id=\"" + id +
           "\" gradientUnits=\"userSpaceOnUse\" x1=\"0\" x2=\"0\" y1=\"61\" y2=\"451\" "
           "gradientTransform=\"rotate(" +
           Number(-turn) + " 256 256)\"><stop stop-color=\"" + colours.top +
           "\"/><stop offset=\"1\" stop-color=\"" + colours.bottom + "\"/></linearGradient>";
    std::string paint = "fill=\"url(#" + id + ")\"";
    if (outline <= 0)
        return svg + glyph(paint);
    // Solid like the figures and lit as they are, from the upper left: a far side in the shade, an
    // edge that catches the light, and the face between them. The line around it has room for both.
    double thick = outline / 34;
    double x = -10 * thick, y = -16 * thick;
    // The dark side stays in place, and the pale copy goes up and to the left. The face lies lower
    // and further right but is clipped to the pale copy, so a light edge remains at the upper
    // left.
    return svg + glyph("fill=\"" + Towards(colours.bottom, "#3A1A5A", .42) + "\"") +
           glyph("fill=\"" + Towards(colours.top, "#FFFFFF", .6) + "\"", x, y) + "<clipPath id=\"" +
           id + "lit\">" + glyph("", x, y) + "</clipPath><g clip-path=\"url(#" + id + "lit)\">" +
           glyph(paint, 7 * thick, 12 * thick) + "</g>";
}

// Around its middle, in the square of 512.
static std::string Sized(const std::string& body, double scale, double dy = 0) {
    // Read from the right: the middle goes to 0, 0, is scaled there and goes back. At .5 the
    // square covers 128 to 384.
    return "<g transform=\"translate(256 " + Number(256 + dy) + ") scale(" + Number(scale) +
           ") translate(-256 -256)\">" + body + "</g>";
}

Picture IconDrawing::Draw(const RecipeLine& line, const std::string& folder) const {
    std::vector<std::string> words = Words(line.text);
    if (words.size() < 3)
        Fail(line, "an icon is a name, a glyph and a palette");
    const std::string& path = glyphs.Get(line, words[1]);
    Palettes::Pair colours = palettes.Get(line, words[2]);

    double size = 64, turn = 0, scale = 1;
    std::string manner = "plain", over;
    for (size_t i = 3; i < words.size(); i++) {
        auto next = [&]() -> const std::string& {
            if (++i >= words.size())
                Fail(line, "\"" + words[i - 1] + "\" needs a word behind it");
            // Moves i along, so that the loop does not take the argument for a manner.
            return words[i];
        };
        const std::string& word = words[i];
        if (word == "ink" || word == "disc" || word == "tile") {
            manner = word;
        } else if (word == "size") {
            size = atof(next().c_str());
        } else if (word == "turn") {
            turn = atof(next().c_str());
        } else if (word == "scale") {
            scale = atof(next().c_str());
        } else if (word == "with") {
            // An emblem on top of the glyph.
            const std::string& emblem = glyphs.Get(line, next());
            // The glyph's name is taken in a statement before this one, since the order in which a
            // call's arguments are worked out is not fixed.
            over += Sized(GlyphBody(emblem, palettes.Get(line, next()), 44, "e"), .44, -6);
        } else if (word == "badge") {
            // A small second glyph in the lower right corner.
            const std::string& badge = glyphs.Get(line, next());
            over += "<g transform=\"translate(270 262) scale(.5)\">" +
                    GlyphBody(badge, palettes.Get(line, next()), 60, "e") + "</g>";
        } else {
            Fail(line, "an icon has no manner \"" + word + "\"");
        }
    }

    std::string body;
    // The outline needs a little room around the square.
    std::string view = "-22 -18 556 556";
    if (manner == "plain") {
        // Divided by the scale that Sized applies afterwards, so the line is 34 wide at any scale.
        body = Sized(GlyphBody(path, colours, 34 / scale, "g", turn), scale);
    } else if (manner == "ink") {
        // Two equal colours make GlyphBody paint flat; the recipe's palette is not used.
        body = Sized(GlyphBody(path, {"#3D2B3F", "#3D2B3F"}, 0, "g", turn), scale);
    } else if (manner == "disc") {
        view = "0 0 512 512";
        body = "<defs><radialGradient id=\"d\" cx=\".5\" cy=\".28\" r=\".8\"><stop stop-color=\"" +
               colours.top + "\"/><stop offset=\".75\" stop-color=\"" + colours.bottom +
               "\"/></radialGradient></defs><circle cx=\"256\" cy=\"256\" r=\"256\" "
               "fill=\"#12162F\"/><circle cx=\"256\" cy=\"256\" r=\"206\" fill=\"url(#d)\"/>"
               "<path d=\"M66 236a190 190 0 0 1 380 0a196 182 0 0 0 -380 0z\" fill=\"#FFF\" "
               "fill-opacity=\".5\"/>" +
               Sized(GlyphBody(path, {"#FFFFFF", "#FFFFFF"}, 0, "g", turn), .56 * scale);
    } else {
        // Here the line shrinks with the glyph, to about 24 at a scale of 1.
        view = "0 0 512 512";
        body =
            "<defs><linearGradient id=\"t\" x2=\"0\" y2=\"1\"><stop stop-color=\"#56639F\"/>"
            "<stop offset=\"1\" stop-color=\"#2A3160\"/></linearGradient></defs>"
            "<rect width=\"512\" height=\"512\" rx=\"118\" fill=\"#12162F\"/>"
            "<rect x=\"20\" y=\"20\" width=\"472\" height=\"472\" rx=\"100\" fill=\"#7E8BC9\"/>"
            "<rect x=\"20\" y=\"30\" width=\"472\" height=\"462\" rx=\"98\" fill=\"url(#t)\"/>" +
            Sized(GlyphBody(path, colours, 34, "g", turn), .72 * scale);
    }

    Picture picture;
    picture.path = folder + words[0];
    picture.width = picture.height = int(size * picture.pixelsPerUnit);
    std::string side = std::to_string(picture.width);
    picture.svg = "<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"" + side + "\" height=\"" +
                  side + "\" viewBox=\"" + view + "\">" + body + over + "</svg>";
    return picture;
}
