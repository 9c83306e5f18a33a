#pragma once

#include <map>
#include <string>

#include "battle/units/PoolObject.h"
#include "data/VEKReward.h"
#include "engine/math/Color.h"

class Camera;
class Image;
class Label;
class RectTransform;
struct Sprite;

// A number or short text that floats over a unit: damage, healing, gains. It is anchored to a place
// in the world and drawn over the picture; several at one place stand above each other.
//
//     TextMeshValue::Spawn(TextMeshValue::Type::Damage, unit)->SetDamageForPro(248, false, 1);
class TextMeshValue : public PoolObject<TextMeshValue> {
    COMPONENT(TextMeshValue, PooledComponent, lifeTime, useUnscaledTime, worldText, textMeshUI,
              offSet, worldTextChild, imageIcon)
    ENUM_MEMBER(Type, None, Damage, Heal, LevelUp, Gold, Critical, Shield, Absorb, Miss, Normal,
                NormalSlow, UI, UISlow)

    float lifeTime = 1;
    bool useUnscaledTime = false;  // lives on the real clock
    Ref<Label> worldText;
    Ref<Label> textMeshUI;  // of a UISlow text
    Vec3 offSet;
    Vec3 spawnedWorldPos;
    Type type = Type::None;
    Ref<Label> worldTextChild;  // says the same, as a shadow does
    Ref<Image> imageIcon;       // beside a gain
    float remainLifeTime = 0;
    int posKey = 0;
    int stack = 0;  // how many world units it was raised over others on its spot

    static inline Ref<SceneObject> parentObject;  // holds every text
    static inline Ref<Camera> textMeshCamera;     // only where texts have a camera of their own
    static inline Color goldColor, ingotColor, team0DamagedColor, team1DamagedColor;
    static inline float overallScaleRatio = 1;
    static inline bool useText = true;
    static inline std::map<int, Ref<TextMeshValue>> textMeshValues;  // by the place they hold
    static inline Ref<RectTransform> canvasOverlay;

    static void StaticInit();
    // Makes the pools below `poolParent`; the scene's start calls it once.
    static void StaticInit(const std::string& poolName, SceneObject* poolParent);

    // Null for the kinds that have no template.
    static TextMeshValue* Spawn(Type type, SceneObject* targetTransform);
    static TextMeshValue* Spawn(Type type, SceneObject* targetTransform, const std::string& str,
                                Color color);

    void SetDamageForPro(double value, bool isCritical, int teamIdx);
    void SetHealForPro(double value, bool isCritical);
    void SetValueForPro(double value, bool isCritical);
    void SetStrForPro(const std::string& str, bool isCritical);
    void SetAddValueForGold(double value);
    void SetAddValueForIngot(double value);
    void SetAddValueForResource(double value, Color color, VEKReward::Type reward);
    void SetAddValueForResource(double value, Color color, const Sprite* sprite);
    void SetTextAndColor(const std::string& str, Color color);

    void FollowCamera();
    static void SetupTextMeshCameraPos();

    void End() override;
    void OnFrame() override;

    // --- no caller in the game yet
    void SetDamage(double value, bool isCritical);
    static void ToggleUse();

private:
    void TakePlace(Vec3 anchor);
    void Show(const std::string& text, float scale);
    void ShowGain(const std::string& text, Color color, const Sprite* icon);
};
