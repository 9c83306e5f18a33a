/*
 * Turns a recipe file into a Setting, one line at a time: the first word of a line picks its
 * branch in ReadLight, ReadGround or ReadScenery. Lines build on those above them, as colour names
 * come from the palette so far, and "stones" and "scatter" know the paths so far. Numbers stand in
 * a fixed order, so nearly every read has a statement of its own. The reader's chance comes from
 * one generator seeded by the file's name, which makes a place look the same each time it is read.
 */
#include "engine/gfx/Setting.h"

#include <algorithm>
#include <filesystem>

#include "engine/figure/RecipeLine.h"
#include "engine/figure/Tone.h"
#include "engine/gfx/GroundLayers.h"

namespace {

// Reads a setting's recipe line by line; a word's method reads its numbers and then its options.
class SettingReader {
public:
    explicit SettingReader(const std::string& path) {
        setting.name = std::filesystem::path(path).stem().string();
        // The seed hangs on the name's length and first letter alone: "camp" gives 4 * 7919 + 99 *
        // 131 = 44645, and so does "cave". A renamed file may therefore scatter its things anew.
        random = RecipeRandom(uint32_t(setting.name.size() * 7919 + setting.name[0] * 131));
        for (RecipeLine& line : ReadRecipeLines(path))
            Read(line);
    }

    Setting setting;

private:
    Vec3 ReadColor(RecipeLine& line) {
        Vec3 color;
        // The palette holds what the lines above have named, so a "palette" line must stand before
        // the colours that use it.
        const std::string& word = line.Word("colour");
        if (!FindTone(palette, word, color))
            line.Fail("'" + word + "' is no colour");
        return color;
    }
    static Vec2 ReadPlace(RecipeLine& line) {
        // Declarators are worked off from left to right, so x is read before z. In the Vec2, y
        // carries the z of the ground.
        float x = line.Number("x"), z = line.Number("z");
        return {x, z};
    }
    static Rect ReadArea(RecipeLine& line) {
        // The low corner comes first in the recipe: -4 -2 6 3 gives the corner (-4, -2) and the
        // size 10 by 5.
        Vec2 low = ReadPlace(line), high = ReadPlace(line);
        return {low.x, low.y, high.x - low.x, high.y - low.y};
    }
    // Takes one option per call. False means that the next word is another one, and the line is
    // left for the caller to go on with.
    static bool ReadSurroundings(RecipeLine& line, Surroundings& where) {
        if (line.Skip("out"))
            where.outside = ReadPlace(line);
        else if (line.Skip("in"))
            where.inside = ReadPlace(line);
        else
            return false;
        return true;
    }

    void Read(RecipeLine& line) {
        const std::string word = line.Word("word");
        // Each method answers false to a word that is not its own, before it reads on, so the next
        // can try it. End then refuses what is left on the line. The name after "setting" is read
        // past, since the file's own name counts.
        if (word == "about")
            setting.about = line.Rest();
        else if (word == "setting")
            line.Word("name");
        else if (!ReadLight(word, line) && !ReadGround(word, line) && !ReadScenery(word, line))
            line.Fail("'" + word + "' is not understood");
        else
            line.End();
    }

    bool ReadLight(const std::string& word, RecipeLine& line) {
        PlaceLight& light = setting.light;
        // A comma between the two reads would leave their order open.
        auto strong = [&] {
            Vec3 color = ReadColor(line);
            return color * line.Number("strength");
        };
        if (word == "sun") {
            light.sun = strong();
        } else if (word == "sky") {
            light.sky = strong();
        } else if (word == "bounce") {
            light.bounce = strong();
        } else if (word == "deep") {
            light.deep = ReadColor(line);
        } else if (word == "line") {
            light.line = ReadColor(line);
        } else if (word == "rim") {
            light.rim = ReadColor(line);
            light.rimStrength = line.Number("strength");
        } else if (word == "shade") {
            light.shadow = ReadColor(line);
            light.shadowStrength = line.Number("strength");
        } else if (word == "haze") {
            light.haze = ReadColor(line);
            light.hazeStrength = line.Number("strength");
            light.hazeNear = line.Number("z where it begins");
            light.hazeFar = line.Number("z where it is full");
        } else if (word == "pool") {
            light.pool = line.Vector();
            light.poolRadius = line.Number("radius");
        } else if (word == "edge") {
            light.edge = line.Vector();
        } else if (word == "shafts") {
            setting.shaftColor = ReadColor(line);
            setting.shafts = int(line.Number("count"));
            setting.shaftStrength = line.Number("strength");
        } else if (word == "motes") {
            setting.moteColor = ReadColor(line);
            setting.motes = int(line.Number("count"));
        } else {
            return false;
        }
        return true;
    }

    bool ReadGround(const std::string& word, RecipeLine& line) {
        auto paint = [&](GroundLayer layer) { setting.ground.push_back(std::move(layer)); };
        if (word == "palette") {
            while (!line.AtEnd()) {
                // The name needs a statement of its own: an assignment works out its right side
                // first, which would read the colour before the name. A colour may use a name
                // given earlier on the same line.
                const std::string name = line.Word("name");
                palette[name] = ReadColor(line);
            }
        } else if (word == "fill") {
            paint(GroundLayers::Fill(ReadColor(line)));
        } else if (word == "glow") {
            Vec3 color = ReadColor(line);
            Vec2 center = ReadPlace(line);
            float radius = line.Number("radius");
            paint(GroundLayers::Glow(color, center, radius, line.Number("strength")));
        } else if (word == "blobs") {
            ReadBlobs(line);
        } else if (word == "path") {
            ReadPath(line);
        } else if (word == "boards") {
            Vec3 color = ReadColor(line), gap = ReadColor(line);
            float width = line.Number("width"), length = line.Number("length");
            paint(GroundLayers::Boards(color, gap, width, length, ReadArea(line)));
        } else if (word == "stones") {
            ReadStones(line);
        } else if (word == "plates") {
            Vec3 color = ReadColor(line), gap = ReadColor(line);
            int count = int(line.Number("count"));
            Surroundings where;
            // The answer is not needed: without "in" or "out" the defaults stand, and the End in
            // Read sees to anything else.
            ReadSurroundings(line, where);
            paint(GroundLayers::Plates(color, gap, count, where, random));
        } else if (word == "sea") {
            Vec3 color = ReadColor(line), deep = ReadColor(line);
            paint(GroundLayers::Sea(color, deep, ReadArea(line)));
        } else if (word == "specks") {
            Vec3 color = ReadColor(line);
            int count = int(line.Number("count"));
            float size = line.Number("size");
            Surroundings where;
            ReadSurroundings(line, where);
            paint(GroundLayers::Specks(color, count, size, where, random));
        } else {
            return false;
        }
        return true;
    }

    void ReadBlobs(RecipeLine& line) {
        BlobBrush brush;
        brush.fromZ = -27;
        brush.toZ = 24;
        brush.color = ReadColor(line);
        brush.count = int(line.Number("count"));
        brush.smallest = line.Number("smallest radius");
        brush.largest = line.Number("largest radius");
        // Options may come in any order, and the last one of a kind counts. A word that none of
        // them takes goes to End, which has to refuse it, as nothing else moves the line on.
        while (!line.AtEnd()) {
            if (line.Skip("soft"))
                brush.soft = line.Number("softness");
            else if (line.Skip("mix"))
                brush.mix = line.Number("amount");
            else if (line.Skip("dry"))
                brush.dry = true;
            else if (line.Skip("band")) {
                brush.fromZ = line.Number("z");
                brush.toZ = line.Number("z");
            } else if (!ReadSurroundings(line, brush.where))
                line.End();
        }
        setting.ground.push_back(GroundLayers::Blobs(brush, random));
    }

    void ReadPath(RecipeLine& line) {
        Vec3 color = ReadColor(line);
        GroundPath path;
        path.halfWidth = line.Number("half width");
        std::vector<Vec2> corners;
        while (line.AtNumber())
            corners.push_back(ReadPlace(line));
        path.points = GroundLayers::Rounded(corners);
        float soft = line.Skip("soft") ? line.Number("softness") : .12f;
        setting.ground.push_back(GroundLayers::Path(color, path, soft));
        // Kept for the "stones" and "scatter" lines below; those above do not know it.
        paths.push_back(path);
    }

    void ReadStones(RecipeLine& line) {
        Vec3 color = ReadColor(line), gap = ReadColor(line);
        float size = line.Number("size"), mix = 1;
        Surroundings where;
        where.inside = {99, 99};
        bool onPath = false;
        while (!line.AtEnd()) {
            if (line.Skip("mix"))
                mix = line.Number("amount");
            else if (line.Skip("on"))
                onPath = line.Word("path") == "path";
            else if (!ReadSurroundings(line, where))
                line.End();
        }
        setting.ground.push_back(GroundLayers::Stones(color, gap, size, mix, where.inside,
                                                      onPath ? paths : std::vector<GroundPath>{}));
    }

    // What "row" and "scatter" may say about their things.
    struct Variety {
        // The sizes have no defaults, so each user gives its own two. A gap of 0 lets things stand
        // on one another, and an off below 0 lets them stand on paths.
        float smallest, largest, turn = 360, jitter = .6f, gap = 0, off = -1, fromZ = -22, toZ = 17;
        Surroundings where{};
    };
    static void ReadVariety(RecipeLine& line, Variety& variety) {
        while (!line.AtEnd()) {
            if (line.Skip("size")) {
                variety.smallest = line.Number("smallest scale");
                variety.largest = line.Number("largest scale");
            } else if (line.Skip("band")) {
                variety.fromZ = line.Number("z");
                variety.toZ = line.Number("z");
            } else if (line.Skip("turn")) {
                variety.turn = line.Number("degrees");
            } else if (line.Skip("jitter")) {
                variety.jitter = line.Number("distance");
            } else if (line.Skip("gap")) {
                variety.gap = line.Number("distance");
            } else if (line.Skip("off")) {
                variety.off = line.Number("distance from paths");
            } else if (!ReadSurroundings(line, variety.where)) {
                line.End();
            }
        }
    }

    bool ReadScenery(const std::string& word, RecipeLine& line) {
        if (word == "put") {
            PlacedProp prop;
            prop.name = line.Word("name of a prop");
            Vec2 place = ReadPlace(line);
            // Scale and turn may be left out. The line "put oak 3 -5 1.2 90 up 2" gives the
            // position (3, 2, -5), the scale 1.2 and a turn of 90.
            prop.scale = line.Number(1.f);
            prop.turn = line.Number(0.f);
            prop.position = {place.x, line.Skip("up") ? line.Number("height") : 0, place.y};
            setting.props.push_back(prop);
        } else if (word == "row") {
            const std::string name = line.Word("name of a prop");
            Vec2 from = ReadPlace(line), to = ReadPlace(line);
            int count = int(line.Number("count"));
            Variety variety{.9f, 1.15f};
            ReadVariety(line, variety);
            for (int i = 0; i < count; i++) {
                // Both ends are taken: five things from x 0 to 8 stand at 0, 2, 4, 6 and 8 before
                // jitter moves them. A single one stands at the start, without a division by zero.
                Vec2 place = Lerp(from, to, count > 1 ? float(i) / float(count - 1) : 0);
                place.x += random.Between(-variety.jitter, variety.jitter);
                place.y += random.Between(-variety.jitter, variety.jitter);
                Add(name, place, variety);
            }
        } else if (word == "scatter") {
            const std::string name = line.Word("name of a prop");
            int count = int(line.Number("count"));
            Variety variety{.8f, 1.2f};
            ReadVariety(line, variety);
            Scatter(name, count, variety);
        } else {
            return false;
        }
        return true;
    }

    // Throws places at random over the band and keeps those that pass each test. The limit on
    // tries ends the search where there is no room left, so there may be fewer things than the
    // recipe asks for.
    void Scatter(const std::string& name, int count, const Variety& variety) {
        std::vector<Vec2> places;
        for (int tries = 0; int(places.size()) < count && tries < 9000; tries++) {
            Vec2 place;
            place.x = random.Between(-25, 25);
            place.y = random.Between(variety.fromZ, variety.toZ);
            // With a half width of 1.5 and an off of .5, places at a distance below 2 are out; an
            // off of 0 keeps just the path itself free.
            auto blocked = [&](const GroundPath& path) {
                return variety.off >= 0 &&
                       path.DistanceTo(place.x, place.y) < path.halfWidth + variety.off;
            };
            // Looks at the things of this line only; those of other lines may be closer.
            auto crowded = [&](Vec2 other) { return Distance(place, other) < variety.gap; };
            if (!variety.where.Allow(place.x, place.y) ||
                std::any_of(paths.begin(), paths.end(), blocked) ||
                std::any_of(places.begin(), places.end(), crowded))
                continue;
            places.push_back(place);
            Add(name, place, variety);
        }
    }

    void Add(const std::string& name, Vec2 place, const Variety& variety) {
        // Two statements, so that the scale takes its random number before the turn. A turn of 90
        // gives between -45 and 45 degrees.
        float scale = random.Between(variety.smallest, variety.largest);
        float turn = random.Between(-variety.turn / 2, variety.turn / 2);
        setting.props.push_back({name, {place.x, 0, place.y}, scale, turn});
    }

    TonePalette palette;
    std::vector<GroundPath> paths;
    RecipeRandom random{0};
};

}  // namespace

// The reader is a temporary, so its setting is moved out, while the palette and paths end with it.
// An error in the recipe leaves through the constructor.
Setting ReadSetting(const std::string& path) { return SettingReader(path).setting; }
