// Takes the pictures that one file of assets/stills describes.

#include <algorithm>
#include <cstdio>
#include <deque>
#include <filesystem>

#include "engine/figure/FigureLibrary.h"
#include "engine/figure/RecipeLine.h"
#include "engine/gfx/Place.h"
#include "engine/gfx/Renderer.h"
#include "engine/gfx/WorldView.h"

namespace fs = std::filesystem;

namespace {

// Everything gathered between "shot" and "end". The figures in the view point to their poses here,
// so both must live and go together.
struct Shot {
    std::string name;
    int width = 0, height = 0;
    WorldView view;
    // A deque leaves its elements in place when it grows at the end. In a vector, the pose
    // pointers of earlier figures would dangle once another is added.
    std::deque<FigurePose> poses;
};

// What is drawn over nothing comes out with its colours multiplied by its alpha.
void DivideByAlpha(Picture& picture) {
    // Fully transparent pixels are skipped, which also avoids dividing by zero. A channel of 64
    // under alpha 128 becomes 127; one brighter than its alpha, such as 200 under 100, stops at
    // 255.
    for (size_t at = 0; at < picture.pixels.size(); at += 4)
        if (int alpha = picture.pixels[at + 3])
            for (size_t channel = at; channel < at + 3; channel++)
                picture.pixels[channel] =
                    uint8_t(std::min(255, picture.pixels[channel] * 255 / alpha));
}

// Collects one shot at a time from recipe lines and draws it at "end". An empty shot name means
// that none is open, and then anything but "shot" is refused.
class Studio {
public:
    Studio(const fs::path& assets, const fs::path& baked, Renderer& renderer)
        : assets(assets),
          baked(baked),
          renderer(renderer),
          figures((assets / "figures").string(), (baked / "figures").string()) {}

    void Read(RecipeLine& line) {
        if (line.Skip("shot"))
            Begin(line);
        else if (shot.name.empty())
            line.Fail("expected shot");
        else if (line.Skip("fig"))
            AddFigure(line);
        else if (line.Skip("set"))
            SetLight(line);
        else if (line.Skip("end"))
            Take(line);
        else
            line.Fail("expected fig, set or end");
        line.End();
    }

private:
    void Begin(RecipeLine& line) {
        shot.name = line.Word("name");
        shot.width = int(line.Number("width"));
        shot.height = int(line.Number("height"));
        WorldView& view = shot.view;
        // A "-" stands for no place. The view then has no shadows or haze, and Take later
        // recognises the missing place and saves a cut-out picture.
        if (const std::string& place = line.Word("place"); place != "-") {
            view.place = Place::Load((assets / "settings").string(), (baked / "settings").string(),
                                     place, figures);
            // The shot starts from the place's own light, so "set" lines change single values of
            // it.
            view.light = view.place->Light();
        } else {
            view.shadows = false;
            view.light.hazeStrength = 0;
        }
        Vec3 middle = line.Vector();
        // Read in a statement of its own because C++ does not fix the order in which arguments are
        // evaluated, and the numbers must be taken in the order they are written.
        float tilt = line.Number("tilt");
        view.camera = WorldCamera::Over(middle, tilt, line.Number("half height"));
        view.effects.Face(view.camera);
        view.time = 1.3f;
        view.fine = true;
        view.lines = false;
    }

    void AddFigure(RecipeLine& line) {
        FigureInstance& one = shot.view.figures.emplace_back();
        one.figure = &figures.Get(line.Word("figure"), FigureQuality::portrait);
        Vec3 position = line.Vector();
        float heading = line.Number("heading"), scale = line.Number("scale");
        const FigureClip* clip = one.figure->Clip(line.Word("clip"));
        if (!clip)
            line.Fail("the figure has no such clip");
        // Each figure gets a new pose of its own, so two figures of the same kind can stand
        // differently in one shot.
        one.figure->Sample(*clip, line.Number("time"), shot.poses.emplace_back());
        one.pose = &shot.poses.back();
        // A last number other than 0 leaves the placing to StandingFigure; otherwise position,
        // heading and an even scale are used as they are.
        one.world = line.Number(0.f) != 0
                        ? StandingFigure(position, heading, scale)
                        : Affine::From(position, Quat::Yaw(heading), {scale, scale, scale});
    }

    void SetLight(RecipeLine& line) {
        const std::string& what = line.Word("what to set");
        if (!shot.view.light.Set(what, line.Vector()))
            line.Fail("the light has no \"" + what + "\"");
    }

    void Take(const RecipeLine& line) {
        // Drawn at twice the size and halved afterwards, which smooths edges: a shot of 400 by 300
        // is drawn at 800 by 600.
        auto target = RenderTexture::Create(shot.width * 2, shot.height * 2, 4);
        renderer.Draw(shot.view, target.get());
        Picture picture = target->Read().Halved();
        bool cutOut = !shot.view.place;
        // Dividing has to wait until after the halving. Colours still multiplied by alpha mix by
        // their weight, so empty neighbours don't tint the edge.
        if (cutOut)
            DivideByAlpha(picture);
        const fs::path folder = baked / "pictures/UI/Still";
        fs::create_directories(folder);
        if (!picture.SavePng((folder / (shot.name + ".png")).string(), cutOut))
            line.Fail("the picture can't be written");
        // Clears the name, so that "fig" or "set" needs a new "shot" first, and drops figures and
        // poses together.
        shot = {};
    }

    const fs::path assets, baked;
    Renderer& renderer;
    // Declared before the shot, whose figures point into it, so it is destroyed after them.
    FigureLibrary figures;
    Shot shot;
};

}  // namespace

int main(int count, char** words) {
    if (count != 4) {
        std::fprintf(stderr, "usage: bakestills ASSETS BAKED RECIPE\n");
        return 2;
    }
    RendererOptions options;
    options.display = Display::offscreen;
    // The size of a shot doesn't depend on this, as each is drawn into a target of its own.
    options.width = options.height = 64;
    options.shaders = (fs::path(words[1]) / "shaders").string();
    Renderer renderer(options);
    if (renderer.GetDisplay() == Display::none) {
        std::fprintf(stderr, "Stills need OpenGL ES 3 (libgles2, libegl1, libgl1-mesa-dri).\n");
        return 1;
    }
    // The first recipe error ends the run with 1, but stills already taken stay on disk.
    try {
        Studio studio(words[1], words[2], renderer);
        for (RecipeLine& line : ReadRecipeLines(words[3]))
            studio.Read(line);
    } catch (const RecipeError& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
    return 0;
}
