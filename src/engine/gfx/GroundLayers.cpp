/*
 * Turns each brush of a ground into a closure that recolours one place at a time;
 * GroundPicture::Paint runs the closures of a setting in their order for each texel. Brushes that
 * scatter things settle all positions through Strew while the layer is built, and the closure
 * keeps its own copy of them. Layers affect each other only through the paint: later ones cover
 * earlier ones, and its land value tells dry Blobs and Specks where water lies.
 */
#include "engine/gfx/GroundLayers.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>

#include "engine/figure/Tone.h"

namespace {

// Hashes whole coordinates into a number from 0 up to just below 1. Unsigned arithmetic may wrap,
// so negative coordinates work too and the same input gives the same grain.
float Grain(int x, int y, int seed = 0) {
    uint32_t h = uint32_t(x) * 374761393u + uint32_t(y) * 668265263u + uint32_t(seed) * 2246822519u;
    h = (h ^ (h >> 13)) * 1274126177u;
    h ^= h >> 16;
    return float(h & 0xffffff) / 16777216.f;
}

// Blends the grain of the four whole corners around a place. The result stays within 0 to 1, so
// callers subtract .5 to get a shift both ways.
float Noise(float x, float y, int seed = 0) {
    int column = int(std::floor(x)), row = int(std::floor(y));
    float u = SmoothStep(0, 1, x - float(column)), v = SmoothStep(0, 1, y - float(row));
    return Lerp(Lerp(Grain(column, row, seed), Grain(column + 1, row, seed), u),
                Lerp(Grain(column, row + 1, seed), Grain(column + 1, row + 1, seed), u), v);
}

float Clouds(float x, float y, int seed = 0) {
    return Noise(x, y, seed) * .6f + Noise(x * 2.1f, y * 2.1f, seed + 7) * .28f +
           Noise(x * 4.3f, y * 4.3f, seed + 13) * .12f;
}

// A third of the stones, boards and plates are darker, a third lighter than their colour.
Vec3 Varied(Vec3 color, float chance, float darker, float lighter) {
    if (chance < .34f)
        return Lerp(color, Tone(color, -1), darker);
    return chance > .7f ? Lerp(color, Tone(color, 1), lighter) : color;
}

// The middle of the ground is strewn first, always the same; what lies beyond it, for wide screens
// and a camera that moves, follows at the same density.
constexpr float middleFrom = -27, middleTo = 24;

// Calls tryOne until count tries have succeeded or patience runs out, so a rule that refuses every
// place can't hang the painting. The return value of tryOne says whether a try counts.
template <class Try>
void Strew(int count, float fromZ, float toZ, RecipeRandom& random, Try&& tryOne) {
    constexpr int patience = 4000;
    for (int done = 0, tries = 0; done < count && tries < patience; tries++)
        done += tryOne(random, fromZ, toZ);
    const Rect& all = Setting::groundRect;
    // The strips beyond have a generator of their own, so filling them never shifts what later
    // brushes draw from the caller's.
    RecipeRandom beyond(uint32_t(count) * 977 + 5);
    float density = float(count) / (toZ - fromZ);
    auto more = [&](float from, float to) {
        int extra = int(density * (to - from));
        for (int done = 0, tries = 0; done < extra && tries < patience; tries++)
            done += tryOne(beyond, from, to);
    };
    if (fromZ <= middleFrom)
        more(all.y, middleFrom);
    if (toZ >= middleTo - 2)
        more(toZ, all.y + all.height);
}

float AnyX(RecipeRandom& random) {
    const Rect& all = Setting::groundRect;
    return random.Between(all.x, all.x + all.width);
}

}  // namespace

// Both pairs are radii of ellipses around the origin, and a zero x switches its ellipse off. With
// outside {10, 5} the place (6, 3) gives hypot(.6, .6) = .85 and is refused, while (8, 4) gives
// 1.13 and passes.
bool Surroundings::Allow(float x, float z) const {
    if (outside.x > 0 && std::hypot(x / outside.x, z / outside.y) < 1)
        return false;
    return inside.x <= 0 || std::hypot(x / inside.x, z / inside.y) <= 1;
}

float GroundPath::DistanceTo(float x, float z) const {
    float nearest = 1e9f;
    for (size_t i = 0; i + 1 < points.size(); i++) {
        Vec2 from = points[i], along = points[i + 1] - from, place{x, z};
        // The nearest spot on this piece, held between its two ends. The small addend keeps two
        // equal points from dividing by zero. With fewer than two points the 1e9 stays, so nothing
        // counts as near.
        float t = Clamp01(Dot(place - from, along) / (Dot(along, along) + 1e-6f));
        nearest = std::min(nearest, Distance(place, from + along * t));
    }
    return nearest;
}

std::vector<Vec2> GroundLayers::Rounded(const std::vector<Vec2>& corners) {
    std::vector<Vec2> line;
    for (size_t i = 0; i + 1 < corners.size(); i++) {
        // A Catmull-Rom curve needs a neighbour on each side; at the ends the end corner is used
        // twice. Step 0 lands on a itself, so the line passes through the corners, and three
        // corners give 2 * 8 + 1 = 17 points.
        Vec2 before = corners[i ? i - 1 : i], a = corners[i], b = corners[i + 1];
        Vec2 after = corners[std::min(i + 2, corners.size() - 1)];
        for (int step = 0; step < 8; step++) {
            float t = float(step) / 8;
            line.push_back((a * 2 + (b - before) * t +
                            (before * 2 - a * 5 + b * 4 - after) * (t * t) +
                            (a * 3 - before - b * 3 + after) * (t * t * t)) *
                           .5f);
        }
    }
    if (!corners.empty())
        line.push_back(corners.back());
    return line;
}

// Replaces the whole paint, land included, so it wipes out the layers that run before it.
GroundLayer GroundLayers::Fill(Vec3 color) {
    return [=](float, float, GroundPaint& paint) { paint = {color, 1}; };
}

GroundLayer GroundLayers::Glow(Vec3 color, Vec2 center, float radius, float strength) {
    return [=](float x, float z, GroundPaint& paint) {
        // The factor 1.2 makes the glow shallower in depth than across. Halfway out it adds (1 -
        // .5) * (1 - .5) = a quarter of its strength. Sums may pass 1; Paint clamps them.
        float away = std::hypot(x - center.x, (z - center.y) * 1.2f) / radius;
        if (away < 1)
            paint.color += color * ((1 - away) * (1 - away) * strength);
    };
}

GroundLayer GroundLayers::Blobs(const BlobBrush& brush, RecipeRandom& random) {
    struct Blob {
        float x, z, radius, stretch;
        int seed;
    };
    std::vector<Blob> blobs;
    Strew(brush.count, brush.fromZ, brush.toZ, random,
          [&](RecipeRandom& from, float low, float high) {
              // All five numbers are drawn before the place is judged, so a refused try uses up as
              // many draws as an accepted one.
              float x = AnyX(from), z = from.Between(low, high);
              float radius = from.Between(brush.smallest, brush.largest);
              float stretch = from.Between(1, 1.7f);
              int seed = from.Below(999);
              if (!brush.where.Allow(x, z))
                  return false;
              blobs.push_back({x, z, radius, stretch, seed});
              return true;
          });
    return [=](float x, float z, GroundPaint& paint) {
        if (brush.dry && paint.land < .9f)
            return;
        for (const Blob& blob : blobs) {
            float dx = (x - blob.x) / blob.stretch, dz = (z - blob.z) * 1.25f;
            // The noise moves the edge by at most .25 of a radius, so nothing beyond 1.25 radii
            // gets colour and this cheap test at 1.5 cuts nothing off.
            if (std::max(std::abs(dx), std::abs(dz)) > blob.radius * 1.5f)
                continue;
            float away =
                std::hypot(dx, dz) / blob.radius + (Noise(x * .9f, z * .9f, blob.seed) - .5f) * .5f;
            paint.color =
                Lerp(paint.color, brush.color, SmoothStep(1, 1 - brush.soft, away) * brush.mix);
        }
    };
}

GroundLayer GroundLayers::Path(Vec3 color, const GroundPath& path, float soft) {
    Vec3 rim = Tone(color, -1), middle = Tone(color, 1);
    return [=](float x, float z, GroundPaint& paint) {
        // Below zero is inside the path. The clouds push the edge up to 1.1 either way; where they
        // are at .5, a place 1.5 from the middle line of a path with halfWidth 2 gives -.5.
        float out =
            path.DistanceTo(x, z) - path.halfWidth + (Clouds(x * .55f, z * .55f, 5) - .5f) * 2.2f;
        if (out < .5f)
            paint.color = Lerp(paint.color, rim, SmoothStep(.32f, .05f, out) * .55f);
        paint.color = Lerp(paint.color, color, SmoothStep(soft, -soft, out));
        paint.color = Lerp(paint.color, middle, SmoothStep(-.6f, -2.2f, out) * .35f);
    };
}

GroundLayer GroundLayers::Boards(Vec3 color, Vec3 gap, float width, float length, Rect area) {
    Vec3 dark = Tone(color, -1), light = Tone(color, 1);
    return [=](float x, float z, GroundPaint& paint) {
        if (x < area.x || x > area.Max().x || z < area.y || z > area.Max().y)
            return;
        int row = int(std::floor(z / width));
        float across = z / width - float(row);
        // Each row is shifted by its own share of a board, so the joints don't line up. With
        // length 4 and a grain of .25, x = 8 gives 9 / 4 = 2.25: board 2, a quarter along, 1 from
        // its nearer end.
        float along = (x + Grain(row, 3) * length) / length;
        int board = int(std::floor(along));
        along -= float(board);

        Vec3 wood = Varied(color, Grain(row, board, 11), .38f, .34f);
        wood = wood * (.955f + .09f * Noise(x * .55f + float(row) * 17, z * 5.5f, 2));
        float low = across * width, high = (1 - across) * width;
        if (low < .16f)
            wood = Lerp(light, wood, SmoothStep(.03f, .16f, low) * .6f + .4f);
        if (high < .16f)
            wood = Lerp(dark, wood, SmoothStep(0, .16f, high) * .7f + .3f);
        float side = std::min(low, high), end = std::min(along, 1 - along) * length;
        paint.color = Lerp(gap, wood, SmoothStep(.035f, .075f, std::min(side, end)));
        // Since side is measured from the nearer long edge, this one test puts two nails at each
        // end of a board.
        bool nail = end < .34f && end > .20f && std::abs(side - width * .27f) < .055f;
        if (nail)
            paint.color = Lerp(paint.color, gap, .6f);
        // Boards laid over water count as land from here on, so dry blobs and specks may cover
        // them.
        paint.land = 1;
    };
}

GroundLayer GroundLayers::Stones(Vec3 color, Vec3 gap, float size, float mix, Vec2 inside,
                                 std::vector<GroundPath> paths) {
    Vec3 dark = Tone(color, -1), light = Tone(color, 1);
    return [=](float x, float z, GroundPaint& paint) {
        float amount = mix;
        if (!paths.empty()) {
            float out = 1e9f;
            for (const GroundPath& path : paths)
                out = std::min(out, path.DistanceTo(x, z) - path.halfWidth);
            amount *= SmoothStep(.5f, -.1f, out + (Noise(x * .8f, z * .8f, 8) - .5f) * 1.6f);
        } else {
            // Both radii of inside are divisors here, so without paths neither may be zero.
            amount *= SmoothStep(
                1, .97f,
                std::hypot(x / inside.x, z / inside.y) + (Noise(x * .7f, z * .7f, 8) - .5f) * .16f);
        }
        if (amount <= 0)
            return;

        // The nearest and the second nearest of scattered middles: between them runs the gap.
        Vec2 place{x / size, z / size * 1.15f}, middle;
        int column = int(std::floor(place.x)), row = int(std::floor(place.y));
        float nearest = 9, second = 9, chance = 0;
        // Middles stray at most .275 from the centre of their square. So the one in this square is
        // at most 1.10 away and those two squares off at least 1.225: the nearest is always among
        // these nine.
        for (int i = column - 1; i <= column + 1; i++) {
            for (int j = row - 1; j <= row + 1; j++) {
                Vec2 other{float(i) + .5f + (Grain(i, j, 1) - .5f) * .55f,
                           float(j) + .5f + (Grain(i, j, 2) - .5f) * .55f};
                float away = Distance(place, other);
                if (away < nearest) {
                    second = std::exchange(nearest, away);
                    middle = other;
                    chance = Grain(i, j, 5);
                } else {
                    second = std::min(second, away);
                }
            }
        }
        Vec3 stone = Varied(color, chance, .4f, .35f);
        float lit = (middle.x - place.x) * .5f + (middle.y - place.y) * .8f;
        stone = Lerp(stone, light, Clamp(lit, 0, .5f) * .8f);
        stone = Lerp(stone, dark, Clamp(-lit, 0, .5f) * .9f);
        // The difference is 0 on the border of two stones. Distances of .40 and .45 differ by .05,
        // which is under .07 and so all gap.
        stone = Lerp(gap, stone, SmoothStep(.07f, .17f, second - nearest));
        paint.color = Lerp(paint.color, stone, amount);
    };
}

GroundLayer GroundLayers::Plates(Vec3 color, Vec3 gap, int count, const Surroundings& where,
                                 RecipeRandom& random) {
    struct Plate {
        float x, z, cosine, sine, width, height;
        int seed;
    };
    std::vector<Plate> plates;
    Strew(count, middleFrom, middleTo, random, [&](RecipeRandom& from, float low, float high) {
        float x = AnyX(from), z = from.Between(low, high), turn = from.Between(-.5f, .5f);
        float width = from.Between(1.2f, 2.6f), height = from.Between(.8f, 1.6f);
        int seed = from.Below(999);
        if (!where.Allow(x, z))
            return false;
        plates.push_back({x, z, std::cos(turn), std::sin(turn), width, height, seed});
        return true;
    });
    Vec3 dark = Tone(color, -1), light = Tone(color, 1);
    return [=](float x, float z, GroundPaint& paint) {
        for (const Plate& plate : plates) {
            float dx = x - plate.x, dz = z - plate.z;
            // The largest plate with its surround reaches hypot(2.85, 1.85) = 3.4 from its middle,
            // whatever its turn, so 4 cuts nothing off.
            if (std::max(std::abs(dx), std::abs(dz)) > 4)
                continue;
            float u = dx * plate.cosine + dz * plate.sine, v = dz * plate.cosine - dx * plate.sine;
            float out = std::max(std::abs(u) - plate.width, std::abs(v) - plate.height);
            if (out > .25f)
                continue;
            // A strip of .25 around the plate is tinted with the gap colour. The loop goes on, as
            // a later plate may still cover this place.
            if (out > 0) {
                paint.color = Lerp(gap, paint.color, SmoothStep(0, .25f, out) * .7f + .3f);
                continue;
            }
            Vec3 sheet = Varied(color, Grain(plate.seed, 3), .5f, .4f);
            sheet = Lerp(sheet, dark,
                         SmoothStep(.45f, .7f, Clouds(x * 1.1f, z * 1.1f, plate.seed)) * .5f);
            if (out > -.10f)
                sheet = v < 0 ? light : dark;
            // The absolute values fold the four corners into one, so a single test sets all four
            // rivets, .28 in from both edges.
            float rivetX = std::abs(u) - plate.width + .28f,
                  rivetZ = std::abs(v) - plate.height + .28f;
            if (std::hypot(rivetX, rivetZ) < .085f)
                sheet = dark;
            paint.color = sheet;
        }
    };
}

GroundLayer GroundLayers::Sea(Vec3 color, Vec3 deep, Rect area) {
    Vec3 foam = Tone(color, 2);
    return [=](float x, float z, GroundPaint& paint) {
        float inside = std::min(std::min(x - area.x, area.Max().x - x),
                                std::min(z - area.y, area.Max().y - z));
        if (inside < 0)
            return;
        paint.color =
            Lerp(color, deep, SmoothStep(0, 9, inside + Clouds(x * .3f, z * .3f, 3) * 3 - 1.5f));
        if (inside < .5f + Noise(x * .8f, z * 1.4f, 9) * .4f)
            paint.color = Lerp(foam, paint.color, .25f);
        // Low enough to keep dry blobs and specks away and to make Paint weaken the shadows here.
        paint.land = .2f;
    };
}

GroundLayer GroundLayers::Specks(Vec3 color, int count, float size, const Surroundings& where,
                                 RecipeRandom& random) {
    struct Speck {
        float x, z, radius, stretch;
    };
    // By square of the ground, each square with those of its neighbours.
    std::map<std::pair<int, int>, std::vector<Speck>> squares;
    Strew(count, middleFrom, middleTo, random, [&](RecipeRandom& from, float low, float high) {
        Speck speck{AnyX(from), from.Between(low, high), size * from.Between(.6f, 1.3f),
                    from.Between(.7f, 1.4f)};
        int column = int(std::floor(speck.x)), row = int(std::floor(speck.z));
        // Entering a speck in nine squares lets a place look only into its own. That holds while a
        // speck and its shadow reach no further than 1, so size should stay below about .43.
        for (int i = column - 1; where.Allow(speck.x, speck.z) && i <= column + 1; i++)
            for (int j = row - 1; j <= row + 1; j++)
                squares[{i, j}].push_back(speck);
        return true;  // those that fall into the arena are lost
    });
    Vec3 dark = Tone(color, -1);
    return [=](float x, float z, GroundPaint& paint) {
        auto found = squares.find({int(std::floor(x)), int(std::floor(z))});
        if (paint.land < .9f || found == squares.end())
            return;
        for (const Speck& speck : found->second) {
            auto away = [&](float shift) {
                return std::hypot((x - speck.x - speck.radius * shift * .35f) / speck.stretch,
                                  (z - speck.z - speck.radius * shift * .3f) * 1.2f) /
                       speck.radius;
            };
            paint.color = Lerp(paint.color, dark, .35f * SmoothStep(1, .8f, away(1)));
            paint.color = Lerp(paint.color, color, SmoothStep(1, .75f, away(0)));
        }
    };
}
