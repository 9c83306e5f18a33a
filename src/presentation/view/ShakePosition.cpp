/*
 * Builds a tween that leads an object through random points around its local place. The points are
 * drawn when the tween begins and shared with the step that moves the object between them.
 */
#include "presentation/view/ShakePosition.h"

#include <cmath>

#include "engine/base/Random.h"
#include "engine/scene/SceneObject.h"

Tween ShakePosition(SceneObject* target, float seconds, ClockKind clock,
                    const ShakeStrength& shake) {
    struct Way {
        Vec3 start;
        std::vector<Vec3> points;  // offsets, one for each swing
    };
    auto way = std::make_shared<Way>();
    Ref<SceneObject> shaken = target;
    auto begin = [=] {
        // At 10 swings a second, 0.1 s would give one; the floor of three still lets it go out,
        // across and back. The fading lengths are then 1 and 2/3 of the strength.
        int swings = std::max(3, int(float(shake.vibrato) * seconds));
        way->start = shaken->LocalPosition();
        way->points.assign(1, {});
        float angle = Random::sights.Range(0.0f, 360.0f);
        for (int i = 0; i + 1 < swings; ++i) {
            float left = shake.fadeOut ? 1 - float(i) / float(swings) : 1;
            float length = shake.strength * left;
            way->points.push_back({std::cos(angle * DegreesToRadians) * length,
                                   std::sin(angle * DegreesToRadians) * length, 0});
            // Half a turn leads across the middle, and the random part keeps the swings off a
            // single line.
            angle += 180 + Random::sights.Range(-shake.randomness, shake.randomness);
        }
        way->points.push_back({});
    };
    auto apply = [=](float t) {
        float at = t * float(way->points.size() - 1);
        // At the end of the tween the last point has no successor, so the last pair is used in
        // full.
        size_t index = std::min(size_t(at), way->points.size() - 2);
        Vec3 offset = Lerp(way->points[index], way->points[index + 1], at - float(index));
        if (shaken)
            shaken->SetLocalPosition(way->start + offset);
    };
    return Tween::Make(seconds, clock, begin, apply).SetTarget(target);
}
