#pragma once

#include "presentation/places/BackgroundScroll.h"

// Shows one of the strips of scenery and colours it by the hour.
class BackgroundScrollManager : public Component {
    COMPONENT(BackgroundScrollManager, Component, backgroundScrolls, litSpriteMaterial, bonfirePool,
              fireflyPool)

    static inline Ref<BackgroundScrollManager> Instance;

    std::vector<Ref<BackgroundScroll>> backgroundScrolls;
    Ref<BackgroundScroll> currentBackground;
    std::shared_ptr<Material> litSpriteMaterial;  // while the fire burns
    Ref<VnObjectPool> bonfirePool, fireflyPool;

    // A strip that doesn't exist leaves the one that is shown.
    void InitBackgound(const std::string& backgroundId);

    void SetNormalColor(float dur, float delay);
    void SetNightColor(float dur, float delay);

    void OnCreated() override;

    // --- no caller in the game yet
    void SetDarkColor(float dur, float delay);
    void SetStrongDarkColor(float dur, float delay);
    void SetBlackColor(float dur, float delay);

private:
    void SetValue(float value, float dur, float delay);
};
