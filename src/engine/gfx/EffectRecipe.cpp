/*
 * Reads effects from text, one burst to a line, and shows them as a pure function of time. Show
 * gives each sprite a seed that does not depend on time; Fly turns seed and time into an age, a
 * place and a velocity, and ShowSprite makes a quad of them in the batch. Arcs skip both and build
 * their crescent in ShowArc. Since nothing is remembered between calls, each random trait has to
 * come from the seed again. The library reads a recipe on first request and keeps it, even when
 * reading fails.
 */
#include "engine/gfx/EffectRecipe.h"

#include <algorithm>
#include <cmath>
#include <filesystem>

#include "engine/base/Log.h"
#include "engine/figure/RecipeLine.h"
#include "engine/figure/Tone.h"
#include "engine/math/Affine.h"
#include "engine/math/Quat.h"

namespace {

// ---- reading

// "1.2>3" runs from one number to another, "1.2" stays.
void ReadSpan(RecipeLine& line, float& from, float& to) {
    // "1.2>3" gives 1.2 and 3, "1.2" gives 1.2 twice. ">3" fails, since no number was read before
    // the arrow.
    const std::string& word = line.Word("number");
    char* end = nullptr;
    to = from = std::strtof(word.c_str(), &end);
    if (*end == '>' && end != word.c_str())
        to = std::strtof(end + 1, &end);
    if (*end || end == word.c_str())
        line.Fail("number expected, not '" + word + "'");
}

void ReadColors(RecipeLine& line, Vec3& from, Vec3& to) {
    const std::string& word = line.Word("colour");
    size_t arrow = word.find('>');
    bool good = ParseHexTone(word.substr(0, arrow), from);
    to = from;
    // The second colour is parsed before `good` is looked at, so it is read even when the first
    // one is bad.
    if (arrow != std::string::npos)
        good = ParseHexTone(word.substr(arrow + 1), to) && good;
    if (!good)
        line.Fail("'" + word + "' is no colour");
}

// "arc" shares the picture of "slash"; ReadBurst tells them apart by the word and sets `arc`.
const std::map<std::string, EffectShape, std::less<>> shapeNames{
    {"dot", EffectShape::dot},     {"spark", EffectShape::spark},   {"ring", EffectShape::ring},
    {"slash", EffectShape::slash}, {"flame", EffectShape::flame},   {"smoke", EffectShape::smoke},
    {"star", EffectShape::star},   {"streak", EffectShape::streak}, {"rune", EffectShape::rune},
    {"leaf", EffectShape::leaf},   {"beam", EffectShape::beam},     {"crack", EffectShape::crack},
    {"solid", EffectShape::solid}, {"shard", EffectShape::shard},   {"plus", EffectShape::plus},
    {"bolt", EffectShape::bolt},   {"orb", EffectShape::orb},       {"arc", EffectShape::slash},
    {"rays", EffectShape::rays}};

EffectBurst ReadBurst(const std::string& shape, RecipeLine& line) {
    auto known = shapeNames.find(shape);
    // Fail must not return here, as `known` is dereferenced right after.
    if (known == shapeNames.end())
        line.Fail("no shape is called '" + shape + "'");
    EffectBurst burst;
    burst.shape = known->second;
    burst.arc = shape == "arc";
    burst.count = int(line.Number(1.f));

    // These tables point into the local burst, so they are built anew for each line and must not
    // outlive it.
    const std::map<std::string, float*, std::less<>> numbers{
        {"life", &burst.life},     {"at", &burst.start},    {"long", &burst.length},
        {"spread", &burst.spread}, {"out", &burst.out},     {"up", &burst.up},
        {"fall", &burst.fall},     {"ring", &burst.ring},   {"cover", &burst.cover},
        {"alpha", &burst.alpha},   {"width", &burst.width}, {"radius", &burst.radius},
        {"tilt", &burst.tilt}};
    const std::map<std::string, bool*, std::less<>> switches{
        {"flat", &burst.flat},    {"upright", &burst.upright}, {"aim", &burst.aim},
        {"ahead", &burst.ahead},  {"hold", &burst.hold},       {"even", &burst.even},
        {"facing", &burst.facing}};
    while (!line.AtEnd()) {
        const std::string word = line.Word("word");
        if (auto number = numbers.find(word); number != numbers.end())
            *number->second = line.Number(word);
        else if (auto found = switches.find(word); found != switches.end())
            *found->second = true;
        else if (word == "size")
            ReadSpan(line, burst.size, burst.lastSize);
        else if (word == "turn")
            ReadSpan(line, burst.turn, burst.lastTurn);
        else if (word == "sweep")
            ReadSpan(line, burst.sweepFrom, burst.sweepTo);
        else if (word == "colour")
            ReadColors(line, burst.color, burst.lastColor);
        else if (word == "from")
            burst.from = line.Vector();
        else
            line.Fail("'" + word + "' is not understood");
    }
    // Ages are divided by life, so zero would break ShowArc and Fly.
    if (burst.life <= 0 || burst.count < 1)
        line.Fail("a burst needs a life and a count above zero");
    return burst;
}

// ---- showing

float Chance(uint32_t seed) {
    seed = (seed ^ 61) ^ (seed >> 16);
    seed *= 9;
    seed ^= seed >> 4;
    seed *= 0x27d4eb2d;
    seed ^= seed >> 15;
    return float(seed & 0xffffff) / 16777216.f;
}

// A crescent whose head runs ahead and whose tail follows.
void ShowArc(const EffectBurst& burst, EffectBatch& batch, const EffectMoment& moment) {
    // An arc uses neither `hold` nor the moment's stretch, seed or flipX.
    float age = float(moment.time - burst.start) / burst.life;
    if (age < 0 || age > 1)
        return;
    constexpr int steps = 14;
    // The head slows down and arrives at age 1 / 1.7, about .59; the tail sets off at .25 and
    // arrives at 1. For a sweep of 0 to 180 at age .25, rest is .575, so the head is near 120
    // while the tail is still at 0.
    float rest = 1 - std::min(1.f, age * 1.7f);
    float head = Lerp(burst.sweepFrom, burst.sweepTo, 1 - rest * rest);
    float tail = Lerp(burst.sweepFrom, burst.sweepTo, SmoothStep(.25f, 1, age));
    Quat heading = Quat::Yaw(moment.heading);
    // The tilt is applied first, about the unit's own z axis, and then the heading turns the
    // result.
    Quat plane = heading * Quat::AroundAxis({0, 0, 1}, burst.tilt);
    Vec3 center = moment.position + heading * burst.from * moment.scale;
    // Width is a share of the radius, at most .9, so the inner edge never reaches the centre:
    // radius 2 and width .5 give .75.
    float inner = 1 - std::min(.9f, burst.width / burst.radius);
    float alpha = burst.alpha * (1 - age * age) * moment.alpha;

    auto outerAt = [&](int step) {
        // Angle 0 points along +z and grows towards +x, like the heading.
        float angle = Lerp(tail, head, float(step) / steps) * DegreesToRadians;
        return plane * Vec3{std::sin(angle), 0, std::cos(angle)} * (burst.radius * moment.scale);
    };
    for (int i = 0; i < steps; i++) {
        Vec3 a = outerAt(i), b = outerAt(i + 1);
        float from = float(i) / steps, to = float(i + 1) / steps;
        Vec3 fromColor = Lerp(burst.lastColor, burst.color, from) * moment.tint;
        Vec3 toColor = Lerp(burst.lastColor, burst.color, to) * moment.tint;
        // u runs from tail to head and v from the inner to the outer edge, which puts the slash's
        // bright rim outside.
        batch.Quad({{center + a * inner, {from, 0}, fromColor, alpha},
                    {center + b * inner, {to, 0}, toColor, alpha},
                    {center + b, {to, 1}, toColor, alpha},
                    {center + a, {from, 1}, fromColor, alpha}},
                   burst.shape, 1 - burst.cover);
    }
}

// One sprite of a burst: its age, and where it has got to, seen from the unit.
struct Flight {
    float age = 0;
    Vec3 place, velocity;
};

// Works out one sprite's flight and returns false while it is not to be seen. Each trait adds its
// own offset to the seed, so a new one needs an unused offset or it will move in step with
// another; ShowSprite takes 8 and 11.
bool Fly(const EffectBurst& burst, int index, uint32_t seed, double time, Flight& flight) {
    bool many = burst.count > 1, chance = !burst.even;
    // In a burst of several, sprites start up to half a life late and live 60 to 100 percent of
    // it, unless `even` is set.
    float late = many && chance ? Chance(seed + 5) * burst.life * .5f : 0;
    float life = burst.life * (many && chance ? 1 - .4f * Chance(seed + 3) : 1);
    float age = float(time - burst.start - late) / life;
    // A held sprite repeats without end from a phase of its own, ignoring start and lateness. The
    // remainder is taken in double, because time may be too large for a float to keep its
    // fractions.
    if (burst.hold)
        age = float(std::fmod(time / burst.life + Chance(seed + 9), 1));
    if (age < 0 || age > 1)
        return false;

    // Quick at first, then slowing to a stop: at age .5 three quarters of the way is done.
    float slowing = 1 - (1 - age) * (1 - age);
    // Spaced evenly round the circle, with a shift of up to .7 of a gap by chance. A single sprite
    // gets angle 0.
    float angle =
        many ? (float(index) + (chance ? Chance(seed) * .7f : 0)) * 2 * Pi / float(burst.count) : 0;
    auto towards = [&](float turn) {
        return burst.facing ? Vec3{std::sin(turn), std::cos(turn), 0}
                            : Vec3{std::sin(turn), 0, std::cos(turn)};
    };
    Vec3 direction = towards(angle);
    Vec3 place = burst.from;
    // The default of -1 means no ring. A ring of 0 moves nothing here but still keeps the flight
    // in the ring's plane below.
    if (burst.ring >= 0)
        place += direction * burst.ring;
    if (burst.spread > 0) {
        // The root spreads the places evenly over the disc; without it they would crowd at the
        // centre.
        float away = std::sqrt(Chance(seed + 1)) * burst.spread, around = Chance(seed + 2) * 2 * Pi;
        place += towards(around) * away;
    }
    Vec3 velocity;
    if (burst.out != 0) {
        if (burst.flat || burst.facing || burst.ring >= 0) {
            velocity = direction * burst.out;
        } else {
            // From about -.5 to 1.16 radians, so most sprites rise and a few dip.
            float rise = (Chance(seed + 4) * 1.5f - .45f) * 1.1f;
            velocity = Vec3{direction.x * std::cos(rise), std::sin(rise),
                            direction.z * std::cos(rise) * .8f} *
                       burst.out;
        }
        if (chance)
            velocity *= 1 - .45f * Chance(seed + 6);
    }
    float up = burst.up * (many && chance ? .6f + .6f * Chance(seed + 7) : 1);
    flight.age = age;
    flight.place = place + velocity * slowing + Vec3{0, up * slowing - burst.fall * age * age, 0};
    // Change per life, not per second: 2 * (1 - age) is the slope of `slowing`. ShowSprite uses
    // only its direction.
    flight.velocity =
        velocity * (2 * (1 - age)) + Vec3{0, burst.up * 2 * (1 - age) - 2 * burst.fall * age, 0};
    return true;
}

void ShowSprite(const EffectBurst& burst, const Flight& flight, uint32_t seed, EffectBatch& batch,
                const EffectMoment& moment) {
    // A lone held sprite is `steady`: it stays fully visible and pulses between its two sizes
    // about every .7 seconds.
    bool many = burst.count > 1, chance = many && !burst.even, steady = burst.hold && !many;
    float age = flight.age, slowing = 1 - (1 - age) * (1 - age);
    float size =
        Lerp(burst.size, burst.lastSize, slowing) * (chance ? .75f + .5f * Chance(seed + 8) : 1);
    // Fades in over the first 8 percent of its life and goes out late: at age .5 it still has
    // .875.
    float alpha = (age < .08f ? age / .08f : 1) * (1 - age * age * age);
    if (steady) {
        alpha = 1;
        size = Lerp(burst.size, burst.lastSize, .5f + .5f * float(std::sin(moment.time * 9)));
    } else if (burst.hold) {
        // Zero at both ends of the loop, so the jump from age 1 back to 0 is not seen.
        alpha = std::sin(Pi * age);
    }
    size *= moment.scale;

    // A steady sprite turns by the clock alone, without the phase that Fly put into its age.
    float round = steady ? float(std::fmod(moment.time / burst.life, 1)) : age;
    float turn = Lerp(burst.turn, burst.lastTurn, round);
    if (chance && !burst.aim && !burst.upright) {
        // Flames and smoke stay upright, more or less.
        bool rising = burst.shape == EffectShape::flame || burst.shape == EffectShape::smoke;
        // Flames and smoke lean at most 25 degrees either way; the rest get any angle.
        turn += rising ? (Chance(seed + 11) - .5f) * 50 : Chance(seed + 11) * 360;
    }

    EffectPaint paint{burst.shape, Lerp(burst.color, burst.lastColor, age) * moment.tint,
                      burst.alpha * alpha * moment.alpha, 1 - burst.cover};
    Quat heading = Quat::Yaw(moment.heading);
    // Stretch works along the unit's own axes, so it comes before the heading.
    Vec3 place = moment.position + heading * (flight.place * moment.stretch) * moment.scale;
    // A negative width mirrors the sprite, and the turn changes sign with it, or the result would
    // not be a true mirror image.
    float side = moment.flipX ? -1 : 1;
    if (burst.flat) {
        // Lies just above height 0: neither the moment's height nor any rise in flight counts.
        batch.OnGround({place.x, burst.from.y * moment.scale + .03f, place.z}, side * size / 2,
                       side * turn, paint, side);
    } else if (burst.aim || burst.ahead) {
        // The sprite's width follows the direction as seen on screen. `ahead` shortens it when it
        // points towards or away from the viewer, down to .35.
        Vec3 along = heading * (burst.ahead ? Vec3{0, 0, 1} : flight.velocity * moment.stretch);
        Vec2 seen{Dot(along, batch.Right()), Dot(along, batch.Up())};
        float length = burst.ahead ? std::max(.35f, seen.Length()) : 1;
        batch.Sprite(place, size * burst.length * length, side * size,
                     std::atan2(seen.y, seen.x) * RadiansToDegrees, paint);
    } else if (burst.upright) {
        // Stands with its foot on the place and rises along the world's up, not the camera's; turn
        // is not used.
        Vec3 half = batch.Right() * (side * size / 2), up{0, size * burst.length, 0};
        batch.Quad(place - half, place + half, place + half + up, place - half + up, paint);
    } else {
        batch.Sprite(place, side * size, size * burst.length, side * turn, paint);
    }
}

}  // namespace

EffectRecipe EffectRecipe::Read(const std::string& path) {
    EffectRecipe effect;
    effect.name = std::filesystem::path(path).stem().string();
    for (RecipeLine& line : ReadRecipeLines(path)) {
        const std::string word = line.Word("shape");
        if (word == "effect" || word == "about")
            continue;
        const EffectBurst& burst = effect.bursts.emplace_back(ReadBurst(word, line));
        effect.seconds = std::max(effect.seconds, burst.start + burst.life);
        // One held burst makes the whole effect lasting.
        effect.lasting |= burst.hold;
    }
    return effect;
}

void EffectRecipe::Show(EffectBatch& batch, const EffectMoment& moment) const {
    uint32_t number = 0;
    for (const EffectBurst& burst : bursts) {
        // Arcs are counted too, so inserting a line changes the chances of all bursts after it.
        number++;
        if (burst.arc) {
            ShowArc(burst, batch, moment);
            continue;
        }
        for (int i = 0; i < burst.count; i++) {
            // Neighbouring sprites lie 7919 apart, far beyond the small offsets added later, so
            // they do not share draws.
            uint32_t seed =
                uint32_t(i) * 7919u + number * 104729u + uint32_t(moment.seed) * 31337u + 1;
            Flight flight;
            if (Fly(burst, i, seed, moment.time, flight))
                ShowSprite(burst, flight, seed, batch, moment);
        }
    }
}

const EffectRecipe& EffectLibrary::Get(std::string_view name) {
    // Map entries stay where they are when others are added, so references given out earlier
    // remain good.
    if (auto found = effects.find(name); found != effects.end())
        return found->second;
    std::string key(name);
    try {
        return effects[key] = EffectRecipe::Read(folder + "/" + key + ".txt");
    } catch (const std::exception& error) {
        Log::Error("Effect '" + key + "' shows nothing: " + error.what());
        // Stores an empty recipe under the name; the next request finds it and neither reads nor
        // logs again.
        return effects[key];
    }
}

std::vector<std::string> EffectLibrary::Names() const {
    std::vector<std::string> names;
    std::error_code none;
    // With the error code a missing folder gives an empty list instead of throwing.
    for (const auto& file : std::filesystem::directory_iterator(folder, none))
        if (file.path().extension() == ".txt")
            names.push_back(file.path().stem().string());
    std::sort(names.begin(), names.end());
    return names;
}
