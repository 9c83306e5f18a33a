#pragma once

#include "core/objects/VnObjectPool.h"
#include "core/present/EffectAnimations.h"
#include "engine/base/Event.h"
#include "engine/math/Rect.h"

class AttributeContainer;
class Camera;
class Effect;
class Image;

ENUM(FPSType, Low, Medium, High)

// What the platform says about how the device is held.
ENUM(DeviceOrientation, Unknown, Portrait, PortraitUpsideDown, LandscapeLeft, LandscapeRight,
     FaceUp, FaceDown)

// Services for everything that is looked at: the screen's size, the frame rate, the short effects
// on a unit's body, the camera's shake.
class VfxUtil : public Component {
    COMPONENT(VfxUtil, Component, adventureGoldShowPos, emptyCamera, teleportEffectPrefab,
              tooltipBubblePool, changeStatTooltipBubblePool, changeSkillStatTooltipBubblePool,
              speechBubbleUIPool, iconNoticeEffectPrefab)
    using Renderers = TweenVnExtension::Renderers;

    static inline Ref<VfxUtil> Instance;
    static inline int FPSLow = 30, FPSMedium = 60, FPSHigh = 120;
    static inline Event<int, int> eventResizeScreen;  // width and height in pixels
    static inline Event<DeviceOrientation> eventChangeOrientation;
    // When all that fits itself to the screen can measure it.
    static inline Event<> eventResizeScreenNextFrame;
    static inline Event<DeviceOrientation> eventChangeOrientationNextFrame;
    // Set by the platform; a computer says nothing.
    static inline DeviceOrientation deviceOrientation = DeviceOrientation::Unknown;

    Ref<SceneObject> adventureGoldShowPos;
    Ref<Camera> emptyCamera;
    Ref<SceneObject> teleportEffectPrefab;
    Ref<VnObjectPool> tooltipBubblePool, changeStatTooltipBubblePool,
        changeSkillStatTooltipBubblePool, speechBubbleUIPool;
    Ref<SceneObject> iconNoticeEffectPrefab;

    int currentScreenWidth = 0, currentScreenHeight = 0;
    Rect screenBounds;
    DeviceOrientation currentOrientation = DeviceOrientation::Unknown;

    void CheckScreenResize();
    void EmitEventScreenResize();
    void OnResizeScreen(int screenWidthInt, int screenHeightInt);
    static void ChangeFPS(FPSType fpsType);

    // Shows the effect of a template, such as "fx/dust".
    static Effect& ShowEffect(const std::string& path, Vec3 position);

    // All that is drawn of a body, without effects; its materials are remembered until it goes.
    static Renderers TakeRenderers(SceneObject* body);
    static void ReleaseRenderers(const Renderers& renderers);

    // --- on a unit's body; without an object they do nothing
    static void ShowSpecialSkillEffect(SceneObject* unit, const Renderers& renderers,
                                       float duration, bool killExistTween);
    static void ShowDamagedSkillEffect(SceneObject* unit, const Renderers& renderers,
                                       float duration, bool killExistTween);
    static void ShowAppearEffect(SceneObject* unit, const Renderers& renderers, float duration);
    static void ShowDarkenEffect(SceneObject* unit, const Renderers& renderers);
    static void ShowFallDownEffect(SceneObject* transform);
    static void ResetEffects(SceneObject* unit, const Renderers& renderers);

    // --- in the interface: the picture of what has grown lights up, with a sound
    static void ShowUpgradeStarEffect(Image* image);
    static void ShowLevelUpEffect(Image* image);
    static void ShowModifyEquipmentEffect(Image* image) { ShowLevelUpEffect(image); }
    static void ShowBreakthroughEquipmentEffect(Image* image) { ShowLevelUpEffect(image); }
    static void ShowUpgradeEquipmentEffect(Image* image) { ShowLevelUpEffect(image); }
    // An icon flies in a curve to a counter, which lights up; the icon is inactive afterwards.
    static void ShowFlyAni(Vec3 targetPosition, SceneObject* icon, SceneObject* target);

    // Shakes the camera for strong blows and hands back the tween, to be given to the next call;
    // the given one when nothing is worth a shake.
    static Tween MakeShakeEffect(Tween shakeTween, bool isHighRank, bool isCritical);
    // Trembles for what is bigger than a blow. The rig is the main camera's parent; it stands at
    // its zero.
    static Tween ShakeCameraRig(float strength, float duration, float randomness = 90);

    // A hero leaves in a beam of light, or arrives in one.
    void ShowTeleportEffectForPlayer(bool start, AttributeContainer* attr);

    void OnCreated() override;
    void OnFirstRun() override;
    void OnFrame() override { CheckScreenResize(); }
    void OnDestroyed() override;

    // --- no caller in the game yet
    static void ShowDisappearEffect(SceneObject* unit, const Renderers& renderers, float duration,
                                    float targetAlpha, Ease ease);
    static void ShowUnDarkenEffect(SceneObject* unit, const Renderers& renderers);
    void SetPostProcessVolume(int show) {}

private:
    void ShowTeleportBeam(AttributeContainer& attr, float delay, float seconds);

    bool _onResizeCalled = false;
};
