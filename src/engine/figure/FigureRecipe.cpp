/*
 * Turns a recipe text, with the body and part files it pulls in, into a FigureRecipe in two
 * passes. The constructor reads the lines from top to bottom: joints, palette and sizes are taken
 * at once, while solids, poses and clip reuse are kept as half-read lines, because they may name
 * things that come later. Finish then resolves these in a fixed order: joints, stance, clips,
 * reused clips and, last, solids. The current joint, part, body flag and open clip are shared
 * state, which a line sees as the lines before it left them.
 */
#include "engine/figure/FigureRecipe.h"

#include <filesystem>
#include <map>
#include <set>
#include <utility>

#include "engine/base/Hash.h"
#include "engine/figure/Tone.h"

namespace {
class Reader {
public:
    // For "assets/figures/heroes/archer.txt" the name is "archer" and folder is "assets/figures",
    // two levels up, where "bodies" and "parts" are looked for.
    explicit Reader(const std::string& recipePath) {
        std::filesystem::path path(recipePath);
        folder = path.parent_path().parent_path();
        recipe.figure.name = path.stem().string();
        ReadFile(path.string());
    }

    // Runs once, after all lines are read, and moves the recipe out. Poses are indexed by joint,
    // so the joints must be complete before the stance is sized, and keys start from the stance,
    // so it must be finished before the clips.
    FigureRecipe Finish() {
        Figure& figure = recipe.figure;
        if (figure.joints.empty())
            figure.joints.push_back({.name = "root"});
        LinkArms();
        figure.stance.resize(figure.joints.size());
        for (Pose& pose : stance)
            ReadPose(pose, figure.stance);
        for (auto& [name, draft] : clips)
            figure.clips[name] = FinishClip(draft);
        // Follows the written clips, in the order of the lines. A use may therefore name the
        // result of an earlier use, and it replaces a written clip of the same name wherever that
        // stood.
        for (auto& [line, name, other] : uses) {
            const FigureClip* clip = figure.Clip(other);
            if (!clip)
                line.Fail("no clip '" + other + "'");
            figure.clips[name] = *clip;
        }
        CheckNames();
        // Solids of a skipped part are dropped here with the rest of their line unread.
        for (SolidDraft& draft : solids)
            if (!skipped.contains(draft.part))
                recipe.solids.push_back(FinishSolid(draft));
        return std::move(recipe);
    }

private:
    // Words that may name things of a later line wait until everything is read.
    struct Pose {
        // Already read up to the first joint name; ReadPose goes on from there.
        RecipeLine line;
        bool fromBody;  // a body's clips may move joints that only some parts bring
        KeyEase ease = KeyEase::both;
    };
    struct ClipDraft {
        RecipeLine line;
        FigureClip clip;
        std::vector<Pose> poses;
    };
    // Joint, part and fromBody are copied because the reader's own values move on with the lines
    // that follow.
    struct SolidDraft {
        RecipeLine line;
        Solid::Shape shape;
        std::string joint, part;
        bool fromBody;
    };
    struct Use {
        RecipeLine line;
        std::string clip, other;
    };
    struct Name {
        RecipeLine line;
        std::string name;
    };

    // Runs nested: "body" and "add" lines call it while an outer file is still being read. The
    // hash is chained from line to line, so the text of a pulled-in file enters content right
    // after the line that names it.
    void ReadFile(const std::string& path) {
        for (RecipeLine& line : ReadRecipeLines(path)) {
            recipe.content = Hash(line.Text(), recipe.content);
            ReadLine(line);
        }
        // A key in the outer file must not land in the last clip of the file that ends here.
        openClip = nullptr;
    }

    void ReadLine(RecipeLine& line) {
        // Only lines that begin with a number leave the clip open. Keys and poses grow together,
        // so poses[i] belongs to keys[i].
        if (line.AtNumber()) {
            if (!openClip)
                line.Fail("a key needs a clip before it");
            openClip->clip.keys.push_back({.time = line.Number("time")});
            openClip->poses.push_back({line, inBody});
            return;
        }
        openClip = nullptr;

        using Shape = Solid::Shape;
        // Hides the member of the same name, which holds the sizes from "shape" lines.
        static const std::map<std::string, Shape, std::less<>> shapes{{"ball", Shape::ball},
                                                                      {"box", Shape::box},
                                                                      {"turned", Shape::turned},
                                                                      {"rope", Shape::rope},
                                                                      {"plate", Shape::plate}};
        using Read = void (Reader::*)(RecipeLine&);
        static const std::map<std::string, Read, std::less<>> words{
            {"figure", &Reader::ReadAbout}, {"about", &Reader::ReadAbout},
            {"body", &Reader::ReadBody},    {"add", &Reader::ReadParts},
            {"scale", &Reader::ReadScale},  {"radius", &Reader::ReadRadius},
            {"joint", &Reader::ReadJoint},  {"pair", &Reader::ReadPair},
            {"on", &Reader::ReadOn},        {"part", &Reader::ReadPart},
            {"skip", &Reader::ReadSkip},    {"shape", &Reader::ReadShape},
            {"grow", &Reader::ReadGrow},    {"palette", &Reader::ReadPalette},
            {"use", &Reader::ReadUse},      {"stance", &Reader::ReadStance},
            {"clip", &Reader::ReadClip}};

        const std::string word = line.Word("word");
        if (auto shape = shapes.find(word); shape != shapes.end()) {
            // Colours, numbers and finish stay unread until Finish, so a palette line further
            // down, or in the figure that uses this body, still colours the solid.
            solids.push_back({line, shape->second, joint, part, inBody});
            return;
        }
        auto read = words.find(word);
        if (read == words.end())
            line.Fail("unknown word '" + word + "'");
        (this->*read->second)(line);
    }

    void ReadAbout(RecipeLine& line) {
        if (!inBody)
            recipe.figure.about = line.Rest();
    }

    // A body may build on another body. The first name read is kept, and as it is set before the
    // inner file is opened, that is the outermost one. The old flag is put back rather than
    // cleared, so the rest of a nested body still counts as body.
    void ReadBody(RecipeLine& line) {
        std::string name = line.Word("body");
        line.End();
        recipe.body = recipe.body.empty() ? name : recipe.body;
        bool outer = std::exchange(inBody, true);
        ReadFile((folder / "bodies" / (name + ".txt")).string());
        inBody = outer;
        // The last part of the body must not claim the figure's solids that follow, or skipping
        // that part would drop them too.
        part.clear();
    }

    // Solids of an added file start on the current joint and under the file's own name, which is
    // what "skip" matches. Both values are put back after each file, so in "add hat cape" a joint
    // chosen in hat.txt does not leak into cape.txt. The body flag is left alone, so a part added
    // by a body counts as the body's.
    void ReadParts(RecipeLine& line) {
        const std::string outerJoint = joint, outerPart = part;
        while (!line.AtEnd()) {
            part = line.Word("part");
            parts.insert(part);
            ReadFile((folder / "parts" / (part + ".txt")).string());
            part = outerPart;
            joint = outerJoint;
        }
    }

    void ReadScale(RecipeLine& line) { recipe.figure.scale = line.Number("scale"); }
    void ReadRadius(RecipeLine& line) { recipe.figure.radius = line.Number("radius"); }

    // Pairs are resolved at once and in order, so a pair can build on a name set before it. It
    // copies the colour of that moment and does not follow a later change of the other name.
    void ReadPalette(RecipeLine& line) {
        auto& palette = recipe.figure.palette;
        while (!line.AtEnd()) {
            std::string name = line.Word("colour name"), value = line.Word("colour");
            Vec3 color;
            if (!FindTone(palette, value, color))
                line.Fail("no colour '" + value + "'");
            palette[name] = color;
        }
    }

    void ReadJoint(RecipeLine& line) { PlaceJoint(line, "", 1); }
    void ReadPair(RecipeLine& line) {
        // Copied before the first read, so that both sides parse the same words.
        RecipeLine again = line;
        PlaceJoint(line, "L", 1);
        PlaceJoint(again, "R", -1);
    }

    // The first joint becomes the root with parent -1; a later one that names no parent hangs on
    // joint 0. A named parent must already be in the list, so parents stand before their children.
    // A known joint is overwritten in its slot and keeps index and parent, which keeps its
    // children linked, but lag, reach and aim start afresh from the new line.
    void PlaceJoint(RecipeLine& line, const std::string& suffix, float side) {
        std::vector<FigureJoint>& joints = recipe.figure.joints;
        FigureJoint made{.name = line.Word("joint") + suffix, .parent = joints.empty() ? -1 : 0};
        int known = recipe.figure.Joint(made.name);
        if (known >= 0)
            made.parent = joints[known].parent;
        if (!line.AtNumber()) {
            std::string name = line.Word("parent joint");
            int parent = recipe.figure.Joint(name);
            // The plain name goes first: "pair arm chest" hangs both arms on chest, while "pair
            // hand arm" finds no "arm" and hangs handL on armL and handR on armR.
            if (parent < 0)
                parent = recipe.figure.Joint(name + suffix);
            if (parent < 0)
                line.Fail("no joint '" + name + "'");
            if (known >= 0 && parent != made.parent)
                line.Fail("joint '" + made.name + "' can be moved but hangs on '" +
                          joints[made.parent].name + "'");
            made.parent = parent;
        }
        made.place = line.Vector();
        made.place.x *= side;
        // Options may come in any order. End is reached only with a word left over, and the loop
        // relies on it to throw then.
        while (!line.AtEnd()) {
            if (line.Skip("lag"))
                made.lag = line.Number("seconds");
            else if (line.Skip("reach"))
                made.reach = true;
            else if (line.Skip("aim"))
                made.aim = true;
            else
                line.End();
        }
        if (known >= 0)
            joints[known] = made;
        else if (joints.size() == Figure::MaxJoints)
            line.Fail("more than " + std::to_string(Figure::MaxJoints) + " joints");
        else
            joints.push_back(made);
    }

    void ReadOn(RecipeLine& line) { joint = line.Word("joint"); }
    void ReadPart(RecipeLine& line) {
        part = line.AtEnd() ? "" : line.Word("part");
        parts.insert(part);
    }
    // Only noted here, so it also covers parts that are added further down.
    void ReadSkip(RecipeLine& line) {
        while (!line.AtEnd()) {
            std::string name = line.Word("part");
            skips.push_back({line, name});
            skipped.insert(name);
        }
    }

    void ReadShape(RecipeLine& line) {
        std::string name = line.Word("joint");
        // A missing height or depth takes the width: "shape head 1.2" gives 1.2 on all axes,
        // "shape head 1.2 1" gives 1.2, 1, 1.2.
        float x = line.Number("width"), y = line.Number(x), z = line.Number(x);
        shapes[name] = {x, y, z};
        shaped.push_back({line, name});
    }
    void ReadGrow(RecipeLine& line) {
        std::string name = line.Word("joint");
        grows[name] = line.Number("factor");
        shaped.push_back({line, name});
    }

    void ReadUse(RecipeLine& line) {
        std::string clip = line.Word("clip"), other = line.Word("other clip");
        uses.push_back({line, clip, other});
    }
    // Several stance lines are applied in turn, each on top of what the earlier ones left.
    void ReadStance(RecipeLine& line) { stance.push_back({line, inBody}); }

    void ReadClip(RecipeLine& line) {
        std::string name = line.Word("clip");
        FigureClip clip{.seconds = line.Number("seconds")};
        if (clip.seconds <= 0)
            line.Fail("a clip lasts longer than nothing");
        while (!line.AtEnd()) {
            if (line.Skip("loop"))
                clip.loop = true;
            else if (line.Skip("hit"))
                clip.hit = line.Number("moment");
            else
                line.End();
        }
        // A clip of the same name is replaced with all its keys, which lets a figure redo a clip
        // of its body. The pointer stays valid while more clips are added, since map entries do
        // not move.
        openClip = &clips.insert_or_assign(name, ClipDraft{line, clip, {}}).first->second;
    }

    // Upper arms know the elbow and the hand that they bend for.
    void LinkArms() {
        std::vector<FigureJoint>& joints = recipe.figure.joints;
        // If joint 4 reaches, hangs on 3, and 3 hangs on 2, then joint 2 gets hand 4 and elbow 3.
        // A chain that meets the root's parent of -1 too early is an error.
        for (size_t hand = 0; hand < joints.size(); ++hand) {
            if (!joints[hand].reach)
                continue;
            int elbow = joints[hand].parent, shoulder = elbow < 0 ? -1 : joints[elbow].parent;
            if (shoulder < 0)
                throw RecipeError(recipe.figure.name + ": '" + joints[hand].name +
                                  "' reaches, but has no elbow and shoulder above it");
            joints[shoulder].hand = int(hand);
            joints[shoulder].elbow = elbow;
        }
    }

    FigureClip FinishClip(ClipDraft& draft) {
        if (draft.poses.empty())
            draft.line.Fail("a clip needs a key");
        for (size_t i = 0; i < draft.poses.size(); ++i) {
            FigureKey& key = draft.clip.keys[i];
            // Equal times fail as well, so the times rise strictly and no two keys are zero
            // seconds apart.
            if (i > 0 && key.time <= draft.clip.keys[i - 1].time)
                draft.poses[i].line.Fail("keys stand in the order of their times");
            // Each key starts from the stance and not from the key before it, so joints that it
            // does not name are back at rest.
            key.pose = recipe.figure.stance;
            ReadPose(draft.poses[i], key.pose);
            key.ease = draft.poses[i].ease;
        }
        return std::move(draft.clip);
    }

    // "chest 8 10 0, +hand 0 -.03 .02, hips at 0 .05 0, out": what leaves the pose it is given.
    void ReadPose(Pose& source, FigurePose& pose) {
        static const std::map<std::string, KeyEase, std::less<>> eases{
            {"both", KeyEase::both},    {"in", KeyEase::in},     {"out", KeyEase::out},
            {"line", KeyEase::line},    {"snap", KeyEase::snap}, {"back", KeyEase::back},
            {"bounce", KeyEase::bounce}};
        RecipeLine& line = source.line;
        while (!line.AtEnd()) {
            if (line.Skip(","))
                continue;
            // Ease words and "rest" are tested before joints, so a joint with such a name cannot
            // be posed. In a key, "rest" also undoes what earlier words of the same line have set.
            std::string name = line.Word("joint");
            if (auto ease = eases.find(name); ease != eases.end())
                source.ease = ease->second;
            else if (name == "rest")
                pose = recipe.figure.stance;
            else
                ReadJointPose(source, name, pose);
            if (!line.AtEnd() && !line.Skip(","))
                line.End();
        }
    }

    // With "+" the numbers are added to the pose as it stands, which in a key is the stance plus
    // the earlier words of the line; without it they replace it. The turn comes right behind the
    // name, before "at" and "size". The closing comma is left for ReadPose.
    void ReadJointPose(Pose& source, std::string name, FigurePose& pose) {
        RecipeLine& line = source.line;
        const bool add = name[0] == '+';
        if (add)
            name.erase(0, 1);
        // In a body's pose an unknown joint gives no sides. The loops below then change nothing,
        // but the words are still consumed, so that the next joint on the line is found.
        const std::vector<Solid::Copy> sides = FindJoints(name);
        if (sides.empty() && !source.fromBody)
            line.Fail("no joint '" + name + "'");

        if (line.AtNumber()) {
            const Vec3 turn = line.Vector();
            for (auto [index, mirrored] : sides) {
                // "arm 8 10 5" turns armL by 8, 10, 5 and armR by 8, -10, -5, its mirror image
                // across x = 0. A joint that reaches flips x alone, just as an offset does.
                Vec3 own = turn;
                if (mirrored && recipe.figure.joints[index].reach)
                    own.x = -own.x;
                else if (mirrored)
                    own = {own.x, -own.y, -own.z};
                pose[index].turn = add ? pose[index].turn + own : own;
            }
        }
        while (!line.AtEnd() && !line.At(",")) {
            if (line.Skip("at")) {
                const Vec3 offset = line.Vector();
                for (auto [index, mirrored] : sides) {
                    Vec3 own{mirrored ? -offset.x : offset.x, offset.y, offset.z};
                    pose[index].offset = add ? pose[index].offset + own : own;
                }
            } else if (line.Skip("size")) {
                // A size replaces the old one even after "+", and a single number sets all three
                // axes.
                float x = line.Number("size"), y = line.Number(x), z = line.Number(x);
                for (auto [index, mirrored] : sides)
                    pose[index].scale = {x, y, z};
            } else {
                line.End();
            }
        }
    }

    // "head", or "arm" for armL and armR.
    std::vector<Solid::Copy> FindJoints(const std::string& name) const {
        const Figure& figure = recipe.figure;
        // An exact name wins over a pair. Of a pair with one side only, that side is returned; an
        // empty result means that the name is unknown.
        if (int single = figure.Joint(name); single >= 0)
            return {{single, false}};
        std::vector<Solid::Copy> sides;
        if (int left = figure.Joint(name + "L"); left >= 0)
            sides.push_back({left, false});
        if (int right = figure.Joint(name + "R"); right >= 0)
            sides.push_back({right, true});
        return sides;
    }

    // Has to wait until all files are read. Without it, a misspelt name in "skip", "shape" or
    // "grow" would simply have no effect.
    void CheckNames() const {
        for (const Name& skip : skips)
            if (!parts.contains(skip.name))
                skip.line.Fail("no part '" + skip.name + "'");
        for (const Name& name : shaped)
            if (FindJoints(name.name).empty())
                name.line.Fail("no joint '" + name.name + "'");
    }

    Solid FinishSolid(SolidDraft& draft) {
        RecipeLine& line = draft.line;
        Solid solid;
        solid.shape = draft.shape;
        ReadColors(line, solid);
        solid.numbers = line.Numbers();
        CheckNumbers(line, solid);
        bool mirror = ReadFinish(line, solid);

        // Solids that come before any "on" line hang on joint 0, which Finish has made sure
        // exists.
        if (draft.joint.empty())
            solid.copies = {{0, false}};
        else
            solid.copies = FindJoints(draft.joint);
        if (solid.copies.empty())
            line.Fail("no joint '" + draft.joint + "'");
        // Each copy gets its twin right behind it: joints 4 and 7 (mirrored) become 4, 4 mirrored,
        // 7 mirrored, 7. Going backwards keeps the indices still to be visited unmoved by the
        // inserts.
        if (mirror)
            for (size_t i = solid.copies.size(); i-- > 0;)
                solid.copies.insert(solid.copies.begin() + long(i) + 1,
                                    {solid.copies[i].joint, !solid.copies[i].mirrored});
        // A figure's own solids are drawn as it wants them; only a body's are widened.
        if (auto shape = shapes.find(draft.joint); draft.fromBody && shape != shapes.end())
            solid.stretch = shape->second;
        // Unlike a shape, this also reaches the figure's own solids, and it multiplies: shape 1.2,
        // 1, 1.2 with grow 1.5 gives 1.8, 1.5, 1.8. Both are looked up by the word behind "on", so
        // "grow arm" does not touch solids drawn on "armL".
        if (auto grow = grows.find(draft.joint); grow != grows.end())
            solid.stretch *= grow->second;
        return solid;
    }

    void ReadColors(RecipeLine& line, Solid& solid) {
        const std::string colors = line.Word("colour");
        // "red>blue" gives low red and high blue; without ">" both ends get the same colour.
        const size_t run = colors.find('>');
        const std::string low = colors.substr(0, run),
                          high = run == std::string::npos ? low : colors.substr(run + 1);
        for (auto& [text, color] : {std::pair{&low, &solid.lowColor}, {&high, &solid.highColor}})
            if (!FindTone(recipe.figure.palette, *text, *color))
                line.Fail("no colour '" + *text + "'");
    }

    static void CheckNumbers(const RecipeLine& line, const Solid& solid) {
        // The counts follow from the layout: a rope has 4 numbers per point, so 8, 12, 16; a plate
        // has its thickness and 2 per corner, so 7, 9, 11.
        const size_t count = solid.numbers.size();
        switch (solid.shape) {
            case Solid::Shape::ball:
            case Solid::Shape::box:
                if (count < 1 || count > 3)
                    line.Fail("width, height and depth expected");
                break;
            case Solid::Shape::turned:
                if (count < 2 || count % 2 != 0)
                    line.Fail("pairs of radius and height expected");
                break;
            case Solid::Shape::rope:
                if (count < 8 || count % 4 != 0)
                    line.Fail("at least two times x, y, z and radius expected");
                break;
            case Solid::Shape::plate:
                if (count < 7 || count % 2 != 1)
                    line.Fail("thickness and at least three corners expected");
                break;
        }
    }

    // The words behind the numbers; says whether the solid also stands at -x.
    static bool ReadFinish(RecipeLine& line, Solid& solid) {
        // The second value counts when the word stands without a number: "glow" sets 1, "glow 0.3"
        // sets 0.3. If the word is absent, the field keeps the default of Solid.
        struct Amount {
            float Solid::* field;
            float otherwise;
        };
        static const std::map<std::string, Amount, std::less<>> amounts{
            {"taper", {&Solid::taper, 1}},      {"round", {&Solid::round, 0.05f}},
            {"square", {&Solid::square, 0.5f}}, {"bevel", {&Solid::bevel, 0}},
            {"dome", {&Solid::dome, 0}},        {"shine", {&Solid::shine, 0.6f}},
            {"glow", {&Solid::glow, 1}},        {"flat", {&Solid::flat, 0.5f}},
            {"sides", {&Solid::sides, 8}},      {"hoop", {&Solid::hoop, 0.1f}},
            {"smooth", {&Solid::smooth, 2}},    {"sway", {&Solid::sway, 1}}};
        static const std::map<std::string, bool Solid::*, std::less<>> flags{
            {"open", &Solid::open},
            {"sideways", &Solid::sideways},
            {"thin", &Solid::thin},
            {"soft", &Solid::soft}};

        // Handed back instead of stored, because the copies to be doubled are only found
        // afterwards, in FinishSolid.
        bool mirror = false;
        while (!line.AtEnd()) {
            const std::string word = line.Word("word");
            if (auto amount = amounts.find(word); amount != amounts.end()) {
                solid.*amount->second.field = line.Number(amount->second.otherwise);
            } else if (auto flag = flags.find(word); flag != flags.end()) {
                solid.*flag->second = true;
            } else if (word == "at") {
                solid.place = line.Vector();
            } else if (word == "turn") {
                solid.turn = line.Vector();
            } else if (word == "mirror") {
                mirror = true;
            } else if (word == "cut") {
                solid.cutLow = line.Number(-1.0f);
                solid.cutHigh = line.Number(1.0f);
            } else if (word == "ring") {
                // Trailing numbers may be left out: "ring 8" means 8, 0 and 360.
                solid.ring = line.Number(6.0f);
                solid.ringRadius = line.Number(0.0f);
                solid.ringArc = line.Number(360.0f);
            } else {
                line.Fail("'" + word + "' is not understood here");
            }
        }
        return mirror;
    }

    std::filesystem::path folder;
    FigureRecipe recipe;

    std::string joint, part;  // of the solids that follow
    // Decides two things later: whether a pose may name a missing joint, and whether "shape"
    // stretches a solid.
    bool inBody = false;
    // Points into clips; null whenever a key would have no clip to belong to.
    ClipDraft* openClip = nullptr;

    std::map<std::string, ClipDraft> clips;
    std::vector<SolidDraft> solids;
    std::vector<Pose> stance;
    std::vector<Use> uses;
    // Keep their lines so that CheckNames can report where an unknown name was written.
    std::vector<Name> skips, shaped;
    // The first holds every name given by "add" or "part", the second those to leave out.
    std::set<std::string> parts, skipped;
    std::map<std::string, Vec3> shapes;
    std::map<std::string, float> grows;
};
}  // namespace

// The Reader lives for this one call, as Finish empties it.
FigureRecipe ReadFigureRecipe(const std::string& path) { return Reader(path).Finish(); }
