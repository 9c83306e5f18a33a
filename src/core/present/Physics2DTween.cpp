/*
 * Throws an object along a path that a linear tween drives. DOPhysics2DTween splits speed and pull
 * into x and y, Launch resets the state by steps, and the tween's callback goes through MoveTo to
 * FlyTo, which works out the place and records bounces. FlyTo builds on the state its last call
 * left, so it only goes forward. allTweens holds a share of each flight until the kill callback
 * drops it; the callbacks themselves hold a bare pointer.
 */
#include "core/present/Physics2DTween.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/base/ProgramLoad.h"

static constexpr float StepsPerSecond = 60;
static std::vector<std::shared_ptr<Physics2DTween>> allTweens;
static const AtProgramLoad reset(30, [] { allTweens.clear(); });

static void Drop(const Physics2DTween* tween) {
    std::erase_if(allTweens, [tween](const auto& other) { return other.get() == tween; });
}

std::shared_ptr<Physics2DTween> DOPhysics2DTween(SceneObject* target, float duration, float angle,
                                                 float velocity, float friction, float acceleration,
                                                 float aAngle, float groundY) {
    auto flight = std::make_shared<Physics2DTween>();
    Vec3 place = target->Position();
    auto axis = [&](float start, float (*part)(float)) {
        Physics2DProp prop;
        prop.start = start;
        prop.velocity = part(angle * DegreesToRadians) * velocity;
        prop.acceleration = part(aAngle * DegreesToRadians) * acceleration;
        // Divided twice, as it is per second squared: a pull of 720 at 270 degrees gives y about
        // -720 / 60 / 60 = -0.2 a step.
        prop.a = prop.acceleration / StepsPerSecond / StepsPerSecond;
        return prop;
    };
    flight->target = target;
    flight->xProp = axis(place.x, [](float radians) { return std::cos(radians); });
    flight->yProp = axis(place.y, [](float radians) { return std::sin(radians); });
    // The caller gives the share lost, the field keeps the share left: 0.1 becomes 0.9. The
    // default 0 becomes exactly 1, which selects the closed formula in FlyTo.
    flight->friction = 1 - friction;
    flight->groundY = std::isnan(groundY) ? place.y : groundY;
    flight->Launch();

    auto* raw = flight.get();
    flight->tween = Tween::Make(duration, ClockKind::game, nullptr,
                                [raw, duration](float way) { raw->MoveTo(way * duration); });
    flight->tween.SetEase(Ease::Linear).SetTarget(target).OnKill([raw] { Drop(raw); });
    allTweens.push_back(flight);
    return flight;
}

void Physics2DTween::Launch() {
    for (Physics2DProp* prop : {&xProp, &yProp}) {
        prop->value = prop->start;
        prop->v = prop->velocity / StepsPerSecond;
    }
    step = 0;
}

void Physics2DTween::MoveTo(float t) {
    float steps = t * StepsPerSecond;
    // It bounces in the first frame that finds it below the ground. Backwards it flies anew, and
    // bounces at the same moments.
    if (steps < step) {
        // With bounces at 50 and 110, going back to 80 launches anew, flies to 50, which records
        // that bounce again, and then on to 80. The list is emptied first because FlyTo reads its
        // last entry and appends to it.
        Launch();
        for (float bounce : std::exchange(bounces, {}))
            if (bounce < steps)
                FlyTo(bounce);
    }
    Vec2 place = FlyTo(steps);
    target->SetPosition({place.x, place.y, target->Position().z});
}

Vec2 Physics2DTween::FlyTo(float steps) {
    Vec2 place;
    if (friction == 1) {
        auto at = [](const Physics2DProp& p, float since) {
            return p.value + 0.5f * since * since * p.a + p.v * since;
        };
        // Each bounce sets a new base for y, so y counts from the last one; x never bounces and
        // counts from the launch.
        float sinceGround = bounces.empty() ? steps : steps - bounces.back();
        place = {at(xProp, steps), at(yProp, sinceGround)};
        if (place.y < groundY) {
            // It flies on from the ground with the speed it had there, turned round.
            float speed = yProp.v + yProp.a * sinceGround;
            float below = place.y - groundY;
            // The speed at the ground itself, not at the lower place found: speed -5, pull -0.2
            // and 2 below give sqrt(25 - 0.8), about 4.92. The maximum with 0 keeps the root real.
            yProp.v = std::sqrt(std::max(0.0f, speed * speed - 2 * yProp.a * below));
            yProp.value = place.y = groundY;
            bounces.push_back(steps);
        }
    } else {
        // Only whole steps change the state: from 10.4 to 12.2 it runs 10 and 11. The remaining
        // 0.2 is added to the answer alone, or it would count again next time.
        for (int passed = int(step); passed < int(steps); passed++)
            for (Physics2DProp* prop : {&xProp, &yProp}) {
                prop->v = (prop->v + prop->a) * friction;
                prop->value += prop->v;
            }
        float rest = steps - std::floor(steps);
        place = {xProp.value + rest * xProp.v, yProp.value + rest * yProp.v};
        if (place.y < groundY) {
            yProp.v = std::abs(yProp.v);
            yProp.value = place.y = groundY;
            bounces.push_back(steps);
        }
    }
    step = steps;
    return place;
}

void Physics2DTween::Kill() { tween.Kill(); }

std::shared_ptr<Physics2DTween> Physics2DTween::FindTweenByTarget(const SceneObject* target) {
    for (const auto& flight : allTweens)
        if (flight->target.Get() == target)
            return flight;
    return nullptr;
}

void Physics2DTween::ValidateTweens() {
    // Goes through a copy, since Kill leads to Drop, which erases from allTweens; the copy also
    // keeps each flight alive during its own Kill.
    for (const auto& flight : std::vector(allTweens))
        if (!flight->target || !flight->target->ActiveInHierarchy())
            flight->Kill();
}

void Physics2DTween::AddStartX(float value) {
    // Both change: value moves the flight under way, start keeps the shift when MoveTo launches
    // anew.
    xProp.start += value;
    xProp.value += value;
}
void Physics2DTween::SetStartX(float value) { xProp.start = xProp.value = value; }
