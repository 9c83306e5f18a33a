#pragma once

#include <map>
#include <vector>

#include "core/objects/VnObjectPool.h"
#include "engine/loop/Tween.h"
#include "engine/world/SpriteRenderer.h"

class AttributeContainer;
class EffectPlayer;

// A strip of scenery: three tiles side by side, with colours for day and night and a camp fire.
class BackgroundScroll : public Component {
    COMPONENT(BackgroundScroll, Component, customProp, backgroundWidth)

    std::vector<Ref<SceneObject>> backgrounds;                   // the tiles
    std::vector<Ref<SpriteRenderer>> backgroundSpriteRenderers;  // all but those of the decoration
    std::map<int32_t, Color> spriteOriColors;                    // by the picture's number
    Ref<SceneObject> customProp;                                 // keeps its colours
    float backgroundWidth = 20.85f;
    bool showedBonFire = false;

    // Points of the ground across the screen at one height of it.
    struct WorldBoundary {
        Vec3 center, left, right, leftFar, rightFar, oneThird, twoThird, oneFourth, threeFourth;
    };
    static WorldBoundary GetWorldBoundary(int line);  // lines lie 40 pixels apart
    static Vec3 ScreenToPlanePos(Vec2 pixel);         // inside the battlefield

    void InitPos();
    // Every picture towards the colour that `choose` makes of its own one.
    void SetColors(const std::function<Color(const Color* own)>& choose, float dur, float delay);

    void OnCreated() override;
    void OnDisabled() override;

    // --- no caller in the game yet
    void ShowBonFire(const std::vector<Ref<AttributeContainer>>& units, bool show, bool immediate);

private:
    void Light(float seconds);
    void PutOut(float seconds);

    Ref<SceneObject> bonFire, _firefly;
    std::shared_ptr<Material> _oriBackgroundMat;
    std::vector<Tween> _bonFireFadeTweens;
    Tween _lightTween;
};
