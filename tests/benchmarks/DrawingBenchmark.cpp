// Draws a whole fight the way the game does and says what a frame costs:
//
//   DrawingBenchmark [forest|docks] [picture.png] [samples]
//
// Five heroes, a boss and a hundred monsters with effects, life bars and numbers, and over them an
// interface of some two hundred graphics.

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <memory>
#include <string>
#include <vector>

#include "engine/figure/FigureLibrary.h"
#include "engine/gfx/EffectRecipe.h"
#include "engine/gfx/GroundLayers.h"
#include "engine/gfx/Place.h"
#include "engine/gfx/Renderer.h"

namespace {

constexpr Vec3 white{1, 1, 1}, gold{1, .82f, .25f}, green{.55f, 1, .4f};
constexpr Color red = Color::Rgb(0xff381f), cold = Color::Rgb(0x73ccff), hot = Color::Rgb(0xff7326);

// What Draw needs to know of one figure. time is how far into its clip the figure starts. A tilt
// other than 0 marks one that is being struck: ClearAround leaves it where it is and Draw gives it
// a life bar.
struct Fighter {
    const Figure* figure = nullptr;
    const FigureClip* clip = nullptr;
    Vec3 position;
    float heading = 0, scale = 1.14f, time = 0, tilt = 0;
    Color flashColor;
    float flash = 0, dark = 0;
    bool line = false;
    // Lent to the view by address, so the list of fighters must not grow between filling the view
    // and drawing it.
    FigurePose pose;
};

struct Showing {
    const char* name;
    EffectMoment moment;
};

// Stands on the ground at x and z. The first hero below is at x -2.2, z -2, .27 into its slash,
// with a heading of 88 degrees; scale multiplies the common 1.14.
struct Actor {
    const char *name, *clip;
    float x, z, time, heading, scale = 1;
};

// The order of the heroes matters, since the staging picks them by index: in the forest 4 is the
// mage, at the docks the warrior. There must be five, so that the boss is fighter 5.
struct Script {
    std::vector<Actor> heroes;
    Actor boss;
    std::vector<const char*> crowd;
};

const Script forest{{{"warrior", "slash", -2.2f, -2.0f, .27f, 88},
                     {"hammer", "smash", -2.9f, 4.4f, .47f, 80},
                     {"archer", "shoot", -10.6f, 4.6f, .40f, 82},
                     {"priest", "cast", -7.4f, .4f, .30f, 75},
                     {"mage", "cast", -11.6f, -2.6f, .44f, 82}},
                    {"troll", "attack", 9.2f, -4.4f, .24f, -80, 1},
                    {"sproutslime", "goblin", "wolf", "mushroom", "snapper"}};
const Script docks{{{"lancer", "stab", -1.8f, -.6f, .25f, 88},
                    {"rogue", "dual", -3.2f, 5.2f, .17f, 78},
                    {"archer", "shoot", -11.4f, 3.4f, .40f, 82},
                    {"priest", "cast", -8.2f, -2.6f, .30f, 75},
                    {"warrior", "slash", -4.0f, -5.4f, .20f, 84}},
                   {"crab", "attack", 9.8f, -3.2f, .34f, -66, 3},
                   {"crab", "skeleton", "ghost", "sproutslime", "bat"}};

// A fight stopped at its busiest moment. The constructor loads the place, sets up heroes, boss and
// crowd, and then stages blows and effects among them. After that the cast stays as it is: each
// Draw fills the view anew from the lists and moves nothing but the clips and the view's time.
class Fight {
public:
    // The seed comes from the length of the name: 77 + 6 * 13 = 155 for forest, 142 for docks. A
    // name other than docks gets the forest's script and staging, but is itself passed on to
    // Place::Load.
    Fight(const std::string& place, int crowd)
        : figures(PROJECT_DIR "/assets/figures", BAKED_ASSETS "/figures"),
          effects(PROJECT_DIR "/assets/effects"),
          random(uint32_t(77 + place.size() * 13)),
          script(place == "docks" ? docks : forest) {
        view.place =
            Place::Load(PROJECT_DIR "/assets/settings", BAKED_ASSETS "/settings", place, figures);
        view.light = view.place->Light();
        view.camera = WorldCamera::Over({0, 0, -1});
        // Heroes first, then the boss, then the crowd: Draw, AddCrowd and ClearAround tell them
        // apart by index, 0 to 4, 5, and from 6 on.
        for (const Actor& hero : script.heroes)
            Add("heroes/", hero).line = true;
        Add("monsters/", script.boss).line = true;
        // Before the staging, which pushes aside whoever of the crowd stands where a blow lands.
        AddCrowd(crowd);
        if (place == "docks")
            StageDocks();
        else
            StageForest();
    }

    void Draw(Renderer& renderer, float seconds) {
        view.NextFrame();
        view.time = 1.3f + seconds;
        view.effects.Face(view.camera);
        for (Fighter& fighter : fighters) {
            if (fighter.clip)
                fighter.figure->Sample(*fighter.clip, fighter.time + seconds, fighter.pose);
            FigureInstance& one = view.figures.emplace_back();
            one.figure = fighter.figure;
            one.pose = &fighter.pose;
            one.world =
                StandingFigure(fighter.position, fighter.heading, fighter.scale, fighter.tilt);
            one.flashColor = fighter.flashColor;
            one.flashAmount = fighter.flash;
            one.multiplyAmount = fighter.dark;
            one.grayAmount = fighter.dark * .8f;
            one.line = fighter.line;
        }
        // These moments are fixed, so each frame asks for the same effects however far the clips
        // have run.
        for (const Showing& showing : shown)
            effects.Get(showing.name).Show(view.effects, showing.moment);
        for (size_t i = 0; i < fighters.size(); i++) {
            const Fighter& fighter = fighters[i];
            float top = fighter.position.y + fighter.figure->height * fighter.scale;
            Vec3 over{fighter.position.x, top + .35f, fighter.position.z};
            // Heroes have from .5 to .9 of their life left, the boss .72 and the struck .4. The
            // rest of the crowd goes without a bar.
            if (i < 5)
                view.effects.Bar(over, 1.7f, .2f, .5f + .1f * float(i), {.36f, .86f, .35f});
            else if (i == 5)
                view.effects.Bar(over, 4.6f, .34f, .72f, {.95f, .30f, .25f});
            else if (fighter.tilt != 0)
                view.effects.Bar(over, 1.3f, .16f, .4f, {.95f, .30f, .25f});
        }
        for (const auto& [place, text, height, color] : numbers)
            view.effects.Number(place, text, height, color);
        renderer.Draw(view);
    }

private:
    // The reference holds until the next Add, which may move the whole vector.
    Fighter& Add(const std::string& folder, const Actor& actor) {
        Fighter& fighter = fighters.emplace_back();
        fighter.figure = &figures.Get(folder + actor.name);
        fighter.clip = fighter.figure->Clip(actor.clip);
        fighter.position = {actor.x, 0, actor.z};
        fighter.heading = actor.heading;
        fighter.time = actor.time;
        fighter.scale = 1.14f * actor.scale;
        return fighter;
    }

    void AddCrowd(int count) {
        std::vector<std::pair<Vec3, float>> taken;
        // Each place taken comes with the distance a newcomer must keep: 1.75 from a hero, 4.2
        // from the boss and 1.5 from another monster.
        for (size_t i = 0; i < fighters.size(); i++)
            taken.push_back({fighters[i].position, i < 5 ? 1.75f : 4.2f});
        // Places are drawn at random and dropped if they don't fit. The limit on tries ends the
        // search when the ground is full, and the crowd is then smaller than asked for.
        for (int added = 0, tries = 0; tries < 30000 && added < count; tries++) {
            Vec3 place{random.Between(-1, 21.8f), 0, 0};
            place.z = random.Between(-8, 10.4f);
            // Near the heroes, at x below 3, fewer than half of the places drawn are kept, which
            // thins the crowd there.
            if (random.Next() > (place.x < 3 ? .45f : 1))
                continue;
            if (std::any_of(taken.begin(), taken.end(), [&](auto& other) {
                    return Distance(other.first, place) < other.second;
                }))
                continue;
            taken.push_back({place, 1.5f});
            float heading = -90 + random.Between(-25, 25);
            // With five names, each run of five monsters has every name once, and the next run
            // begins one further on: indexes 0, 2, 4, 1, 3, then 1, 3, 0, 2, 4.
            const char* name = script.crowd[size_t(added * 7 + added / 5) % script.crowd.size()];
            Add("monsters/", {name, "walk", place.x, place.z, random.Next(), heading,
                              random.Between(.92f, 1.08f)});
            added++;
        }
    }

    void ClearAround(Vec3 place, float radius) {
        // Starts behind the heroes and the boss. Whoever is in the way is moved far beyond the
        // crowd's edge at 21.8, not erased, so the number of fighters stays the same.
        for (size_t i = 6; i < fighters.size(); i++)
            if (fighters[i].tilt == 0 && Distance(fighters[i].position.Flat(), place) < radius)
                fighters[i].position.x += 40;
    }
    void Strike(const char* name, Vec3 place, float tilt, float flash, Color color) {
        Fighter& victim = Add("monsters/", {name, "hit", place.x, place.z, .05f, -80});
        victim.position.y = place.y;
        victim.tilt = tilt;
        victim.flash = flash;
        victim.flashColor = color;
    }
    void Blast(const char* effect, Vec3 place, float time, std::vector<const char*> victims,
               Color color) {
        ClearAround(place, 3.3f);
        for (size_t i = 0; i < victims.size(); i++) {
            // Spreads the victims evenly round the centre. Four of them stand a quarter turn
            // apart, the first at .5 radians: .91 along x and 1.49 along z.
            float angle = float(i) * 2 * Pi / float(victims.size()) + .5f;
            Strike(victims[i], place + Vec3{std::sin(angle) * 1.9f, .7f, std::cos(angle) * 1.7f},
                   -24, .55f, color);
        }
        shown.push_back({effect, {place, 0, time, 1.15f}});
    }
    Vec3 Ahead(size_t fighter, float distance) {
        // An angle of 0 points along z and one of 90 degrees along x.
        float angle = ShownHeading(fighters[fighter].heading) * DegreesToRadians;
        return fighters[fighter].position +
               Vec3{std::sin(angle) * distance, 0, std::cos(angle) * distance};
    }
    void Arrows(Vec3 archer) {
        // Two arrows on one line. A drift of .14 along z for each unit of x is 8 degrees off the x
        // axis, which is the heading of 82 given to them.
        for (float away : {3.f, 5.6f})
            shown.push_back({"arrow", {archer + Vec3{away, 1.5f, away * .14f}, 82, .1f, 1.2f}});
    }

    void StageForest() {
        Vec3 first = Ahead(0, 2.2f), second = Ahead(1, 2.1f);
        ClearAround(first, 2);
        ClearAround(second, 2);
        // The warrior's heading in the forest script; the slash has to turn with it if that
        // changes.
        float facing = ShownHeading(88);
        shown.push_back({"slash", {fighters[0].position, facing, .10f, 1.14f}});
        Strike("goblin", first + Vec3{.1f, .5f, .3f}, -26, .85f, red);
        shown.push_back({"hit", {first + Vec3{-.25f, 1.4f, .7f}, 0, .07f}});
        shown.push_back({"crit", {second, 0, .10f, 1.1f}});
        shown.push_back({"dust", {second, 0, .14f, 1.9f}});
        Strike("wolf", second + Vec3{1, 1.1f, .5f}, -30, .8f, red);
        Strike("mushroom", second + Vec3{.5f, .7f, -1.5f}, 20, .6f, red);
        Blast("burst", {6.6f, 0, 4.4f}, .15f, {"sproutslime", "goblin", "snapper", "mushroom"},
              hot);
        shown.push_back({"fireball", {{-6.4f, 2.4f, -4.6f}, 52, .2f, 1.5f}});
        Arrows(fighters[2].position);
        shown.push_back({"heal", {fighters[0].position, 0, .36f}});
        shown.push_back({"cast", {fighters[4].position, 0, .5f}});
        numbers = {{first + Vec3{1.1f, 3.6f, 0}, "248", .9f, white},
                   {second + Vec3{2.4f, 4, 0}, "2216!", 1.25f, gold},
                   {{6.8f, 4.8f, 4.4f}, "1730!", 1.2f, gold},
                   {{9.2f, 3.4f, 4.4f}, "1688", .9f, white},
                   {fighters[0].position + Vec3{-1.7f, 3.9f, 0}, "+96", 1, green}};
    }

    void StageDocks() {
        Vec3 first = Ahead(0, 2.2f), second = Ahead(1, 2.1f);
        ClearAround(first, 2);
        ClearAround(second, 2);
        Strike("skeleton", first + Vec3{.9f, .6f, .2f}, -28, .85f, red);
        shown.push_back({"crit", {first + Vec3{.55f, 1.5f, .6f}, 0, .07f}});
        shown.push_back({"shadow", {fighters[1].position, ShownHeading(78), .12f, 1.14f}});
        Strike("sproutslime", second + Vec3{.1f, .4f, 0}, -18, .8f, red);
        shown.push_back({"heal", {fighters[4].position, 0, .34f}});
        Blast("frost", {6, 0, 5.6f}, .20f, {"ghost", "crab", "skeleton", "bat"}, cold);
        Arrows(fighters[2].position);
        shown.push_back({"cast", {fighters[3].position, 0, .5f}});
        numbers = {{first + Vec3{2, 3.9f, 0}, "902!", 1.2f, gold},
                   {second + Vec3{1.2f, 3.3f, 0}, "311", .9f, white},
                   {{6.2f, 4.8f, 5.6f}, "1204!", 1.2f, gold},
                   {{8.6f, 3.4f, 5.6f}, "988", .9f, white}};
    }

    struct Number {
        Vec3 place;
        std::string text;
        float height;
        Vec3 color;
    };

    // Declared first because the constructor hands it to Place::Load, and the fighters keep
    // pointers to figures it gave out.
    FigureLibrary figures;
    EffectLibrary effects;
    RecipeRandom random;
    Script script;
    WorldView view;
    std::vector<Fighter> fighters;
    std::vector<Showing> shown;
    std::vector<Number> numbers;
};

// As many graphics as the battle's interface has: boards, keys and bars, letters over them.
void FillInterface(UiDrawList& list, Vec2 size, const std::shared_ptr<Texture>& icons,
                   const std::shared_ptr<Texture>& glyphs,
                   const std::shared_ptr<Material>& letters) {
    list.Clear();
    auto key = [&](float x, float y, float width, float height, const char* text) {
        list.Begin(icons);
        list.Quad({x, y, width, height}, {0, 0, 1, 1}, Color::Rgb(0x2d3561, .9f));
        list.Begin(icons);
        list.Quad({x + 6, y + 6, height - 12, height - 12}, {0, 0, 1, 1}, Color::Rgb(0xffa530));
        list.Begin(glyphs, letters);
        // Letters begin right of the square icon and advance by 11. The strip of glyphs has eight
        // cells, and the character's code picks one: '1' is 49, so cell 1, from .125 to .25.
        for (float at = x + height; *text; text++, at += 11) {
            Rect uv{float(*text % 8) / 8, 0, 1 / 8.f, 1};
            ByteColor ink = Color::Rgb(0xfff6e6);
            UiVertex corners[4] = {{{at, y + 8}, uv.Min(), ink},
                                   {{at + 10, y + 8}, {uv.Max().x, 0}, ink},
                                   {{at + 10, y + 28}, uv.Max(), ink},
                                   {{at, y + 28}, {uv.x, 1}, ink}};
            for (UiVertex& corner : corners) {
                corner.add = Color::Rgb(0x151933);
                corner.style = TextStyle{.5f, .3f};
            }
            list.Quad(corners);
        }
    };
    // Four keys a turn, 24 in all: 48 quads for boards and icons and 210 for letters, spaces
    // included.
    for (int i = 0; i < 6; i++) {
        key(16 + float(i) * 210, size.y - 60, 200, 44, "123,456,789");
        key(16, size.y - 120 - float(i) * 50, 160, 44, "Hero Lv.12");
        key(size.x - 176, size.y - 120 - float(i) * 50, 160, 44, "Attack up");
        key(300 + float(i) * 115, 16, 105, 90, "Skill");
    }
}

double Now() {
    using namespace std::chrono;
    return duration<double, std::milli>(steady_clock::now().time_since_epoch()).count();
}

// What this thread alone has worked: the game has to share it, whatever else the machine does.
double Worked() {
    timespec time;
    // Processor time stands still while the thread sleeps or waits, so this can be far less than
    // what Now measures over the same stretch.
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) * 1e3 + double(time.tv_nsec) * 1e-6;
}

}  // namespace

int main(int count, char** words) {
    std::string place = count > 1 ? words[1] : "forest";
    RendererOptions options;
    // It is enough that the variable exists; its value is not looked at.
    options.display = std::getenv("NULL_RENDERER") ? Display::none : Display::offscreen;
    // The words go by position, so samples can be given only after a picture. A word that is no
    // number gives 0.
    options.samples = count > 3 ? std::atoi(words[3]) : 1;
    options.shaders = PROJECT_DIR "/assets/shaders";
    double start = Now();
    Renderer renderer(options);
    double opened = Now();
    Fight fight(place, 100);
    std::printf("%s: renderer %.0f ms, place and figures %.0f ms\n", place.c_str(), opened - start,
                Now() - opened);

    auto icons = Texture::Create(256, 256, TextureFormat::color);
    // Four bytes a pixel here and one for the glyphs below, all alike. The vector lives until the
    // call has returned.
    icons->Update(0, 0, 256, 256, std::vector<uint8_t>(256 * 256 * 4, 255).data());
    auto glyphs = Texture::Create(512, 64, TextureFormat::field);
    glyphs->Update(0, 0, 512, 64, std::vector<uint8_t>(512 * 64, 150).data());
    auto letters = std::make_shared<Material>("Text");
    UiDrawList list;

    // Drawn before the clock starts, so saving the picture is in none of the times, and without
    // the interface.
    if (count > 2) {
        renderer.BeginFrame();
        fight.Draw(renderer, 0);
        renderer.EndFrame();
        renderer.ReadPicture().SavePng(words[2]);
    }
    for (bool interface : {false, true}) {
        constexpr int rounds = 5, frames = 30;
        double best = 1e9, sum = 0, worked = Worked();
        for (int round = 0; round < rounds; round++) {
            double begin = Now();
            for (int frame = 0; frame < frames; frame++) {
                renderer.BeginFrame();
                // Each round plays the same half second from its start, so the rounds can be
                // compared.
                fight.Draw(renderer, float(frame) / 60);
                if (interface) {
                    FillInterface(list, renderer.Size(), icons, glyphs, letters);
                    renderer.Draw(list);
                }
                renderer.EndFrame();
            }
            // The picture is thrown away. Reading it back needs the drawing to be finished, so
            // work still under way is counted in this round, spread over its 30 frames.
            renderer.ReadPicture();
            double each = (Now() - begin) / frames;
            best = std::min(best, each);
            sum += each;
        }
        const FrameCounts& counts = renderer.Counts();
        // sum holds one average per round and is divided by the rounds alone; the thread's time
        // runs over the whole pass and is divided by the frames as well.
        std::printf(
            "%-15s %6.2f ms a frame (best %.2f), %.2f on the main thread; %d figures, "
            "%d draws, %ld triangles\n",
            interface ? "with interface" : "world", sum / rounds, best,
            (Worked() - worked) / rounds / frames, counts.figures, counts.drawCalls,
            counts.triangles);
    }
}
