#pragma once

#include <cfloat>

#include "core/math/EngineDraw.h"
#include "engine/math/Rect.h"
#include "engine/math/Vec.h"

enum class RoundType { Floor, Round, Ceil };
enum class PeriodPatternType { AlwaysShuffle, SmallOffsetRandom };

// A box by its middle and half its size.
struct Bounds {
    Vec3 center, extents;
    friend bool operator==(const Bounds&, const Bounds&) = default;
    Vec3 Min() const { return center - extents; }
    Vec3 Max() const { return center + extents; }
};

// Quick draws on the engine's generator, and noise. Where several numbers are drawn their order is
// fixed, so a seeded run repeats.
namespace vn {

float rand01();
float randRange01();  // in steps of 0.00001
float randRange11();

template <class T = int>
T randSign(T n = 1) {
    return engineDraw() <= 0.5f ? n : -n;
}

Vec2 randOnCircle(float radius = 1);
Vec2 randInCircle(float radius = 1);  // even in distance, not in area
Vec2 randInCircle(float inRadius, float outRadius);
Vec3 randInSphere(float radius = 1);  // on its surface
Vec3 randInSphere(float inRadius, float outRadius);
Vec2 randOnBox(float width = 1, float height = 1);
Vec2 randInBox(float width = 1, float height = 1);
Vec2 randInBoxCenter(float width = 1, float height = 1);
Vec2 randOnRect(Rect rect);
Vec2 randInRect(Rect rect);
Vec3 randInBounds(const Bounds& bounds);
Vec2 randInScreen();  // in pixels

// Whole numbers between the two, the larger left out unless asked for.
int randi(int a, int b = 0, bool inclusive = false);
float randf(float a, float b = FLT_MAX, bool inclusive = false);
int randRangei(int a, int b);        // both ends
float randRangef(float a, float b);  // both ends, in steps of 0.00001

// A coin first decides between the span and its mirror image below 0.
int biRandRangei(int a, int b);
float biRandRangef(float a, float b);

// Bell-shaped: the sum of as many even draws as the factor says.
float randRangeNormalDist(float min, float max, int bellFactor = 2);
float randRangeNormalDist2(float center, float radius, int bellFactor = 2);

// Exactly so many successes in so many tries: entry `idx` of a pattern kept for the group, the
// count and the share.
bool randDeter(short group, short totalCount, float percent, int idx,
               RoundType roundType = RoundType::Round, bool firstLastFalse = true,
               PeriodPatternType patternType = PeriodPatternType::AlwaysShuffle);
void forgetRandDeter();  // every pattern, when the library starts over

// A smooth landscape of chance, the same for the whole run.
void noiseDetail(int lod, float falloff);
float noise(float x, float y = 0, float z = 0);
float noiseLoop(float offset, float loopOffsetPeriod = 360, float radius = 1);

// The smooth-start forms rise from 0 until the offset reaches `offsetMax`.
float noiseLoopSmoothStart(float offset, float loopOffsetPeriod = 360, float radius = 1,
                           float offsetMax = 1);
float noiseSmoothStartX(float xoff, float offsetMax = 1);
float noiseSmoothStartY(float yoff, float offsetMax = 1);
float noiseSmoothStartZ(float zoff, float offsetMax = 1);

// Noise between centre - radius and centre + radius.
float noiseRange(float xoff, float center = 0, float radius = 1);
float noiseRangeX(float xoff, float center = 0, float radius = 1);
float noiseRangeY(float yoff, float center = 0, float radius = 1);
float noiseRangeZ(float zoff, float center = 0, float radius = 1);
float noiseRangeXY(float xoff, float yoff, float center = 0, float radius = 1);
float noiseRangeXYZ(float xoff, float yoff, float zoff, float center = 0, float radius = 1);
float noiseRangeSmoothStart(float xoff, float center = 0, float radius = 1, float offsetMax = 1);
float noiseRangeSmoothStartX(float xoff, float center = 0, float radius = 1, float offsetMax = 1);
float noiseRangeSmoothStartY(float yoff, float center = 0, float radius = 1, float offsetMax = 1);
float noiseRangeSmoothStartZ(float zoff, float center = 0, float radius = 1, float offsetMax = 1);
float noiseRangeSmoothStartXY(float xoff, float yoff, float center = 0, float radius = 1,
                              float offsetMax = 1);
float noiseRangeSmoothStartXYZ(float xoff, float yoff, float zoff, float center = 0,
                               float radius = 1, float offsetMax = 1);

}  // namespace vn
