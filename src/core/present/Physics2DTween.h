#pragma once

#include <limits>
#include <memory>
#include <vector>

#include "engine/loop/Tween.h"
#include "engine/scene/SceneObject.h"

// One direction of a flight.
struct Physics2DProp {
    float start = 0, velocity = 0, acceleration = 0;  // by seconds
    float v = 0, a = 0, value = 0;                    // by steps of 1/60 s
};

// Throws an object: a speed, a constant pull, perhaps friction, and a ground on which it bounces
// without loss.
class Physics2DTween {
public:
    void Kill();
    bool IsActive() const { return tween.IsActive(); }
    static std::shared_ptr<Physics2DTween> FindTweenByTarget(const SceneObject* target);
    static void ValidateTweens();  // drops those whose object is gone or inactive

    void AddStartX(float value);
    void SetStartX(float value);

private:
    friend std::shared_ptr<Physics2DTween> DOPhysics2DTween(SceneObject*, float, float, float,
                                                            float, float, float, float);
    void Launch();
    void MoveTo(float t);
    Vec2 FlyTo(float steps);

    Tween tween;
    Ref<SceneObject> target;
    Physics2DProp xProp, yProp;
    float friction = 1;          // what is left of the speed after a step
    float step = 0;              // the one it has reached, with its fraction
    std::vector<float> bounces;  // the step of each
    float groundY = 0;
};

// Angles in degrees, 0 to the right, against the clock. Without a ground the object's own height
// counts.
std::shared_ptr<Physics2DTween> DOPhysics2DTween(
    SceneObject* target, float duration, float angle, float velocity, float friction = 0,
    float acceleration = 0, float aAngle = 270,
    float groundY = std::numeric_limits<float>::quiet_NaN());
