/*
 * Listens for the stage's change of background, shows the strip with that name and hides the
 * others. The colour methods differ only in the function they hand to the strip's SetColors, which
 * works out each sprite's target from its original colour. They need currentBackground to be set,
 * so a background has to be chosen before they are called.
 */
#include "presentation/places/BackgroundScrollManager.h"

#include <algorithm>

#include "battle/stage/StageSystem.h"
#include "core/present/VnPalletteManager.h"
#include "engine/text/Utf.h"

REGISTER_COMPONENT(BackgroundScrollManager)

void BackgroundScrollManager::OnCreated() {
    Instance = this;
    // Without a stage at this moment no listener is added, and InitBackgound has to be called
    // directly.
    if (StageSystem* stage = StageSystem::instance)
        stage->eventChangeBackground.Add(this, &BackgroundScrollManager::InitBackgound);
}

void BackgroundScrollManager::InitBackgound(const std::string& backgroundId) {
    auto named = std::find_if(backgroundScrolls.begin(), backgroundScrolls.end(),
                              [&](const auto& strip) { return strip->Name() == backgroundId; });
    if (named == backgroundScrolls.end())
        return;
    if (currentBackground.Get() != named->Get()) {
        for (BackgroundScroll* strip : backgroundScrolls)
            strip->object->SetActive(false);
        currentBackground = *named;
        currentBackground->object->SetActive(true);
    }
    // Runs for the strip already shown as well, so its tiles return to their starting places.
    currentBackground->InitPos();
}

// Hue and saturation stay.
void BackgroundScrollManager::SetValue(float value, float dur, float delay) {
    currentBackground->SetColors(
        [value](const Color* own) {
            // The largest channel is the brightness in the HSV sense, and scaling all three alike
            // moves only that. A colour of (0.8, 0.4, 0.2) with a value of 0.35 gets the factor
            // 0.4375 and becomes (0.35, 0.175, 0.0875). Black or unknown colours have no hue to
            // keep and turn grey, which also avoids dividing by zero.
            float brightest = own ? std::max({own->r, own->g, own->b}) : 0;
            if (brightest <= 0)
                return Color{value, value, value, 1};
            float factor = value / brightest;
            return Color{own->r * factor, own->g * factor, own->b * factor, 1};
        },
        dur, delay);
}

void BackgroundScrollManager::SetNormalColor(float dur, float delay) {
    currentBackground->SetColors([](const Color* own) { return own ? *own : Color{1, 1, 1, 1}; },
                                 dur, delay);
}
void BackgroundScrollManager::SetDarkColor(float dur, float delay) { SetValue(0.35f, dur, delay); }
void BackgroundScrollManager::SetStrongDarkColor(float dur, float delay) {
    SetValue(0.28f, dur, delay);
}
void BackgroundScrollManager::SetBlackColor(float dur, float delay) { SetValue(0, dur, delay); }

void BackgroundScrollManager::SetNightColor(float dur, float delay) {
    std::string place = ToLower(currentBackground->Name());
    // Any name that contains "mine" counts, but "glassland" must match whole; both are compared in
    // lower case.
    bool crystals = place.find("mine") != place.npos || place == "glassland";
    Color night = VnPalletteManager::Instance->GetColor(crystals ? 1 : 0, "background");
    // Ignores the sprites' own colours: the whole strip gets one night colour.
    currentBackground->SetColors([night](const Color*) { return night; }, dur, delay);
}
