#pragma once

#include <any>
#include <functional>

#include "engine/loop/Tween.h"
#include "engine/scene/Component.h"

class Button;
class Camera;
class FigureRenderer;
class Graphic;
class Image;
class Label;
class Material;
class RectTransform;
class SpriteRenderer;

// A component that the library ticks each frame: by frames or at an even interval, with the way it
// last went, and a short slide to another place.
class CObject : public Component {
    COMPONENT(CObject, Component, useTickFrame, tickIntervalTime, pause)

    virtual void UpdateTick();

    // Move it and note by how much.
    void setPos(Vec3 pos);
    void setAncPos(Vec2 ancPos);
    // Replaces a slide under way. The handle is that of the blur's time, which is real time.
    Tween slideTo(Vec3 pos, float dur = 0.3f, Ease ease = Ease::OutExpo, bool motionBlur = false,
                  float blurFactor = 1);

    // After any camera has drawn.
    static inline Event<Camera&> onPostRender;

    // What its object has when it is created.
    Ref<SceneObject> tr;
    Ref<RectTransform> rectTr;
    Ref<SpriteRenderer> spr;
    Ref<FigureRenderer> meshRenderer;
    Ref<Graphic> graphic;
    Ref<Image> img;
    Ref<Button> btn;
    Ref<Label> txt;
    Material* material = nullptr;  // the own copy of its figure or sprite
    bool isUiObject = false, isMeshObject = false, isSpriteObject = false;

    Vec3 prevPos, vel;
    Vec2 prevAncPos;
    Vec3 velAnc;

    bool pause = false;
    bool useTickFrame = false;  // each frame instead of by interval
    float tickIntervalTime = 1.0f / 60;
    float nextTickTimePeriod = 0;  // game time of the next interval
    float time = 0;                // game time of all ticks without a pause

    std::function<void(CObject&)> onTickInterval, onTickStart, onTickEnd;
    std::any userData, userData2, userData3;

    void OnCreated() override;
    void OnFirstRun() override;
    void OnDisabled() override;
    void OnDestroyed() override;

private:
    bool SlidesOnCanvas() const;
    Vec3 Place() const;
    void SetMotionBlur(Vec2 strength);

    bool _tickStart = false;
    Tween slideTween, slideUpdateTween;
};
