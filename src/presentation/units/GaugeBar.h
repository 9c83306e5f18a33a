#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

class CanvasGroup;
class Image;
class Life;
class Mover;
class SkillUser;

// The gauge over a fighter: its life, its element, and what works on it. It lies on the canvas of
// the battle, not below its unit, and goes where the unit goes.
class GaugeBar : public Component {
    COMPONENT(GaugeBar, Component, imageFill, iconElement, buffIconsParent, bossSize, showUnhurt)
    REQUIRED(imageFill, iconElement, buffIconsParent)

    Vec3 offSet;  // from the unit's place; taken from its child "GaugeOffSet"
    Ref<Image> imageFill, iconElement;
    Ref<SceneObject> buffIconsParent;
    float bossSize = 1;      // how much larger bosses wear it
    bool showUnhurt = true;  // off: an unhurt one that is no boss is not seen, for a calmer crowd
    std::vector<Ref<Image>> buffIcons;
    Ref<Mover> mover;
    Ref<Life> life;
    Ref<SkillUser> skillUser;
    static inline Ref<SceneObject> parentObject;  // holds all gauges

    void OnCreated() override;
    void OnEnabled() override;
    void OnLateFrame() override { Place(); }
    void OnDestroyed() override;

private:
    void Place();
    void ShowLife();
    void OnChangeLife(Life&) { ShowLife(); }
    void OnDie(Life&);
    void OnResurrect(Life&);
    void OnLifeDestroy(Life&);
    void ShowBuffIcons();

    Ref<CanvasGroup> group;  // of monsters, whose gauges leave the heroes' faces free
    bool ofBoss = false;
    bool wounded = true;  // or shown all the same
};

// The gauge of a unit's energy; it sparkles red when there is too little.
class BuffIcons : public Component {
    COMPONENT(BuffIcons, Component, buffIcons, imageEpGauge)

    std::vector<Ref<Image>> buffIcons;
    Ref<Image> imageEpGauge;

    // --- no caller in the game yet
    void OnChangeEp(double current, double max);
    void ShowESPNotEnoughEffectAni();
};
